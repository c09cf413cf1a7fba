// The developer tools on a phone: the log in pages and in a file, stats, and access to every mini-game.

#include <cstring>
#include <nlohmann/json.hpp>

#include "engine/app/App.h"
#include "engine/base/Format.h"
#include "engine/base/Registration.h"
#include "engine/device/Input.h"
#include "game/debug/tools/DebugMatchResult.h"
#include "game/debug/tools/DeveloperTools.h"
#include "game/debug/tools/FileNames.h"
#include "game/debug/tools/FootballerLabels.h"
#include "game/debug/tools/KitSnapshot.h"
#include "game/debug/tools/Meters.h"
#include "game/foundation/basics/Settings.h"
#include "game/foundation/basics/Timer.h"
#include "game/match/director/Game.h"
#include "game/modes/season/SeasonProgress.h"
#include "tests/game/menu/MenuFixture.h"

namespace Corvane::KeldarFootball {

namespace {

class ToolsTest : public MenuFixture {
protected:
    DeveloperTools& Tools() { return *DeveloperTools::EnableForThisRun(); }
    void Press(Key key) {
        auto& input = world->GetService<Input>();
        input.QueueEvents({.keys = {{key, true}, {key, false}}});
        Run(0.1f);
    }
};

// ---- The log ----

TEST_F(ToolsTest, PagesStayWithinTheList) {
    Tools().TogglePanel();
    UIPagination& pages = *Tools().Panel()->GetInChildren<UIPagination>();
    const auto leadsOn = [&](const char* button) {
        return pages.GetObject().Find(button)->Get<Button>()->IsInteractable();
    };
    struct Case {
        int items, page, pages, current;
        bool leadsBack, leadsOn;
    };
    const Case cases[] = {{0, 1, 1, 1, false, false},
                          {30, 1, 1, 1, false, false},
                          {31, 0, 2, 1, false, true},
                          {61, 2, 3, 2, true, true},
                          {61, 5, 3, 3, true, false}};
    for (const Case& each : cases) {
        pages.Setup(each.items, 30, each.page);
        EXPECT_EQ(pages.NumPages(), each.pages) << each.items;
        EXPECT_EQ(pages.CurrentPage(), each.current) << each.items;
        EXPECT_EQ(leadsOn("First") && leadsOn("Previous"), each.leadsBack) << each.items;
        EXPECT_EQ(leadsOn("Next") && leadsOn("Last"), each.leadsOn) << each.items;
    }
    pages.NextPageClicked();
    EXPECT_EQ(pages.CurrentPage(), 3) << "there is no page after the last one";
    pages.PreviousPageClicked();
    EXPECT_EQ(pages.StartItem(), 30);
}

TEST_F(ToolsTest, KeepsTheLastThousandMessages) {
    DebugErrors& errors = Tools().Errors();
    Tools().TogglePanel();
    for (int i = 0; i < 1010; ++i) Log::Info(std::to_string(i));
    Run(0.1f);
    ASSERT_EQ(errors.CollectedErrors().size(), 1000u);
    EXPECT_EQ(errors.CollectedErrors().front().logString, "10");
    const auto shows = [&](std::string_view text) {
        int rows = 0;
        Tools().Panel()->FindDescendant("Rows")->ForEach<Text>(
            [&](const Text& row) { rows += row.IsActive() && row.Content() == text; });
        return rows;
    };
    EXPECT_EQ(shows("Log: 1009"), 1);
    EXPECT_EQ(shows("Log: 10"), 0);

    UIPagination& pages = *Tools().Panel()->GetInChildren<UIPagination>();
    pages.FirstPageClicked();
    EXPECT_EQ(shows("Log: 10"), 1);
    Log::Warning("<b>late");
    Run(0.1f);
    EXPECT_EQ(pages.CurrentPage(), 1) << "a new message should not change the open page";
    pages.LastPageClicked();
    EXPECT_EQ(shows("Warning: <b>late"), 1);
    Tools().Panel()->GetInChildren<DebugErrorsGUI>()->Clear();
    EXPECT_EQ(pages.NumPages(), 1);
    EXPECT_EQ(shows("Warning: <b>late"), 0);
}

TEST_F(ToolsTest, CollectsMessagesOnlyInWhitelistedScenes) {
    JsonReadContext context("test");
    const auto description = ParseJson(R"({ "name": "List", "DebugErrors": { "useWhitelist": true, "scenes": [
        { "scene": "drill", "context": "SceneBlacklist" }, { "scene": "kick", "context": "SceneWhitelist" } ] } })");
    Object& object = world->Build(*description, nullptr, context);
    world->MakePersistent(object);
    const DebugErrors& errors = *object.Get<DebugErrors>();
    for (const auto& [scene, counts] : {std::pair("kick", true), std::pair("touch", false)}) {
        const auto load = world->scenes.Load(scene);
        while (!load->IsDone()) world->RunFrame();
        const size_t before = errors.CollectedErrors().size();
        Log::Info("here");
        EXPECT_EQ(errors.CollectedErrors().size() - before, size_t(counts)) << scene;
        Core::SaveResponseEvent.Raise("season", int(Core::SaveResponse::ExIO));
        EXPECT_EQ(errors.CollectedErrors().back().Text(), "Save: season: 4")
            << "failed saves should be collected in every scene";
    }
}

