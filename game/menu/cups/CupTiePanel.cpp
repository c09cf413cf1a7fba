#include "game/menu/cups/CupTiePanel.h"

#include "engine/base/Format.h"
#include "game/catalogue/TeamDatabase.h"
#include "game/foundation/texts/Loc.h"
#include "game/modes/TeamDisplay.h"

namespace Corvane::KeldarFootball {

namespace {

const ComponentRegistration<CupTiePanel> kCupTiePanel;

}  // namespace

std::string ScoreText(const CupMatchProgressNode& match, bool isAway) {
    const auto write = [&match](int goals, bool hasWon) {
        return std::to_string(goals) + (match.wasShootout && hasWon ? Loc::Get("score_penalties") : "");
    };
    const std::string playerScore = write(match.myScore, match.completed);
    const std::string opponentScore = write(match.theirScore, !match.completed);
    return Format("{0} : {1}", isAway ? opponentScore : playerScore, isAway ? playerScore : opponentScore);
}

void CupTiePanel::Describe(Type<CupTiePanel>& type) {
    type.Fields<&CupTiePanel::title, &CupTiePanel::score>();
    type.Field("home", &CupTiePanel::homeTeam);
    type.Field("away", &CupTiePanel::awayTeam);
    type.Fields<&CupTiePanel::lock, &CupTiePanel::done>();
}

void CupTiePanel::Show(const CupProgress& progress, const CupMatchProgressNode& first) {
    constexpr Color kActiveColor{1, 1, 1, 1}, kInactiveColor = Color::FromHex(0x9db6d6);
    const bool hasTwoLegs = !progress.IsFinal(first);
    const CupMatchProgressNode& last = hasTwoLegs ? *(&first + 1) : first;
    const bool isDone = last.open && last.completed;
    // Hide the panel of an unlocked final until the player has won it, because the node shows the same information.
    GetObject().SetActive(hasTwoLegs || isDone || !first.open);
    title->SetContent(progress.MatchTitle(first));
    title->color = first.open && !isDone ? kActiveColor : kInactiveColor;
    lock->SetActive(!first.open);
    done->SetActive(isDone);
    const auto show = [&, isShown = hasTwoLegs && first.open](Image& flag, int id, float alpha) {
        const TeamDefinition* team = isShown ? Database::Get<TeamDatabase>().GetTeamById(id) : nullptr;
        flag.GetObject().SetActive(team);
        if (team) flag.SetSprite(TeamDisplay::BadgeOf(*team));
        flag.color = flag.color.WithAlpha(alpha);
    };
    show(*homeTeam, progress.PlayerTeamId(), 1);
    show(*awayTeam, first.enemyTeamId, isDone ? kLoserAlpha : 1);
    score->GetObject().SetActive(hasTwoLegs && isDone);
    score->SetContent(Format("{0} : {1}", first.myScore + last.myScore, first.theirScore + last.theirScore));
}

}  // namespace Corvane::KeldarFootball
