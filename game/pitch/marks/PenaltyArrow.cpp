#include "game/pitch/marks/PenaltyArrow.h"

#include "game/pitch/contracts/GameBase.h"
#include "game/pitch/marks/TackleLine.h"

namespace Corvane::KeldarFootball {

namespace {
const ComponentRegistration<PenaltyArrow> kPenaltyArrow;
}

void PenaltyArrow::Describe(Type<PenaltyArrow>& type) {
    type.Fields<&PenaltyArrow::arrow>();
    type.Field("shadow", &PenaltyArrow::arrowShadow);
    type.Field("aimLine", &PenaltyArrow::aimLine).MarkOptional();
    type.Fields<&PenaltyArrow::aimLineLength>();
}

void PenaltyArrow::Setup(Vec3 position, float yaw) {
    constexpr float kLowestY = 0.375f;
    position.y = std::max(position.y, kLowestY);
    GetObject().SetPositionAndRotation(position, YawRotation(yaw));
}

void PenaltyArrow::SetValues(float yaw, float elevation) {
    constexpr float kShadowGrowth = 0.25f;
    const float steepness = minAngles.y == maxAngles.y ? 1 : InverseLerp(minAngles.y, maxAngles.y, elevation);
    arrow->SetLocalRotation(FromEuler({0, yaw, elevation * drawnElevation}));
    arrowShadow->SetLocalRotation(YawRotation(yaw));
    const Vec3 scale = arrow->LocalScale();
    arrowShadow->SetLocalScale({scale.x * (1 + kShadowGrowth * steepness), scale.y, scale.z});
    SetAimLineEnd(GetObject().Position() + DirectionAt(yaw) * aimLineLength);
}

void PenaltyArrow::SetAimLineEnd(Vec3 point) {
    if (aimLine) aimLine->Setup(GetObject(), point);
}

void PenaltyArrow::SetConstraintsX(float min, float max) {
    minAngles.x = min;
    maxAngles.x = max;
}
void PenaltyArrow::SetConstraintsY(float min, float max) {
    minAngles.y = min;
    maxAngles.y = max;
}
void PenaltyArrow::ResetConstraints() {
    minAngles = kDefaultMinAngles;
    maxAngles = kDefaultMaxAngles;
}

void PenaltyArrow::SetScale(float scale) {
    for (Object* part : {arrow.Get(), arrowShadow.Get()}) part->SetLocalScale(Vec3(scale));
}
void PenaltyArrow::SetLength(float length) {
    const Vec3 scale = arrow->LocalScale();
    for (Object* part : {arrow.Get(), arrowShadow.Get()}) part->SetLocalScale({length, scale.y, scale.z});
}

void PenaltyArrow::Show(bool visible, bool withAimLine) {
    arrow->SetActive(visible);
    arrowShadow->SetActive(visible);
    if (aimLine) aimLine->Show(visible && withAimLine && aimLineLength > 0);
}

SetPieceAim SetPieceAim::Current() {
    SetPieceAim aim;
    if (const GameBase* game = GameBase::Instance())
        aim = {.arrow = game->penaltyArrow, .angle = game->ShootingAngle()};
    aim.direction = aim.arrow ? aim.arrow->DirectionAt(aim.angle.x) : YawRotation(aim.angle.x) * kRight;
    return aim;
}

}  // namespace Corvane::KeldarFootball
