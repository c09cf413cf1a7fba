#include "game/debug/tools/DebugMatchResult.h"

#include "engine/base/Text.h"
#include "game/debug/walks/SimulatedMatch.h"
#include "game/match/director/Game.h"
#include "game/menu/app/MainMenu.h"

namespace Corvane::KeldarFootball {

namespace {

const ComponentRegistration<DebugMatchResult> kDebugMatchResult;

/// Whether the match can be ended with a given result, which isn't possible during a break or after the final whistle.
bool CanEndMatch(const Game& match) {
    return match.IsReady() && !match.IsLoading() && !match.IsMatchFinishing() && !match.IsInBreak();
}

/// Whether a match preview is open. If so, GameInfo contains the teams and the game mode of that match.
bool IsPreviewOpen(const MainMenu& menu) {
    const auto* preview = menu.FindScreen<MatchPreviewer>(menu.CurrentScreenName());
    return menu.IsAcceptingInput() &&
           (menu.CurrentScreenName() == "legacy/carousel-preview" || (preview && preview->IsPreview()));
}

}  // namespace

void DebugMatchResult::Describe(Type<DebugMatchResult>& type) {
    type.Fields<&DebugMatchResult::window>();
    type.Field("field", &DebugMatchResult::inputField);
    type.Action("Submit", &DebugMatchResult::Submit);
}

std::optional<Score> DebugMatchResult::ParseScore(std::string_view text) {
    constexpr unsigned kMaxGoals = 20;
    unsigned home = 0, away = 0;
    const std::vector<std::string_view> parts = Split(text, '-');
    if (parts.size() != 2 || !ParseInteger(parts[0], home) || !ParseInteger(parts[1], away)) return {};
    if (std::max(home, away) > kMaxGoals) return {};
    return Score{int(home), int(away)};
}

void DebugMatchResult::Update() {
    const Game* match = Game::Instance();
    const MainMenu* menu = MainMenu::Instance();
    window->SetActive(match ? CanEndMatch(*match) : menu && IsPreviewOpen(*menu));
}

void DebugMatchResult::Submit() {
    const auto goals = ParseScore(inputField->Content());
    if (!goals || !window->IsActive()) return;
    inputField->SetContent("");
    Game* match = Game::Instance();
    if (match) match->SetPaused(true);  // prevents the match from ending by itself in the meantime
    CompleteMatch(*goals);
    if (match) return match->QuitClicked(true);
    GetWorld().scenes.Load("main_menu");
}

}  // namespace Corvane::KeldarFootball
