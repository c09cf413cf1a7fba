#pragma once

#include "engine/ui/Graphic.h"
#include "game/foundation/basics/GameTypes.h"

namespace Corvane::KeldarFootball {

/// A labelled number, such as a team's attack rating.
class TeamStat : public Component {
public:
    static void Describe(Type<TeamStat>& type);
    void SetValue(int value);

private:
    Ref<Text> statName, statValue;
};

class TeamStatsUI : public Component {
public:
    static void Describe(Type<TeamStatsUI>& type);
    void SetStats(int attackRating, int midfieldRating, int defenseRating);

private:
    Ref<TeamStat> attack, midfield, defense;
};

}  // namespace Corvane::KeldarFootball
