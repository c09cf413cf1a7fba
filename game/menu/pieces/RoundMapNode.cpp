/*
 * Draws a map node according to its state. SetState applies the entry of `looks` for that state,
 * while Update keeps the glow turning. SetTrophy only stores sprites, so it must come before the
 * SetState that is to show them.
 */
#include "game/menu/pieces/RoundMapNode.h"

namespace Corvane::KeldarFootball {

namespace {
constexpr float kGlowSpeed = 10;  // degrees per second
}

void NodeLook::Describe(Type<NodeLook>& type) {
    type.Fields<&NodeLook::background, &NodeLook::icon, &NodeLook::iconSize, &NodeLook::iconY, &NodeLook::iconColor,
                &NodeLook::nameColor>();
}

void RoundMapNode::Describe(Type<RoundMapNode>& type) {
    type.Base<MapNode>();
    type.Fields<&RoundMapNode::looks>();
    type.Field("background", &RoundMapNode::bg);
    type.Fields<&RoundMapNode::icon>();
    type.Field("label", &RoundMapNode::nodeNameParent);
    type.Field("name", &RoundMapNode::nodeName);
    type.Field("lockIcon", &RoundMapNode::lockIcon).MarkOptional();
    type.Field("glow", &RoundMapNode::glow).MarkOptional();
}

void RoundMapNode::SetName(const std::string& text) {
    nodeNameParent->SetActive(!text.empty());
    nodeName->SetContent(text);
}

void RoundMapNode::SetTrophy(const TrophyDefinition& definition) {
    trophyPicture = definition.trophyUnlockedSprite;
    lockedTrophyPicture = definition.trophyLockedSprite;
}

void RoundMapNode::SetState(NodeState newState) {
    state = newState;
    if (lockIcon) lockIcon->SetActive(state == NodeState::Locked);
    if (glow) glow->SetActive(state == NodeState::Open);
    // `looks` is indexed by the numeric value of NodeState. Without an entry, only the lock and
    // the glow change, and the previous look stays.
    if (looks.size() <= size_t(state)) return;
    const NodeLook& look = looks[size_t(state)];
    bg->SetStyleName(look.background);
    // The look's own icon takes precedence over the trophy's sprites.
    icon->SetSprite(look.icon.IsSet() ? look.icon : state == NodeState::Locked ? lockedTrophyPicture : trophyPicture);
    icon->color = look.iconColor;
    icon->GetObject().GetRect()->SetSize(Vec2(look.iconSize));
    icon->GetObject().GetRect()->SetPosition({icon->GetObject().GetRect()->Position().x, look.iconY});
    nodeName->color = look.nameColor;
}

void RoundMapNode::Update() {
    // Scaling by the frame time gives a full turn in 36 seconds at any frame rate.
    if (glow) glow->SetLocalRotation(glow->LocalRotation() * FromEuler({0, 0, kGlowSpeed * DeltaTime()}));
}

}  // namespace Corvane::KeldarFootball
