#pragma once

#include "game/foundation/basics/GameTypes.h"

namespace Corvane::Engine {
class Model;
}

namespace Corvane::KeldarFootball {

/// A panel of a goal's net. It hangs in the x and y directions of its object, which stands at the middle of its foot.
class GoalNet : public Component {
public:
    static void Describe(Type<GoalNet>& type);

    /// Pulls the strings around a point of the world; no depth lets them hang straight.
    void Pull(Vec3 point, Vec3 depth);

    void OnCreate() override;

private:
    Vec2 size{16, 5.4f};
    float topWidth = 0;  ///< where it is narrower there: it stays level on the right; 0: as wide as below
    float hole = 0.6f;   ///< width of its holes
    Ref<Model> model;
};

}  // namespace Corvane::KeldarFootball
