// The experience bar on the training map.

#include "engine/base/Format.h"
#include "game/menu/training/XpBar.h"
#include "game/modes/Leveling.h"
#include "game/modes/TrainingNodes.h"
#include "tests/game/menu/MenuFixture.h"

using namespace Corvane::KeldarFootball;

namespace {

class XpBarTest : public MenuFixture {
protected:
    /// Points, filled share and visible badges, such as "2/3 0.67 of levels/1 levels/2".
    static std::string Read(const XpBar& bar) {
        const auto& filling = *bar.GetObject().GetInChildren<ProgressBar>();
        std::string text = bar.GetObject().FindDescendant("Xp")->Get<Text>()->Content();
        for (const std::string_view tag : {"<color=#c4d4ea>", "</color>"}) text.erase(text.find(tag), tag.size());
        text += Format(" {0:0.00} of", filling.Progress());
        for (const char* badge : {"Level", "Next"}) {
            const Object& shown = *bar.GetObject().Find(badge);
            if (shown.IsActive()) text += " " + shown.Get<Image>()->Sprite().Address();
        }
        return text;
    }
};

TEST_F(XpBarTest, FillsPerLevelAndStaysFullAtTheHighest) {
    const struct {
        int xp, to;
        std::string_view before, after;
    } cases[] = {
        {0, 1, "0/3 0.00 of levels/1 levels/2", "1/3 0.33 of levels/1 levels/2"},
        {2, 3, "2/3 0.67 of levels/1 levels/2", "3/3 1.00 of levels/1 levels/2"},
        {3, 4, "0/4 0.00 of levels/2 levels/3", "1/4 0.25 of levels/2 levels/3"},
        {33, 34, "8/8 1.00 of levels/7", "8/8 1.00 of levels/7"},
        {999, 1000, "8/8 1.00 of levels/7", "8/8 1.00 of levels/7"},
    };
    Object& screen = world->Create("Screen");
    screen.Add<Canvas>();
    auto& bar = *world->Spawn("menu/map/experience", &screen)->Get<XpBar>();
    for (const auto& [xp, to, before, after] : cases) {
        bar.Setup(xp);
        Run(0.1f);
        EXPECT_EQ(Read(bar), before);
        bar.StartLerp(to);
        Run(0.6f);
        EXPECT_EQ(Read(bar), after);
    }
}

TEST_F(XpBarTest, GrowsAfterAWonLevel) {
    const auto& levels = Database::Get<CareerDatabase>();
    const auto win = [&](int level) {
        GameInfo::Instance().SetPratciseGame(level);
        ASSERT_TRUE(CompleteTrainingNode(*levels.GetLevelDataById(level)));
    };
    win(1);
    Enter();
    ASSERT_TRUE(RunUntil([&] { return Menu().CurrentScreenName() == "training"; }));
    const XpBar& bar = *world->FindFirst<XpBar>();
    EXPECT_EQ(Read(bar).substr(0, 3), "0/3");
    EXPECT_TRUE(RunUntil([&] { return Read(bar).starts_with("1/3 0.33"); }));

    Enter();
    ASSERT_TRUE(RunUntil([&] { return Menu().CurrentScreenName() == "training"; }));
    EXPECT_TRUE(Read(*world->FindFirst<XpBar>()).starts_with("1/3 0.33")) << "the growth is shown only once";

    win(2);
    win(3);
    Enter();
    const auto reads = [&](std::string_view text) { return Read(*world->FindFirst<XpBar>()) == text; };
    EXPECT_TRUE(RunUntil([&] { return reads("3/3 1.00 of levels/1 levels/2"); }));
    EXPECT_TRUE(RunUntil([&] { return reads("0/4 0.00 of levels/2 levels/3"); })) << "the next level starts";
}

}  // namespace
