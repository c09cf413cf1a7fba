// What the levels of the training map count for.

#include "game/modes/CareerProgress.h"
#include "game/training/host/LevelMode.h"
#include "tests/game/foundation/SavedWorld.h"
#include "tests/game/modes/CountedEvents.h"

namespace Corvane::KeldarFootball {

namespace {

using TrainingLevelsTest = SavedWorld;

TEST_F(TrainingLevelsTest, AchievementNeedsAllLevelsOfAKind) {
    CareerProgress& progress = CareerProgress::Instance();
    ASSERT_TRUE(progress.Prepare());
    const auto levels = Database::Get<CareerDatabase>().AllPratcisesOfTypeComplete(BasicsPracticeType::Movement);
    ASSERT_GT(levels.size(), 1);
    CountedEvents counted;
    for (const CareerDefinition* level : levels) {
        progress.GetProgressById(level->id)->open = true;
        LevelOutcome outcome{.gameType = GameType::Pratcise, .level = level, .isWon = true};
        EXPECT_TRUE(LevelMode::Find(GameType::Pratcise, level->id).SaveResult(outcome));
        EXPECT_EQ(counted.Take().count(Core::AchievementBasicsAllMovementId), level == levels.back()) << level->id;
    }
}

}  // namespace

}  // namespace Corvane::KeldarFootball
