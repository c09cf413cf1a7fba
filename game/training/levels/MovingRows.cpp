#include "game/training/levels/MovingRows.h"

#include "game/training/host/Target.h"

namespace Corvane::KeldarFootball {

PratciseCheckpoint* MoveRows(std::span<const Ref<PratciseCheckpoint>> rows, float limit, float dt) {
    PratciseCheckpoint* wrappedRow = nullptr;
    for (PratciseCheckpoint* row : rows) {
        Vec3 position = row->GetObject().LocalPosition();
        position.x += kRowSpeed * dt;
        if (position.x > limit) {
            position.x = -position.x;
            wrappedRow = row;
        }
        row->GetObject().SetLocalPosition(position);
    }
    return wrappedRow;
}

void RotateRows(Object& pivot, float dt) {
    constexpr float kDegreesPerSecond = 40;
    pivot.SetLocalRotation(YawRotation(kDegreesPerSecond * dt) * pivot.LocalRotation());
}

void RandomizeRows(std::span<const Ref<PratciseCheckpoint>> rows, float spacing) {
    const float length = spacing * float(rows.size()), shift = World::Get().random.Range(0.0f, length);
    for (PratciseCheckpoint* row : rows) {
        Vec3 position = row->GetObject().LocalPosition();
        position.x += position.x + shift > length / 2 ? shift - length : shift;
        row->GetObject().SetLocalPosition(position);
    }
}

void RandomizeRotation(Object& pivot) {
    constexpr float kHalfTurn = 180;  // most arrangements look the same after half a turn
    pivot.SetLocalRotation(YawRotation(World::Get().random.Range(0.0f, kHalfTurn)) * pivot.LocalRotation());
}

void HighlightHitDummy(PratciseCheckpoint& row, Vec3 ballPosition) {
    Target* hit = nullptr;
    const auto distance = [&](const Target& dummy) {
        return glm::distance(dummy.GetObject().Position(), ballPosition);
    };
    row.GetObject().ForEach<Target>([&](Target& dummy) {
        if (dummy.IsActive() && (!hit || distance(dummy) < distance(*hit))) hit = &dummy;
    });
    if (hit) hit->ShowHit(true);
}

}  // namespace Corvane::KeldarFootball
