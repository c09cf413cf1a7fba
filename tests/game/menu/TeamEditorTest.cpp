// Checks the player's changes in the team editors, and that they are saved.

#include "engine/device/Input.h"
#include "engine/device/PlatformServices.h"
#include "game/catalogue/PlayerDatabase.h"
#include "game/catalogue/TeamDatabase.h"
#include "game/menu/career/RealCareerTeamManagementUI.h"
#include "game/menu/teameditor/StoredTeamIds.h"
#include "game/menu/teameditor/TeamCustomization.h"
#include "game/modes/ProgressEvents.h"
#include "game/modes/TeamCustomizationProgress.h"
#include "tests/game/menu/MenuFixture.h"

using namespace Corvane::KeldarFootball;

namespace {

constexpr int kTeam = 6;

/// Counts updates by ID. Quests have negative IDs.
class Counter : public ProgressTracker {
public:
    void UpdateAchiev(int id, float) override { ++counts[id]; }
    void UpdateQuest(int id, int, int, float) override { ++counts[-id]; }
    static inline std::map<int, int> counts;
};
const Registration<ProgressTracker, Counter> kCounter;

class TeamEditorTest : public MenuFixture {
protected:
    TeamEditorTest() {
        CompleteBasics();
        Counter::counts.clear();
        Enter();
        Show(kTeam);
    }
    void Show(int team) {
        Menu().ResetWindows(false);
        RunUntil([&] { return Menu().CurrentScreenName() == "home" && Menu().IsAcceptingInput(); });
        Menu().PreviousSelectedContext.id = team;
        Menu().GoTo("team-editor");
        EXPECT_TRUE(RunUntil([&] { return Menu().CurrentScreenName() == "team-editor" && Menu().IsAcceptingInput(); }));
    }
    void Edit(int team) {
        StoredTeamIds::Unlocked.Add(team);
        Show(team);
        Screen().AcceptClicked();
    }
    /// Simulates a power loss: only what is already on disk remains.
    void LosePower() {
        const std::filesystem::path left = folder.string() + "-left";
        std::filesystem::copy(folder, left, std::filesystem::copy_options::recursive);
        world.reset();
        std::filesystem::remove_all(folder);
        std::filesystem::rename(left, folder);
        Restart();
    }
    TeamCustomization& Screen() { return *Menu().FindScreen<TeamCustomization>("team-editor"); }
    static TeamCustomizationProgress& Store() { return TeamCustomizationProgress::Instance(); }
    static const TeamPlayerDefinition& Man(int place) {
        return *Database::Get<PlayerDatabase>().GetPlayerByTeamId(kTeam, place);
    }
    TeamCustomizationCustomPlayer& Row(int place) {
        TeamCustomizationCustomPlayer* found = nullptr;
        world->ForEach<TeamCustomizationCustomPlayer>([&](TeamCustomizationCustomPlayer& row) {
            if (&row.Player() == &Man(place)) found = &row;
        });
        return *found;
    }
    /// Replaces the text of a field, and returns what it shows then.
    static std::string Write(const Component& owner, std::string_view name, std::string_view text) {
        TextField& field = *owner.GetObject().FindDescendant(name)->Get<TextField>();
        field.BeginEditing();
        while (!field.Content().empty()) field.DeleteBackward();
        field.InsertText(text);
        field.EndEditing();
        return field.Content();
    }
};

TEST_F(TeamEditorTest, CoinsUnlockATeamPermanently) {
    Currency& coins = Currency::Instance();
    coins.UpdateByValue(Core::TeamEditCoinsCost - 1 - coins.Coins());
    Screen().AcceptClicked();
    EXPECT_FALSE(StoredTeamIds::Unlocked.Contains(kTeam));
    EXPECT_EQ(coins.Coins(), Core::TeamEditCoinsCost - 1);
    coins.UpdateByValue(1);
    Screen().AcceptClicked();
    EXPECT_TRUE(Screen().CloseTopLayer()) << "the team is open for editing";
    LosePower();
    EXPECT_TRUE(StoredTeamIds::Unlocked.Contains(kTeam)) << "the unlocked team is saved together with the coins";
    EXPECT_EQ(Currency::Instance().Coins(), 0);
}

TEST_F(TeamEditorTest, TeamIsUnlockedByAVideoOrIfNoneIsAvailable) {
    using Answer = Reachability::Result;
    auto& script = world->GetService<PlatformServices>().simulatedResponses;
    const struct {
        const char* what;
        std::deque<Answer> answers;
        std::deque<VideoOutcome> videos;
        float seconds;
        bool unlocks;
    } kCases[] = {
        {"no connection", {Answer::NotConnected}, {}, 0, false},
        {"no video can be opened", {}, {VideoOutcome::FailedToOpen}, 0, false},
        {"no video is available", {}, {VideoOutcome::FailedToLoad}, 2, true},
        {"closed early", {}, {VideoOutcome::Closed}, 1, false},
        {"no video is available, soon after the last one", {}, {VideoOutcome::FailedToLoad}, 3 + 2, true},
        {"closed early again", {}, {VideoOutcome::Closed}, 1, false},
        {"completed", {}, {}, 15, true},
        {"no video is available, long after the last one", {}, {VideoOutcome::FailedToLoad}, 2, true},
    };
    for (const auto& each : kCases) {
        SCOPED_TRACE(each.what);
        StoredTeamIds::Unlocked.Clear();
        Screen().CloseTopLayer();
        script.reachabilityResults = each.answers;
        script.videoOutcomes = each.videos;
        const double began = world->clock.RealTime();
        auto* button = Screen().GetObject().FindDescendant("Video")->Get<Button>();
        button->Click();
        button->Click();
        EXPECT_TRUE(RunUntil([&] { return !Menu().BlockButtons(); }, 30));
        EXPECT_NEAR(world->clock.RealTime() - began, each.seconds, 0.2);
        EXPECT_EQ(StoredTeamIds::Unlocked.Contains(kTeam), each.unlocks);
        EXPECT_EQ(Screen().CloseTopLayer(), each.unlocks) << "the team is open for editing";
    }
}

TEST_F(TeamEditorTest, FieldsRejectInvalidValues) {
    Edit(kTeam);
    const TeamDisplay::NameAndNumber shipped = TeamDisplay::DefaultNameAndNumberOf(Man(11));
    struct {
        const char *field, *typed;
        std::string shown;
        bool isEdited;
    } cases[] = {
        {"Surname", "", shipped.lastName, false},
        {"Number", "00", std::to_string(shipped.number), false},
        {"Surname", "MÜHLBACHER", "MÜHLBACHER", false},  // the same name in capitals
        {"Surname", "Smith- ", "Smith", true},
        {"Surname", "mühlbacher", shipped.lastName, false},
        {"FirstName", "", "", true},
        {"FirstName", "Magnus", "Magnus", false},
        {"Number", "77", "77", true},
        {"Number", "10", "10", false},
    };
    for (const auto& each : cases) {
        EXPECT_EQ(Write(Row(11), each.field, each.typed), each.shown) << each.typed;
        EXPECT_EQ(Store().GetPlayerById(Man(11).playerId) != nullptr, each.isEdited) << each.typed;
        EXPECT_EQ(Store().IsTeamEdited(kTeam), each.isEdited) << each.typed;
    }
}

TEST_F(TeamEditorTest, EverythingCanBeRestored) {
    Edit(kTeam);
    for (const int place : {1, 5, 11}) Write(Row(place), "Surname", "New");
    Store().SetCaptain(kTeam, Man(1).playerId);
    Edit(kTeam);
    auto* button = Screen().GetObject().FindDescendant("Restore")->Get<Button>();
    button->Click();
    EXPECT_TRUE(RunUntil([&] { return world->FindFirst<ConfirmWindow>()->IsUp(); }));
    Run(1);
    world->FindFirst<ConfirmWindow>()->Confirm();
    Run(1);
    EXPECT_TRUE(Store().Save().customPlayers.IsEmpty());
    EXPECT_FALSE(Store().IsTeamEdited(kTeam));
    EXPECT_EQ(Row(5).EnteredNameAndNumber(), TeamDisplay::DefaultNameAndNumberOf(Man(5)));
    EXPECT_FALSE(button->IsInteractable()) << "nothing is left to restore";
}

TEST_F(TeamEditorTest, DraggingTheArmbandScrollsTheList) {
    Edit(kTeam);
    Run(0.5f);
    const Object &list = *Screen().GetObject().FindDescendant("Rows"), &armband = *list.FindDescendant("Armband");
    const ScrollView& view = *list.Get<ScrollView>();
    const Vec2 from = LocalToScreen(armband, Vec2(0)),
               top = LocalToScreen(list, list.GetLayoutRect()->LocalRect().Max());
    const std::pair<TouchPhase, Vec2> steps[] = {
        {TouchPhase::Began, from}, {TouchPhase::Moved, {from.x, top.y}}, {TouchPhase::Ended, {from.x, top.y}}};
    EXPECT_LT(view.NormalizedPosition().y, 1) << "the list shows the captain, not the first footballer";
    for (const auto& [phase, at] : steps) {
        world->GetService<Input>().QueueEvents({.touches = {{0, phase, at}}});
        Run(3);
    }
    EXPECT_EQ(view.NormalizedPosition().y, 1);
    EXPECT_EQ(Store().GetTeamById(kTeam)->captainId, Man(1).playerId);
}

TEST_F(TeamEditorTest, EditingCountsForAchievements) {
    constexpr int kOther = 7;
    auto& counts = Counter::counts;
    Edit(kTeam);
    for (int place = 1; place <= 11; ++place) Write(Row(place), "Surname", "New");
    EXPECT_EQ(counts[-Core::QuestEditPlayers], 11);
    EXPECT_EQ(counts[Core::AchievementTeamManagementFullTeamId], 1);
    EXPECT_EQ(counts[Core::AchievementTeamManagementAnyTeamId], 1);
    Edit(kOther);
    world->FindFirst<TeamCustomizationCaptain>()->Dropped.Raise(0);
    Edit(kTeam);
    Write(Row(1), "Surname", "Newer");
    EXPECT_EQ(counts[Core::AchievementTeamManagementAnyTeamId], 3) << "counts each time another team is edited";
    EXPECT_EQ(counts[Core::AchievementTeamManagementClubsId], 2) << "counts once per club";
    EXPECT_EQ(counts[Core::AchievementTeamManagementNationsId], 0);
}

// ---- The player's own club ----

class ClubHost : public Component, public ClubEditorTutorial {
public:
    static void Describe(Type<ClubHost>&) {}
    int CurrentStepNumber() const override { return step; }
    void NextTutorial() override { ++step; }
    int step = 0;
};

class ClubEditorTest : public MenuFixture {
protected:
    ClubEditorTest() {
        CompleteBasics();
        Enter();
        host = &world->Create("Career").Add<ClubHost>();
        page = world->Spawn("menu/pieces/club_editor", &Menu().GetObject())->Get<RealCareerTeamManagementUI>();
        constexpr int kDunesDOr = 63;
        Edit(kDunesDOr);
    }
    void Edit(int id) {
        club = Database::Get<TeamDatabase>().GetTeamById(id);
        page->Setup(*club, host);
        world->RunFrame();
    }
    /// Taps a field and replaces its text. False if the field can't be edited.
    bool Write(std::string_view name, std::string_view text) {
        TextField& field = *page->GetObject().FindDescendant(name)->Get<TextField>();
        field.OnPointerClick({});
        if (!field.IsEditing()) return false;
        while (!field.Content().empty()) field.DeleteBackward();
        field.InsertText(text);
        field.EndEditing();
        world->RunFrame();
        return true;
    }
    const TeamCustomizationTeam* Stored() { return TeamCustomizationProgress::Instance().GetTeamById(club->id); }

