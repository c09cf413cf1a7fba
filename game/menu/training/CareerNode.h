#pragma once

#include "game/catalogue/modes/CareerDatabase.h"
#include "game/menu/pieces/NodeMapDisc.h"
#include "game/modes/CareerProgress.h"

namespace Corvane::KeldarFootball {

class CareerNode : public NodeMapDisc {
public:
    static void Describe(Type<CareerNode>& type) { type.Base<NodeMapDisc>(); }

    const CareerDefinition& Definition() const { return *careerDefinition; }
    void Setup(const CareerDefinition& definition);
    void UpdateLabel();
    /// Shows the node's progress, or a locked node if `record` is nullptr. `forceLock`: shows the node as locked,
    /// because an animation will unlock it.
    void UpgradeProgress(const CareerProgressNode* record, bool forceLock);

private:
    const CareerDefinition* careerDefinition = nullptr;
};

}  // namespace Corvane::KeldarFootball
