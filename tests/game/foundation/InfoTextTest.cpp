#include <gtest/gtest.h>

#include "engine/device/Device.h"
#include "game/foundation/basics/Settings.h"
#include "game/foundation/widgets/InfoText.h"

namespace Corvane::KeldarFootball {

namespace {

class InfoTextTest : public testing::Test {
protected:
    InfoTextTest() {
        world.GetService<Device>().urlOpener = [this](const std::string& page) { return opened.push_back(page), true; };
        canvas.Add<Canvas>();
        object.AddLayoutRect().SetSize({400, 300});
        text.size = 40;
        text.align = Align::Left;
    }
    void Show(std::string_view content) {
        text.SetContent(content);
        world.RunFrame();
    }
    int Tap(Vec2 place) {
        const size_t before = opened.size();
        PointerEvent touch;
        touch.position = LocalToScreen(object, place);
        links.OnPointerClick(touch);
        return int(opened.size() - before);
    }

    World world;
    Content& content = world.GetService<Content>();
    std::vector<std::string> opened;
    Object &canvas = world.Create("Canvas"), &object = world.Create("Text", &canvas);
    Text& text = object.Add<Text>();
    InfoText& links = object.Add<InfoText>();
};

TEST_F(InfoTextTest, LinksCoverEveryLineOfTheirPhraseAndNothingElse) {
    Show("See <b>all</b> of [our very long policy] today.");
    EXPECT_EQ(text.Content(), "See <b>all</b> of our very long policy today.");
    const auto boxes = links.LinkAreas();
    ASSERT_EQ(boxes.size(), 2u) << "the link wraps to a second line";
    EXPECT_GT(boxes[0].bounds.min.x, boxes[1].bounds.min.x);
    EXPECT_NEAR(boxes[0].bounds.min.y, boxes[1].bounds.Max().y, 0.1f);
    EXPECT_NEAR(boxes[1].bounds.min.x, object.GetLayoutRect()->LocalRect().min.x, 0.1f);
    for (const InfoText::LinkArea& box : boxes) {
        EXPECT_EQ(Tap(box.bounds.Center()), 1);
        EXPECT_EQ(opened.back(), Settings::Get().privacyPolicyUrl);
        EXPECT_FALSE(box.Contains(box.bounds.min)) << "the border isn't part of the link";
    }
    EXPECT_EQ(Tap({boxes[0].bounds.min.x - 20, boxes[0].bounds.Center().y}), 0)
        << "the words before the link do nothing";
    EXPECT_EQ(Tap({boxes[1].bounds.Max().x + 20, boxes[1].bounds.Center().y}), 0)
        << "the words after the link do nothing";
}

TEST_F(InfoTextTest, FollowsChangesOfTheText) {
    Show("No links.");
    EXPECT_TRUE(links.LinkAreas().empty());
    Show("[One] and [two]");
    const auto boxes = links.LinkAreas();
    ASSERT_EQ(boxes.size(), 2u);
    EXPECT_EQ(Tap(boxes[0].bounds.Center()), 1);
    EXPECT_EQ(Tap(boxes[1].bounds.Center()), 0) << "a link without a URL does nothing";
}

}  // namespace

}  // namespace Corvane::KeldarFootball
