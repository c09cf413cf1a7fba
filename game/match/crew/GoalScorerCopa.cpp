#include "game/match/crew/GoalScorerCopa.h"

#include "engine/base/Format.h"
#include "engine/base/Text.h"
#include "game/catalogue/PlayerDefinition.h"
#include "game/catalogue/TeamDatabase.h"
#include "game/foundation/texts/Loc.h"
#include "game/match/director/Game.h"
#include "game/modes/TeamDisplay.h"

namespace Corvane::KeldarFootball::UI {

namespace {

const ComponentRegistration<GoalScorerCopa> kGoalScorerCopa;
constexpr std::string_view kFlavourFormat = "{0}    {1}";
/// The fallback shirt number and name, shown if the scorer is unknown.
constexpr int kUnknownNumber = 9;
constexpr std::string_view kUnknownName = "VARNEK";

}  // namespace

GoalBannerText GoalBannerText::ForGoal(const GoalReport& goal) {
    constexpr int kHattrick = 3;
    GoalBannerText text{.number = kUnknownNumber, .name = std::string(kUnknownName)};
    if (goal.scorerDefinition) {
        const TeamDisplay::NameAndNumber scorer = TeamDisplay::NameAndNumberOf(*goal.scorerDefinition);
        text.number = scorer.number;
        text.name = scorer.FullName();
    }
    if (goal.isOwnGoal) {
        text.kind = Kind::Own;
        text.flavour = Loc::Get("own_goal");
    } else if (!goal.scorerDefinition) {
        text.kind = Kind::None;
    } else if (goal.scorerGoalCount % kHattrick == 0) {
        text.kind = Kind::Hattrick;
        text.flavour = Loc::Get("game_hattrick");
    } else if (goal.assisterDefinition) {
        text.kind = Kind::Assist;
        text.flavour = Format(kFlavourFormat, Loc::Get("game_goal_assister"),
                              TeamDisplay::NameAndNumberOf(*goal.assisterDefinition).FullName());
    } else {
        text.kind = Kind::Goals;
        text.flavour = Format(kFlavourFormat, Loc::Get("challenge_result_goals"), goal.scorerGoalCount);
    }
    return text;
}

void GoalScorerCopa::Describe(Type<GoalScorerCopa>& type) {
    type.Field("animator", &GoalScorerCopa::showAnimation);
    type.Field("canvas", &GoalScorerCopa::mainCanvas);
    type.Field("number", &GoalScorerCopa::scorerNumber);
    type.Field("name", &GoalScorerCopa::scorerName);
    type.Field("logo", &GoalScorerCopa::teamLogo);
    type.Field("flavour", &GoalScorerCopa::flavourText);
    type.Field("flavourBackground", &GoalScorerCopa::flavourBg);
    type.Fields<&GoalScorerCopa::stripe>();
    type.Action("AnimStopped", &GoalScorerCopa::AnimStopped);
    type.RequireActions({"AnimStopped"});
}

void GoalScorerCopa::SetScorer(const Asset<Picture>& logo, const GoalBannerText& text) {
    shownText = text;
    teamLogo->SetSprite(logo);
    scorerNumber->SetContent(std::to_string(text.number));
    scorerName->SetContent(text.name);
    flavourText->SetContent(text.flavour);
    flavourBg->SetActive(!text.flavour.empty());
}

void GoalScorerCopa::Show() {
    if (showAnim) return;
    showAnim = true;
    showAnimation->ResetTrigger("Default");
    showAnimation->SetTrigger("ShowAnim");
    ShowCanvas();
    displayTimer.Begin(GetWorld());
}

void GoalScorerCopa::Hide() {
    showAnim = false;
    mainCanvas->SetEnabled(false);
    showAnimation->SetTrigger("Default");
    const std::string kind = ToLower(EnumName(shownText.kind));
    displayTimer.End(GetWorld(), DisplayTimer::WasInputPressedThisFrame(GetWorld()),
                     Format("number={0} text={1}", shownText.number, kind));
}

// ---- MatchCrew ----

void GoalScorerCopa::SetUp(Game& game) { match = &game; }

/// Shows the banner for a goal. It has the crest of the scorer's team, even for an own goal.
void GoalScorerCopa::ShowGoalBanner(const GoalReport& goal) {
    const TeamSide side =
        goal.isOwnGoal ? (goal.scoringSide == TeamSide::Home ? TeamSide::Away : TeamSide::Home) : goal.scoringSide;
    const TeamDefinition& team = *match->TeamOf(side).teamDefinition;
    stripe->color = TeamDisplay::KitColorOf(team, side);
    SetScorer(TeamDisplay::BadgeOf(team), GoalBannerText::ForGoal(goal));
    Show();
}

bool GoalScorerCopa::OnPauseChanged(bool isPaused) {
    if (displayTimer.IsRunning()) mainCanvas->SetEnabled(!isPaused);
    return false;
}

}  // namespace Corvane::KeldarFootball::UI
