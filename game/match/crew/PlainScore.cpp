#include "game/match/crew/PlainScore.h"

#include "engine/base/Format.h"
#include "game/catalogue/TeamDefinition.h"
#include "game/match/director/Game.h"

namespace Corvane::KeldarFootball {

namespace {
const Register<PlainScore> kRegistered;
}

void PlainScore::Describe(Type<PlainScore>& type) {
    type.Field("home", &PlainScore::home);
    type.Field("score", &PlainScore::score);
    type.Field("away", &PlainScore::away);
}

void PlainScore::SetUp(Game& match) {
    home->SetContent(match.HomeTeam().teamDefinition->shortestName);
    away->SetContent(match.AwayTeam().teamDefinition->shortestName);
    ScoreChanged();
}

void PlainScore::ScoreChanged() {
    const Goals goals = Game::Instance()->score.goals;
    score->SetContent(Format("{0} – {1}", goals.home, goals.away));
}

}  // namespace Corvane::KeldarFootball
