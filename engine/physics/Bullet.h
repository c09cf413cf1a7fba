#pragma once

#include <memory>

#include "engine/physics/RoundedBox.h"

class btCollisionShape;
class btQuaternion;
class btTransform;
class btVector3;

namespace Corvane::Engine {

// Conversions to and from Bullet's types. Bullet's headers are only included in source files.

btVector3 ToBullet(Vec3 v);
btQuaternion ToBullet(Quat q);
Vec3 FromBullet(const btVector3& v);
Quat FromBullet(const btQuaternion& q);
btTransform ToBulletTransform(const RoundedBox& box);
std::unique_ptr<btCollisionShape> MakeBulletShape(const RoundedBox& box);

}  // namespace Corvane::Engine
