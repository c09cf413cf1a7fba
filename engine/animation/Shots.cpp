#include "engine/animation/Shots.h"

#include "engine/base/Log.h"
#include "engine/scene/World.h"

namespace Corvane::Engine {

namespace {
const ComponentRegistration<VirtualCamera> kVirtualCamera;
const ComponentRegistration<CameraController> kCameraController;
const ComponentRegistration<ShotList> kShotList;
}  // namespace

void VirtualCamera::Describe(Type<VirtualCamera>& type) {
    type.Field("follow", &VirtualCamera::follow).MarkOptional();
    type.Field("lookAt", &VirtualCamera::lookAt).MarkOptional();
    type.Fields<&VirtualCamera::followOffset, &VirtualCamera::lookOffset, &VirtualCamera::fieldOfView,
                &VirtualCamera::followSmoothingTime, &VirtualCamera::lookSmoothingTime>();
}

// ---- CameraController ----

void CameraController::Describe(Type<CameraController>& type) {
    // Update early, to restore the camera before other components move it, but after touch input, which is relative to
    // the camera of the last rendered frame.
    type.SetUpdateOrder(-60);
    type.SetLateUpdateOrder(90);  // after components that move the camera, but before those that read its position
}

CameraController* CameraController::GetMain(const World& world) {
    const Camera* camera = Camera::Main(world);
    return camera ? camera->GetObject().Get<CameraController>() : nullptr;
}

void CameraController::Show(VirtualCamera* camera, float blendDuration) {
    if (camera != ActiveCamera())
        layers.push_back({.camera = camera, .isControlledByOtherComponents = !camera, .blendDuration = blendDuration});
    if (blendDuration > 0) return;
    layers.erase(layers.begin(), layers.end() - 1);
    layers.back().blendDuration = 0;
}

void CameraController::OnCreate() { GetWorld().frozenChanged.Subscribe<&CameraController::OnFrozenChanged>(this); }

void CameraController::OnStart() {
    outputCamera = GetObject().Get<Camera>();
    if (!outputCamera) Log::Error("\"" + GetObject().Name() + "\" has a CameraController, but no Camera");
}

void CameraController::OnDisable() {
    layers.assign(1, {});
    RestoreFraming();
}

void CameraController::Update() { RestoreFraming(); }

void CameraController::LateUpdate() {
    Layer& last = layers.back();
    // The other components take over once the virtual camera is destroyed.
    last.isControlledByOtherComponents |= !last.camera;
    if (IsIdle() || !outputCamera) return;

    const Framing theirs{GetObject().Position(), GetObject().Rotation(), outputCamera->fieldOfView, 0};
    Framing blended;
    auto first = layers.begin();  // the newest layer that completely hides the previous ones
    for (auto take = first; take != layers.end(); ++take) {
        if (take->isControlledByOtherComponents) take->framing = theirs;
        take->Update(DeltaTime());
        if (take->IsFullyBlended()) {
            first = take;
            blended = take->framing;
        } else {
            blended = Blend(blended, take->framing, SmoothStep(take->elapsedTime / take->blendDuration),
                            take->yawOffsetFromPreviousLayer);
        }
    }
    layers.erase(layers.begin(), first);
    if (IsIdle()) return;

    framingOverride = {.originalFraming = CurrentFraming(), .appliedFraming = {}};
    GetObject().SetPositionAndRotation(blended.position, blended.rotation);
    outputCamera->fieldOfView = blended.fieldOfView;
    framingOverride->appliedFraming = CurrentFraming();
}

/// Restores the camera values set by other components, except those that have changed since this controller applied its
/// own.
void CameraController::RestoreFraming() {
    if (!framingOverride || !outputCamera) return;
    const auto& [original, applied] = *framingOverride;
    Framing now = CurrentFraming();
    if (now.position == applied.position) now.position = original.position;
    if (now.rotation == applied.rotation) now.rotation = original.rotation;
    if (now.fieldOfView == applied.fieldOfView) now.fieldOfView = original.fieldOfView;
    ApplyFraming(now);
    framingOverride.reset();
}

void CameraController::OnFrozenChanged(bool isFrozen) {
    if (!outputCamera) return;
    if (isFrozen) {
        stateBeforeFreeze = {layers, framingOverride, CurrentFraming()};
    } else if (stateBeforeFreeze) {
        layers = std::move(stateBeforeFreeze->layers);
        framingOverride = stateBeforeFreeze->framingOverride;
        ApplyFraming(stateBeforeFreeze->framing);
        stateBeforeFreeze.reset();
    }
}

/// The camera's current framing in local space, which can be restored without rounding errors.
Framing CameraController::CurrentFraming() const {
    return {GetObject().LocalPosition(), GetObject().LocalRotation(), outputCamera->fieldOfView, 0};
}

void CameraController::ApplyFraming(const Framing& framing) {
    GetObject().SetLocalPosition(framing.position);
    GetObject().SetLocalRotation(framing.rotation);
    outputCamera->fieldOfView = framing.fieldOfView;
}

void CameraController::Layer::Update(float seconds) {
    elapsedTime += seconds;
    if (!camera) return;
    positionFollower.Follow(camera->UnsmoothedPosition(), camera->follow ? camera->followSmoothingTime : 0, seconds);
    framing = {positionFollower.position, camera->GetObject().Rotation(), camera->fieldOfView, 0};
    if (!camera->lookAt) return;
    targetFollower.Follow(camera->lookAt->Position() + camera->lookOffset, camera->lookSmoothingTime, seconds);
    framing.rotation = LookRotation(targetFollower.position - positionFollower.position);
    framing.targetDistance = glm::distance(targetFollower.position, positionFollower.position);
}

// ---- ShotList ----

void Shot::Describe(Type<Shot>& type) {
    type.Fields<&Shot::at>();
    type.Field("camera", &Shot::camera).MarkOptional();
    type.Fields<&Shot::blend>();
}

void ShotList::Describe(Type<ShotList>& type) {
    type.Fields<&ShotList::shots>();
    type.Action("Play", &ShotList::Play);
    type.Action("Next", &ShotList::Next);
}

void ShotList::Play() {
    cameraController = CameraController::GetMain(GetWorld());
    if (!cameraController)
        return Log::Error("\"" + GetObject().Name() + "\" has a ShotList, but the main camera has no CameraController");
    previousActiveCamera = cameraController->ActiveCamera();
    nextShotIndex = 0;
    elapsedTime = 0;
    isPlaying = true;
    ShowDueShots();
}

void ShotList::Next() {
    if (!isPlaying || nextShotIndex >= shots.size()) return;
    elapsedTime = shots[nextShotIndex].at;
    ShowDueShots();
}

void ShotList::Update() {
    if (!isPlaying) return;
    elapsedTime += DeltaTime();
    ShowDueShots();
}

void ShotList::ShowDueShots() {
    isPlaying = cameraController && cameraController->ActiveCamera() == previousActiveCamera;
    if (!isPlaying) return;
    for (; nextShotIndex < shots.size() && shots[nextShotIndex].at <= elapsedTime; ++nextShotIndex) {
        cameraController->Show(shots[nextShotIndex].camera, shots[nextShotIndex].blend);
        previousActiveCamera = cameraController->ActiveCamera();
    }
    isPlaying = nextShotIndex < shots.size();
    if (!isPlaying) finalShotStarted.Raise();
}

}  // namespace Corvane::Engine
