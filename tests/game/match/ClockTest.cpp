// The match clock in all periods, and the wipe transition. Both run in real time.

#include "game/match/director/GameTime.h"
#include "game/match/director/TransitionScreen.h"
#include "tests/engine/ui/CanvasFixture.h"

using namespace Corvane::KeldarFootball;

namespace {

class ClockTest : public CanvasFixture {
protected:
    void Run(double seconds) {
        for (int i = 0; i < int(std::lround(seconds * 60)); ++i) world.RunFrame();
    }
    std::string Word(std::string_view name) const {
        const auto* text = bar.FindDescendant(name)->Get<Text>();
        return text->IsEnabled() ? text->Content() : "";
    }
    std::string Shown() const { return Word("Minutes") + ":" + Word("Seconds") + Word("Extra"); }
    float Width() const { return clock.GetObject().GetLayoutRect()->Size().x; }

    Object& bar = *world.Spawn("match/top_bar", canvas);
    GameTime& clock = *bar.GetInChildren<GameTime>();
};

TEST_F(ClockTest, StopsAtTheEndOfEachPeriodUntilTheMatchContinues) {
    struct Period {
        double minutes;  // until its nominal end
        int hardEnd;
        const char *begins, *ends;
        float width;
        std::function<bool(const GameTime&)> isPlayed, isOver;
        std::function<void(GameTime&)> next;
    };
    const Period periods[] = {
        {45, 47, "00:00", "45:00+1'", 165, &GameTime::IsFirstHalf, &GameTime::IsHalfTime, &GameTime::SetHalfTime},
        {45, 94, "45:00", "90:00+3'", 165, &GameTime::IsSecondHalf, &GameTime::IsFullTime, &GameTime::SetFullTime},
        {15, 106, "90:00", "105:00+1'", 175, &GameTime::IsFirstOverTime, &GameTime::IsFirstOverTimeEnd,
         &GameTime::SetFirstOverTimeEnd},
        {15, 121, "105:00", "120:00+1'", 175, &GameTime::IsSecondOverTime, &GameTime::IsSecondOverTimeEnd, nullptr},
    };
    clock.Setup(0);
    clock.StartPlaying();
    for (const Period& period : periods) {
        SCOPED_TRACE(period.ends);
        EXPECT_EQ(Shown(), period.begins);
        EXPECT_EQ(Width(), 120);
        const double realSeconds = period.minutes * 60 / 45;
        Run(realSeconds - 0.1);
        EXPECT_EQ(Word("Extra"), "");
        Run(0.2);
        EXPECT_EQ(Shown(), period.ends);
        EXPECT_FALSE(clock.ShouldFinish());
        Run(10);
        EXPECT_EQ(Shown(), period.ends);
        EXPECT_EQ(Width(), period.width);
        EXPECT_EQ(clock.GameMinutes(), period.hardEnd);
        EXPECT_EQ(clock.GameSeconds(), 0);
        EXPECT_TRUE(clock.ShouldFinish() && period.isOver(clock));
        for (const Period& other : periods) EXPECT_EQ(other.isPlayed(clock), &other == &period);
        if (period.next) period.next(clock);
    }
}

TEST_F(ClockTest, LengthDeterminesHowLongNinetyMinutesLast) {
    for (const int length : {0, 1, 2, 3, 4}) {
        clock.Setup(length);
        clock.SetGameTime(10, 0);
        clock.StartPlaying();
        world.clock.timeScale = length % 2 ? 0.0f : 1.0f;  // the clock runs in real time
        Run(2 * (length + 1));
        const int passed = (clock.GameMinutes() - 10) * 60 + clock.GameSeconds();
        EXPECT_NEAR(passed, 90, 1) << length;
    }
}

TEST_F(ClockTest, StandsStillDuringAPause) {
    clock.Setup(0);
    clock.SetGameTime(44, 59);
    clock.StartPlaying();
    Run(0.15);
    ASSERT_EQ(Shown(), "45:00+1'");
    const float width = Width();
    ASSERT_LT(width, 165) << "the panel should still be growing";
    clock.PausePlaying();
    const int seconds = clock.GameSeconds();
    Run(3);
    EXPECT_EQ(Width(), width);
    EXPECT_EQ(clock.GameSeconds(), seconds);
    clock.StartPlaying();
    Run(1);
    EXPECT_EQ(Width(), 165);
    EXPECT_EQ(clock.GameMinutes(), 45);
}

TEST_F(ClockTest, MatchCanBeginInAnyMinute) {
    clock.Setup(0);
    clock.SetGameTime(88, 30);
    EXPECT_EQ(Shown(), "88:30");
    EXPECT_TRUE(clock.IsSecondHalf());
    clock.SetGameTime(120, 0);
    clock.StartPlaying();
    Run(5);
    EXPECT_EQ(Shown(), "120:00") << "the clock should stop there, because only a shoot-out can follow";
    EXPECT_FALSE(clock.ShouldFinish());
}

// ---- The wipe transition ----

class WipeTest : public CanvasFixture {
protected:
    WipeTest() {
        wipe.AlmostCovered.Subscribe(this, [this] { Note("before"); });
        wipe.Covered.Subscribe(this, [this] { Note("peak"); });
        wipe.Ended.Subscribe(this, [this] { Note("end"); });
        world.RunFrame();
        begin = world.clock.RealTime();
    }
    void Note(const char* what) { log.emplace_back(what, float(world.clock.RealTime() - begin)); }
    /// True if the wipe covers the screen, even a 20:9 one.
    bool CoversScreen() const {
        constexpr float kHalf = 1200;
        const Object* body = wipe.GetObject().FindDescendant("Body");
        const float slant = body->Get<Panel>()->style.slantOffset / 2;
        const auto corners = body->GetLayoutRect()->WorldCorners();
        const float middle = canvas->Position().x;
        return wipe.GetObject().Get<Canvas>()->IsEnabled() && corners[0].x + slant < middle - kHalf &&
               corners[3].x - slant > middle + kHalf;
    }
    float WordAlpha() const { return wipe.GetObject().FindDescendant("Word")->Get<Group>()->alpha; }
    void Run(float seconds) {
        for (int i = 0; i < int(std::lround(seconds * 60)); ++i) world.RunFrame();
    }

