// Experience points and levels, across restarts of the app.

#include "game/foundation/basics/Core.h"
#include "game/modes/Leveling.h"
#include "tests/game/foundation/SavedWorld.h"

using namespace Corvane::KeldarFootball;

namespace {

class LevelingTest : public SavedWorld {
protected:
    static Leveling& Player() { return Leveling::Instance(); }
    static void Earn(int points) {
        for (int i = 0; i < points; ++i) Player().AddXp();
    }
};

TEST_F(LevelingTest, PointsRaiseTheLevelWhichIsThenClaimed) {
    const int needed = Player().Settings()->GetLevelInfo(1)->xpNeeded;
    Earn(needed - 1);
    EXPECT_EQ(Player().CurrentLevel(), 1);
    EXPECT_TRUE(Player().HasUnclaimedXP());
    Earn(1);
    Restart();
    EXPECT_EQ(Player().CurrentXp(), needed);
    EXPECT_EQ(Player().CurrentLevel(), 2);
    EXPECT_EQ(Player().ClaimedLevel(), 1);
    Player().ClaimXp();
    Restart();
    EXPECT_EQ(Player().ClaimedLevel(), 2);
    EXPECT_FALSE(Player().HasUnclaimedXP());
}

TEST_F(LevelingTest, RestoresPointsIfOneOfTwoValuesIsDamaged) {
    Earn(4);
    Player().ClaimXp();
    // The hash doesn't match, as if changed outside the game.
    world->GetService<Preferences>().SetInt(Core::LevelUpXPCurrent, 999);
    world->GetService<Preferences>().Save();
    Restart();
    EXPECT_EQ(Player().CurrentXp(), 4);
}

TEST_F(LevelingTest, CountsPointsWithoutLevelDefinitions) {
    const auto empty = std::filesystem::path(testing::TempDir()) / "no-levels";
    std::filesystem::create_directories(empty);
    std::filesystem::copy_file("content/settings.json", empty / "settings.json",
                               std::filesystem::copy_options::overwrite_existing);
    world->GetService<Content>().SetFolder(empty);
    Earn(40);
    EXPECT_EQ(Player().CurrentXp(), 40);
    EXPECT_EQ(Player().CurrentLevel(), 1);
    std::filesystem::remove_all(empty);
}

}  // namespace
