// People: a body made from a few numbers, and the state machine that moves it.

#include "engine/animation/Animator.h"
#include "engine/draw/Figure.h"
#include "engine/draw/Models.h"
#include "engine/gallery/Gallery.h"

namespace Corvane::Engine {

namespace {

struct Dress {
    uint32_t skin, shirt, shorts, socks, boots, hair;
};

constexpr Dress kDresses[] = {
    {0xd9a373, 0xe8243c, 0x14182c, 0xe8243c, 0xffd93b, 0x2a1a12}, {0x6b4128, 0x1f55d8, 0xf3f3ee, 0x1f55d8, 0xf8f8f8, 0x16100d},
    {0xf0c39a, 0xffffff, 0x1b6b3a, 0xffffff, 0xff7a2a, 0xc98a3c}, {0x8d5a36, 0xffb400, 0x0b1a32, 0xffb400, 0x37d0e8, 0x1d1411},
    {0xe3b184, 0x7b3ff2, 0xffffff, 0x7b3ff2, 0x222222, 0x6d3a1c},
};

class FigurePage : public GalleryPage {
public:
    static void Describe(Type<FigurePage>& type) { type.Base<GalleryPage>(); }
    std::string_view Note() const override {
        return "Bodies are formed from a few numbers. A table of states moves them; feet stand still on the ground.";
    }
    float ShowTime() const override { return 6; }

    void OnCreate() override {
        constexpr std::string_view kStates[] = {"stand", "walk", "run", "wave", "jump"};
        for (int i = 0; i < 5; ++i) {
            Object& person = GetWorld().Create("Person", &GetObject());
            person.SetPlace({float(i) * 2.4f - 4.8f, 0, 0}, AroundY(150));
            Wear(person, i);
            Animator& animator = person.Add<Animator>();
            animator.Load("machines/mannequin");
            animator.Play(kStates[i]);
            animators[size_t(i)] = &animator;
        }
        LookAt({0, 2, 0}, 13, 2.5f);
    }

private:
    static void Wear(Object& person, int number) {
        const Dress& dress = kDresses[number];
        FigureShape shape;
        shape.hair = number * 2 + 1;
        shape.beard = number;
        const auto figure = BuildFigure(shape);
        auto& model = person.Add<SkinnedModel>();
        model.mesh = std::make_shared<Mesh>(figure.mesh);
        model.parts = figure.parts;
        model.materials.assign(kFigureParts, {});
        const uint32_t colors[] = {dress.skin, dress.shirt, dress.shorts, dress.socks, dress.boots, dress.boots, dress.hair, dress.hair, 0xffffff};
        for (int part = 0; part < kFigureParts; ++part) model.materials[size_t(part)].color = Color::Hex(colors[part]);
    }

    std::array<Ref<Animator>, 5> animators;
};

const RegisterPage<FigurePage> kPage("figures", 40);

}  // namespace

}  // namespace Corvane::Engine
