#include "game/match/crew/replay/ReplayNet.h"

namespace Corvane::KeldarFootball {

namespace {
const ComponentRegistration<ReplayNet> kReplayNet;
}

void ReplayNet::OnCreate() { net = GetObject().Get<GoalNet>(); }

void ReplayNet::SetFrame(float frame) {
    const int index = int(std::floor(frame));
    if (index < 0 || index >= deformations.Count()) return;
    const GoalNet::Deformation &from = deformations[index],
                               &next = deformations[std::min(index + 1, deformations.Count() - 1)];
    const float fraction = frame - float(index);
    net->SetDeformation({glm::mix(from.point, next.point, fraction), glm::mix(from.offset, next.offset, fraction)});
}

}  // namespace Corvane::KeldarFootball
