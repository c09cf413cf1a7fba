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

    /// Where its strings are pulled, and how far, both in the world's directions. Without a depth they hang straight.
    struct Shape {
        Vec3 point{0}, depth{0};
        bool operator==(const Shape&) const = default;
    };
    void Pull(const Shape& next);
    const Shape& Pulled() const { return shape; }

    void OnCreate() override;

private:
    Vec2 size{16, 5.4f};
    float topWidth = 0;  ///< where it is narrower there: it stays level on the right; 0: as wide as below
    float hole = 0.6f;   ///< width of its holes
    Ref<Model> model;
    Shape shape;
};

}  // namespace Corvane::KeldarFootball
