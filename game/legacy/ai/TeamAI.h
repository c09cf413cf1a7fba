#pragma once

#include "game/legacy/ai/AIController.h"
#include "game/pitch/contracts/TeamAIBase.h"

namespace Corvane::KeldarFootball {
class GameBase;
}

namespace Corvane::KeldarFootball::AI::v1 {

class AI;

enum class AIState { Init, AIStart, RecalculateWeights, AIEnd };

/// The AI of a legacy team (version 1). The footballers make their own decisions, one after another. This class only
/// prevents two of them from running to the same cell.
class TeamAI : public TeamAIBase {
public:
    static void Describe(Type<TeamAI>& type);

    void Setup(Team& team) override { parentTeam = &team; }
    /// Assigns a position in the formation to each footballer.
    void SetupPlayers() override;
    void InitAI() override;
    void StartPlaying() override { state = AIState::AIStart; }
    void Tick(float dt) override;

    /// Updates the next footballer and returns his controller, or nullptr if he is skipped this time.
    AIController* DoRecalculateWeightsSingle();
    /// Raised when the cell weights of a footballer have been updated.
    static inline Event<const AIController*> WeightsRecalculated;

private:
    Routine RunUpdates();
    Routine RecalculateWeights();
    bool IsUpdateDue(const AIController& controller) const;
    void MarkBestRegions();
    /// Locks each overmarked cell for the first footballer who marked it. Returns whether `controller` has lost his
    /// cell.
    bool ResolveOvermarkedRegions(const AIController& controller);

    Ref<Team> parentTeam;
    Ref<GameBase> game;
    Ref<AI> settings;
    std::string formation;                   // name of a FormationSO in content
    std::vector<Ref<AIController>> players;  // by team slot
    AIController::Marks regionMarks;
    std::vector<AIController*> unmarked;  // footballers who have lost their cells
    AIState state = AIState::Init;
    bool isRunningUpdates = false;
    int currentPlayer = -1;
};

}  // namespace Corvane::KeldarFootball::AI::v1
