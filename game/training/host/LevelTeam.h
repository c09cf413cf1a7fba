#pragma once

#include "game/pitch/footballer/SoccerPlayer.h"

namespace Corvane::KeldarFootball {

class LevelMode;
class StagedPictures;
struct TeamDefinition;
struct TeamJersey;
struct TeamPlayerDefinition;

/// The player's team in a level, with its footballers and the kits of both sides.
class LevelTeam {
public:
    /// Selects the player's team for a game mode, and the kits of both sides.
    void SelectTeam(LevelMode& mode);
    int TeamId() const;

    /// Registers a footballer for DressFootballers.
    void AddFootballer(SoccerPlayer& player) { pendingFootballers.push_back(&player); }
    /// Dresses one footballer per frame, because building a model takes a while.
    Routine DressFootballers();
    /// Dresses the two footballers who celebrate on the result screen after a win, usually the captain and a teammate.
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
