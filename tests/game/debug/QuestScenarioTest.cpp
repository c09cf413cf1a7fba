// Daily quests, claimed by touch. Other programs parse the output.

#include <regex>

#include "tests/game/menu/MenuFixture.h"

using namespace Corvane::KeldarFootball;

namespace {

using QuestScenarioTest = MenuFixture;

TEST_F(QuestScenarioTest, TenClaimsWinTheFirstKit) {
    const std::string printed = Print("menu/quests/walk");
    const std::regex kinds("kind=[0-9]+");
    constexpr std::string_view kExpected =
        "claim slot=0 kind=? coins=50 track=1/3\n"
        "claim slot=1 kind=? coins=100 track=2/3\n"
        "claim slot=2 kind=? coins=150 track=3/3\n"
        "reward item=1 coins=100 kit=0 shows=-\n"
        "claim slot=0 kind=? coins=50 track=1/3\n"
        "claim slot=1 kind=? coins=100 track=2/3\n"
        "claim slot=2 kind=? coins=150 track=3/3\n"
        "reward item=2 coins=150 kit=0 shows=-\n"
        "claim slot=0 kind=? coins=50 track=1/4\n"
        "claim slot=1 kind=? coins=100 track=2/4\n"
        "claim slot=2 kind=? coins=150 track=3/4\n"
        "claim slot=0 kind=? coins=50 track=4/4\n"
        "reward item=3 coins=0 kit=1001 shows=popup\n"
        "walk claims=10 rewards=3 stuck=0\n";
    EXPECT_EQ(std::regex_replace(printed, kinds, "kind=?"), kExpected);
}

}  // namespace
