#pragma once

#include "game/menu/challenges/DailyChallengeNode.h"

namespace Corvane::KeldarFootball {

/// The road of daily challenges: five levels, then the trophy. After a win, the next node opens once its line has
/// grown.
class DailyChallengeRoad : public Component {
public:
    static void Describe(Type<DailyChallengeRoad>& type);

    /// Shows a new road without animation. `wonLevel`: the level just won, whose next node is yet to be unlocked, or 0.
    void Setup(const DailyChallengeProgress& shown, int wonLevel);
    /// Updates all nodes and lines.
    void Refresh();

    /// Starts unlocking the next node.
    void StartUnlock() { isGrowing = opening > 0; }
    bool IsGrowing() const { return isGrowing; }
    bool HasPendingUnlock() const { return opening > 0 && !isGrowing; }
    /// The points of the last level that aren't counted yet. They are added while the line grows.
    int PendingPoints() const;

    const std::vector<Ref<DailyChallengeBaseNode>>& Nodes() const { return nodes; }
    /// nullptr if no node has this ID.
    DailyChallengeBaseNode* Node(int id) const;
    /// Moves the ring to a node; nullptr hides it.
    void Select(const DailyChallengeBaseNode* node) { selected = node; }

    void Update() override;

private:
    void LayLines();
    void GrowLine(float dt);
    void PulseRing() const;
    void Remind(float dt);

    std::vector<Ref<DailyChallengeBaseNode>> nodes;
    std::vector<Ref<Ribbon>> lines;  ///< each connects a node to the next one
    Ref<Object> ring;
    Ref<const DailyChallengeBaseNode> selected;

    const DailyChallengeProgress* progress = nullptr;
    int opening = 0;  ///< index of the node to unlock; 0 if none
    bool isGrowing = false;
    float share = 0;       ///< how much of its line has grown, 0 to 1
    float reminder = 0;    ///< seconds until repeatable nodes are animated again
    float lineWidth = -1;  ///< the road's width when the lines were laid out
};

}  // namespace Corvane::KeldarFootball
