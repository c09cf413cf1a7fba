// Players get from level to level without touching the screen, with only a keyboard and with only a gamepad.

#include "engine/device/Input.h"
#include "game/foundation/windows/PratciseBubble.h"
#include "game/match/director/Game.h"
#include "game/menu/training/Career.h"
#include "game/training/host/PratciseGame.h"
#include "tests/game/menu/MenuFixture.h"

namespace Corvane::KeldarFootball {

namespace {

/// The keys or buttons of one kind of device, which replace touches.
struct Hands {
    std::string_view name;
    InputEvents press, help, leave, left;
    InputEvents letGo;
};
const Hands kHands[] = {
    {.name = "keys",
     .press = {.keys = {{Key::J, true}}},
     .help = {.keys = {{Key::H, true}}},
     .leave = {.keys = {{Key::Escape, true}}, .isBackPressed = true},
     .left = {.keys = {{Key::A, true}}},
     .letGo = {.keys = {{Key::J, false}, {Key::H, false}, {Key::Escape, false}, {Key::A, false}}}},
    {.name = "gamepad",
     .press = {.gamepadButtons = {{"Pass", true}}},
     .help = {.gamepadButtons = {{"Help", true}}},
     .leave = {.isBackPressed = true},
     .left = {.gamepadAxes = {{"Horizontal", -1.0f}}},
     .letGo = {.gamepadAxes = {{"Horizontal", 0.0f}}, .gamepadButtons = {{"Pass", false}, {"Help", false}}}},
};

class WithoutFingersTest : public MenuFixture {
protected:
    /// Opens the training map with all levels up to `last` won.
    void EnterMap(const Hands& his, int last) {
        hands = &his;
        Empty();
        UseContent();
        GameInfo::Instance().ResetGame();
        world->hasWindow = true;
        CareerProgress& progress = CareerProgress::Instance();
        progress.Prepare();
        for (int id = 1; id <= last; ++id) {
            if (progress.AddAndCompleteNode(id)) progress.ContinueProgress(id);
        }
        progress.SaveProgress();
        Enter();
        ASSERT_TRUE(ComesToMap());
    }
    bool ComesToMap() {
        const bool isThere = RunUntil([&] {
            return MainMenu::Instance() && Menu().CurrentScreenName() == "training" && Menu().IsAcceptingInput();
        });
        Run(1);
        return isThere;
    }
    void Do(const InputEvents& what) {
        world->GetService<Input>().QueueEvents(what);
        Run(0.1f);
        world->GetService<Input>().QueueEvents(hands->letGo);
        Run(1);
    }
    PratciseGame& Level() { return *PratciseGame::Instance(); }
    bool IsInLevel(int id) {
        return RunUntil([&] { return PratciseGame::Instance() && Level().IsReady() && Level().CareerDef()->id == id; });
    }
    bool Plays() { return Level().IsPlaying() && !Level().waitForTap && !world->clock.IsPaused(); }
    bool SeesWindow() { return !Level().IsResultUIHidden(); }
    /// Ends every attempt in the same way until the level is over.
    void End(bool isWon) {
        for (int tries = 0; tries < 20 && !SeesWindow(); ++tries) {
            isWon ? Level().PratciseSuccess() : Level().PratciseFailed();
            Run(1.5f);
            if (!SeesWindow()) Do(hands->press);
            if (!Level().IsHintBubbleHidden()) Do(hands->press);
        }
        EXPECT_TRUE(SeesWindow());
        Run(1);
    }

    const Hands* hands = nullptr;
};

TEST_F(WithoutFingersTest, PlaysFromLevelToLevel) {
    for (const Hands& each : kHands) {
        SCOPED_TRACE(each.name);
        EnterMap(each, 0);
        Do(hands->press);
        ASSERT_TRUE(IsInLevel(1));
        Do(hands->press);  // closes the welcome message
        Do(hands->press);
        EXPECT_TRUE(Plays());

        Do(hands->help);
        EXPECT_FALSE(Level().hintBubble->IsHidden());
        Do(hands->press);
        EXPECT_TRUE(Level().hintBubble->IsHidden() && Plays());

        for (const InputEvents& resume : {hands->leave, hands->press}) {
            Do(hands->leave);
            EXPECT_TRUE(SeesWindow() && Level().IsPaused());
            Do(resume);
            EXPECT_TRUE(!SeesWindow() && Plays());
        }

        End(false);
        Do(hands->press);
        EXPECT_TRUE(!SeesWindow() && Level().waitForTap) << "he tries again";
        Do(hands->press);
        EXPECT_TRUE(Plays());
        End(true);
        Do(hands->press);
        ASSERT_TRUE(ComesToMap());
        Do(hands->press);
        ASSERT_TRUE(IsInLevel(2));

        Do(hands->press);
        End(false);
        Do(hands->left);
        Do(hands->left);
        Do(hands->press);
        ASSERT_TRUE(ComesToMap()) << "he quits";
        Career& map = *Menu().FindScreen<Career>("training");
        map.ScrollViewClicked();  // a touch closes the panel
        EXPECT_EQ(map.SelectedNode(), nullptr);
        Run(0.5f);
        Do(hands->press);
        ASSERT_NE(map.SelectedNode(), nullptr) << "otherwise nothing could be selected any more";
        EXPECT_EQ(map.SelectedNode()->Id(), 2);
    }
}

TEST_F(WithoutFingersTest, CollectsTheLastTrophyOfTheBasics) {
    for (const Hands& each : kHands) {
        SCOPED_TRACE(each.name);
        EnterMap(each, 8);
        for (const std::string_view next : {"reward", "finished", "home"}) {
            Do(hands->press);
            EXPECT_TRUE(RunUntil([&] { return Menu().CurrentScreenName() == next && Menu().IsAcceptingInput(); }))
                << next;
            Run(1);
        }
    }
}

TEST_F(WithoutFingersTest, ContinuesAfterAPauseAndABreak) {
    for (const Hands& each : kHands) {
        SCOPED_TRACE(each.name);
        hands = &each;
        Empty();
        UseContent();
        world->hasWindow = true;
        world->random.Seed(1);
        world->scenes.Load("match/league/from-44-0-0");
        const auto match = [] { return Game::Instance(); };
        const auto plays = [&] { return match() && match()->IsPlaying() && !match()->lockedByKickoff; };
        for (int presses = 0; presses < 20 && !plays(); ++presses) Do(hands->press);
        ASSERT_TRUE(plays());

        Do(hands->leave);
        EXPECT_TRUE(match()->IsPaused());
        Do(hands->press);
        EXPECT_TRUE(plays() && !match()->IsPaused());

        ASSERT_TRUE(RunUntil([&] { return match()->IsInBreak(); }, 120));
        for (int presses = 0; presses < 20 && !plays(); ++presses) Do(hands->press);
        EXPECT_TRUE(plays()) << "the second half";

        Do(hands->leave);
        Do(hands->left);
        Do(hands->press);
        EXPECT_TRUE(RunUntil([] { return !Game::Instance(); })) << "he quits";
    }
}

}  // namespace

}  // namespace Corvane::KeldarFootball
