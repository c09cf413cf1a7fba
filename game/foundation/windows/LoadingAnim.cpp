#include "game/foundation/windows/LoadingAnim.h"

namespace Corvane::KeldarFootball {

namespace {
const ComponentRegistration<LoadingAnim> kLoadingAnim;
const ComponentRegistration<LoadingAnimSimple> kLoadingAnimSimple;

void Turn(float& angle, float degrees) {
    angle += degrees;
    if (angle >= 360) angle -= 360;
}
void SetAngle(Object* object, float degrees) {
    if (object) object->SetLocalRotation(FromEuler({0, 0, degrees}));
}
}  // namespace

void LoadingAnimBase::Describe(Type<LoadingAnimBase>& type) {
    type.Field("canvas", &LoadingAnimBase::loadingCanvas).MarkOptional();
}
void LoadingAnimBase::Show() {
    if (loadingCanvas) loadingCanvas->SetEnabled(true);
}
void LoadingAnimBase::Hide() {
    if (loadingCanvas) loadingCanvas->SetEnabled(false);
}

void LoadingAnim::Describe(Type<LoadingAnim>& type) {
    type.Base<LoadingAnimBase>();
    type.Field("rings", &LoadingAnim::rings).MarkOptional();
}

void LoadingAnim::OnStart() {
    if (LoadingHost* host = GetWorld().FindFirst<LoadingHost>()) host->BgLoaded(*this);
}

void LoadingAnim::LateUpdate() {
    if (IsShown() && !wasUpdatedThisFrame) UpdateLoading(GetWorld().clock.RealDeltaTime());
    wasUpdatedThisFrame = false;
}

void LoadingAnim::UpdateLoading(float dt) {
    wasUpdatedThisFrame = true;
    GetWorld().threadPool.RequestExtraTime();
    for (size_t i = 0; i < kRingCount; ++i) Turn(ringAngles[i], kRingDegreesPerSecond[i] * dt);
    UpdateRotation();
}

void LoadingAnim::UpdateRotation() {
    for (size_t i = 0; i < kRingCount; ++i) SetAngle(rings[i], i % 2 == 0 ? ringAngles[i] : -ringAngles[i]);
}

void LoadingAnim::ResetLoading() {
    ringAngles = {};
    UpdateRotation();
}

void LoadingAnimSimple::Describe(Type<LoadingAnimSimple>& type) {
    type.Base<LoadingAnimBase>();
    type.Fields<&LoadingAnimSimple::indicator, &LoadingAnimSimple::speed>();
}

void LoadingAnimSimple::UpdateLoading(float dt) {
    Turn(angle, speed * dt);
    UpdateRotation();
}
void LoadingAnimSimple::UpdateRotation() { SetAngle(indicator, angle); }
void LoadingAnimSimple::ResetLoading() {
    angle = 0;
    UpdateRotation();
}
void LoadingAnimSimple::Show() {
    LoadingAnimBase::Show();
    if (loadingCanvas) loadingCanvas->receivesPointerEvents = true;
}
void LoadingAnimSimple::Hide() {
    if (loadingCanvas) loadingCanvas->receivesPointerEvents = false;
    LoadingAnimBase::Hide();
}

}  // namespace Corvane::KeldarFootball
