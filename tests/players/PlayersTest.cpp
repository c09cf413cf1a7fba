// The game as players get it, without developer modules and their content. ContentTest.cpp runs here, too, and finds
// references to developer-only content.

#include <cstdio>

#include "engine/device/Input.h"
#include "engine/ui/Canvas.h"
#include "game/match/director/Game.h"
#include "tests/game/menu/MenuFixture.h"

using namespace Corvane::KeldarFootball;

namespace {

TEST(PlayersProgram, StartsFromAnyFolder) {
    const auto program = std::filesystem::read_symlink("/proc/self/exe").replace_filename("keldar-football");
    const std::string data = testing::TempDir() + "players";
    std::filesystem::remove_all(data);
    const std::string command = "cd / && '" + program.string() + "' --headless --seconds 5 --data '" + data + "' 2>&1";
    std::FILE* output = popen(command.c_str(), "r");
    std::string printed(1000, '\0');
    printed.resize(std::fread(printed.data(), 1, printed.size(), output));
    EXPECT_EQ(pclose(output), 0);
    EXPECT_TRUE(printed.starts_with("ran ") && printed.find('\n') + 1 == printed.size()) << printed;
}

/// Any log message fails the test.
class PlayersMatch : public MenuFixture {
protected:
    PlayersMatch() {
        listener = Log::AddListener([](const LogLine& line) { ADD_FAILURE() << line.text; });
    }
    ~PlayersMatch() override { Log::RemoveListener(listener); }

    void Tap(Vec2 point) {
        for (const TouchPhase phase : {TouchPhase::Began, TouchPhase::Ended}) {
            world->GetService<Input>().QueueEvents({.touches = {{.phase = phase, .position = point}}});
            Run(0.1f);
        }
    }

    int listener;
};

TEST_F(PlayersMatch, OpensEveryScreen) {
    CompleteBasics();
    Enter();
    for (const MenuEntry* entry : MenuEntries()) {
        Menu().GoTo(std::string(entry->name));
        EXPECT_TRUE(RunUntil([&] { return entry->Screen(); })) << entry->name;
        EXPECT_TRUE(RunUntil([&] { return Menu().IsAcceptingInput(); })) << entry->name;
    }
}

TEST_F(PlayersMatch, StartsAMatchFromTheMenu) {
    const Object& button = *Open("quick-match").FindDescendant("Play");
    const Vec2 play = LocalToScreen(button, button.GetLayoutRect()->LocalRect().Center());
    for (int taps = 0; taps < 2; ++taps) {  // the first tap closes a tip, once it can have been read
        Run(1);
        Tap(play);
    }
    ASSERT_TRUE(RunUntil([] { return Game::Instance() && Game::Instance()->IsReady(); }));
    const auto plays = [&] {
        Tap({960, 600});  // closes the line-ups
        return Game::Instance()->IsPlaying();
    };
    ASSERT_TRUE(RunUntil(plays, 60));
    Run(30);
}

}  // namespace
