// The shop, used by touch. Other programs parse the output.

#include "tests/game/menu/MenuFixture.h"

using namespace Corvane::KeldarFootball;

namespace {

using ShopScenarioTest = MenuFixture;

TEST_F(ShopScenarioTest, BuysWhatIsAffordableAndCollectsVideoRewards) {
    constexpr std::string_view kExpected =
        "buy kit=1 price=400 balance=1600 owned=yes career=yes\n"
        "buy kit=16 price=10000 balance=1600 owned=no dialog=yes\n"
        "video stage=1 coins=100 balance=1700 left=3600\n"
        "video stage=2 coins=200 balance=1900 left=3600\n"
        "video stage=3 coins=300 balance=2200 left=3600\n"
        "video stage=4 coins=400 balance=2600 left=3600\n"
        "video stage=5 coins=500 balance=3100 left=3600\n"
        "video stage=1 coins=100 balance=3200 left=3600\n"
        "video stage=2 coins=200 balance=3400 left=3600\n"
        "video stage=2 coins=0 balance=3400 left=3600\n"
        "walk videos=8 stuck=0\n";
    const std::string printed = Print("menu/shop/walk");
    float after = 1;
    EXPECT_EQ(std::sscanf(printed.c_str(), "shop tabs=coins+kits tiles=20 after=%f", &after), 1) << printed;
    EXPECT_LT(after, 1) << "the shop opens too slowly";
    EXPECT_EQ(std::string_view(printed).substr(printed.find('\n') + 1), kExpected);
}

TEST_F(ShopScenarioTest, EndsIfTheShopDoesNotOpen) {
    world->loadQueue.shouldLoadFail = [](const std::string& address) { return address == "menu/shop"; };
    EXPECT_EQ(Print("menu/shop/walk"), "walk videos=0 stuck=1\n");
}

}  // namespace
