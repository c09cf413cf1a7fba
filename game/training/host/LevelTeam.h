#pragma once

#include "game/pitch/footballer/SoccerPlayer.h"

namespace Corvane::KeldarFootball {

class LevelMode;
class RenderedImages;
struct TeamDefinition;
struct TeamJersey;
struct TeamPlayerDefinition;

/// The player's team in a training level, and the kits of both sides.
class LevelTeam {
public:
    /// Loads the team that the player has chosen for a game mode, and selects the kits of both sides.
    void SelectTeam(LevelMode& mode);
    int TeamId() const;

    /// Registers a footballer for BuildFootballerModels.
    void AddFootballer(SoccerPlayer& player) { pendingFootballers.push_back(&player); }
    /// Builds the models of all registered footballers, one per frame to avoid long frames.
    Routine BuildFootballerModels();
    /// Sets up the images of the two footballers who celebrate on the result screen after a win.
    void PrepareWinnerImages(RenderedImages& images) const;

private:
    void InitPlayerDefinitions();
    void BuildFootballerModel(SoccerPlayer& player);

    const TeamDefinition* selectedTeam = nullptr;
    const TeamJersey *playerTeamJersey = nullptr, *opponentJersey = nullptr, *goalkeeperJersey = nullptr;
    std::array<const TeamPlayerDefinition*, 11> playerDefinitions{};  // the goalkeeper first, then usually the captain
    int captainId = 0;
    int nextDefinitionIndex = 1;  // index in `playerDefinitions` of the next footballer
    std::vector<Ref<SoccerPlayer>> pendingFootballers;
};

}  // namespace Corvane::KeldarFootball
