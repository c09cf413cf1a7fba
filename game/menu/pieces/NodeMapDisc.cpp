#include "game/menu/pieces/NodeMapDisc.h"

namespace Corvane::KeldarFootball {

namespace {
constexpr float kGlowSpeed = 10;  // degrees per second
}

void NodeLook::Describe(Type<NodeLook>& type) {
    type.Fields<&NodeLook::background, &NodeLook::icon, &NodeLook::iconSize, &NodeLook::iconY, &NodeLook::iconColor,
                &NodeLook::nameColor>();
}

void NodeMapDisc::Describe(Type<NodeMapDisc>& type) {
    type.Base<NodeMapNode>();
    type.Fields<&NodeMapDisc::looks>();
    type.Field("background", &NodeMapDisc::bg);
    type.Fields<&NodeMapDisc::icon>();
    type.Field("label", &NodeMapDisc::nodeNameParent);
    type.Field("name", &NodeMapDisc::nodeName);
    type.Field("lock", &NodeMapDisc::lock).MarkOptional();
    type.Field("glow", &NodeMapDisc::glow).MarkOptional();
}

void NodeMapDisc::SetName(const std::string& text) {
    nodeNameParent->SetActive(!text.empty());
    nodeName->SetContent(text);
}

void NodeMapDisc::SetTrophy(const TrophyDefinition& definition) {
    trophy = definition.trophyUnlockedSprite;
    lockedTrophy = definition.trophyLockedSprite;
}

void NodeMapDisc::SetState(NodeState newState) {
    state = newState;
    if (lock) lock->SetActive(state == NodeState::Locked);
    if (glow) glow->SetActive(state == NodeState::Open);
    if (looks.size() <= size_t(state)) return;
    const NodeLook& look = looks[size_t(state)];
    bg->SetStyleName(look.background);
    icon->SetSprite(look.icon.IsSet() ? look.icon : state == NodeState::Locked ? lockedTrophy : trophy);
    icon->color = look.iconColor;
    icon->GetObject().GetRect()->SetSize(Vec2(look.iconSize));
    icon->GetObject().GetRect()->SetPosition({icon->GetObject().GetRect()->Position().x, look.iconY});
    nodeName->color = look.nameColor;
}

void NodeMapDisc::Update() {
    if (glow) glow->SetLocalRotation(glow->LocalRotation() * FromEuler({0, 0, kGlowSpeed * DeltaTime()}));
}

}  // namespace Corvane::KeldarFootball
