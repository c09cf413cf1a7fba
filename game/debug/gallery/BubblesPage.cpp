// Gallery page with speech bubbles in all directions. Those with a tail point at a dot.

#include "engine/gallery/Gallery.h"
#include "game/foundation/windows/PratciseBubble.h"

namespace Corvane::KeldarFootball {

namespace {

class BubblesPage : public GalleryPage {
public:
    static void Describe(Type<BubblesPage>& type) { type.Base<GalleryPage>(); }
    std::string_view Description() const override {
        return "Speech bubbles show a level's instructions. Their tails point at the red dots; three have no tail.";
    }

    void OnCreate() override {
        AimCamera({0, 3, 40}, 60, 12);
        screen = &GetWorld().Create("Bubbles", UiArea().Parent());
        screen->AddLayoutRect().SetAnchors({0, 0}, {1, 1});
        // These positions keep the bubbles from overlapping.
        constexpr Vec2 kPositions[] = {{-880, 250}, {-60, 250}, {60, 374},   {880, 374}, {-700, 50}, {-330, -10},
                                       {70, 114},   {290, -20}, {-200, -90}, {900, -20}, {440, -90}};
        for (size_t i = 0; i < std::size(kPositions); ++i) AddBubble(PratciseBubbleDirection(i), kPositions[i]);
    }
    void OnDestroy() override {
        if (screen) screen->Destroy();
    }

private:
    void AddBubble(PratciseBubbleDirection direction, Vec2 position) {
        Object& dot = GetWorld().Create("Dot", screen);
        dot.AddLayoutRect().SetSize({20, 20});
        dot.GetLayoutRect()->SetPosition(position);
        dot.Add<Panel>().SetStyleName("badge");
        auto& bubble = *GetWorld().Spawn("dialogs/bubble", screen)->Get<PratciseBubble>();
        bubble.Setup(EnumName(direction), position, direction, {.upperCase = false});
        bubble.Show();
    }

    Ref<Object> screen;
};

const GalleryPageRegistration<BubblesPage> kBubblesPage("bubbles", 132);

}  // namespace

}  // namespace Corvane::KeldarFootball
