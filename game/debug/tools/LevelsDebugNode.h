#pragma once

#include "game/catalogue/modes/DailyChallengeDatabase.h"
#include "game/menu/pieces/CircularMapNode.h"

namespace Corvane::KeldarFootball {

/// A mini-game's node on the developer map of all mini-games (LevelsDebugUI). Its icon spins every few seconds.
class LevelsDebugNode : public CircularMapNode {
public:
    static void Describe(Type<LevelsDebugNode>& type);
    void Setup();
    /// Shows the level's title, or the node's id if `level` is nullptr.
    void UpdateLabel(const DailyChallengeDefinition* level);
    void Update() override;

private:
    float rotateTimer = 0;
};

}  // namespace Corvane::KeldarFootball
