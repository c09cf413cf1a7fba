/*
 * Checks that rewarded videos, reachability, review requests and remote settings answer through
 * callbacks in a later frame, never during the call itself. Wait runs frames until an answer is
 * there, and Watch builds on it to show one video and return its outcome. Tests choose the answers
 * by filling lists in simulatedResponses. These are used up in order, after which the services go
 * back to answering with success.
 */
#include <gtest/gtest.h>

#include "engine/base/Log.h"
#include "engine/device/Input.h"
#include "engine/device/PlatformServices.h"
#include "engine/device/VideoCard.h"

using namespace Corvane::Engine;

namespace {

class ServicesTest : public testing::Test {
protected:
    /// Seconds until a condition holds, or -1 if it doesn't within 20 s.
    double Wait(const std::function<bool()>& holds) {
        const double start = world.clock.RealTime();
        while (!holds()) {
            if (world.clock.RealTime() > start + 20) return -1;
            world.RunFrame();
        }
        return world.clock.RealTime() - start;
    }
    // The result is empty if nothing arrives within the limit of Wait. The duration is left in
    // seconds, which is then -1.
    std::optional<VideoOutcome> Watch() {
        std::optional<VideoOutcome> outcome;
        services.rewardedVideos->Show("shop", [&](VideoOutcome result) { outcome = result; });
        EXPECT_FALSE(outcome) << "the outcome arrives in a later frame";
        seconds = Wait([&] { return outcome.has_value(); });
        return outcome;
    }

    World world;
    PlatformServices& services = world.GetService<PlatformServices>();
    double seconds = 0;
};

TEST_F(ServicesTest, VideosPlayWhileTheGameIsPaused) {
    // Stops game time, so the video can only end if it runs on real time.
    world.clock.timeScale = 0;
    EXPECT_EQ(Watch(), VideoOutcome::FailedToLoad) << "nothing was loaded";
    services.rewardedVideos->Load();
    EXPECT_FALSE(services.rewardedVideos->IsReady());
    world.RunFrame();
    EXPECT_TRUE(services.rewardedVideos->IsReady());
    EXPECT_EQ(Watch(), VideoOutcome::Rewarded);
    // The simulated video takes 15 s. The tolerance leaves room for a few frames, as Wait notices
    // the end only between frames.
    EXPECT_NEAR(seconds, 15, 0.1);
    // A loaded video can be shown once; the next one needs another Load.
    EXPECT_FALSE(services.rewardedVideos->IsReady() || services.rewardedVideos->IsShowing());
    world.RunFrame();
    EXPECT_EQ(world.FindFirst<VideoCard>(), nullptr);
}

TEST_F(ServicesTest, PlayersCanCloseVideos) {
    std::string problems;  // logged while the video's substitute is shown
    const int listener = Log::AddListener([&](const LogLine& line) { problems += line.text; });
    // The card is looked up when the function runs, since each round shows a new one.
    const std::function<void()> kWays[] = {
        [&] { world.FindFirst<VideoCard>()->GetObject().GetInChildren<Button>()->Click(); },
        [&] { world.GetService<Input>().QueueEvents({.isBackPressed = true}); },
    };
    for (const auto& close : kWays) {
        services.rewardedVideos->Load();
        world.RunFrame();
        std::optional<VideoOutcome> outcome;
        services.rewardedVideos->Show("shop", [&](VideoOutcome result) { outcome = result; });
        const double start = world.clock.RealTime();
        // Lets one second of the 15 pass, so that the video is closed in the middle.
        Wait([&] { return world.clock.RealTime() > start + 1; });
        EXPECT_TRUE(services.rewardedVideos->IsShowing());
        close();
        world.RunFrame();
        EXPECT_EQ(outcome, VideoOutcome::Closed);
    }
    EXPECT_EQ(problems, "");
    // The listener refers to the local string, so it has to go before the string does.
    Log::RemoveListener(listener);
}

TEST_F(ServicesTest, TestsCanSetTheOutcomeOfVideos) {
    // The first entry is used up by a Load, which reports false. The other three let their Load
    // succeed and decide how Show ends. With the list empty, the last video is rewarded.
    services.simulatedResponses.videoOutcomes = {VideoOutcome::FailedToLoad, VideoOutcome::FailedToOpen,
                                                 VideoOutcome::Closed, VideoOutcome::TimedOut};
    std::vector<bool> loads;
    const auto load = [&] {
        services.rewardedVideos->Load([&](bool isReady) { loads.push_back(isReady); });
        world.RunFrame();
    };
    load();
    for (const auto expected :
         {VideoOutcome::FailedToOpen, VideoOutcome::Closed, VideoOutcome::TimedOut, VideoOutcome::Rewarded}) {
        load();
        EXPECT_EQ(Watch(), expected);
    }
    // One failed load and one successful load for each of the four videos.
    EXPECT_EQ(loads, std::vector<bool>({false, true, true, true, true}));
}

TEST_F(ServicesTest, OtherServicesRespondInALaterFrame) {
    using Answer = Reachability::Result;
    // Two answers for three checks: the third falls back to Connected.
    services.simulatedResponses.reachabilityResults = {Answer::NotConnected, Answer::TimedOut};
    for (const Answer expected : {Answer::NotConnected, Answer::TimedOut, Answer::Connected}) {
        std::optional<Answer> answer;
        services.reachability->Check([&](Answer given) { answer = given; });
        EXPECT_FALSE(answer);
        // More than 0 means that at least one frame was needed, and also rules out the -1 of a
        // timeout.
        EXPECT_GT(Wait([&] { return answer.has_value(); }), 0);
        EXPECT_EQ(answer, expected);
    }
    // Each list has a single failure, so the first round of the loop expects false and the second
    // true.
    services.simulatedResponses.reviewRequestResults = {false};
    services.simulatedResponses.settingsRefreshResults = {false};
    services.simulatedResponses.remoteSettingValues["offer"] = "2";
    for (const bool expected : {false, true}) {
        std::optional<bool> shown, fresh;
        services.storeReview->RequestReview([&](bool wasShown) { shown = wasShown; });
        services.remoteSettings->Refresh([&](bool isFresh) { fresh = isFresh; });
        world.RunFrame();
        EXPECT_EQ(shown, expected);
        EXPECT_EQ(fresh, expected);
    }
    // Read after the second refresh, the one that succeeded. A name without a value gives the
    // fallback.
    EXPECT_EQ(services.remoteSettings->Get("offer"), "2");
    EXPECT_EQ(services.remoteSettings->Get("other", "none"), "none");
}

}  // namespace
