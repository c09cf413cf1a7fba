// The speech bubble in all its directions, each at the spot that it points to.

#include "engine/gallery/Gallery.h"
#include "game/foundation/PratciseBubble.h"

namespace Corvane::KeldarFootball {

namespace {

class BubblesPage : public GalleryPage {
public:
    static void Describe(Type<BubblesPage>& type) { type.Base<GalleryPage>(); }
    std::string_view Note() const override {
        return "Bubbles carry the instructions of a level. Their tails point at the red dots; three of them have none.";
    }

    void OnCreate() override {
        LookAt({0, 3, 40}, 60, 12);
        screen = &GetWorld().Create("Bubbles", Board().Parent());
        screen->AddRect().SetAnchors({0, 0}, {1, 1});
        for (int direction = 0; direction <= int(PratciseBubbleDirection::TopRight); ++direction) {
            const Vec2 cell(direction % kColumns, direction / kColumns);
            AddBubble(PratciseBubbleDirection(direction), Vec2(-690, 290) + cell * Vec2(460, -260));
        }
    }
    void OnDestroy() override {
        if (screen) screen->Destroy();
    }

private:
    void AddBubble(PratciseBubbleDirection direction, Vec2 at) {
        auto& bubble = *GetWorld().Spawn("dialogs/bubble", screen)->Get<PratciseBubble>();
        bubble.Setup(EnumName(direction), at, direction);
        bubble.Show();
        Object& dot = GetWorld().Create("Dot", &bubble.GetObject());
        dot.AddRect().SetSize({20, 20});
        dot.GetRect()->SetPosition(at);
        dot.Add<Panel>().SetLook("badge");
    }

    static constexpr int kColumns = 4;
    Ref<Object> screen;
};

const RegisterPage<BubblesPage> kPage("bubbles", 132);

}  // namespace

}  // namespace Corvane::KeldarFootball
