#pragma once

#include "game/pitch/footballer/SoccerPlayer.h"

namespace Corvane::KeldarFootball {

class LevelMode;
class StagedPictures;
struct TeamDefinition;
struct TeamJersey;
struct TeamPlayerDefinition;

/// The player's team in a level: the club or nation, its footballers, and the kits of both sides.
class LevelTeam {
public:
    /// Selects the player's team and the kits of both sides: the kit that the player has chosen for this mode, and
    /// matching kits for the opponents and the goalkeepers.
    void SelectTeam(LevelMode& mode);
    int TeamId() const;

    /// Registers a footballer for DressFootballers.
    void AddFootballer(SoccerPlayer& player) { pendingFootballers.push_back(&player); }
    /// Dresses one footballer per frame, because building his model takes a while.
    Routine DressFootballers();
    /// Prepares the footballers who celebrate after a win: usually the captain and a teammate, in the kit that they
    /// played in.
    void PrepareWinners(StagedPictures& pictures) const;

private:
    void InitPlayerDefinitions();
    void Dress(SoccerPlayer& player);

    const TeamDefinition* selectedTeam = nullptr;
    const TeamJersey *playerJersey = nullptr, *opponentJersey = nullptr, *goalkeeperJersey = nullptr;
    std::array<const TeamPlayerDefinition*, 11> playerDefinitions{};  // the goalkeeper first, then usually the captain
    int captainId = 0;
    int nextDefinitionIndex = 1;  // index in `playerDefinitions` of the next footballer
    std::vector<Ref<SoccerPlayer>> pendingFootballers;
};

}  // namespace Corvane::KeldarFootball