TEST_F(ToolsTest, ParsesTagsInBrackets) {
    struct Case {
        const char *message, *tag, *text;
    };
    const Case cases[] = {{"[Ball] lost", "Ball", "lost"}, {"[Ball]lost", "Ball", "lost"},
                          {"lost", "Unknown", "lost"},     {"[Ball]", "Unknown", "[Ball]"},
                          {"]lost", "Unknown", "]lost"},   {"row[3] lost", "Unknown", "row[3] lost"},
                          {"[Ball] ", "Ball", ""},         {"", "Unknown", ""}};
    for (const Case& each : cases) {
        const LogJSON entry(each.message);
        EXPECT_EQ(entry.t, each.tag) << each.message;
        EXPECT_EQ(entry.l, each.text) << each.message;
    }
}

TEST_F(ToolsTest, LogFileIsAlwaysAValidArray) {
    Tools().SetLogFileEnabled(true);
    for (const char* message : {"[Ball] lost", "a \"word\"\n", "broken \xff\xfe"}) Log::Info(message);
    Tools().SetLogFileEnabled(false);
    Log::Info("too late");
    std::ifstream file(Tools().LogFileWriter().FilePath());
    const auto entries = nlohmann::json::parse(file, nullptr, false);
    ASSERT_TRUE(entries.is_array());
    ASSERT_EQ(entries.size(), 3u);
    EXPECT_EQ(entries[0]["t"], "Ball");
    EXPECT_EQ(entries[1]["l"], "a \"word\"\n");
}

TEST_F(ToolsTest, FileNamesCannotLeaveTheDataFolder) {
    for (const char* name : {"../out", "/out", "..", "a/b", "..\\out"}) {
        JsonReadContext context("test");
        const auto description = ParseJson(R"({ "name": "File", "EngineFileDebug": {} })");
        (*description)["EngineFileDebug"]["fileName"] = name;
        Object& object = world->Build(*description, nullptr, context);
        const auto file = object.Get<EngineFileDebug>()->FilePath();
        EXPECT_EQ(file.parent_path(), Core::DataPath()) << name;
        EXPECT_TRUE(std::filesystem::is_regular_file(file)) << name;
        object.Destroy();
        EXPECT_EQ(std::filesystem::path(SanitizeFileName(name)).filename(), SanitizeFileName(name));
        EXPECT_NE(SanitizeFileName(name), "..");
    }
}

// ---- The panel and the markers ----

