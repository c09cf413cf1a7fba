// The daily challenges and their ladder: rewards, the end of a cycle, and what clock changes and crashes can do.

#include <nlohmann/json.hpp>

#include "game/foundation/saves/CommitWriter.h"
#include "game/foundation/saves/Currency.h"
#include "game/modes/CareerProgress.h"
#include "game/modes/challenges/DailyChallengeProgress.h"
#include "game/modes/daily/AchievementProgress.h"
#include "tests/game/foundation/SavedWorld.h"
#include "tests/game/modes/CountedEvents.h"

namespace Corvane::KeldarFootball {

namespace {

class DailyChallengeTest : public SavedWorld {
protected:
    static constexpr int kHour = 3600, kBest = 240;

    static DailyChallengeProgress& Store() {
        DailyChallengeProgress& store = DailyChallengeProgress::Instance();
        store.Prepare();
        return store;
    }
    static int Play(int place, int points) {
        const auto& item = Store().Items()[size_t(place)];
        const auto& level = *Database::Get<DailyChallengeDatabase>().GetLevelDataById(item.levelId);
        int starsBefore = -1;
        Store().RecordLevelResult(level, points, points > 0, starsBefore);
        return starsBefore;
    }
    static void WinAll(int points = kBest) {
        for (int i = 0; i < DailyChallengeProgress::kLevelsPerCycle; ++i) Play(i, points);
    }
    void Wait(int hours) {
        now += hours * kHour;
        world->clock.SimulateWallClock({now, 0});
    }
    static bool EndCycle() { return Store().EndCycle(Store().GetCycleOutcome().value()); }
    /// Ends the cycle if it is due, and wins this many levels.
    static void Visit(int wins) {
        if (Store().GetCycleOutcome()) EndCycle();
        for (int i = 0; i < wins; ++i) Play(i, kBest);
    }
    static int Streak() {
        return AchievementProgress::Instance().CurrentProgress(Core::AchievementGeneralDailyChallengeConsecutiveId);
    }
    static int Points() { return Store().Ladder().Player().points; }
    static int Coins() { return Currency::Instance().Coins(); }
};

TEST_F(DailyChallengeTest, ShippedDaysConsistOfExistingLevels) {
    const auto& challenges = Database::Get<DailyChallengeDatabase>();
    for (const std::vector<int>& day : challenges.days) {
        EXPECT_EQ(int(day.size()), DailyChallengeProgress::kLevelsPerCycle);
        for (const int id : day) EXPECT_TRUE(challenges.GetLevelDataById(id)) << id;
    }
}

TEST_F(DailyChallengeTest, EnteringANameOpensTheFirstLevel) {
    EXPECT_FALSE(Store().EnterName("  <!>  "));
    EXPECT_TRUE(Store().EnterName("  Ann<b>a  the 2nd of her name")) << "invalid characters are removed";
    EXPECT_EQ(Store().PlayerName(), "Annba the 2nd");
    EXPECT_FALSE(Store().EnterName("Bert"));
    EXPECT_TRUE(Store().Ladder().IsValid());
    EXPECT_TRUE(Store().Items()[0].open);
    EXPECT_FALSE(Store().Items()[1].open);
    EXPECT_EQ(Store().SecondsLeft(), DayDeadline::kSecondsPerDay);
}

TEST_F(DailyChallengeTest, PaysFirstTryAndFirstWinAndKeepsBestPoints) {
    Store().EnterName("Anna");
    Play(1, kBest);
    EXPECT_EQ(Points(), 0) << "a locked level cannot be played";
    Play(0, 0);
    Restart();
    Play(0, 0);
    EXPECT_EQ(Coins(), 25) << "only the first defeat pays";
    EXPECT_FALSE(Store().Items()[1].open);
    EXPECT_EQ(Play(0, 80), 0);
    EXPECT_TRUE(Store().Items()[1].open);
    EXPECT_EQ(Coins(), 50);
    EXPECT_EQ(Play(0, 160), 1);
    EXPECT_EQ(Play(0, 80), 2);
    EXPECT_EQ(Points(), 160);
    EXPECT_EQ(Coins(), 50);
    EXPECT_EQ(Store().Ladder().Player().roundNum, 1);
}

TEST_F(DailyChallengeTest, ReplaysAndFullCyclesCountForAchievements) {
    constexpr int kReplay = Core::AchievementDailyChallengeReplayLevelId,
                  kAnyReplay = Core::AchievementGeneralDailyChallengeReplayId,
                  kCycle = CountedEvents::kQuest + Core::QuestDailyChallengesCycle;
    Store().EnterName("Anna");
    CountedEvents counted;
    const auto play = [&](int place, int points) {
        Play(place, points);
        return counted.Take();
    };
    EXPECT_EQ(play(0, 80), std::multiset{Core::AchievementGeneralDailyChallengeConsecutiveId});
    EXPECT_EQ(play(0, kBest), (std::multiset{kReplay, kAnyReplay}));
    for (const int place : {1, 2, 3}) EXPECT_EQ(play(place, kBest), std::multiset<int>{});
    EXPECT_EQ(play(4, 80), std::multiset{kCycle});
    EXPECT_EQ(play(4, kBest).count(Core::AchievementDailyChallengeFullCycleId), 1) << "three stars in all levels";
}

TEST_F(DailyChallengeTest, ReturningWithinADayDoublesPoints) {
    const struct {
        int hours;
        bool doubles;
    } cases[] = {{24, true}, {47, true}, {49, false}, {24 * 9, false}};
    for (const auto& c : cases) {
        Empty();
        Store().EnterName("Anna");
        Wait(23);
        EXPECT_FALSE(Store().GetCycleOutcome());
        Wait(c.hours - 23);
        CountedEvents counted;
        ASSERT_TRUE(EndCycle()) << c.hours;
        EXPECT_EQ(counted.Take().count(Core::AchievementDailyChallengeDoubleBonusId), c.doubles) << c.hours;
        EXPECT_EQ(Store().HasDoubleRewards(), c.doubles) << c.hours;
        Play(0, 160);
        EXPECT_EQ(Points(), c.doubles ? 320 : 160);
        EXPECT_EQ(Store().StarsOf(Store().Items()[0]), 2) << "stars depend on the points before doubling";
    }
}

TEST_F(DailyChallengeTest, StreakCountsConsecutiveDays) {
    const struct {
        const char* what;
        int hours, wins, visits;
        int streak;
    } cases[] = {{"each day", 24, 1, 6, 6},
                 {"a little later each day", 26, 1, 5, 5},
                 {"as long as points double", 48, 1, 4, 4},
                 {"an hour longer", 49, 1, 4, 1},
                 {"every third day", 72, 1, 6, 1},
                 {"visits without wins", 24, 0, 6, 0}};
    for (const auto& c : cases) {
        Empty();
        Store().EnterName("Anna");
        for (int visit = 0; visit < c.visits; ++visit) {
            if (visit > 0) Wait(c.hours);
            Restart();
            Visit(c.wins);
        }
        EXPECT_EQ(Streak(), c.streak) << c.what;
    }
}

TEST_F(DailyChallengeTest, StreakCountsEachDayOnceAndNeedsWins) {
    Store().EnterName("Anna");
    Currency::Instance().UpdateByValue(5000);
    for (int cycle = 0; cycle < 7; ++cycle) {
        WinAll();
        ASSERT_TRUE(Store().EndCycle(Store().GetCycleOutcome(true).value()));
    }
    EXPECT_EQ(Streak(), 1);
    Wait(24);
    Visit(1);
    EXPECT_EQ(Streak(), 2);
    for (int day = 0; day < 4; ++day) {
        Wait(24);
        Visit(0);
    }
    Visit(1);
    EXPECT_EQ(Streak(), 1);
}

TEST_F(DailyChallengeTest, StreakEndsAfterTwoDaysAway) {
    Store().EnterName("Anna");
    Visit(1);
    Wait(30);
    Store().ResetStreakIfExpired();
    EXPECT_EQ(Streak(), 1);
    Wait(20);
    Store().ResetStreakIfExpired();
    EXPECT_EQ(Streak(), 0);
}

TEST_F(DailyChallengeTest, OnlyLeadersWhoWonAllLevelsArePromoted) {
    Store().EnterName("Anna");
    WinAll(80);
    Wait(25);
    EndCycle();
    for (int i = 0; i < 4; ++i) Play(i, kBest);
    ASSERT_TRUE(Store().Ladder().IsPlayerLeading());
    Wait(25);
    EXPECT_FALSE(Store().GetCycleOutcome()->isDivisionUp) << "one level is missing";
    Play(4, kBest);
    EXPECT_TRUE(Store().GetCycleOutcome()->isDivisionUp) << "levels count after the deadline until the cycle is ended";

    const int trophy = Store().GetCycleOutcome()->trophy->careerId;
    EXPECT_TRUE(Store().ClaimTrophy());
    Restart();
    const auto end = Store().GetCycleOutcome();
    EXPECT_TRUE(CareerProgress::Instance().IsCompleted(trophy));
    EXPECT_TRUE(end->isDivisionUp && !end->trophy)
        << "if the app is killed between the screens, the promotion is shown again";
    CountedEvents counted;
    EndCycle();
    EXPECT_EQ(counted.Take().count(Core::AchievementDailyChallengeSilverId), 1);
    EXPECT_EQ(Store().Division(), 1);
    EXPECT_EQ(Points(), 0);
    EXPECT_EQ(Store().Ladder().PlayerPosition(), DailyChallengeProgressLadder::kParticipantCount)
        << "the others have a head start";
}

TEST_F(DailyChallengeTest, TrophiesOpenTheSpecialMatchOfTheirDivision) {
    const auto isOpen = [](SpecialMode mode) { return CareerProgress::Instance().IsSpecialModeOpen(mode); };
    const auto countUnlocked = [] {
        int count = 0;
        for (int id = Core::AchievementDailyChallengeUltraRushId; id <= Core::AchievementDailyChallengeThunderKicksId;
             ++id) {
            count += AchievementProgress::Instance().CurrentProgress(id);
        }
        return count;
    };
    Store().EnterName("Anna");
    const auto modes = Database::Get<DailyChallengeDatabase>().specialModes;
    for (const DailyChallengeSpecialDefinition& mode : modes) {
        ASSERT_EQ(Store().Division(), mode.division);
        WinAll();
        for (int day = 0; day < 20 && !Store().HasWonTrophy(); ++day) {
            Wait(25);
            EndCycle();
            WinAll();
        }
        EXPECT_FALSE(isOpen(mode.modeType)) << mode.id;
        ASSERT_TRUE(Store().ClaimTrophy()) << mode.id;
        Restart();
        Store();
        EXPECT_TRUE(isOpen(mode.modeType)) << mode.id;
        EXPECT_EQ(countUnlocked(), mode.division + 1) << "once each";
        Wait(25);
        EndCycle();
    }
}

TEST_F(DailyChallengeTest, RivalLeaderLeavesOnceAllLevelsAreWon) {
    for (const bool winsAll : {false, true}) {
        Empty();
        Store().EnterName("Anna");
        for (int i = 0; i < (winsAll ? 5 : 4); ++i) Play(i, 80);
        const std::string leader = Store().Ladder().items.front().playerName;
        const int points = Points();
        Wait(25);
        EndCycle();
        const auto& rows = Store().Ladder().items;
        const bool isThere = std::ranges::count(rows, leader, &DailyChallengeProgressLadderItem::playerName) > 0;
        EXPECT_EQ(isThere, !winsAll);
        EXPECT_EQ(Points(), points);
        EXPECT_EQ(Store().Division(), 0);
    }
}

TEST_F(DailyChallengeTest, CompleteCycleCanBeEndedForCoins) {
    Store().EnterName("Anna");
    EXPECT_FALSE(Store().GetCycleOutcome(true));
    WinAll(80);
    const int before = Coins();
    EXPECT_EQ(before, 375);
    const auto end = Store().GetCycleOutcome(true);
    ASSERT_TRUE(end);
    const int commits = CommitWriter::Instance().CurrentCommitNumber();
    EXPECT_TRUE(Store().EndCycle(*end));
    EXPECT_EQ(CommitWriter::Instance().CurrentCommitNumber(), commits + 1)
        << "otherwise the player could pay without a new cycle";
    EXPECT_EQ(Coins(), before - Core::DCCycleCost);
    EXPECT_TRUE(Store().HasDoubleRewards());
    EXPECT_FALSE(Store().EndCycle(*end)) << "too few coins are left";
    EXPECT_EQ(Store().CycleNum(), 2);
}

TEST_F(DailyChallengeTest, SettingTheClockBackLeavesADayAtMost) {
    Store().EnterName("Anna");
    world->clock.SimulateWallClock({now - 2, 0});
    EXPECT_EQ(Store().SecondsLeft(), DayDeadline::kSecondsPerDay) << "a small correction of the clock";
    Wait(-50);
    EXPECT_EQ(Store().SecondsLeft(), 2 * kHour);
    Wait(1);
    EXPECT_EQ(Store().SecondsLeft(), 1 * kHour);
}

TEST_F(DailyChallengeTest, RejectsDamagedSaves) {
    const struct {
        const char* what;
        void (*change)(Json& document);
    } cases[] = {{"ten rows", [](Json& document) { document["ladder"]["items"].erase(0); }},
                 {"no player",
                  [](Json& document) {
                      for (auto& row : document["ladder"]["items"]) row["isPc"] = false;
                  }},
                 {"a sixth division", [](Json& document) { document["ladder"]["currentDivision"] = 5; }},
                 {"an unknown level", [](Json& document) { document["cycle"]["items"][0]["levelId"] = 999; }}};
    for (const auto& c : cases) {
        Empty();
        Store().EnterName("Anna");
        Play(0, 80);
        Play(1, 80);
        Change(Store(), c.change);
        Restart();
        EXPECT_TRUE(Store().HasName()) << c.what;
        EXPECT_EQ(Points(), 80) << c.what << ": the previous save is used";
    }
}

TEST(ChallengeLadder, SortsByPointsThenThePlayerThenByName) {
    DailyChallengeProgressLadder ladder;
    ladder.items = {{.playerName = "Volley", .points = 80},
                    {.playerName = "Anna", .points = 80, .isPc = true},
                    {.playerName = "libero", .points = 80},
                    {.playerName = "Turf", .points = 160}};
    ladder.Sort();
    std::string names;
    for (const auto& row : ladder.items) names += row.playerName + " ";
    EXPECT_EQ(names, "Turf Anna libero Volley ");
}

}  // namespace

}  // namespace Corvane::KeldarFootball
