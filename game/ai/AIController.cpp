#include "game/ai/AIController.h"

#include "game/ai/AiTestPlayer.h"

namespace Corvane::KeldarFootball::AI::v2 {

namespace {
const ComponentRegistration<AIController> kAIController;
}

void AIController::OnCreate() {
    parentPlayer = GetObject().Get<SoccerPlayer>();
    parentPlayerAi = dynamic_cast<AiTestPlayer*>(parentPlayer.Get());
}

FieldObjectType AIController::Type() const { return parentPlayer ? parentPlayer->Type() : FieldObjectType::Unknown; }

}  // namespace Corvane::KeldarFootball::AI::v2