TEST_F(ToolsTest, ThreeFingersOpenThePanelWithoutPressingButtons) {
    const auto begin = [&] {
        for (AppExtension* each : Registry<AppExtension>::All()) each->OnRunStart(*world);
        return world->FindFirst<DeveloperTools>();
    };
    ASSERT_EQ(begin(), nullptr) << "players should not get the tools";
    world->GetService<DeveloperMode>().isOn = true;
    ASSERT_NE(begin(), nullptr) << "developers should get the tools automatically";
    auto& input = world->GetService<Input>();
    input.allowsMultiTouch = false;  // as in the menu
    const auto touch = [&](TouchPhase phase, int fingers) {
        InputEvents frame;
        for (int i = 0; i < fingers; ++i) frame.touches.push_back({i, phase, {100.0f * float(i), 50}});
        input.QueueEvents(frame);
        Run(0.1f);
    };
    touch(TouchPhase::Began, 2);
    EXPECT_FALSE(Tools().IsPanelShown());
    touch(TouchPhase::Ended, 2);
    for (int finger = 0; finger < 3; ++finger) {  // the stick, Sprint and a pass
        input.QueueEvents({.touches = {{finger, TouchPhase::Began, {100.0f * float(finger), 50}}}});
        Run(0.15f);
    }
    EXPECT_FALSE(Tools().IsPanelShown());
    touch(TouchPhase::Ended, 3);
    touch(TouchPhase::Began, 3);
    EXPECT_TRUE(Tools().IsPanelShown());
    EXPECT_TRUE(input.Touches().empty()) << "buttons should not receive these touches";
    touch(TouchPhase::Ended, 3);
    EXPECT_TRUE(Tools().IsPanelShown());
}

TEST_F(ToolsTest, F2TogglesThePanel) {
    Tools();
    for (const bool isShown : {true, false, true}) {
        Press(Key::F2);
        EXPECT_EQ(Tools().IsPanelShown(), isShown);
    }
}

TEST_F(ToolsTest, EveryFootballerHasAMarker) {
    const auto enter = [&](std::string_view scene) {
        const auto load = world->scenes.Load(scene);
        while (!load->IsDone()) world->RunFrame();
        Run(0.2f);
    };
    const auto count = [&] {
        int marks = 0;
        world->ForEach<PlayerDebugLocal>([&](const PlayerDebugLocal& mark) { marks += mark.Player() != nullptr; });
        return marks;
    };
    Tools();
    enter("drill");
    Press(Key::F3);
    EXPECT_EQ(count(), 3);
    enter("kick");
    EXPECT_EQ(count(), 0);
    enter("drill/second");
    EXPECT_EQ(count(), 3);
    const Text& params = *world->FindFirst<FootballerLabels>()->GetObject().Find("Params")->Get<Text>();
    EXPECT_TRUE(params.Content().starts_with("Speed")) << params.Content();
}

TEST_F(ToolsTest, PanelShowsTheAiTimeOfEachTeam) {
    Tools().TogglePanel();
    world->scenes.Load("ai-test/play");
    Run(3);
    const Text& row = *Tools().Panel()->FindDescendant("Timers")->Find("Value")->Get<Text>();
    for (const char* team : {"home team ", "away team "}) {
        const size_t at = row.Content().find(team);
        ASSERT_NE(at, std::string::npos) << row.Content();
        EXPECT_GT(std::atof(&row.Content()[at + std::strlen(team)]), 0) << row.Content();
    }
}

