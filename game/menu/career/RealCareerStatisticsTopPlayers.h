#pragma once

#include "game/menu/pieces/teams/SquadList.h"

namespace Corvane::KeldarFootball {

/// One of the best footballers in the player's league, by one statistic.
struct StatisticsTopPlayer {
    const TeamPlayerDefinition* player = nullptr;
    float score = 0;
};

/// The league's best footballers, best first. Ties: first the club's position in the table, then the line-up.
std::vector<StatisticsTopPlayer> FindTopPlayers(SquadStat figure);

/// Lists the league's best footballers by one statistic.
class RealCareerStatisticsTopPlayers : public RowList {
public:
    static void Describe(Type<RealCareerStatisticsTopPlayers>& type);
    void Show();

private:
    void Fill(Object& line, const StatisticsTopPlayer& man, size_t place) const;

    SquadStat figure = SquadStat::Goals;
};

}  // namespace Corvane::KeldarFootball
