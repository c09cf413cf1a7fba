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
    type.Field("followOffset", &VirtualCamera::followOffset);
    type.Field("lookOffset", &VirtualCamera::lookOffset);
    type.Field("fieldOfView", &VirtualCamera::fieldOfView);
    type.Field("followTime", &VirtualCamera::followTime);
    type.Field("lookTime", &VirtualCamera::lookTime);
}

// ---- The brain ----

void CameraBrain::Describe(Type<CameraBrain>& type) {
    type.UpdateOrder(-60);  // after touches, which mean the picture that was seen, and before whoever moves the camera
    type.LateOrder(90);     // after whoever moves it, and before those who look where it is
}

CameraBrain* CameraBrain::Main(const World& world) {
    const Camera* camera = Camera::Main(world);
    return camera ? camera->GetObject().Get<CameraBrain>() : nullptr;
}

void CameraBrain::Show(VirtualCamera* shot, float blend) {
    if (shot != Shown()) takes.push_back({.camera = shot, .isOthers = !shot, .blend = blend});
    if (blend > 0) return;
    takes.erase(takes.begin(), takes.end() - 1);
    takes.back().blend = 0;
}

void CameraBrain::OnCreate() { GetWorld().heldChanged.Subscribe<&CameraBrain::OnHeldChanged>(this); }

void CameraBrain::OnStart() {
    camera = GetObject().Get<Camera>();
    if (!camera) Log::Error("\"" + GetObject().Name() + "\" has a CameraBrain, but no Camera");
}

void CameraBrain::OnDisable() {
    takes.assign(1, {});
    GiveBack();
}

void CameraBrain::Update() { GiveBack(); }

void CameraBrain::LateStep() {
    Take& last = takes.back();
    last.isOthers |= !last.camera;  // whoever is gone films no more
    if (IsFree() || !camera) return;

    const Framing theirs{GetObject().Position(), GetObject().Rotation(), camera->fieldOfView, 0};
    Framing picture;
    size_t filling = 0;
    for (size_t i = 0; i < takes.size(); ++i) {
        Take& take = takes[i];
        if (take.isOthers) take.framing = theirs;
        take.Film(Delta());
        picture = take.BlendFrom(picture);
        if (take.HasArrived()) filling = i;
    }
    takes.erase(takes.begin(), takes.begin() + ptrdiff_t(filling));
    if (IsFree()) return;

    loan = {.theirs = Placed(), .ours = {}};
    GetObject().SetPlace(picture.position, picture.rotation);
    camera->fieldOfView = picture.fieldOfView;
    loan->ours = Placed();
}

/// What others set since we filmed stays.
void CameraBrain::GiveBack() {
    if (!loan || !camera) return;
    const auto& [theirs, ours] = *loan;
    Framing now = Placed();
    if (now.position == ours.position) now.position = theirs.position;
    if (now.rotation == ours.rotation) now.rotation = theirs.rotation;
    if (now.fieldOfView == ours.fieldOfView) now.fieldOfView = theirs.fieldOfView;
    Place(now);
    loan.reset();
}

void CameraBrain::OnHeldChanged(bool isHeld) {
    if (!camera) return;
    if (isHeld) {
        beforeHold = {takes, loan, Placed()};
    } else if (beforeHold) {
        takes = std::move(beforeHold->takes);
        loan = beforeHold->loan;
        Place(beforeHold->placed);
        beforeHold.reset();
    }
}

/// Within its parent, so that it comes back to the last bit.
CameraBrain::Framing CameraBrain::Placed() const {
    return {GetObject().LocalPosition(), GetObject().LocalRotation(), camera->fieldOfView, 0};
}

void CameraBrain::Place(const Framing& framing) {
    GetObject().SetLocalPosition(framing.position);
    GetObject().SetLocalRotation(framing.rotation);
    camera->fieldOfView = framing.fieldOfView;
}

void CameraBrain::Take::Film(float seconds) {
    time += seconds;
    if (!camera) return;
    eye.Step(camera->Eye(), camera->follow ? camera->followTime : 0, seconds);
    framing = {eye.at, camera->GetObject().Rotation(), camera->fieldOfView, 0};
    if (!camera->lookAt) return;
    aim.Step(camera->lookAt->Position() + camera->lookOffset, camera->lookTime, seconds);
    framing.rotation = LookAlong(aim.at - eye.at);
    framing.reach = glm::distance(aim.at, eye.at);
}

/// Swings round what both look at: it stays in the picture, and the horizon level.
CameraBrain::Framing CameraBrain::Take::BlendFrom(const Framing& before) {
    if (HasArrived()) return framing;
    const float share = SmoothStep(time / blend);
    const Vec3 from = ToEuler(before.rotation), to = ToEuler(framing.rotation);
    turn += DeltaAngle(turn, to.y - from.y);  // goes on the same way round when both move
    const float reachBefore = before.ReachBeside(framing), reachAfter = framing.ReachBeside(before);

    Framing picture;
    picture.rotation = FromEuler({Lerp(from.x, to.x, share), from.y + turn * share, LerpAngle(from.z, to.z, share)});
    picture.fieldOfView = Lerp(before.fieldOfView, framing.fieldOfView, share);
    picture.reach = Lerp(reachBefore, reachAfter, share);
    picture.position = Lerp(before.Ahead(reachBefore), framing.Ahead(reachAfter), share);
    picture.position = picture.Ahead(-picture.reach);
    return picture;
}

/// Who looks ahead is taken to see what the other one looks at.
float CameraBrain::Framing::ReachBeside(const Framing& other) const {
    if (reach > 0 || other.reach <= 0) return reach;
    return std::max(glm::dot(other.Ahead(other.reach) - position, rotation * kForward), 0.0f);
}

void CameraBrain::Chase::Step(Vec3 goal, float time, float seconds) {
    if (!hasBegun || time <= 0) {
        *this = {goal, kZero, true};
        return;
    }
    const float rate = 2 / time, decay = std::exp(-rate * seconds);
    const Vec3 gap = at - goal, push = (velocity + rate * gap) * seconds;
    at = goal + (gap + push) * decay;
    velocity = (velocity - rate * push) * decay;
}

// ---- The list ----

void Shot::Describe(Type<Shot>& type) {
    type.Field("at", &Shot::at);
    type.Field("camera", &Shot::camera).Optional();
    type.Field("blend", &Shot::blend);
}

void ShotList::Describe(Type<ShotList>& type) {
    type.Field("shots", &ShotList::shots);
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
