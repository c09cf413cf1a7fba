// Demonstrates bodies that fall, collide and come to rest.

#include "engine/base/Format.h"
#include "engine/device/Input.h"
#include "engine/draw/Models.h"
#include "engine/gallery/Gallery.h"
#include "engine/physics/Body.h"
#include "engine/physics/Collider.h"

namespace Corvane::Engine {

namespace {

class PhysicsPage : public GalleryPage {
public:
    static void Describe(Type<PhysicsPage>& type) { type.Base<GalleryPage>(); }
    std::string_view Description() const override {
        return "A ball knocks over a wall of boxes. Boxes at rest aren't simulated. Space throws another ball.";
    }
    float DisplayTime() const override { return 6; }

    void OnStart() override {
        Object& ground = GetWorld().Create("Floor", &GetObject());
        ground.SetLocalPosition({0, -0.5f, 0});
        ground.Add<Collider>().SetSize({60, 1, 60});
        constexpr std::string_view kColors[] = {"red", "gold", "green", "blue"};
        for (int row = 0; row < 6; ++row) {
            for (int column = 0; column < 7 - row % 2; ++column) {
                const Vec3 position{(float(column) - 3 + 0.5f * float(row % 2)) * 1.05f, 0.5f + float(row), 0};
                boxes.emplace_back(&Add(position, false, kColors[(row + column) % 4]));
            }
        }
        Throw();
        AimCamera({0, 2.5f, 0}, 17, 5);
    }

    void Update() override {
        if (GetWorld().GetService<Input>().WasKeyPressed(Key::Space)) Throw();
        const bool areAsleep = std::ranges::all_of(boxes, [](const Ref<Body>& box) { return box->IsAsleep(); });
        wasHit |= !areAsleep && GetWorld().clock.Time() - throwTime > kFlightTime;
        if (!wasHit || !areAsleep) return;
        wasHit = false;
        ReportLine(Format("rest boxes={0} seconds={1:0.0}", int(boxes.size()), GetWorld().clock.Time() - throwTime));
    }

private:
    Body& Add(Vec3 position, bool isBall, std::string_view color) const {
        Object& object = GetWorld().Create(isBall ? "Ball" : "Box", &GetObject());
        object.SetPosition(position);
        auto& collider = object.Add<Collider>();
        if (isBall) {
            collider.SetShape(ColliderShape::Sphere);
            collider.SetRadius(0.8f);
        }
        auto& model = object.Add<Model>();
        model.mesh = std::make_shared<Mesh>(isBall ? Mesh::Sphere(0.8f) : Mesh::Box(kOne));
        model.materials[0].color = *ParseColor(color);
        Body& body = object.Add<Body>();
        body.SetAngularDrag(0.6f);
        body.SetDrag(0.3f);
        return body;
    }

    void Throw() {
        Body& ball = Add({GetWorld().random.Range(-2.0f, 2.0f), 2.5f, -12}, true, "white");
        ball.SetMass(4);
        ball.SetVelocity({0, 2, 20});
        throwTime = GetWorld().clock.Time();
    }

    std::vector<Ref<Body>> boxes;
    bool wasHit = false;
    static constexpr double kFlightTime = 0.7;  // in seconds; by then, the ball has reached the wall
    double throwTime = 0;
};

const GalleryPageRegistration<PhysicsPage> kPhysicsPage("physics", 20);

}  // namespace

}  // namespace Corvane::Engine
