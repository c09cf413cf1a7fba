#pragma once

#include "game/catalogue/CareerDatabase.h"
#include "game/menu/pieces/NodeMapNode.h"
#include "game/modes/CareerProgress.h"

namespace Corvane::KeldarFootball {

enum class CareerNodeState { Open, Complete, Locked };

/// What a node looks like in one state.
struct CareerNodeLook {
    static void Describe(Type<CareerNodeLook>& type);
    std::string background;  ///< of its panel
    Asset<Picture> icon;     ///< none: a trophy shows itself
    float iconSize = 160, iconY = 30;
    Color iconColor, nameColor;
};

/// A node of the training map. What is missing in its template it does not show; one without looks is always the same.
class CareerNode : public NodeMapNode {
public:
    static void Describe(Type<CareerNode>& type);

    const CareerDefinition& Definition() const { return *careerDefinition; }
    void Setup(const CareerDefinition& definition);
    void UpdateLabel();
    /// None looks locked. `forceLock`: so does one that is still to open before the player's eyes.
    void UpgradeProgress(const CareerProgressNode* record, bool forceLock);
    CareerNodeState State() const { return state; }

    void Update() override;

private:
    const CareerDefinition* careerDefinition = nullptr;
    CareerNodeState state = CareerNodeState::Locked;
    std::vector<CareerNodeLook> looks;  ///< open, complete, locked
    Asset<Picture> trophy, lockedTrophy;
    Ref<Panel> bg;
    Ref<Image> icon;
    Ref<Object> nodeNameParent;
    Ref<Text> nodeName;
    Ref<Object> trophyLock;  ///< shown while it is locked
    Ref<Object> glow;        ///< turns while it waits to be claimed
};

}  // namespace Corvane::KeldarFootball
