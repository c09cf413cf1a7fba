#include "game/menu/training/CareerNode.h"

#include "game/foundation/texts/Loc.h"

namespace Corvane::KeldarFootball {

namespace {
const ComponentRegistration<CareerNode> kCareerNode;
}

void CareerNode::Setup(const CareerDefinition& definition) {
    careerDefinition = &definition;
    const auto* prize = Database::Get<TrophyDatabase>().GetTrophyByCareerId(definition.id);
    if (prize) SetTrophy(*prize);
    UpdateLabel();
}

void CareerNode::UpdateLabel() {
    const bool isLevel = careerDefinition->type == CareerNodeType::Pratcise;
    SetName(careerDefinition->type == CareerNodeType::Interactive ? Loc::Get("season_choose")
            : isLevel                                             ? careerDefinition->LocalizedLabel()
                                                                  : careerDefinition->LocalizedTitle());
}

void CareerNode::UpgradeProgress(const CareerProgressNode* record, bool forceLock) {
    const bool isOpen = record && record->open && !forceLock;
    SetState(!isOpen ? NodeState::Locked : record->completed ? NodeState::Complete : NodeState::Open);
}

}  // namespace Corvane::KeldarFootball