TEST(Figures, AreFormattedAsExpected) {
    EXPECT_EQ(DebugMemory::RoundSize(1'048'575), "0.00B");
    EXPECT_EQ(DebugMemory::RoundSize(3'670'016), "3.50MB");
    EXPECT_EQ(Timer::FormatDuration(std::chrono::milliseconds(61'500)), "1.500s");
    EXPECT_EQ(Timer::StopAndReturnMS("nobody started this"), 0);
    EXPECT_EQ(KitSnapshot::ParseIds("12,x,12,30,7a,"), (std::set<int>{12, 30}));
}

TEST(DebugMatchResult, TakesTwoNumbersUpToTwenty) {
    EXPECT_EQ(DebugMatchResult::ParseScore("2-1"), (Score{2, 1}));
    EXPECT_EQ(DebugMatchResult::ParseScore("0-20"), (Score{0, 20}));
    for (const char* typed : {"", "-", "2", "2-", "-1", "2:1", "2 - 1", "21-0", "0-21", "2--1", "2-1-0", "x-1"}) {
        EXPECT_FALSE(DebugMatchResult::ParseScore(typed)) << typed;
    }
}

TEST_F(ToolsTest, RunningMatchEndsOnceWithTheTypedResult) {
    constexpr int kClub = 49;
    CompleteBasics();
    Tools().TogglePanel();
    auto& result = *Tools().Panel()->GetInChildren<DebugMatchResult>();
    TextField& field = *result.GetObject().GetInChildren<TextField>(true);
    for (const float played : {0.1f, 20.0f}) {  // while the line-ups are shown, and after a while
        Season::Start(kClub, KitType::Home, 0);
        const SeasonScheduleGame next = *SeasonSchedule::Instance().NextGame();
        GameInfo::Instance().SetTeams(next.homeTeamId, next.awayTeamId, kClub);
        GameInfo::Instance().SetSeasonGame(next.round);
        world->scenes.Load(Core::SceneMain);
        ASSERT_TRUE(RunUntil([] { return Game::Instance() && Game::Instance()->IsReady(); }));
        Run(played);
        field.SetContent("3-33");
        result.Submit();
        EXPECT_EQ(field.Content(), "3-33");
        field.SetContent("3-3");
        result.Submit();
        result.Submit();
        ASSERT_TRUE(
            RunUntil([] { return MainMenu::Instance() && MainMenu::Instance()->CurrentScreenName() == "season"; }, 10));
        EXPECT_FALSE(world->clock.IsPaused());
        const SeasonProgressTeam& row = *FindRow(SeasonProgress::Instance().Table(), kClub);
        EXPECT_EQ(row.NumMatches(), 1);
        EXPECT_EQ(row.numDraws, 1);
        EXPECT_EQ(row.goalsForward, 3);
    }
}

// ---- Printed output ----

TEST_F(ToolsTest, GalleryShowsAllTools) {
    testing::internal::CaptureStdout();
    world->scenes.Load("gallery/tools");
    Run(5);
    const std::string printed = testing::internal::GetCapturedStdout();
    const std::string file = Tools().LogFileWriter().FilePath().filename().string();
    EXPECT_EQ(
        printed,
        Format("page name=tools\nmeters frame=\"16.7 ms (60 fps)\"\nlog entries=61 pages=3 file={0}\nkits files=4\n",
               file));
    EXPECT_TRUE(file.starts_with("QX2019.20") && file.ends_with(".json")) << file;
    EXPECT_TRUE(std::filesystem::exists(Core::DataPath() / "kits"));
}

TEST_F(ToolsTest, EveryMiniGameStartsAndReturnsToTheMap) {
    std::string expected;
    for (int id = 1; id <= 15; ++id) expected += Format("level id={0} started=yes back=yes\n", id);
    EXPECT_EQ(Print("menu/levels-debug/walk"), expected);
}

TEST_F(ToolsTest, TypedResultCountsAndReturnsToTheSeason) {
    const std::string printed = Print("menu/season/result");
    EXPECT_TRUE(printed.ends_with(" played=1 points=3\n")) << printed;
    EXPECT_EQ(MainMenu::Instance()->CurrentScreenName(), "season");
}

TEST_F(ToolsTest, QuestToolsCompleteAndRenewQuests) {
    EXPECT_EQ(Print("menu/quests/tools"),
              "tool name=complete claimable=1\ntool name=new claimable=0\ntool name=reset claimable=0\n");
}

}  // namespace

}  // namespace Corvane::KeldarFootball
