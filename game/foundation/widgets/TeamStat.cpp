#include "game/foundation/widgets/TeamStat.h"

namespace Corvane::KeldarFootball {

namespace {
const ComponentRegistration<TeamStat> kTeamStat;
const ComponentRegistration<TeamStatsUI> kTeamStatsUI;
}  // namespace

void TeamStat::Describe(Type<TeamStat>& type) {
    type.Field("name", &TeamStat::statName);
    type.Field("value", &TeamStat::statValue);
}

void TeamStat::SetValue(int value) { statValue->SetContent(std::to_string(value)); }

void TeamStatsUI::Describe(Type<TeamStatsUI>& type) {
    type.Fields<&TeamStatsUI::attack, &TeamStatsUI::midfield, &TeamStatsUI::defense>();
}

void TeamStatsUI::SetStats(int attackRating, int midfieldRating, int defenseRating) {
    attack->SetValue(attackRating);
    midfield->SetValue(midfieldRating);
    defense->SetValue(defenseRating);
}

}  // namespace Corvane::KeldarFootball
