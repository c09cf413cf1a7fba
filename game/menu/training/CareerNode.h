#pragma once

#include "game/catalogue/modes/CareerDatabase.h"
#include "game/menu/pieces/CircularMapNode.h"
#include "game/modes/CareerProgress.h"

namespace Corvane::KeldarFootball {

class CareerNode : public CircularMapNode {
public:
    static void Describe(Type<CareerNode>& type) { type.Base<CircularMapNode>(); }

    const CareerDefinition& Definition() const { return *careerDefinition; }
    void Setup(const CareerDefinition& definition);
    void UpdateLabel();
    /// Shows the node's progress. The node looks locked if `record` is nullptr or `forceLock` is true, for example
    /// until its unlock animation plays.
    void UpgradeProgress(const CareerProgressNode* record, bool forceLock);

private:
    const CareerDefinition* careerDefinition = nullptr;
};

}  // namespace Corvane::KeldarFootball
