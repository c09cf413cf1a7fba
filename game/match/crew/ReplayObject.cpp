#include "game/match/crew/ReplayObject.h"

namespace Corvane::KeldarFootball {

namespace {
const Register<ReplayObject> kRegistered;
}

void ReplayObject::OnCreate() { animator = GetObject().Get<Animator>(); }

void ReplayObject::Record() {
    Frame& frame = frames.Add();
    frame.position = GetObject().Position();
    frame.rotation = GetObject().Rotation();
    if (animator) frame.pose = animator->GetPose();
}

void ReplayObject::Remember() {
    if (animator) before = animator->GetPose();
    places.clear();
    RememberPlaces(GetObject());
}

void ReplayObject::RememberPlaces(Object& object) {
    places.push_back({&object, object.LocalPosition(), object.LocalRotation()});
    for (Object* child : object.Children()) RememberPlaces(*child);
}

void ReplayObject::GiveBack() {
    if (animator) animator->ShowPose(before);
    for (const Place& place : places) {
        if (!place.object) continue;
        place.object->SetLocalPosition(place.position);
        place.object->SetLocalRotation(place.rotation);
    }
}

void ReplayObject::SetFrame(int index) {
    if (index < 0 || index >= frames.Count()) return;
    const Frame& frame = frames[index];
    GetObject().SetPlace(frame.position, frame.rotation);
    if (animator) animator->ShowPose(frame.pose);
}

}  // namespace Corvane::KeldarFootball
