#include "game/training/minigames/RaceGate.h"

#include "engine/base/Format.h"
#include "engine/ui/Graphic.h"

namespace Corvane::KeldarFootball {

namespace {
const ComponentRegistration<RaceGate> kRaceGate;
}

void RaceGate::Describe(Type<RaceGate>& type) {
    type.Fields<&RaceGate::frame, &RaceGate::bars>();
    type.Field("counters", &RaceGate::counters).MarkOptional();
}

void RaceGate::OnCreate() { uprightPosition = frame->LocalPosition(); }

void RaceGate::Close(int objectiveCount) {
    requiredObjectives = objectiveCount;
    isOpen = false;
    tiltProgress = 0;
    frame->SetLocalPosition(uprightPosition);
    frame->SetLocalRotation(Quat(1, 0, 0, 0));
    for (Text* counter : counters) counter->color = Color();
    ShowProgress(0);
}

void RaceGate::ShowProgress(int completedObjectives) {
    for (Text* counter : counters) counter->SetContent(Format("{0}/{1}", completedObjectives, requiredObjectives));
    for (int i = 0; i < int(bars.size()); ++i) bars[size_t(i)]->SetActive(i < int(bars.size()) - completedObjectives);
}

void RaceGate::Open(bool hasRunnerFailed) {
    if (std::exchange(isOpen, true)) return;
    if (!hasRunnerFailed) ShowProgress(requiredObjectives);
    for (Text* counter : counters) counter->color = hasRunnerFailed ? Color(1, 0, 0) : Color(0, 1, 0);
}

void RaceGate::Update() {
    constexpr float kTiltSpeed = 4, kSinkSpeed = 10, kMinHeight = -10, kFlatAngle = 90;
    const Vec3 position = frame->LocalPosition();
    if (!isOpen || position.y <= kMinHeight) return;
    tiltProgress = Clamp01(tiltProgress + kTiltSpeed * DeltaTime());
    frame->SetLocalRotation(glm::angleAxis(Radians(kFlatAngle * tiltProgress), kRight));
    if (tiltProgress == 1) frame->SetLocalPosition(position - kUp * (kSinkSpeed * DeltaTime()));
}

}  // namespace Corvane::KeldarFootball
