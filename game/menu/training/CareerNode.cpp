#include "game/menu/training/CareerNode.h"

#include "game/catalogue/TrophyDatabase.h"
#include "game/foundation/texts/Loc.h"

namespace Corvane::KeldarFootball {

namespace {
const Register<CareerNode> kRegistered;
constexpr float kGlowTurns = 10;  // degrees a second
}  // namespace

void CareerNodeLook::Describe(Type<CareerNodeLook>& type) {
    type.Field("background", &CareerNodeLook::background);
    type.Field("icon", &CareerNodeLook::icon);
    type.Field("iconSize", &CareerNodeLook::iconSize);
    type.Field("iconY", &CareerNodeLook::iconY);
    type.Field("iconColor", &CareerNodeLook::iconColor);
    type.Field("nameColor", &CareerNodeLook::nameColor);
}

void CareerNode::Describe(Type<CareerNode>& type) {
    type.Base<NodeMapNode>();
    type.Field("looks", &CareerNode::looks);
    type.Field("background", &CareerNode::bg);
    type.Field("icon", &CareerNode::icon);
    type.Field("label", &CareerNode::nodeNameParent);
    type.Field("name", &CareerNode::nodeName);
    type.Field("lock", &CareerNode::trophyLock).Optional();
    type.Field("glow", &CareerNode::glow).Optional();
}

void CareerNode::Setup(const CareerDefinition& definition) {
    careerDefinition = &definition;
    const TrophyDefinition* prize =
        Database::Get<TrophyDatabase>().GetTrophyByCareerId(definition.id, GameType::Pratcise);
    if (prize) trophy = prize->trophyUnlockedSprite, lockedTrophy = prize->trophyLockedSprite;
    nodeNameParent->SetActive(false);
    UpdateLabel();
}

void CareerNode::UpdateLabel() {
    const bool isLevel = careerDefinition->type == CareerNodeType::Pratcise;
    const std::string text = careerDefinition->type == CareerNodeType::Interactive ? Loc::Get("season_choose")
                             : isLevel                                             ? careerDefinition->LocalizedLabel()
                                                                                   : careerDefinition->LocalizedTitle();
    if (text.empty()) return;
    nodeNameParent->SetActive(true);
    nodeName->SetContent(text);
}

void CareerNode::UpgradeProgress(const CareerProgressNode* record, bool forceLock) {
    const bool isOpen = record && record->open && !forceLock;
    state = !isOpen ? CareerNodeState::Locked : record->completed ? CareerNodeState::Complete : CareerNodeState::Open;
    if (trophyLock) trophyLock->SetActive(state == CareerNodeState::Locked);
    if (glow) glow->SetActive(state == CareerNodeState::Open);
    if (looks.size() <= size_t(state)) return;
    const CareerNodeLook& look = looks[size_t(state)];
    bg->SetLook(look.background);
    icon->SetSprite(look.icon.IsSet() ? look.icon : state == CareerNodeState::Locked ? lockedTrophy : trophy);
    icon->color = look.iconColor;
    icon->GetObject().GetRect()->SetSize(Vec2(look.iconSize));
    icon->GetObject().GetRect()->SetPosition({0, look.iconY});
    nodeName->color = look.nameColor;
}

void CareerNode::Update() {
    if (glow) glow->SetLocalRotation(glow->LocalRotation() * FromEuler({0, 0, kGlowTurns * Delta()}));
}

}  // namespace Corvane::KeldarFootball
