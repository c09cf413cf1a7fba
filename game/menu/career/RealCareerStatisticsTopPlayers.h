#pragma once

#include "game/menu/pieces/teams/SquadList.h"

namespace Corvane::KeldarFootball {

/// An entry in a ranking of the league's footballers. `score` is the footballer's value in the ranked statistic.
struct StatisticsTopPlayer {
    const TeamPlayerDefinition* player = nullptr;
    float score = 0;
};

/// The league's best footballers in a statistic, best first. Ties are broken by their clubs' positions in the table,
/// then by the order of the line-up.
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
