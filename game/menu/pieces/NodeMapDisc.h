#pragma once

#include "game/catalogue/modes/TrophyDatabase.h"
#include "game/menu/pieces/NodeMapNode.h"

namespace Corvane::KeldarFootball {

enum class NodeState { Open, Complete, Locked };

/// What a node looks like in one state.
struct NodeLook {
    static void Describe(Type<NodeLook>& type);
    std::string background;  ///< of its panel
    Asset<Picture> icon;     ///< none: a trophy shows itself
    float iconSize = 160, iconY = 30;
    Color iconColor, nameColor;
};

/// A node that is a disc with an icon and a name. What is missing in its template it does not show; one without looks
/// is always the same.
class NodeMapDisc : public NodeMapNode {
public:
    static void Describe(Type<NodeMapDisc>& type);

    NodeState State() const { return state; }
    void SetName(const std::string& text);

    void Update() override;

protected:
    void SetState(NodeState value);
    void SetTrophy(const TrophyDefinition& prize);

    Ref<Image> icon;
    Ref<Text> nodeName;

private:
    NodeState state = NodeState::Locked;
    std::vector<NodeLook> looks;  ///< open, complete, locked
    Asset<Picture> trophy, lockedTrophy;
    Ref<Panel> bg;
    Ref<Object> nodeNameParent;
    Ref<Object> lock;  ///< shown while it is locked
    Ref<Object> glow;  ///< turns while it waits to be claimed
};

}  // namespace Corvane::KeldarFootball
