// Demonstrates characters: bodies defined by a few numbers, and the state machine that animates them.

#include "engine/animation/Animator.h"
#include "engine/draw/people/Figure.h"
#include "engine/gallery/Gallery.h"

namespace Corvane::Engine {

namespace {

/// Colours per person: skin, shirt/socks, shorts, boots, hair.
constexpr uint32_t kColors[][5] = {
    {0xd9a373, 0xe8243c, 0x14182c, 0xffd93b, 0x2a1a12}, {0x6b4128, 0x1f55d8, 0xf3f3ee, 0xf8f8f8, 0x16100d},
    {0xf0c39a, 0xffffff, 0x1b6b3a, 0xff7a2a, 0xc98a3c}, {0x8d5a36, 0xffb400, 0x0b1a32, 0x37d0e8, 0x1d1411},
    {0xe3b184, 0x7b3ff2, 0xffffff, 0x222222, 0x6d3a1c},
};

class FigurePage : public GalleryPage {
public:
    static void Describe(Type<FigurePage>& type) { type.Base<GalleryPage>(); }
    std::string_view Description() const override {
        return "Bodies are generated from a few numbers. A state machine animates them, and their feet don't slide.";
    }
    float DisplayTime() const override { return 6; }

    void OnCreate() override {
        constexpr std::string_view kStates[] = {"stand", "walk", "run", "wave", "jump"};
        for (int i = 0; i < 5; ++i) {
            Object& person = GetWorld().Create("Person", &GetObject());
            person.SetPositionAndRotation({float(i) * 2.4f - 4.8f, 0, 0}, YawRotation(150));
            Dress(person, i);
            Animator& animator = person.Add<Animator>();
            animator.LoadStateTable("machines/mannequin");
            animator.Play(kStates[i]);
            animators[size_t(i)] = &animator;
        }
        AimCamera({0, 2, 0}, 13, 2.5f);
    }

private:
    static void Dress(Object& person, int number) {
        const auto& [skin, shirt, shorts, boots, hair] = kColors[number];
        FigureColors colors;
        colors.skin = Color::FromHex(skin);
        colors.shirt = colors.socks = Color::FromHex(shirt);
        colors.shorts = Color::FromHex(shorts);
        colors.boots = Color::FromHex(boots);
        colors.hair = colors.beard = Color::FromHex(hair);
        FigureShape shape;
        shape.hair = number * 2 + 1;
        shape.beard = number;
        SetFigure(person.Add<SkinnedModel>(), shape, colors);
    }

    std::array<Ref<Animator>, 5> animators;
};

const GalleryPageRegistration<FigurePage> kFigurePage("figures", 40);

}  // namespace

}  // namespace Corvane::Engine
