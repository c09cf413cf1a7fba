#pragma once

#include "game/menu/pieces/teams/SquadList.h"

namespace Corvane::KeldarFootball {

/// One of the best men of the player's league, by one figure.
struct StatisticsTopPlayer {
    const TeamPlayerDefinition* player = nullptr;
    float score = 0;
};

/// The best first. Among equals he stands in front whose club stands higher; then it goes by their line-up.
std::vector<StatisticsTopPlayer> FindTopPlayers(SquadFigure figure);

/// Their list.
class RealCareerStatisticsTopPlayers : public RowList {
public:
    static void Describe(Type<RealCareerStatisticsTopPlayers>& type);
    void Show();

private:
    void Fill(Object& line, const StatisticsTopPlayer& man, size_t place) const;

    SquadFigure figure = SquadFigure::Goals;
};

}  // namespace Corvane::KeldarFootball
