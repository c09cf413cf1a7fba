#include "game/menu/pieces/CircularMapNode.h"

namespace Corvane::KeldarFootball {

namespace {
constexpr float kGlowSpeed = 10;  // degrees per second
}

void NodeLook::Describe(Type<NodeLook>& type) {
    type.Fields<&NodeLook::background, &NodeLook::icon, &NodeLook::iconSize, &NodeLook::iconY, &NodeLook::iconColor,
                &NodeLook::nameColor>();
}

void CircularMapNode::Describe(Type<CircularMapNode>& type) {
    type.Base<MapNode>();
    type.Fields<&CircularMapNode::looks>();
    type.Field("background", &CircularMapNode::bg);
    type.Fields<&CircularMapNode::icon>();
    type.Field("label", &CircularMapNode::nodeNameParent);
    type.Field("name", &CircularMapNode::nodeName);
    type.Field("lockIcon", &CircularMapNode::lockIcon).MarkOptional();
    type.Field("glow", &CircularMapNode::glow).MarkOptional();
    type.Fields<&CircularMapNode::glowState>();
}

void CircularMapNode::SetName(const std::string& text) {
    nodeNameParent->SetActive(!text.empty());
    nodeName->SetContent(text);
}

void CircularMapNode::SetTrophy(const TrophyDefinition& definition) {
    trophyPicture = definition.trophyUnlockedSprite;
    lockedTrophyPicture = definition.trophyLockedSprite;
}

void CircularMapNode::SetState(NodeState newState) {
    state = newState;
    if (lockIcon) lockIcon->SetActive(state == NodeState::Locked);
    if (glow) glow->SetActive(state == glowState);
    if (looks.size() <= size_t(state)) return;
    const NodeLook& look = looks[size_t(state)];
    bg->SetStyleName(look.background);
    icon->SetSprite(look.icon.IsSet() ? look.icon : state == NodeState::Locked ? lockedTrophyPicture : trophyPicture);
    icon->color = look.iconColor;
    icon->GetObject().GetLayoutRect()->SetSize(Vec2(look.iconSize));
    icon->GetObject().GetLayoutRect()->SetPosition({icon->GetObject().GetLayoutRect()->Position().x, look.iconY});
    nodeName->color = look.nameColor;
}

void CircularMapNode::Update() {
    if (glow) glow->SetLocalRotation(glow->LocalRotation() * FromEuler({0, 0, kGlowSpeed * DeltaTime()}));
}

}  // namespace Corvane::KeldarFootball
