#pragma once

#include "engine/scene/Camera.h"
#include "engine/scene/Object.h"

namespace Corvane::Engine {

/// The camera settings that are needed to draw one frame.
struct RenderView {
    Mat4 worldToClip{1};
    Vec3 cameraPosition{0}, cameraRight{kRight}, cameraUp{kUp};
    uint32_t layerMask = ~0u;
    float pixelSizeAtUnitDistance = 0;  ///< size of a pixel in world units; in a perspective view, at distance 1
    bool isOrthographic = false;

    static RenderView FromCamera(const Camera& camera) {
        const Object& object = camera.GetObject();
        const float halfHeight = camera.isOrthographic ? camera.orthographicHalfHeight
                                                       : std::tan(Radians(camera.EffectiveFieldOfView()) / 2);
        return {camera.ProjectionMatrix() * camera.ViewMatrix(),
                object.Position(),
                object.Right(),
                object.Up(),
                camera.layerMask,
                2 * halfHeight / std::max(camera.GetWorld().GetService<Screen>().size.y, 1.0f),
                camera.isOrthographic};
    }

    bool ShouldDraw(const Component& component) const {
        return component.IsActive() && (layerMask >> component.GetObject().Layer() & 1);
    }
    /// The size of a pixel at a point, in world units.
    float PixelSizeAt(Vec3 point) const {
        return isOrthographic ? pixelSizeAtUnitDistance
                              : pixelSizeAtUnitDistance * glm::distance(point, cameraPosition);
    }
    /// Whether any part of a box may be visible.
    bool Intersects(const Bounds& box, const Mat4& boxToWorld = Mat4(1)) const {
        const Mat4 localToClip = worldToClip * boxToWorld;
        const Vec4 center = localToClip * Vec4(box.Center(), 1);
        const Vec3 halfSize = box.Size() * 0.5f;
        for (int axis = 0; axis < 3; ++axis) {
            // The box is invisible if all its corners are outside the same clip plane.
            for (const float side : {-1.0f, 1.0f}) {
                const auto planeDistance = [&](const Vec4& v) { return v.w + side * v[axis]; };
                const float halfExtent = std::abs(planeDistance(localToClip[0])) * halfSize.x +
                                         std::abs(planeDistance(localToClip[1])) * halfSize.y +
                                         std::abs(planeDistance(localToClip[2])) * halfSize.z;
                if (planeDistance(center) + halfExtent < 0) return false;
            }
        }
        return true;
    }
};

}  // namespace Corvane::Engine
