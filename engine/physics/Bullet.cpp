#include "engine/physics/Bullet.h"

#include <btBulletCollisionCommon.h>

namespace Corvane::Engine {

btVector3 ToBullet(Vec3 v) { return {v.x, v.y, v.z}; }
btQuaternion ToBullet(Quat q) { return {q.x, q.y, q.z, q.w}; }
Vec3 FromBullet(const btVector3& v) { return {v.x(), v.y(), v.z()}; }
Quat FromBullet(const btQuaternion& q) { return {q.w(), q.x(), q.y(), q.z()}; }

btTransform ToBulletTransform(const RoundedBox& box) {
    const glm::mat3& a = box.axes;
    return btTransform(btMatrix3x3(a[0].x, a[1].x, a[2].x, a[0].y, a[1].y, a[2].y, a[0].z, a[1].z, a[2].z),
                       ToBullet(box.center));
}

std::unique_ptr<btCollisionShape> MakeBulletShape(const RoundedBox& box) {
    constexpr float kMinRadius = 1e-3f;
    const Vec3 half = box.halfExtents;
    const float radius = std::max(box.radius, kMinRadius);
    if (box.radius == 0) return std::make_unique<btBoxShape>(ToBullet(glm::max(half, kMinRadius)));
    if (half.x > 0) return std::make_unique<btCapsuleShapeX>(radius, half.x * 2);
    if (half.y > 0) return std::make_unique<btCapsuleShape>(radius, half.y * 2);
    if (half.z > 0) return std::make_unique<btCapsuleShapeZ>(radius, half.z * 2);
    return std::make_unique<btSphereShape>(radius);
}

}  // namespace Corvane::Engine
