#pragma once

#include "game/catalogue/modes/TrophyDatabase.h"
#include "game/menu/pieces/MapNode.h"

namespace Corvane::KeldarFootball {

enum class NodeState { Open, Complete, Locked };

/// The appearance of a node in one of its states.
struct NodeLook {
    static void Describe(Type<NodeLook>& type);
    std::string background;  ///< style of its panel
    Asset<Picture> icon;     ///< if empty, the trophy's picture is shown
    float iconSize = 160, iconY = 30;
    Color iconColor, nameColor;
};

/// A round node with an icon and a name. `looks` defines its appearance for each state.
class CircularMapNode : public MapNode {
public:
    static void Describe(Type<CircularMapNode>& type);

    NodeState State() const { return state; }
    void SetName(const std::string& text);

    void Update() override;

protected:
    void SetState(NodeState newState);
    void SetTrophy(const TrophyDefinition& definition);

    Ref<Image> icon;
    Ref<Text> nodeName;

private:
    NodeState state = NodeState::Locked;
    std::vector<NodeLook> looks;  ///< one for each state: open, complete and locked
    Asset<Picture> trophyPicture, lockedTrophyPicture;
    Ref<Panel> bg;
    Ref<Object> nodeNameParent;
    Ref<Object> lockIcon;  ///< shown while the node is locked
    Ref<Object> glow;      ///< rotates; shown in one state, for example behind a trophy to claim
    NodeState glowState = NodeState::Open;
};

}  // namespace Corvane::KeldarFootball
