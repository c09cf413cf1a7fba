// What a match on the training map changes.

#include "game/foundation/app/GameInfo.h"
#include "game/foundation/basics/Core.h"
#include "game/modes/CareerProgress.h"
#include "game/modes/Leveling.h"
#include "game/modes/MatchMode.h"
#include "game/modes/ProgressEvents.h"
#include "tests/game/foundation/SavedWorld.h"

namespace Corvane::KeldarFootball {

namespace {

struct Counter final : ProgressTracker {
    void UpdateAchiev(int id, float) override { counted += id == Core::AchievementBasicsAllKickId; }
    int counted = 0;
};

class TrainingMatchTest : public SavedWorld {
protected:
    /// Ends a match of node 48, with the player's team away.
    static void End(Score goals, std::optional<Score> penalties = {}) {
        PeriodSummary last;
        MatchMode::Get(GameType::Pratcise)
            .RecordResult({.gameType = GameType::Pratcise,
                           .mapNodeId = 48,
                           .playerSide = TeamSide::Away,
                           .scoreWithoutShootout = goals,
                           .shootoutScore = penalties},
                          last);
    }
};

TEST_F(TrainingMatchTest, OnlyTheFirstWinAdvancesTheMap) {
    const Registration<ProgressTracker, Counter> counter;
    CareerProgress& progress = CareerProgress::Instance();
    progress.Prepare();
    progress.GetProgressById(48)->open = true;
    const GameInfo& info = GameInfo::Instance();

    End({2, 1});
    End({1, 1}, Score{4, 3});
    EXPECT_FALSE(progress.IsCompleted(48) || info.mapUpdate.careerAnim);
    EXPECT_EQ(Leveling::Instance().CurrentXp(), 0);

    for (int match = 0; match < 2; ++match) End({1, 1}, Score{3, 4});
    EXPECT_TRUE(progress.IsCompleted(48) && progress.GetProgressById(49)->open);
    EXPECT_TRUE(info.mapUpdate.careerAnim);
    EXPECT_EQ(Leveling::Instance().CurrentXp(), 1);
    EXPECT_EQ(counter->counted, 1);
}

TEST_F(TrainingMatchTest, StartsInTheSixtiethMinute) {
    GameInfo::Instance().SetPratciseGame(48);
    MatchConfig config;
    ASSERT_TRUE(MatchMode::Get(GameType::Pratcise).PrepareMatch(config));
    EXPECT_EQ(config.startMinute, 60);
    EXPECT_EQ(config.startScore, (Score{1, 1}));
    EXPECT_EQ(config.lengthSetting, 4);
    EXPECT_FALSE(config.introText.empty());
    GameInfo::Instance().SetPratciseGame(1);
    EXPECT_FALSE(MatchMode::Get(GameType::Pratcise).PrepareMatch(config)) << "a level is not a match";
}

}  // namespace

}  // namespace Corvane::KeldarFootball
