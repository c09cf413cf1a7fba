#include "game/training/levels/MovingRows.h"

#include "game/training/host/Target.h"

namespace Corvane::KeldarFootball {

PratciseCheckpoint* MoveRows(std::span<const Ref<PratciseCheckpoint>> rows, float end, float dt) {
    PratciseCheckpoint* renewed = nullptr;
    for (PratciseCheckpoint* row : rows) {
        Vec3 at = row->GetObject().LocalPosition();
        at.x += kRowSpeed * dt;
        if (at.x > end) {
            at.x = -at.x;
            renewed = row;
        }
        row->GetObject().SetLocalPosition(at);
    }
    return renewed;
}

void TurnRows(Object& point, float dt) {
    constexpr float kDegrees = 40;
    point.SetLocalRotation(AroundY(kDegrees * dt) * point.LocalRotation());
}

void RandomizeRows(std::span<const Ref<PratciseCheckpoint>> rows, float spacing) {
    const float length = spacing * float(rows.size()), shift = World::Get().random.Range(0.0f, length);
    for (PratciseCheckpoint* row : rows) {
        Vec3 at = row->GetObject().LocalPosition();
        at.x += at.x + shift > length / 2 ? shift - length : shift;
        row->GetObject().SetLocalPosition(at);
    }
}

void RandomizeRotation(Object& point) {
    constexpr float kHalfTurn = 180;  // after this, most look the same
    point.SetLocalRotation(AroundY(World::Get().random.Range(0.0f, kHalfTurn)) * point.LocalRotation());
}

void ShowHitDummy(PratciseCheckpoint& row, Vec3 ball) {
    Target* hit = nullptr;
    const auto distance = [&](const Target& dummy) { return glm::distance(dummy.GetObject().Position(), ball); };
    row.GetObject().ForEach<Target>([&](Target& dummy) {
        if (dummy.IsActive() && (!hit || distance(dummy) < distance(*hit))) hit = &dummy;
    });
    if (hit) hit->ShowHit(true);
}

}  // namespace Corvane::KeldarFootball
