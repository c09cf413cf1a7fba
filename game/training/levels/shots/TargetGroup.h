#pragma once

#include "game/training/host/Target.h"

namespace Corvane::KeldarFootball {

class PratciseCheckpoint;

/// A group of targets with a common parent object, such as a free-kick wall of dummies that the ball can knock over.
class TargetGroup {
public:
    /// Collects all targets among the descendants of `root`, and stores their positions relative to it.
    void CollectTargets(const Object& root);
    /// Stands all targets up again at their original positions.
    void StandUp() const;
    /// Hides fallen targets until StandUp is called.
    void HideFallen() const;
    bool IsMoving() const;
    size_t Size() const { return placements.size(); }
    Target& operator[](size_t index) const { return *placements[index].target; }
    /// Colours the dummy of a zone red.
    static void ShowHitInZone(const PratciseCheckpoint& zone);

private:
    struct Placement {
        Ref<Target> target;
        Vec3 position;
        Quat rotation;
    };
    std::vector<Placement> placements;
};

}  // namespace Corvane::KeldarFootball
