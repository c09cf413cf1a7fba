#include "game/menu/pieces/CareerModeInfoWindow.h"

#include "engine/base/Format.h"
#include "game/catalogue/modes/PratciseDatabase.h"
#include "game/foundation/app/Utils.h"
#include "game/foundation/texts/Loc.h"

namespace Corvane::KeldarFootball {

void CareerModeInfoWindow::Describe(Type<CareerModeInfoWindow>& type) {
    type.Fields<&CareerModeInfoWindow::title>();
    type.Field("mode", &CareerModeInfoWindow::gameMode);
    type.Field("picture", &CareerModeInfoWindow::image);
    type.Field("button", &CareerModeInfoWindow::coinsButton);
    type.Fields<&CareerModeInfoWindow::ranks>();
}

void CareerModeInfoWindow::ShowLevel(const BaseChallengeDefinition& level, bool doublesPoints) {
    static constexpr std::string_view kTypeKeys[] = {"", "challenge_type_time", "challenge_type_score",
                                                     "challenge_type_attempts"};
    const bool countsGoals = level.HasType(LevelChallengeTypeFlag::Goals);
    const LevelChallengeType type = countsGoals ? LevelChallengeType::Attempts : level.type;
    const PratciseDefinition* drill = Database::Get<PratciseDatabase>().GetPratciseById(level.pratciseId);
    title->SetContent(level.LocalizedTitle());
    const std::string criterion = Utils::WhiteBold(Loc::Get(kTypeKeys[size_t(type)]));
    gameMode->SetContent(Format(Loc::Get("challenge_type_label"), criterion));
    image->ShowLevel(drill && drill->data.Exists() ? drill->data.Address() : std::string());
    for (int i = 0; i < int(ranks.size()); ++i) {
        const LevelChallengeRank* rank = level.GetRank(i);
        ranks[size_t(i)]->GetObject().SetActive(rank);
        if (!rank) continue;
        ranks[size_t(i)]->Label().SetContent(CareerModeInfoRank::FormatRequirement(level, *rank));
        ranks[size_t(i)]->Reward().SetContent(std::to_string(level.GetRankScore(i) * (doublesPoints ? 2 : 1)));
    }
}

void CareerModeInfoWindow::SetButton(std::string_view key, bool isOpen) {
    constexpr int kFontSize = 50;
    coinsButton->SetState(isOpen, Loc::Get(key), kFontSize);
}

}  // namespace Corvane::KeldarFootball
