// Gallery page that shows three of the goalkeeper's saves at a time. Each row shows the phases of a save, from the jump
// on the left to the end on the right.

#include <nlohmann/json.hpp>

#include "engine/animation/Animator.h"
#include "engine/draw/people/Figure.h"
#include "engine/gallery/Gallery.h"
#include "game/pitch/footballer/ProceduralAnimation.h"

namespace Corvane::KeldarFootball {

namespace {

class KeeperPage : public GalleryPage {
public:
    static void Describe(Type<KeeperPage>& type) { type.Base<GalleryPage>(); }
    std::string_view Description() const override {
        return "The goalkeeper's saves. The ball shows where his hands should meet it.";
    }
    float DisplayTime() const override { return kSaveCount / kRows * kPageDuration; }

    void OnCreate() override {
        FigureShape shape;
        shape.hasGloves = true;
        shape.hair = 3;
        FigureColors colors;
        colors.shirt = colors.socks = Color::FromHex(0xffb400);
        for (int i = 0; i < kRows * kPhases; ++i) {
            Object& person = GetWorld().Create("Keeper", &GetObject());
            SetFigure(person.Add<SkinnedModel>(), shape, colors);
            Animator& animator = person.Add<Animator>();
            animator.LoadStateTable("machines/keeper");
            animator.speed = 0;
            keepers[size_t(i)] = &animator;
        }
        for (Ref<Object>& ball : balls) {
            ball = &GetWorld().Create("Ball", &GetObject());
            ball->SetActive(false);
            auto& model = ball->Add<Model>();
            model.shape = "sphere";
            model.size = Vec3(0.86f);
            ball->SetActive(true);
        }
        JsonReadContext context("the gallery");
        Codec<ProceduralAnimationSet>::Read("databases/keeper_saves", saves, context);
        for (const ProceduralAnimation& save : saves->items) {
            if (save.jumpEventType != ProceduralEventType::Left) rightSaves.push_back(&save);
        }
        AimCamera({0, 1, 2}, 40, 17);
    }

    void Update() override {
        const int first = int(time / kPageDuration) * kRows;
        time += GetWorld().clock.DeltaTime();
        if (first == firstShown || rightSaves.empty()) return;
        firstShown = first;
        for (int row = 0; row < kRows; ++row) Show(*rightSaves[size_t(first + row) % rightSaves.size()], row);
    }

private:
    static constexpr int kRows = 3, kPhases = 7, kSaveCount = 21;
    static constexpr float kPageDuration = 2;

    void Show(const ProceduralAnimation& save, int row) {
        const float contactPhase = save.eventTime / save.baseLengthSeconds;
        const float phases[kPhases] = {contactPhase * 0.3f,
                                       contactPhase * 0.62f,
                                       contactPhase * 0.85f,
                                       contactPhase,
                                       Lerp(contactPhase, 1, 0.25f),
                                       Lerp(contactPhase, 1, 0.6f),
                                       1};
        for (int i = 0; i < kPhases; ++i) {
            Animator& animator = *keepers[size_t(row * kPhases + i)];
            animator.Play(save.StateHash(), std::min(phases[i], 0.999f));
            const Vec3 start(float(i) * 5.4f - 15, 0, 7.5f * float(row) - 6);
            const Vec3 offset(save.xCurve.Evaluate(phases[i]), 0, save.zCurve.Evaluate(phases[i]));
            const Quat rotation = YawRotation(180);
            animator.GetObject().SetPositionAndRotation(start + rotation * offset, rotation);
            if (i == 3) balls[size_t(row)]->SetPosition(start + rotation * save.eventPos);
        }
    }

    ProceduralAnimationSet saves;
    std::vector<const ProceduralAnimation*> rightSaves;  // all saves except those with a jump to the left
    std::array<Ref<Animator>, kRows * kPhases> keepers;
    std::array<Ref<Object>, kRows> balls;
    float time = 0;
    int firstShown = -1;
};

const GalleryPageRegistration<KeeperPage> kKeeperPage("goalkeeper", 120);

}  // namespace

}  // namespace Corvane::KeldarFootball