    TransitionScreen& wipe = *world.Spawn("match/wipe", canvas)->Get<TransitionScreen>();
    double begin = 0;
    std::vector<std::pair<std::string, float>> log;
};

TEST_F(WipeTest, ReportsItsMomentsEvenDuringAPause) {
    constexpr float kFrame = 1 / 60.0f;
    struct Case {
        float delay;
        bool isGoal;
        std::array<float, 3> moments;
    };
    world.clock.timeScale = 0;
    EXPECT_FALSE(wipe.GetObject().Get<Canvas>()->IsEnabled());
    for (const auto& [delay, isGoal, moments] : {Case{0, false, {0.15f, 0.22f, 0.48f}},
                                                 {0.5f, true, {1.35f, 1.42f, 1.68f}},
                                                 {2, false, {2.15f, 2.22f, 2.48f}}}) {
        log.clear();
        begin = world.clock.RealTime();
        if (isGoal) wipe.PrepareGoalAnnouncement({}, {});
        wipe.PlayDelayed(delay);
        EXPECT_TRUE(wipe.IsAnimating());
        EXPECT_EQ(wipe.GetObject().Get<Canvas>()->IsEnabled(), delay == 0);
        Run(delay + 0.3f);
        EXPECT_EQ(WordAlpha(), isGoal) << "only a wipe after a goal should announce it";
        Run(1.3f);
        ASSERT_EQ(log.size(), 3);
        for (size_t i = 0; i < log.size(); ++i) {
            EXPECT_EQ(log[i].first, (std::array{"before", "peak", "end"}[i]));
            EXPECT_NEAR(log[i].second, moments[i], 2 * kFrame);
        }
        EXPECT_FALSE(wipe.IsAnimating());
        EXPECT_FALSE(wipe.GetObject().Get<Canvas>()->IsEnabled());
    }
}

/// Code that waits for the peak moves the footballers a frame later, and that frame may be a long one.
TEST_F(WipeTest, StillCoversTheScreenTwoLongFramesAfterThePeak) {
    for (const bool isGoal : {false, true}) {
        log.clear();
        if (isGoal) wipe.PrepareGoalAnnouncement({}, {});
        wipe.Play();
        while (log.size() < 2) world.RunFrame();
        for (int frame = 0; frame < 4; ++frame, world.RunFrame()) EXPECT_TRUE(CoversScreen()) << frame;
        Run(1);
    }
}

TEST_F(WipeTest, WipeThatBeginsAtTheEndOfAnotherIsPlayedCompletely) {
    bool isFirst = true;
    wipe.Ended.Subscribe(this, [&] {
        if (std::exchange(isFirst, false)) wipe.Play();
    });
    wipe.Play();
    Run(0.48f + 0.25f);
    EXPECT_TRUE(wipe.IsAnimating());
    EXPECT_TRUE(CoversScreen());
    Run(0.4f);
    EXPECT_EQ(log.size(), 6);
    EXPECT_FALSE(wipe.IsAnimating());
}

}  // namespace
