#include "engine/animation/Shots.h"

#include "engine/base/Log.h"
#include "engine/scene/World.h"

namespace Corvane::Engine {

namespace {
const ComponentRegistration<VirtualCamera> kVirtualCamera;
const ComponentRegistration<CameraBrain> kCameraBrain;
const ComponentRegistration<ShotList> kShotList;
}  // namespace

void VirtualCamera::Describe(Type<VirtualCamera>& type) {
    type.Field("follow", &VirtualCamera::follow).MarkOptional();
    type.Field("lookAt", &VirtualCamera::lookAt).MarkOptional();
    type.Fields<&VirtualCamera::followOffset, &VirtualCamera::lookOffset, &VirtualCamera::fieldOfView,
                &VirtualCamera::followTime, &VirtualCamera::lookTime>();
}

// ---- CameraBrain ----

void CameraBrain::Describe(Type<CameraBrain>& type) {
    // Restore the camera before other components move it, but after touch input, which is relative to the camera of the
    // last rendered frame.
    type.SetUpdateOrder(-60);
    type.SetLateUpdateOrder(90);  // after components that move the camera, but before those that read its position
}

CameraBrain* CameraBrain::Main(const World& world) {
    const Camera* camera = Camera::Main(world);
    return camera ? camera->GetObject().Get<CameraBrain>() : nullptr;
}

void CameraBrain::Show(VirtualCamera* camera, float blendDuration) {
    if (camera != ActiveCamera())
        layers.push_back({.camera = camera, .isExternal = !camera, .blendDuration = blendDuration});
    if (blendDuration > 0) return;
    layers.erase(layers.begin(), layers.end() - 1);
    layers.back().blendDuration = 0;
}

void CameraBrain::OnCreate() { GetWorld().frozenChanged.Subscribe<&CameraBrain::OnFrozenChanged>(this); }

void CameraBrain::OnStart() {
    outputCamera = GetObject().Get<Camera>();
    if (!outputCamera) Log::Error("\"" + GetObject().Name() + "\" has a CameraBrain, but no Camera");
}

void CameraBrain::OnDisable() {
    layers.assign(1, {});
    RestoreFraming();
}

void CameraBrain::Update() { RestoreFraming(); }

void CameraBrain::LateUpdate() {
    Layer& last = layers.back();
    last.isExternal |= !last.camera;  // the other components take over once the virtual camera is destroyed
    if (IsIdle() || !outputCamera) return;

    const Framing theirs{GetObject().Position(), GetObject().Rotation(), outputCamera->fieldOfView, 0};
    Framing blended;
    auto first = layers.begin();  // the newest layer that completely hides the previous ones
    for (auto take = first; take != layers.end(); ++take) {
        if (take->isExternal) take->framing = theirs;
        take->Update(DeltaTime());
        if (take->HasBlendedIn()) {
            first = take;
            blended = take->framing;
        } else {
            blended = Blend(blended, take->framing, SmoothStep(take->elapsedTime / take->blendDuration),
                            take->yawFromPrevious);
        }
    }
    layers.erase(layers.begin(), first);
    if (IsIdle()) return;

    savedFraming = {.external = CurrentFraming(), .applied = {}};
    GetObject().SetPositionAndRotation(blended.position, blended.rotation);
    outputCamera->fieldOfView = blended.fieldOfView;
    savedFraming->applied = CurrentFraming();
}

/// Restores the camera values set by other components, except those that were changed after the brain had applied its
/// own.
void CameraBrain::RestoreFraming() {
    if (!savedFraming || !outputCamera) return;
    const auto& [theirs, ours] = *savedFraming;
    Framing now = CurrentFraming();
    if (now.position == ours.position) now.position = theirs.position;
    if (now.rotation == ours.rotation) now.rotation = theirs.rotation;
    if (now.fieldOfView == ours.fieldOfView) now.fieldOfView = theirs.fieldOfView;
    ApplyFraming(now);
    savedFraming.reset();
}

void CameraBrain::OnFrozenChanged(bool isHeld) {
    if (!outputCamera) return;
    if (isHeld) {
        stateBeforeFreeze = {layers, savedFraming, CurrentFraming()};
    } else if (stateBeforeFreeze) {
        layers = std::move(stateBeforeFreeze->layers);
        savedFraming = stateBeforeFreeze->savedFraming;
        ApplyFraming(stateBeforeFreeze->framing);
        stateBeforeFreeze.reset();
    }
}

/// The camera's current framing in local space, which can be restored without rounding errors.
Framing CameraBrain::CurrentFraming() const {
    return {GetObject().LocalPosition(), GetObject().LocalRotation(), outputCamera->fieldOfView, 0};
}

void CameraBrain::ApplyFraming(const Framing& framing) {
    GetObject().SetLocalPosition(framing.position);
    GetObject().SetLocalRotation(framing.rotation);
    outputCamera->fieldOfView = framing.fieldOfView;
}

void CameraBrain::Layer::Update(float seconds) {
    elapsedTime += seconds;
    if (!camera) return;
    smoothedPosition.Follow(camera->UnsmoothedPosition(), camera->follow ? camera->followTime : 0, seconds);
    framing = {smoothedPosition.position, camera->GetObject().Rotation(), camera->fieldOfView, 0};
    if (!camera->lookAt) return;
    smoothedTarget.Follow(camera->lookAt->Position() + camera->lookOffset, camera->lookTime, seconds);
    framing.rotation = LookRotation(smoothedTarget.position - smoothedPosition.position);
    framing.targetDistance = glm::distance(smoothedTarget.position, smoothedPosition.position);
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
    brain = CameraBrain::Main(GetWorld());
    if (!brain)
        return Log::Error("\"" + GetObject().Name() + "\" has a ShotList, but the main camera has no CameraBrain");
    lastCamera = brain->ActiveCamera();
    nextShot = 0;
    elapsedTime = 0;
    isPlaying = true;
    ShowDueShots();
}

void ShotList::Next() {
    if (!isPlaying || nextShot >= shots.size()) return;
    elapsedTime = shots[nextShot].at;
    ShowDueShots();
}

void ShotList::Update() {
    if (!isPlaying) return;
    elapsedTime += DeltaTime();
    ShowDueShots();
}

void ShotList::ShowDueShots() {
    isPlaying = brain && brain->ActiveCamera() == lastCamera;
    if (!isPlaying) return;
    for (; nextShot < shots.size() && shots[nextShot].at <= elapsedTime; ++nextShot) {
        brain->Show(shots[nextShot].camera, shots[nextShot].blend);
        lastCamera = brain->ActiveCamera();
    }
    isPlaying = nextShot < shots.size();
    if (!isPlaying) ended.Raise();
}

}  // namespace Corvane::Engine
