// Plays the whole game in one run, without dead ends or lost progress.

#include <regex>

#include "engine/app/App.h"
#include "engine/base/Registration.h"
#include "engine/content/Content.h"
#include "game/debug/bots/LevelBot.h"
#include "game/foundation/saves/CommitWriter.h"
#include "game/menu/app/MainMenu.h"
#include "game/training/host/PratciseGame.h"
#include "tests/game/foundation/SavedWorld.h"

namespace Corvane::KeldarFootball {

namespace {

class TourTest : public SavedWorld {
protected:
    /// What the scene prints until the run ends, or for at least the given number of frames and until it has saved
    /// something.
    std::string Live(int leastFrames, const std::string& life = "tour/short") {
        world->GetService<Content>();
        testing::internal::CaptureStdout();
        world->scenes.Load(life);
        const int found = CommitWriter::Instance().CurrentCommitNumber();
        const auto hasSaved = [&] { return CommitWriter::Instance().CurrentCommitNumber() > found; };
        for (int frames = 0; !world->IsQuitting() && (frames < leastFrames || !hasSaved()); ++frames) world->RunFrame();
        return testing::internal::GetCapturedStdout();
    }
    static std::vector<std::string> All(const std::string& printed, const std::string& pattern) {
        const std::regex wanted(pattern);
        std::vector<std::string> found;
        for (std::sregex_iterator at(printed.begin(), printed.end(), wanted), end; at != end; ++at) {
            found.push_back((*at)[1]);
        }
        return found;
    }
};

TEST_F(TourTest, FindsEverythingWithoutGettingStuck) {
    world->random.Seed(1);
    const std::string printed = Live(60 * 6000);
    std::vector<std::string> stops{"first-level", "basics",   "settings",   "quick-match", "team-editor",
                                   "season",      "training", "challenges", "quests"};
    for (const Cup& cup : Cup::All()) stops.push_back(cup.name);
    stops.insert(stops.end(), {"tournament", "career", "achievements", "shop", "trophies"});
    EXPECT_EQ(All(printed, "tour at=(\\S+) "), stops);
    const std::string some = "[1-9]\\d*";
    const std::string played =
        "(touched passes=" + some + " tackles=" + some + " slides=\\d+ tricks=\\d+ metres=" + some + ")\n";
    EXPECT_EQ(All(printed, played).size(), 1u) << printed;
    EXPECT_EQ(All(printed, "tour (end=yes trophies=\\d+ stuck=0 errors=0)").size(), 1u) << printed;
}

/// Plays the first levels and a match, and opens screens of the menu.
TEST_F(TourTest, InterruptedPlayerFindsTheWay) {
    for (AppExtension* each : Registry<AppExtension>::All()) each->OnRunStart(*world);
    world->random.Seed(2);
    const std::string printed = Live(60 * 1500, "tour/disturbed");
    EXPECT_EQ(All(printed, "(stuck )"), std::vector<std::string>());
    EXPECT_EQ(All(printed, "tour at=(quick-match|team-editor) ").size(), 2u) << printed;
}

TEST_F(TourTest, RestartsContinueFromTheLastSave) {
    constexpr int kMoments[] = {700, 2500, 2900, 4100};
    int saved = 0;
    for (const int frames : kMoments) {
        const std::string printed = Live(frames);
        const auto found = All(printed, "found commit=(\\d+) "), commits = All(printed, "saved commit=(\\d+) ");
        if (saved > 0) {
            ASSERT_EQ(found.size(), 1u) << printed;
            EXPECT_EQ(std::stoi(found[0]), saved);
        }
        ASSERT_FALSE(commits.empty()) << printed;
        saved = std::stoi(commits.back());
        Restart();
    }
}

TEST_F(TourTest, LevelCanBeLeftEvenAfterFailedLoads) {
    const LevelBotBlocker hisOwnHands;
    world->GetService<Content>();
    world->scenes.Load("level/1");
    const auto runUntil = [&](auto&& isDone) {
        for (int frames = 0; frames < 600 && !isDone(); ++frames) world->RunFrame();
        return isDone();
    };
    ASSERT_TRUE(runUntil([] { return PratciseGame::Instance() && PratciseGame::Instance()->IsReady(); }));
    int failures = 0;
    world->loadQueue.shouldLoadFail = [&](const std::string& address) {
        return (address == "main_menu" || address == "level") && failures < 4 && ++failures > 0;
    };
    PratciseGame::Instance()->QuitClicked(false);
    EXPECT_TRUE(runUntil([] { return MainMenu::Instance() != nullptr; }));
    EXPECT_EQ(failures, 4);
}

}  // namespace

}  // namespace Corvane::KeldarFootball
