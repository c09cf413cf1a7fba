#include "engine/animation/Shots.h"

#include "engine/base/Log.h"
#include "engine/scene/World.h"

namespace Corvane::Engine {

namespace {
const Register<VirtualCamera> kVirtualCamera;
const Register<CameraBrain> kCameraBrain;
const Register<ShotList> kShotList;
}  // namespace

void VirtualCamera::Describe(Type<VirtualCamera>& type) {
    type.Field("follow", &VirtualCamera::follow).Optional();
    type.Field("lookAt", &VirtualCamera::lookAt).Optional();
    type.Fields<&VirtualCamera::followOffset, &VirtualCamera::lookOffset, &VirtualCamera::fieldOfView,
                &VirtualCamera::followTime, &VirtualCamera::lookTime>();
}

// ---- CameraBrain ----

void CameraBrain::Describe(Type<CameraBrain>& type) {
    // Runs after touch input, which refers to the frame on screen, and before components that move the camera.
    type.UpdateOrder(-60);
    type.LateOrder(90);  // after components that move the camera, and before those that read its position
}

CameraBrain* CameraBrain::Main(const World& world) {
    const Camera* camera = Camera::Main(world);
    return camera ? camera->GetObject().Get<CameraBrain>() : nullptr;
}

void CameraBrain::Show(VirtualCamera* camera, float blend) {
    if (camera != Shown()) takes.push_back({.camera = camera, .isOthers = !camera, .blend = blend});
    if (blend > 0) return;
    takes.erase(takes.begin(), takes.end() - 1);
    takes.back().blend = 0;
}

void CameraBrain::OnCreate() { GetWorld().heldChanged.Subscribe<&CameraBrain::OnHeldChanged>(this); }

void CameraBrain::OnStart() {
    lens = GetObject().Get<Camera>();
    if (!lens) Log::Error("\"" + GetObject().Name() + "\" has a CameraBrain, but no Camera");
}

void CameraBrain::OnDisable() {
    takes.assign(1, {});
    RestoreFraming();
}

void CameraBrain::Update() { RestoreFraming(); }

void CameraBrain::LateStep() {
    Take& last = takes.back();
    last.isOthers |= !last.camera;  // takes effect if the virtual camera was destroyed
    if (IsFree() || !lens) return;

    const Framing theirs{GetObject().Position(), GetObject().Rotation(), lens->fieldOfView, 0};
    Framing blended;
    auto first = takes.begin();  // the newest one that hides all before it
    for (auto take = first; take != takes.end(); ++take) {
        if (take->isOthers) take->framing = theirs;
        take->Film(Delta());
        if (take->FillsPicture()) {
            first = take;
            blended = take->framing;
        } else {
            blended = Blend(blended, take->framing, SmoothStep(take->time / take->blend), take->turn);
        }
    }
    takes.erase(takes.begin(), first);
    if (IsFree()) return;

    savedFraming = {.theirs = CurrentFraming(), .ours = {}};
    GetObject().SetPlace(blended.position, blended.rotation);
    lens->fieldOfView = blended.fieldOfView;
    savedFraming->ours = CurrentFraming();
}

/// Restores the values of the other components, but not where these have set new values since.
void CameraBrain::RestoreFraming() {
    if (!savedFraming || !lens) return;
    const auto& [theirs, ours] = *savedFraming;
    Framing now = CurrentFraming();
    if (now.position == ours.position) now.position = theirs.position;
    if (now.rotation == ours.rotation) now.rotation = theirs.rotation;
    if (now.fieldOfView == ours.fieldOfView) now.fieldOfView = theirs.fieldOfView;
    ApplyFraming(now);
    savedFraming.reset();
}

void CameraBrain::OnHeldChanged(bool isHeld) {
    if (!lens) return;
    if (isHeld) {
        beforeHold = {takes, savedFraming, CurrentFraming()};
    } else if (beforeHold) {
        takes = std::move(beforeHold->takes);
        savedFraming = beforeHold->loan;
        ApplyFraming(beforeHold->placed);
        beforeHold.reset();
    }
}

/// Uses the local transform, so that it can be restored exactly.
Framing CameraBrain::CurrentFraming() const {
    return {GetObject().LocalPosition(), GetObject().LocalRotation(), lens->fieldOfView, 0};
}

void CameraBrain::ApplyFraming(const Framing& framing) {
    GetObject().SetLocalPosition(framing.position);
    GetObject().SetLocalRotation(framing.rotation);
    lens->fieldOfView = framing.fieldOfView;
}

void CameraBrain::Take::Film(float seconds) {
    time += seconds;
    if (!camera) return;
    eye.Follow(camera->Eye(), camera->follow ? camera->followTime : 0, seconds);
    framing = {eye.at, camera->GetObject().Rotation(), camera->fieldOfView, 0};
    if (!camera->lookAt) return;
    aim.Follow(camera->lookAt->Position() + camera->lookOffset, camera->lookTime, seconds);
    framing.rotation = LookAlong(aim.at - eye.at);
    framing.targetDistance = glm::distance(aim.at, eye.at);
}

// ---- ShotList ----

void Shot::Describe(Type<Shot>& type) {
    type.Fields<&Shot::at>();
    type.Field("camera", &Shot::camera).Optional();
    type.Fields<&Shot::blend>();
}

void ShotList::Describe(Type<ShotList>& type) {
    type.Fields<&ShotList::shots>();
    type.Action("Play", &ShotList::Play);
    type.Action("Next", &ShotList::Next);
}

void ShotList::Play() {
    brain = CameraBrain::Main(GetWorld());
    if (!brain) return Log::Error("\"" + GetObject().Name() + "\" has shots, but the main camera has no CameraBrain");
    shown = brain->Shown();
    next = 0;
    time = 0;
    isPlaying = true;
    ShowDue();
}

void ShotList::Next() {
    if (!isPlaying || next >= shots.size()) return;
    time = shots[next].at;
    ShowDue();
}

void ShotList::Update() {
    if (!isPlaying) return;
    time += Delta();
    ShowDue();
}

void ShotList::ShowDue() {
    isPlaying = brain && brain->Shown() == shown;
    if (!isPlaying) return;
    for (; next < shots.size() && shots[next].at <= time; ++next) {
        brain->Show(shots[next].camera, shots[next].blend);
        shown = brain->Shown();
    }
    isPlaying = next < shots.size();
    if (!isPlaying) ended.Raise();
}

}  // namespace Corvane::Engine