    ClubHost* host;
    RealCareerTeamManagementUI* page;
    const TeamDefinition* club;
};

TEST_F(ClubEditorTest, TutorialUnlocksFieldsOneByOne) {
    host->step = 4;
    world->RunFrame();
    EXPECT_FALSE(Write("Abbreviation", "abc"));
    EXPECT_FALSE(Write("Surname", "New"));
    EXPECT_TRUE(Write("Names/Name", "Dunes 04"));
    EXPECT_EQ(host->step, 5);
    EXPECT_FALSE(Write("Names/Name", "Dunes 05"));
    EXPECT_TRUE(Write("Abbreviation", "d4"));
    EXPECT_EQ(host->step, 5) << "two letters are not enough";
    EXPECT_TRUE(Write("Abbreviation", "dun"));
    EXPECT_EQ(host->step, 6);
    EXPECT_TRUE(Write("Surname", "New"));
    EXPECT_EQ(host->step, 7);
    EXPECT_TRUE(Write("Surname", "Newer"));
    EXPECT_EQ(host->step, 7) << "all fields can be edited now";
    ASSERT_TRUE(Stored());
    EXPECT_EQ(Stored()->teamName + " " + Stored()->teamAbbreviation, "Dunes 04 DUN");
}

TEST_F(ClubEditorTest, CareerShowsTheClubsKits) {
    const auto& model = *page->GetObject().FindDescendant("Man")->Get<QuickMatchPlayerModel>();
    page->ShowPlayerModel();
    for (const bool isHome : {false, true}) {
        page->SetPlayerModel(isHome, false, true);
        EXPECT_TRUE(RunUntil([&] { return !model.KitLoading(); }));
        EXPECT_EQ(&model.GetCurrentKit(), isHome ? &club->homeJersey : &club->awayJersey);
    }
}

TEST_F(ClubEditorTest, UnchangedNameStaysAsShipped) {
    TextField& name = *page->GetObject().FindDescendant("Names/Name")->Get<TextField>();
    name.OnPointerClick({});
    name.EndEditing();
    EXPECT_EQ(name.Content(), club->name);
    EXPECT_FALSE(Stored()) << "even though its apostrophe cannot be typed";
    world->FindFirst<TeamCustomizationCaptain>()->Dropped.Raise(0);
    ASSERT_TRUE(Stored());
    EXPECT_EQ(Stored()->teamName, "");
    Write("Names/Name", "Dunes");
    world->FindFirst<TeamCustomizationCaptain>()->Dropped.Raise(1);
    EXPECT_EQ(Stored()->teamName, "Dunes") << "a new captain does not change the name";
}

}  // namespace
