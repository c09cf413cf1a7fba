#pragma once

#include "game/menu/challenges/DailyChallengeNode.h"

namespace Corvane::KeldarFootball {

/// The map of the daily challenges, with five levels and a trophy. After a win, a line grows to the next node and
/// unlocks it.
class DailyChallengeMap : public Component {
public:
    static void Describe(Type<DailyChallengeMap>& type);

    /// Shows the saved progress. `wonNodeId` is the ID of the level that the player has just won, or 0. The next node
    /// looks locked until its unlock animation plays.
    void Setup(const DailyChallengeProgress& newProgress, int wonNodeId);
    void Refresh();

    void StartUnlock() { isUnlocking = nodeToUnlockIndex > 0; }
    bool IsUnlocking() const { return isUnlocking; }
    bool HasPendingUnlock() const { return nodeToUnlockIndex > 0 && !isUnlocking; }
    /// The points from the last level that the leaderboard doesn't show yet. They decrease to 0 during the unlock
    /// animation.
    int PointsNotYetShown() const;

    const std::vector<Ref<DailyChallengeBaseNode>>& Nodes() const { return nodes; }
    /// The node with this ID, or nullptr.
    DailyChallengeBaseNode* FindNode(int id) const;
    /// Moves the selection ring to `node`, or hides the ring if `node` is nullptr.
    void SetSelectedNode(const DailyChallengeBaseNode* node) { selectedNode = node; }

    void Update() override;

private:
    void LayOutLines();
    void GrowLine(float dt);
    void PulseSelectionRing() const;
    void UpdateMissingStarsReminder(float dt);

    std::vector<Ref<DailyChallengeBaseNode>> nodes;
    std::vector<Ref<Polyline>> lines;  ///< from each node to the next one
    Ref<Object> selectionRing;
    Ref<const DailyChallengeBaseNode> selectedNode;

    const DailyChallengeProgress* progress = nullptr;
    int nodeToUnlockIndex = 0;  ///< index of the node to unlock; 0 if there is none
    bool isUnlocking = false;
    float lineProgress = 0;                   ///< length of the growing line, 0 to 1
    float timeUntilMissingStarsReminder = 0;  ///< seconds until the next reminder of levels with stars left to win
    float lastLayoutWidth = -1;               ///< width of the map when the lines were last laid out
};

}  // namespace Corvane::KeldarFootball
