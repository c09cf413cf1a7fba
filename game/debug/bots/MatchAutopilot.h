#pragma once

#include "game/debug/bots/MatchTouches.h"

namespace Corvane::KeldarFootball {

class MatchStage;
class MatchOptions;
enum class RestartType;
class Team;

/// Plays headless matches in place of the player. The AI controls the player's team, and simulated touches do what only
/// the player can do: tap to continue, end breaks, take penalties and dive. If the scene's name contains the option
/// "touch", simulated touches also take the other set pieces. If it contains "person", a MatchBot plays instead.
///
/// In a match that was started directly, Tab switches control of the player's team between the player and the AI.
class MatchAutopilot : public Component {
public:
    static void Describe(Type<MatchAutopilot>& type);

    void OnEnable() override;
    void OnDisable() override;
    void OnStart() override;
    void Update() override;

private:
    void OnPlayStopped(RestartType restart, Team& team);
    void OnPlayResumed() { isTakingSetPiece = false; }
    /// Gives control of the player's team to the player if `isHuman` is true, or to the AI otherwise.
    void SetHumanControl(bool isHuman);
    Routine Dive();

    Ref<MatchStage> game;
    Ref<MatchOptions> matchOptions;
    SimulatedTouches touches{*this};
    bool isActive = false, isTakingSetPiece = false;
    std::optional<bool> savedSwipeSetting;  // the player's own control scheme, restored at the end
    TapPromptDetector tapPromptDetector;
    Ref<RunningRoutine> currentAction;
};

}  // namespace Corvane::KeldarFootball
