#pragma once

#include "game/catalogue/modes/DailyChallengeDatabase.h"
#include "game/menu/pieces/NodeMapDisc.h"

namespace Corvane::KeldarFootball {

/// A mini-game on the map of all of them. Its icon turns now and then.
class LevelsDebugNode : public NodeMapDisc {
public:
    static void Describe(Type<LevelsDebugNode>& type);
    void Setup();
    /// The level's title. One that the catalogue lacks shows its number.
    void UpdateLabel(const DailyChallengeDefinition* level);
    void Update() override;

private:
    float rotateTimer = 0;
};

}  // namespace Corvane::KeldarFootball
