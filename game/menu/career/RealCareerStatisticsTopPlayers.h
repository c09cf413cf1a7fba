#pragma once

#include "game/menu/pieces/teams/SquadList.h"

namespace Corvane::KeldarFootball {

/// A footballer in a ranking of the player's league, with his value in the ranked statistic.
struct StatisticsTopPlayer {
    const TeamPlayerDefinition* player = nullptr;
    float score = 0;
};

/// The league's best footballers in a statistic, best first. Ties are broken by the club's position in the table, then
/// by the position in the line-up.
std::vector<StatisticsTopPlayer> FindTopPlayers(SquadStat stat);

/// A list of the league's best footballers in one statistic.
class RealCareerStatisticsTopPlayers : public RowList {
public:
    static void Describe(Type<RealCareerStatisticsTopPlayers>& type);
    void Show();

private:
    void FillRow(Object& rowObject, const StatisticsTopPlayer& entry, size_t rowIndex) const;

    SquadStat stat = SquadStat::Goals;
};

}  // namespace Corvane::KeldarFootball
