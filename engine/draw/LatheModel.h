#pragma once

#include "engine/draw/Models.h"

namespace Corvane::Engine {

/// A surface of revolution, such as a trophy or its base, with optional handles.
struct LatheShape {
    static void Describe(Type<LatheShape>& type);
    /// `segments` is the number of vertices in each circle.
    Mesh BuildMesh(int segments) const;

    std::vector<Vec2> rings;  ///< radius and height along the profile; a duplicate point makes a sharp edge
    /// The corners of the cross-section, such as a star, for a ring with radius 1. If it is empty, the cross-section is
    /// a circle. All corners must be visible from (0, 0).
    std::vector<Vec2> outline;
    std::vector<Vec2> handle;  ///< points along the right handle; the left handle is mirrored
    float handleRadius = 0.04f;
};

/// Renders a LatheShape.
class LatheModel : public Model, public LatheShape {
public:
    static void Describe(Type<LatheModel>& type);
    void OnCreate() override;
};

}  // namespace Corvane::Engine
