// Three of the goalkeeper's saves at a time. Each row shows the phases of a save, from the jump on the left to the end
// on the right.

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
    std::string_view Note() const override {
        return "What a goalkeeper can do about a shot. The ball shows where his hands should meet it.";
    }
    float ShowTime() const override { return kSaves / kRows * kSeconds; }

    void OnCreate() override {
        FigureShape shape;
        shape.hasGloves = true;
        shape.hair = 3;
        FigureColors colors;
        colors.shirt = colors.socks = Color::Hex(0xffb400);
        for (int i = 0; i < kRows * kMoments; ++i) {
            Object& person = GetWorld().Create("Keeper", &GetObject());
            ShowFigure(person.Add<SkinnedModel>(), shape, colors);
            Animator& animator = person.Add<Animator>();
            animator.Load("machines/keeper");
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
        Reader reader("the gallery");
        Codec<ProceduralSet>::Read("databases/keeper_saves", saves, reader);
        for (const ProceduralAnimation& save : saves->items) {
            if (save.jumpEventType != ProceduralEventType::Left) rights.push_back(&save);
        }
        LookAt({0, 1, 2}, 40, 17);
    }

    void Update() override {
        const int first = int(age / kSeconds) * kRows;
        age += GetWorld().clock.Delta();
        if (first == shown || rights.empty()) return;
        shown = first;
        for (int row = 0; row < kRows; ++row) Show(*rights[size_t(first + row) % rights.size()], row);
    }

private:
    static constexpr int kRows = 3, kMoments = 7, kSaves = 21;
    static constexpr float kSeconds = 2;

    void Show(const ProceduralAnimation& save, int row) {
        const float touch = save.eventTime / save.baseLengthSeconds;
        const float moments[kMoments] = {
            touch * 0.3f, touch * 0.62f, touch * 0.85f, touch, Lerp(touch, 1, 0.25f), Lerp(touch, 1, 0.6f), 1};
        for (int i = 0; i < kMoments; ++i) {
            Animator& animator = *keepers[size_t(row * kMoments + i)];
            animator.Play(save.StateHash(), std::min(moments[i], 0.999f));
            const Vec3 start(float(i) * 5.4f - 15, 0, 7.5f * float(row) - 6);
            const Vec3 way(save.xCurve.At(moments[i]), 0, save.zCurve.At(moments[i]));
            const Quat turn = AroundY(180);
            animator.GetObject().SetPlace(start + turn * way, turn);
            if (i == 3) balls[size_t(row)]->SetPosition(start + turn * save.eventPos);
        }
    }

    ProceduralSet saves;
    std::vector<const ProceduralAnimation*> rights;  // all saves except those to the left
    std::array<Ref<Animator>, kRows * kMoments> keepers;
    std::array<Ref<Object>, kRows> balls;
    float age = 0;
    int shown = -1;
};

const RegisterPage<KeeperPage> kKeeperPage("goalkeeper", 120);

}  // namespace

}  // namespace Corvane::KeldarFootball
