#include "game/match/crew/CareerResult.h"

#include "engine/base/Format.h"
#include "game/catalogue/TeamDatabase.h"
#include "game/foundation/texts/Loc.h"
#include "game/match/director/Game.h"
#include "game/modes/TeamDisplay.h"
#include "game/pitch/footballer/SoccerPlayer.h"

namespace Corvane::KeldarFootball {

namespace {
const ComponentRegistration<CareerResult> kCareerResult;
}

void CareerResult::Describe(Type<CareerResult>& type) {
    type.Field("result", &CareerResult::matchResultText);
    type.Field("resultCoins", &CareerResult::matchResultCoinsText);
    type.Field("goals", &CareerResult::goalsScoredText);
    type.Field("goalCoins", &CareerResult::goalsScoredCoinsText);
    type.Field("cleanSheetCoins", &CareerResult::cleanSheetCoinsText);
    type.Field("bestManCoins", &CareerResult::motmCoinsText);
    type.Field("stadiumCoins", &CareerResult::stadiumCoinsText);
    type.Field("total", &CareerResult::totalText);
    type.Field("totalCoins", &CareerResult::totalCoinsText);
    type.Field("bestManCrest", &CareerResult::motmTeamLogo);
    type.Field("portrait", &CareerResult::motmImage);
    type.Field("bestManName", &CareerResult::motmName);
    type.Fields<&CareerResult::mugShot>();
}

void CareerResult::Show(const PeriodSummary& summary, const Game& match) {
    ShowCoins(*summary.coins, summary.outcome);
    ShowManOfTheMatch(match.GetPlayerByID(summary.manOfTheMatchId));
}

void CareerResult::ShowCoins(const MatchCoins& coins, MatchOutcome outcome) {
    const std::string_view result = outcome == MatchOutcome::Won    ? "match_win"
                                    : outcome == MatchOutcome::Lost ? "match_loss"
                                                                    : "match_draw";
    const auto setNumber = [](Text& text, int value) { text.SetContent(std::to_string(value)); };
    matchResultText->SetContent(Loc::Get(result));
    setNumber(*matchResultCoinsText, coins.result);
    goalsScoredText->SetContent(Format("{0} ({1}x{2})", Loc::Get("goals_scored"), coins.goalCount, coins.coinsPerGoal));
    setNumber(*goalsScoredCoinsText, coins.goalCount * coins.coinsPerGoal);
    setNumber(*cleanSheetCoinsText, coins.cleanSheet);
    setNumber(*motmCoinsText, coins.manOfTheMatch);
    setNumber(*stadiumCoinsText, coins.homeStadium);
    const int earned = coins.Total();
    const std::string label = Loc::Get("label_total");
    totalText->SetContent(earned < coins.minimumBonus ? Format("{0} ({1}+{2})", label, earned, coins.minimumBonus)
                                                      : Format("{0} ({1}x2)", label, earned));
    totalCoins = earned + coins.Bonus();
    SetCountUpProgress(1);
}

void CareerResult::SetCountUpProgress(float progress) {
    totalCoinsText->SetContent(std::to_string(std::lround(float(totalCoins) * progress)));
}

/// Shows the name, crest and portrait of the man of the match. They are left empty if `footballer` is nullptr.
void CareerResult::ShowManOfTheMatch(const SoccerPlayer* footballer) {
    const TeamPlayerDefinition* definition = footballer ? footballer->PlayerDef() : nullptr;
    const TeamDefinition* team =
        footballer && footballer->ParentTeam() ? footballer->ParentTeam()->teamDefinition : nullptr;
    motmName->SetContent(definition ? TeamDisplay::NameAndNumberOf(*definition).FullName() : "");
    motmTeamLogo->SetEnabled(team);
    if (team) motmTeamLogo->SetSprite(TeamDisplay::BadgeOf(*team));
    motmImage->SetEnabled(false);
    mugShot->GetMugShot(footballer, *motmImage);
}

}  // namespace Corvane::KeldarFootball
