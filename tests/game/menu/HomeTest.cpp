// What the home screen does by itself.

#include "engine/base/Format.h"
#include "game/foundation/texts/Loc.h"
#include "game/menu/home/MainMenuButtonsWindow.h"
#include "game/menu/pieces/MainMenuButton.h"
#include "tests/game/menu/MenuFixture.h"

using namespace Corvane::KeldarFootball;

namespace {

class HomeTest : public MenuFixture {
protected:
    HomeTest() {
        CompleteBasics();
        for (const char* screen : kTiles) std::filesystem::remove(Template(screen));
    }
    std::filesystem::path Template(std::string_view screen) const {
        return content / "templates/menu" / (std::string(screen) + ".json");
    }
    Object& Home() { return world->FindFirst<MainMenuButtonsWindow>()->GetObject(); }

    /// How often a light begins to cross a button.
    int CountSweeps(std::string_view tile, float seconds) {
        const Rect& light = *Home().FindDeep(tile)->FindDeep("Streak")->GetRect();
        const float atRest = light.Position().x;
        int count = 0;
        for (bool moves = false; seconds > 0; seconds -= 1 / 60.0f) {
            world->RunFrame();
            count += !moves && light.Position().x != atRest;
            moves = light.Position().x != atRest;
        }
        return count;
    }

    static constexpr const char* kTiles[] = {"quick-match", "events",       "training", "career", "team-editor",
                                             "quests",      "achievements", "trophies", "shop"};
};

TEST_F(HomeTest, LightCrossesOnlyWhatIsOpen) {
    Enter();
    EXPECT_EQ(CountSweeps("quick-match", 10), 0) << "there is nothing to cross";

    AddScreen("quick-match", "GameMode");
    Enter();
    EXPECT_GE(CountSweeps("quick-match", 15), 2) << "the only one is taken again";

    AddScreen("training", "GameMode");
    Enter();
    EXPECT_GE(CountSweeps("training", 15), 1);
    EXPECT_EQ(CountSweeps("shop", 15), 0);
}

TEST_F(HomeTest, TilesSayHowFarHeIs) {
    AddScreen("training", "GameMode");
    int total = 0, completed = 0;
    CareerProgress::Instance().GetStats(total, completed);
    ASSERT_LT(completed, total);
    Enter();
    const Object& tile = *Home().FindDeep("training");
    EXPECT_EQ(tile.Find("Note")->Get<Text>()->Content(), Format(Loc::Get("menu_note_training"), completed + 1, total));
    EXPECT_FALSE(tile.Get<MainMenuButton>()->IsLocked());
    EXPECT_TRUE(Home().FindDeep("shop")->Find("Soon")->IsActive());
}

}  // namespace
