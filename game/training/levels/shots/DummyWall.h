#pragma once

#include "game/training/host/Target.h"

namespace Corvane::KeldarFootball {

class PratciseCheckpoint;

/// All targets below one parent object, such as the dummies in a wall. The ball can knock them over. The parent may be
/// moved between attempts.
class DummyWall {
public:
    /// Finds all targets below `root` and stores their current positions within the wall.
    void CollectTargets(const Object& root);
    /// Stands all targets up again, wherever the wall is now.
    void StandUp() const;
    /// Hides targets that have fallen, until StandUp is called.
    void HideFallen() const;
    bool IsMoving() const;
    size_t Size() const { return dummies.size(); }
    Target& operator[](size_t index) const { return *dummies[index].target; }
    /// Colours the dummy of a zone red.
    static void ShowHit(const PratciseCheckpoint& zone);

private:
    struct Dummy {
        Ref<Target> target;
        Vec3 position;
        Quat rotation;
    };
    std::vector<Dummy> dummies;
};

}  // namespace Corvane::KeldarFootball
