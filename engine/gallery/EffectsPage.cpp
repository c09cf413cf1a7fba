// Demonstrates particles, lines, trails and outlines.

#include "engine/base/Format.h"
#include "engine/draw/Effects.h"
#include "engine/draw/Models.h"
#include "engine/gallery/Gallery.h"

namespace Corvane::Engine {

namespace {

class EffectsPage : public GalleryPage {
public:
    static void Describe(Type<EffectsPage>& type) { type.Base<GalleryPage>(); }
    std::string_view Description() const override {
        return "Confetti, a ball with a trail, and two lines: a ring that lies on the grass, and an arc that faces the "
               "camera.";
    }
    float DisplayTime() const override { return 5; }

    void OnCreate() override {
        ball = &GetWorld().Create("Ball", &GetObject());
        auto& model = ball->Add<Model>();
        model.mesh = std::make_shared<Mesh>(Mesh::Sphere(0.5f));
        model.outlineWidth = 0.07f;
        model.outlineColor = *ParseColor("gold");
        auto& trail = ball->Add<Trail>();
        trail.duration = 0.8f;
        trail.width = 0.7f;
        trail.colors.stops = {{0, *ParseColor("highlight")}, {1, ParseColor("red")->WithAlpha(0)}};

        AddLine(true, [](float t) { return Vec3(std::cos(t * 2 * kPi) * 5, 0.05f, std::sin(t * 2 * kPi) * 5); });
        AddLine(false, [](float t) { return Vec3(t * 12 - 6, std::sin(t * kPi) * 5 + 0.2f, 3); });

        Object& cannon = GetWorld().Create("Confetti", &GetObject());
        confetti = &cannon.Add<Emitter>();
        confetti->burstCount = 220;
        confetti->particlesPerSecond = 0;
        confetti->lifetime = {2, 3.5f};
        confetti->speed = {7, 13};
        confetti->size = {0.12f, 0.3f};
        confetti->spin = {-300, 300};
        confetti->gravity = 0.6f;
        confetti->drag = 0.7f;
        confetti->colors.stops = {{0.7f, {1, 1, 1, 1}}, {1, {1, 1, 1, 0}}};
        for (const std::string_view color : {"red", "gold", "green", "white", "highlight"})
            confetti->randomTints.push_back(*ParseColor(color));
        confetti->Play();
        AimCamera({0, 2.2f, 0}, 20, 6);
    }

    void Update() override {
        const auto time = float(GetWorld().clock.Time());
        ball->SetPosition({std::cos(time * 2.4f) * 5, 1.2f + std::abs(std::sin(time * 4)), std::sin(time * 2.4f) * 5});
        if (confetti->IsAlive() || hasEnded) return;
        hasEnded = true;
        ReportLine("confetti alive=no");
    }

private:
    template <class Curve>
    void AddLine(bool liesFlat, Curve&& curve) const {
        auto& line = GetWorld().Create("Line", &GetObject()).Add<Line>();
        line.liesFlat = liesFlat;
        line.width = 0.25f;
        line.colors.stops = {{0, *ParseColor("green")}, {0.5f, *ParseColor("highlight")}, {1, *ParseColor("green")}};
        for (int i = 0; i <= 48; ++i) line.points.push_back(curve(float(i) / 48));
    }

    Ref<Object> ball;
    Ref<Emitter> confetti;
    bool hasEnded = false;
};

const GalleryPageRegistration<EffectsPage> kEffectsPage("effects", 50);

}  // namespace

}  // namespace Corvane::Engine
