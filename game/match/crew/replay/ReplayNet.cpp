#include "game/match/crew/replay/ReplayNet.h"

namespace Corvane::KeldarFootball {

namespace {
const Register<ReplayNet> kReplayNet;
}

void ReplayNet::OnCreate() { net = GetObject().Get<GoalNet>(); }

void ReplayNet::SetFrame(float frame) {
    const int index = int(std::floor(frame));
    if (index < 0 || index >= shapes.Count()) return;
    const GoalNet::Shape &from = shapes[index], &next = shapes[std::min(index + 1, shapes.Count() - 1)];
    const float fraction = frame - float(index);
    net->Pull({glm::mix(from.point, next.point, fraction), glm::mix(from.depth, next.depth, fraction)});
}

}  // namespace Corvane::KeldarFootball
