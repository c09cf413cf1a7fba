#include "game/training/levels/shots/TargetGroup.h"

#include "game/training/host/PratciseCheckpoint.h"

namespace Corvane::KeldarFootball {

void TargetGroup::CollectTargets(const Object& root) {
    root.ForEach<Target>([this](Target& target) {
        const Object& dummy = target.GetObject();
        placements.push_back({&target, dummy.LocalPosition(), dummy.LocalRotation()});
    });
}

void TargetGroup::StandUp() const {
    for (const Placement& dummy : placements) {
        dummy.target->GetObject().SetLocalPosition(dummy.position);
        dummy.target->SetDefaultPos(dummy.target->GetObject().Position(), dummy.rotation);
    }
}

void TargetGroup::HideFallen() const {
    for (const Placement& dummy : placements) {
        if (dummy.target->IsMarked()) dummy.target->GetObject().SetActive(false);
    }
}

bool TargetGroup::IsMoving() const {
    return std::ranges::any_of(placements, [](const Placement& dummy) { return dummy.target->IsMoving(); });
}

void TargetGroup::ShowHitInZone(const PratciseCheckpoint& zone) {
    zone.GetObject().ForEach<Target>([](Target& target) { target.ShowHit(true); });
}

}  // namespace Corvane::KeldarFootball
