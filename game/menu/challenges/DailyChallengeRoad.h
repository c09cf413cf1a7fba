#pragma once

#include "game/menu/challenges/DailyChallengeNode.h"

namespace Corvane::KeldarFootball {

/// The road of daily challenges, with five levels and the trophy. After a win, a line grows to the next node and
/// unlocks it.
class DailyChallengeRoad : public Component {
public:
    static void Describe(Type<DailyChallengeRoad>& type);

    /// Shows the road without animation. `wonLevel`: the level that was just won, if the next node still has to be
    /// unlocked, otherwise 0.
    void Setup(const DailyChallengeProgress& shown, int wonLevel);
    void Refresh();

    void StartUnlock() { isUnlocking = unlockingIndex > 0; }
    bool IsUnlocking() const { return isUnlocking; }
    bool HasPendingUnlock() const { return unlockingIndex > 0 && !isUnlocking; }
    /// The points from the last level that aren't included in the ladder yet. They are added while the line grows.
    int PendingPoints() const;

    const std::vector<Ref<DailyChallengeBaseNode>>& Nodes() const { return nodes; }
    /// The node with this ID, or nullptr.
    DailyChallengeBaseNode* FindNode(int id) const;
    /// Moves the selection ring to a node. nullptr hides the ring.
    void Select(const DailyChallengeBaseNode* node) { selected = node; }

    void Update() override;

private:
    void LayOutLines();
    void GrowLine(float dt);
    void PulseRing() const;
    void UpdateReminder(float dt);

    std::vector<Ref<DailyChallengeBaseNode>> nodes;
    std::vector<Ref<Ribbon>> lines;  ///< from each node to the next one
    Ref<Object> selectionRing;
    Ref<const DailyChallengeBaseNode> selected;

    const DailyChallengeProgress* progress = nullptr;
    int unlockingIndex = 0;  ///< index of the node to unlock; 0 if there is none
    bool isUnlocking = false;
    float lineProgress = 0;       ///< length of the growing line, 0 to 1
    float timeUntilReminder = 0;  ///< seconds until the next reminder of levels with stars left to win
    float lineWidth = -1;         ///< width of the road when the lines were last laid out
};

}  // namespace Corvane::KeldarFootball
