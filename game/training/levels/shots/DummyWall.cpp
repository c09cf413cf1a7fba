#include "game/training/levels/shots/DummyWall.h"

#include "game/training/host/PratciseCheckpoint.h"

namespace Corvane::KeldarFootball {

void DummyWall::CollectTargets(const Object& root) {
    root.ForEach<Target>([this](Target& target) {
        const Object& dummy = target.GetObject();
        dummies.push_back({&target, dummy.LocalPosition(), dummy.LocalRotation()});
    });
}

void DummyWall::StandUp() const {
    for (const Dummy& dummy : dummies) {
        dummy.target->GetObject().SetLocalPosition(dummy.position);
        dummy.target->SetDefaultPos(dummy.target->GetObject().Position(), dummy.rotation);
    }
}

void DummyWall::HideFallen() const {
    for (const Dummy& dummy : dummies) {
        if (dummy.target->IsMarked()) dummy.target->GetObject().SetActive(false);
    }
}

bool DummyWall::IsMoving() const {
    return std::ranges::any_of(dummies, [](const Dummy& dummy) { return dummy.target->IsMoving(); });
}

void DummyWall::ShowHit(const PratciseCheckpoint& zone) {
    zone.GetObject().ForEach<Target>([](Target& target) { target.ShowHit(true); });
}

}  // namespace Corvane::KeldarFootball
