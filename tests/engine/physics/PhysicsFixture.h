#pragma once

#include <gtest/gtest.h>

#include "engine/physics/Body.h"
#include "engine/physics/Collider.h"

namespace Corvane::Engine {

/// A world in which each frame is one fixed step.
class PhysicsFixture : public testing::Test {
protected:
    PhysicsFixture() { world.clock.fixedDeltaTime = 0.0166f; }

    void Run(int frames) {
        for (int i = 0; i < frames; ++i) world.RunFrame();
    }
    /// Returns the frames until all these bodies sleep.
    int RunUntilAsleep(const std::vector<Body*>& bodies, int limit = 1200) {
        for (int frame = 0; frame < limit; ++frame) {
            if (std::ranges::all_of(bodies, &Body::IsAsleep)) return frame;
            Run(1);
        }
        return limit;
    }

    Collider& Sphere(std::string_view name, Vec3 position, float radius, Object* parent = nullptr) {
        Collider& collider = Make(name, position, ColliderShape::Sphere, parent);
        collider.SetRadius(radius);
        return collider;
    }
    Collider& Box(std::string_view name, Vec3 position, Vec3 size, Object* parent = nullptr) {
        Collider& collider = Make(name, position, ColliderShape::Box, parent);
        collider.SetSize(size);
        return collider;
    }
    Collider& Capsule(std::string_view name, Vec3 position, float radius, float height, int axis = 1) {
        Collider& collider = Make(name, position, ColliderShape::Capsule, nullptr);
        collider.SetRadius(radius);
        collider.SetHeight(height);
        collider.SetHeightAxis(axis);
        return collider;
    }
    static Body& AddBody(Collider& collider, BodyKind kind = BodyKind::Dynamic) {
        Body& body = collider.GetObject().Add<Body>();
        body.SetKind(kind);
        return body;
    }

    World world;
    Physics& physics = world.GetService<Physics>();

private:
    Collider& Make(std::string_view name, Vec3 position, ColliderShape shape, Object* parent) {
        Object& object = world.Create(name, parent);
        object.SetPosition(position);
        Collider& collider = object.Add<Collider>();
        collider.SetShape(shape);
        return collider;
    }
};

}  // namespace Corvane::Engine
