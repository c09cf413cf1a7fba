#pragma once

#include "game/foundation/basics/GameTypes.h"

namespace Corvane::Engine {
class Model;
}

namespace Corvane::KeldarFootball {

/// One panel of a goal net. It lies in the x-y plane of its object, with the origin at the centre of its lower edge.
class GoalNet : public Component {
public:
    static void Describe(Type<GoalNet>& type);

    /// Describes how the ball deforms the net: the net is pulled by `offset` around `point`, both in world space. With
    /// a zero offset, it hangs straight.
    struct Deformation {
        Vec3 point{0}, offset{0};
        bool operator==(const Deformation&) const = default;
    };
    void SetDeformation(const Deformation& newDeformation);
    const Deformation& CurrentDeformation() const { return deformation; }

    void OnCreate() override;

private:
    Vec2 size{16, 5.4f};
    float topEdgeWidth = 0;  ///< width at the top, where the right edge stays vertical; 0 for a rectangle
    float holeSize = 0.6f;   ///< distance between the strings
    Ref<Model> model;
    Deformation deformation;
};

}  // namespace Corvane::KeldarFootball
