#include "engine/scene/Camera.h"

#include <glm/ext/matrix_clip_space.hpp>

#include "engine/scene/World.h"

namespace Corvane::Engine {

namespace {
const ComponentRegistration<Camera> kCamera;
}

void Camera::Describe(Type<Camera>& type) {
    type.Fields<&Camera::fieldOfView, &Camera::minAspectRatio, &Camera::nearPlane, &Camera::farPlane,
                &Camera::isOrthographic, &Camera::orthographicHalfHeight, &Camera::drawOrder, &Camera::layerMask,
                &Camera::background>();
}

float Camera::EffectiveFieldOfView() const {
    const Vec2 pixels = glm::max(GetWorld().GetService<Screen>().size, Vec2(1));
    const float widening = std::max(minAspectRatio * pixels.y / pixels.x, 1.0f);
    return Degrees(std::atan(std::tan(Radians(fieldOfView) / 2) * widening) * 2);
}

Mat4 Camera::ViewMatrix() const {
    const Object& object = GetObject();
    return glm::inverse(Compose(object.Position(), object.Rotation(), kOne));
}

Mat4 Camera::ProjectionMatrix() const {
    const Vec2 pixels = GetWorld().GetService<Screen>().size;
    const float aspect = pixels.x / std::max(pixels.y, 1.0f);
    if (isOrthographic) {
        const float halfWidth = orthographicHalfHeight * aspect;
        return glm::orthoLH_NO(-halfWidth, halfWidth, -orthographicHalfHeight, orthographicHalfHeight, nearPlane,
                               farPlane);
    }
    return glm::perspectiveLH_NO(Radians(EffectiveFieldOfView()), aspect, nearPlane, farPlane);
}

Vec3 Camera::WorldToViewport(Vec3 point) const {
    const Vec4 viewPoint = ViewMatrix() * Vec4(point, 1);
    const Vec4 clip = ProjectionMatrix() * viewPoint;
    const float w = std::abs(clip.w) < 1e-6f ? 1e-6f : clip.w;
    return {clip.x / w * 0.5f + 0.5f, clip.y / w * 0.5f + 0.5f, viewPoint.z};
}

Vec3 Camera::WorldToScreen(Vec3 point) const {
    const Vec3 viewportPoint = WorldToViewport(point);
    return Vec3(Vec2(viewportPoint) * GetWorld().GetService<Screen>().size, viewportPoint.z);
}

bool Camera::IsInView(Vec3 point) const {
    const Vec3 viewportPoint = WorldToViewport(point);
    return viewportPoint.z > 0 && Vec2(viewportPoint) == glm::clamp(Vec2(viewportPoint), Vec2(0), Vec2(1));
}

Ray Camera::ViewportToRay(Vec2 point) const {
    const Object& object = GetObject();
    const Vec2 pixels = GetWorld().GetService<Screen>().size;
    const float aspect = pixels.x / std::max(pixels.y, 1.0f);
    const Vec2 centered = (point * 2.0f - 1.0f) * Vec2(aspect, 1);
    if (isOrthographic) {
        const Vec3 offset = object.Rotation() * Vec3(centered * orthographicHalfHeight, 0);
        return {object.Position() + offset, object.Forward()};
    }
    const Vec3 direction = object.Rotation() * Vec3(centered * std::tan(Radians(EffectiveFieldOfView()) / 2), 1);
    return {object.Position() + direction * nearPlane, glm::normalize(direction)};
}

Ray Camera::ScreenToRay(Vec2 point) const { return ViewportToRay(point / GetWorld().GetService<Screen>().size); }

Camera* Camera::Main(const World& world) {
    Camera* first = nullptr;
    Camera* tagged = nullptr;
    world.ForEach<Camera>([&](Camera& camera) {
        if (!camera.IsEnabled()) return;
        if (!first) first = &camera;
        if (!tagged && camera.GetObject().Tag() == "MainCamera") tagged = &camera;
    });
    return tagged ? tagged : first;
}

}  // namespace Corvane::Engine
