#pragma once

#include "engine/scene/Component.h"

namespace Corvane::Engine {

/// The size and the insets of the screen, in pixels. In headless mode, the size is given by `--size` (default: 1920 x
/// 1080), so that cameras and canvases give the same results on every machine.
class Screen {
public:
    explicit Screen(World&) {}
    Vec2 size{1920, 1080};
    Vec4 insets{0};  ///< margins covered by a phone's camera, corners and system bars: left, bottom, right, top

    /// The part of the screen that isn't covered by a phone's camera, corners or system bars.
    Rect SafeArea() const { return {Vec2(insets), glm::max(size - Vec2(insets) - Vec2(insets.z, insets.w), Vec2(0))}; }
};

/// A camera in the world. Screen points are in pixels from the lower left corner, viewport points run from (0, 0) to
/// (1, 1).
class Camera : public Component {
public:
    static void Describe(Type<Camera>& type);

    float fieldOfView = 60;  ///< vertical, in degrees
    /// On screens with a smaller aspect ratio (width / height) than this, such as tablets, the field of view is
    /// enlarged so that the full width of the pitch stays visible. 0 disables this.
    float minAspectRatio = 0;
    float nearPlane = 0.3f, farPlane = 1000;
    bool isOrthographic = false;
    float orthographicHalfHeight = 5;  ///< in world units
    int drawOrder = 0;                 ///< cameras with a higher order are drawn over the others
    uint32_t layerMask = ~0u;          ///< bit mask of the visible layers
    Color background = Color::FromHex(0x8fd0ff);

    /// The vertical field of view in degrees, including its enlargement on narrow screens (see minAspectRatio).
    float EffectiveFieldOfView() const;
    Mat4 ViewMatrix() const;
    Mat4 ProjectionMatrix() const;

    /// Converts a world position to viewport coordinates. z is the distance in front of the camera, and negative for
    /// points behind it.
    Vec3 WorldToViewport(Vec3 point) const;
    Vec3 WorldToScreen(Vec3 point) const;
    bool IsInView(Vec3 point) const;
    Ray ScreenToRay(Vec2 point) const;
    Ray ViewportToRay(Vec2 point) const;

    /// The active camera tagged "MainCamera", otherwise the first active camera, or nullptr if there is none.
    static Camera* Main(const World& world);
};

}  // namespace Corvane::Engine
