// Demonstrates object hierarchies, copies of objects, and routines that move them.

#include "engine/draw/Models.h"
#include "engine/gallery/Gallery.h"

namespace Corvane::Engine {

namespace {

class ObjectsPage : public GalleryPage {
public:
    static void Describe(Type<ObjectsPage>& type) { type.Base<GalleryPage>(); }
    std::string_view Description() const override {
        return "One arm is built and copied. Each arm has a routine of its own that lifts it, waits and lowers it "
               "again.";
    }

    void OnStart() override {
        constexpr int kArms = 8;
        Object& hub = GetWorld().Create("Hub", &GetObject());
        hub.SetLocalPosition({0, 2, 0});
        Object& arm = GetWorld().Create("Arm", &hub);
        Object& bar = AddBox(arm, {0, 0, 1.7f}, {0.25f, 0.25f, 2.4f}, "blue");
        AddBox(bar, {0, 0, 1.5f}, {0.8f, 0.8f, 0.8f}, "gold");
        for (int i = 1; i < kArms; ++i) {
            Object& copy = GetWorld().Clone(arm, &hub);
            copy.SetLocalRotation(YawRotation(360.0f / kArms * float(i)));
        }
        for (size_t i = 0; i < hub.Children().size(); ++i) StartRoutine(Wave(*hub.Children()[i], 0.2f * float(i)));
        StartRoutine(Turn(hub));
        AimCamera({0, 2.5f, 0}, 15, 6);
    }

private:
    Object& AddBox(Object& parent, Vec3 position, Vec3 size, std::string_view color) const {
        Object& box = GetWorld().Create("Box", &parent);
        box.SetLocalPosition(position);
        auto& model = box.Add<Model>();
        model.mesh = std::make_shared<Mesh>(Mesh::Box(size));
        model.materials[0].color = *ParseColor(color);
        return box;
    }

    Routine Wave(Object& arm, float delay) {
        co_await Seconds(delay);
        while (true) {
            for (const float targetPitch : {-40.0f, 0.0f}) {
                const float startPitch = targetPitch == 0 ? -40.0f : 0.0f;
                for (float t = 0; t < 1; t += DeltaTime() / 0.35f) {
                    const float yaw = ToEuler(arm.LocalRotation()).y;
                    arm.SetLocalRotation(FromEuler({std::lerp(startPitch, targetPitch, SmoothStep(t)), yaw, 0}));
                    co_await NextFrame{};
                }
                co_await Seconds(0.45f);
            }
        }
    }

    Routine Turn(Object& hub) {
        while (true) {
            hub.SetLocalRotation(hub.LocalRotation() * YawRotation(20 * DeltaTime()));
            co_await NextFrame{};
        }
    }
};

const GalleryPageRegistration<ObjectsPage> kObjectsPage("objects", 10);

}  // namespace

}  // namespace Corvane::Engine
