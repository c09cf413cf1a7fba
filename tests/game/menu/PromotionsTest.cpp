// Promotions of other games: which one is shown first, and its link.

#include "engine/device/Device.h"
#include "game/foundation/saves/GameData.h"
#include "game/menu/promotions/CrossPromo.h"
#include "tests/game/menu/MenuFixture.h"

using namespace Corvane::KeldarFootball;

namespace {

class PromotionsTest : public MenuFixture {
protected:
    PromotionsTest() {
        CompleteBasics();
        world->GetService<Device>().urlOpener = [this](const std::string& page) {
            pages.push_back(page);
            return true;
        };
    }
    ~PromotionsTest() override { PromotionsMenu::Entry().databaseName = DatabaseName<PromotionDatabase>; }

    /// Opens the screen with these promotions.
    void Open(std::string_view table, const std::string& promotions) {
        const std::filesystem::path databases = content / "databases";
        if (std::filesystem::is_symlink(databases)) {
            const auto shipped = std::filesystem::read_symlink(databases);
            std::filesystem::remove(databases);
            std::filesystem::create_directory(databases);
            for (const auto& each : std::filesystem::directory_iterator(shipped)) {
                std::filesystem::create_symlink(each.path(), databases / each.path().filename());
            }
        }
        Write(databases / (std::string(table) + ".json"), "{ \"promotions\": [" + promotions + "] }");
        PromotionsMenu::Entry().databaseName = table;
        Enter();
        OpenPromotions();
    }
    void OpenPromotions() {
        Menu().GoTo("promotions");
        EXPECT_TRUE(RunUntil([&] { return Menu().CurrentScreenName() == "promotions" && Menu().IsAcceptingInput(); }));
    }
    void Leave() {
        Menu().DeviceBackClicked();
        EXPECT_TRUE(RunUntil([&] { return Menu().CurrentScreenName() == "home" && Menu().IsAcceptingInput(); }));
    }

    const Object& Screen() { return Menu().FindScreen("promotions")->GetObject(); }
    SnapScroll& Pages() { return *Screen().GetInChildren<SnapScroll>(); }
    void Press(const Object& button) {
        button.Get<Button>()->Click();
        Run(0.5f);
    }
    const Object& HomeButton() { return *Menu().GetObject().FindDescendant("Strip/Left/promotions"); }

    static constexpr const char* kThree = R"(
        { "name": "One", "picture": "icons/ball", "link": "https://www.example.com/one" },
        { "name": "Asleep", "picture": "icons/ball", "link": "https://www.example.com/asleep", "isActive": false },
        { "name": "Two", "picture": "icons/ball", "link": "http://www.example.com/two" },
        { "name": "Lost", "picture": "icons/nowhere", "link": "https://www.example.com/lost" },
        { "name": "Three", "picture": "icons/ball", "link": "https://www.example.com/three" })";
    std::vector<std::string> pages;
};

TEST_F(PromotionsTest, HiddenWithoutPromotions) {
    Enter();
    EXPECT_FALSE(HomeButton().IsActive());
    Menu().GoTo("promotions");
    Run(0.5f);
    EXPECT_EQ(Menu().CurrentScreenName(), "home");
}

TEST_F(PromotionsTest, EachSessionStartsWithTheNextPromotion) {
    GameData::SetInt(Core::CrossPromoClickCounter, 3);
    for (const int expected : {0, 1, 2, 0}) {
        GameData::SetInt(Core::CrossPromoThisSession, 0);  // as at every start of the app
        Open("three", kThree);
        ASSERT_EQ(Pages().CellCount(), 3) << "without the inactive one and the one without a picture";
        EXPECT_EQ(Pages().SelectedIndex(), expected);
        Press(*Screen().FindDescendant("Next"));
        Leave();
        EXPECT_FALSE(HomeButton().FindDescendant("Badge")->IsActive()) << "no badge after the promotions were seen";
        OpenPromotions();
        EXPECT_EQ(Pages().SelectedIndex(), expected);
    }
}

TEST_F(PromotionsTest, SelectedPageOpensItsLink) {
    Open("three", kThree);
    const auto page = [&](size_t place) -> const Object& { return *Pages().GetObject().Children()[place]; };
    Press(page(0));
    EXPECT_EQ(pages, std::vector<std::string>{"https://www.example.com/one"});
    EXPECT_EQ(GameData::GetIntOr(Core::CrossPromoCounter, 0), 2);
    Press(page(1));
    EXPECT_EQ(Pages().SelectedIndex(), 1) << "tapping a neighbour only selects it";
    Press(*page(1).Find("Open"));
    EXPECT_EQ(pages.size(), 1u) << "only https links are opened";
    Press(*Screen().FindDescendant("Previous"));
    Press(*Screen().FindDescendant("Previous"));
    EXPECT_EQ(Pages().SelectedIndex(), 2) << "the last page comes before the first";
    Press(*page(2).Find("Open"));
    EXPECT_EQ(pages.back(), "https://www.example.com/three");
}

TEST_F(PromotionsTest, SinglePromotionHasNoNavigation) {
    Open("one", R"({ "name": "One", "picture": "icons/ball", "link": "https://www.example.com/one" })");
    EXPECT_FALSE(Screen().FindDescendant("Previous")->IsActive());
    EXPECT_FALSE(Screen().FindDescendant("Next")->IsActive());
    EXPECT_TRUE(Screen().FindDescendant("Dots")->Children().empty());
    EXPECT_FALSE(Pages().IsEnabled());
}

}  // namespace
