#pragma once

#include "game/foundation/basics/GameTypes.h"

namespace Corvane::Engine {
class Model;
}

namespace Corvane::KeldarFootball {

/// A panel of a goal net, in the x-y plane of its object. The origin is in the middle of the lower edge.
class GoalNet : public Component {
public:
    static void Describe(Type<GoalNet>& type);

    /// Where and how far the net is pulled, in world space. Without a pull, the net hangs straight.
    struct Shape {
        Vec3 point{0}, depth{0};
        bool operator==(const Shape&) const = default;
    };
    void Pull(const Shape& newShape);
    const Shape& Pulled() const { return shape; }

    void OnCreate() override;

private:
    Vec2 size{16, 5.4f};
    float topWidth = 0;  ///< width at the top, where the right edge stays vertical; 0 for a rectangle
    float hole = 0.6f;   ///< width of the holes
    Ref<Model> model;
    Shape shape;
};

}  // namespace Corvane::KeldarFootball
