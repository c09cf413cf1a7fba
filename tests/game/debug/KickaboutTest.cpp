#include <gtest/gtest.h>

#include "engine/base/Log.h"
#include "engine/content/Content.h"
#include "game/debug/KickaboutControls.h"
#include "game/debug/KickaboutReport.h"
#include "game/debug/RegionsUI.h"
#include "game/foundation/sound/Audio.h"
#include "game/pitch/ball/BallController.h"
#include "game/pitch/footballer/SoccerPlayer.h"
#include "game/pitch/team/Team.h"

namespace Corvane::KeldarFootball {

namespace {

/// The scene as it ships, with real bodies.
class KickaboutTest : public testing::Test {
protected:
    KickaboutTest() {
        world.Use<Content>();
        world.random.Seed(5);
        const auto load = world.scenes.Load("kickabout");
        for (int frame = 0; !load->IsDone() && frame < 600; ++frame) world.RunFrame();
        match = world.FindFirst<Kickabout>();
        report = world.FindFirst<KickaboutReport>();
        report->isSilent = true;
    }
    void PlayUntil(double seconds) {
        while (report->Totals().seconds < seconds) world.RunFrame();
    }
    void RunUntilPlay() {
        for (int frame = 0; !match->IsPlaying() && frame < 1200; ++frame) world.RunFrame();
    }

    World world;
    Kickabout* match;
    KickaboutReport* report;
};

TEST_F(KickaboutTest, TwoTeamsPlayFootball) {
    constexpr double kMatch = 240;
    PlayUntil(kMatch);
    const KickaboutReport::Figures& figures = report->Totals();
    EXPECT_EQ(figures.stuck, 0);
    EXPECT_GT(figures.shots, 2);
    EXPECT_GT(figures.onTarget, 0);
    EXPECT_GT(figures.passes, 15);
    EXPECT_GT(figures.arrivals, figures.passes * 0.4);
    for (const double seconds : figures.possession) EXPECT_GT(seconds, kMatch * 0.15);
}

TEST_F(KickaboutTest, EveryWayOutLeadsBackIntoPlay) {
    Team& left = *world.FindObject("Home")->Get<Team>();
    Team& right = *world.FindObject("Away")->Get<Team>();
    struct Case {
        Vec3 from, to;  // the left team kicks
        Restart restart;
        Team* team;
    };
    const Case cases[] = {{{20, 0, 50}, {24, 0, 80}, Restart::ThrowIn, &right},
                          {{85, 0, 40}, {125, 0, 45}, Restart::GoalKick, &right},
                          {{-85, 0, -40}, {-125, 0, -45}, Restart::Corner, &right}};
    for (const Case& c : cases) {
        RunUntilPlay();
        SoccerPlayer& kicker = *left.GetPlayer(5);
        kicker.SetPosition(c.from);
        kicker.GiveBall(BallController::Instance());
        kicker.GiveBall(nullptr);
        BallController::Instance()->PassTo(c.to, 1);
        std::pair<Restart, Team*> next{Restart::None, nullptr};
        match->Stopped.Subscribe(&next, [&](Restart restart, Team& team) { next = {restart, &team}; });
        for (int frame = 0; match->IsPlaying() && frame < 600; ++frame) world.RunFrame();
        match->Stopped.Unsubscribe(&next);
        EXPECT_EQ(next, std::pair(c.restart, c.team)) << int(c.restart);
        for (int frame = 0; !match->IsPlaying() && frame < 600; ++frame) world.RunFrame();
        EXPECT_TRUE(match->IsPlaying()) << int(c.restart);
    }
}

TEST_F(KickaboutTest, TheCrowdIsThereAndCheersForAGoal) {
    RunUntilPlay();
    EXPECT_TRUE(world.FindObject("CrowdNoise")->Get<SoundSource>()->IsPlaying());
    AudioManager& audio = *AudioManager::Instance();
    audio.Stop();
    match->Goal(world.FindObject("Home")->Get<Team>(), false);
    EXPECT_TRUE(audio.IsPlaying());
}

TEST_F(KickaboutTest, APersonTakesOverAndHandsBack) {
    RunUntilPlay();
    auto& controls = *world.FindFirst<KickaboutControls>();
    Team& left = *world.FindObject("Home")->Get<Team>();
    SoccerPlayer& man = *left.GetPlayer(6);
    man.GiveBall(BallController::Instance());
    controls.ToggleSteering();
    EXPECT_TRUE(man.IsPlayerControlled());
    SoccerPlayer& other = *left.GetPlayer(7);
    other.GiveBall(BallController::Instance());
    EXPECT_TRUE(other.IsPlayerControlled());
    EXPECT_FALSE(man.IsPlayerControlled());
    left.GetPlayer(8)->SetPosition(other.Position() + kRight * 3.0f);
    controls.SwitchPlayer();
    EXPECT_TRUE(left.GetPlayer(8)->IsPlayerControlled());
    EXPECT_FALSE(other.IsPlayerControlled());
    controls.ToggleSteering();
    EXPECT_FALSE(left.GetPlayer(8)->IsPlayerControlled());
    EXPECT_FALSE(left.isPlayerControlled);
}

TEST_F(KickaboutTest, TheOverlayFollowsTheTeamThatItShows) {
    RunUntilPlay();
    auto& controls = *world.FindFirst<KickaboutControls>();
    const auto& overlay = *world.FindFirst<RegionsUI>(true);
    controls.SwitchOverlay();
    for (const char* name : {"Home", "Away"}) {
        const TeamAIBase* ai = world.FindObject(name)->Get<TeamAIBase>();
        EXPECT_EQ(overlay.AiTestTeam(), ai);
        for (int frame = 0; frame < 30; ++frame) world.RunFrame();
        for (const Region& region : ai->Regions()->Cells()) {
            ASSERT_EQ(overlay.Cell(region.index)->Weight(), region.weight);
            const RegionLevel level = overlay.Cell(region.index)->Level();
            ASSERT_TRUE(level == RegionLevel::Best || level == RegionsUI::LevelOf(region.weight));
        }
        controls.SwitchOverlay();
    }
    EXPECT_FALSE(overlay.GetObject().IsActive());
    using enum RegionLevel;
    for (const auto& [weight, level] :
         {std::pair{0, Low}, {1, Medium}, {25, Medium}, {26, High}, {50, High}, {51, VeryHigh}}) {
        EXPECT_EQ(RegionsUI::LevelOf(weight), level) << weight;
    }
}

}  // namespace

}  // namespace Corvane::KeldarFootball
