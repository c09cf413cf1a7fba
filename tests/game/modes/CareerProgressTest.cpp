// The player's progress on the training map, and how a new release converts it.

#include <nlohmann/json.hpp>

#include "game/foundation/saves/GameData.h"
#include "game/modes/CareerProgress.h"
#include "tests/game/foundation/SavedWorld.h"

using namespace Corvane::KeldarFootball;

namespace {

/// A map of seven nodes: 2 and 3 follow 1, 4 follows both, and 11 is the last trophy of the basics.
constexpr std::string_view kMap = R"({ "levels": [
    { "id": 1, "type": "Pratcise", "nextNodeId": 2 },
    { "id": 2, "type": "Pratcise", "previousNodes": [1], "nextNodeId": 4 },
    { "id": 3, "type": "Interactive", "previousNodes": [1] },
    { "id": 4, "type": "Pratcise", "previousNodes": [2, 3], "nextNodeId": 11 },
    { "id": 11, "type": "Reward", "previousNodes": [4, 99], "nextNodeId": 12 },
    { "id": 12, "type": "Pratcise", "previousNodes": [11] },
    { "id": 17, "type": "Special" } ] })";
constexpr std::string_view kTrophies = R"({ "trophies": [
    { "id": 7, "careerId": 11 }, { "id": 13, "careerId": 1000, "type": "Season" }, { "id": 14 } ] })";

class CareerProgressTest : public SavedWorld {
protected:
    CareerProgressTest() : content(std::filesystem::path(testing::TempDir()) / "career-content") {
        std::filesystem::create_directories(content / "databases");
        std::filesystem::copy_file("content/settings.json", content / "settings.json",
                                   std::filesystem::copy_options::overwrite_existing);
        Write(content / "databases/career.json", kMap);
        Write(content / "databases/trophies.json", kTrophies);
        Begin();
    }
    ~CareerProgressTest() override { std::filesystem::remove_all(content); }

    /// Restarts the app.
    void Begin() {
        Restart();
        world->GetService<Content>().SetFolder(content);
    }
    /// Starts the app with only this saved document.
    void BeginWith(const Json& document) {
        Empty();
        world->GetService<Content>().SetFolder(content);
        ASSERT_TRUE(Core::Save(folder / "careerProgress.save", document));
    }
    static CareerProgress& Progress() { return CareerProgress::Instance(); }
    /// Completes a node. Returns those that it opens.
    static std::vector<int> Win(int id) {
        EXPECT_TRUE(Progress().AddAndCompleteNode(id)) << id;
        return Progress().ContinueProgress(id);
    }
    /// The map's nodes, such as "1+ 2o 3-": completed, open, locked. Nodes without a record are left out.
    static std::string Map() {
        std::string map;
        for (const int id : {1, 2, 3, 4, 11, 12, 17}) {
            const CareerProgressNode* node = Progress().GetProgressById(id);
            if (!node) continue;
            EXPECT_TRUE(node->open || !node->completed) << id;
            map += (map.empty() ? "" : " ") + std::to_string(id) + (node->completed ? "+" : node->open ? "o" : "-");
        }
        return map;
    }

    std::filesystem::path content;
};

TEST_F(CareerProgressTest, NewPlayersStartAtTheFirstNode) {
    EXPECT_TRUE(Progress().Prepare());
    EXPECT_EQ(Map(), "1o 2- 3- 4- 11- 12-") << "special nodes such as 17 have no record yet";
    EXPECT_EQ(GameData::GetIntOr(Core::SelectedCareerTeamIDKey, 0), Core::RealCareerDefaultTeamID);
    EXPECT_EQ(GameData::GetIntOr(Core::CareerVersionKey, 0), Progress().CurrentVersion());
    int total = 0, completed = -1;
    EXPECT_FALSE(Progress().GetStats(total, completed));
    EXPECT_EQ(total, 4);
    EXPECT_EQ(completed, 0);

    GameData::SetInt(Core::SelectedCareerTeamIDKey, 54);
    Win(1);
    Progress().SaveProgress();
    Begin();
    EXPECT_TRUE(Progress().Prepare());
    EXPECT_EQ(Map(), "1+ 2o 3o 4- 11- 12-");
    EXPECT_EQ(GameData::GetIntOr(Core::SelectedCareerTeamIDKey, 0), 54) << "the chosen club is kept";
}

TEST_F(CareerProgressTest, NodesOpenOnceAllPreviousNodesAreCompleted) {
    Progress().Prepare();
    EXPECT_EQ(Progress().ContinueProgress(0), std::vector<int>());
    EXPECT_EQ(Win(1), (std::vector{2, 3}));
    EXPECT_EQ(Win(2), std::vector<int>()) << "4 waits for 3 as well";
    EXPECT_EQ(Win(3), std::vector{4});
    EXPECT_EQ(Win(4), std::vector{11}) << "the unknown node 99 is ignored";
    EXPECT_FALSE(Progress().LastTrophyIsClaimed());
    EXPECT_EQ(Win(11), std::vector{12});
    EXPECT_TRUE(Progress().LastTrophyIsClaimed());
    int total = 0, completed = 0;
    EXPECT_FALSE(Progress().GetStats(total, completed));
    EXPECT_EQ(completed, 3);
    Win(12);
    EXPECT_TRUE(Progress().GetStats(total, completed));
}

TEST_F(CareerProgressTest, OnlyOpenOrUnknownNodesCanBeCompleted) {
    Progress().Prepare();
    const struct {
        int id;
        bool isCompleted;
    } cases[] = {{2, false}, {1, true}, {1, false}, {1000, true}, {1000, false}, {0, false}, {-5, false}};
    for (const auto& [id, isCompleted] : cases) EXPECT_EQ(Progress().AddAndCompleteNode(id), isCompleted) << id;
    EXPECT_TRUE(Progress().IsTrophyClaimed(13));
    EXPECT_FALSE(Progress().IsTrophyClaimed(14)) << "the trophy belongs to no node";
    EXPECT_FALSE(Progress().IsTrophyClaimed(15)) << "there is no such trophy";
    EXPECT_FALSE(Progress().GetProgressById(1)->seen);

    CareerProgressNode closed;
    closed.completed = true;
    closed.seen = true;
    Progress().SetProgress(1, closed);
    EXPECT_TRUE(Progress().GetProgressById(1)->open) << "only `completed` is taken over";
    EXPECT_FALSE(Progress().GetProgressById(1)->seen);
}

TEST_F(CareerProgressTest, TrophiesOfOtherModesAreAddedToTheProgress) {
    Progress().Prepare();
    Win(1);
    Progress().SaveProgress();
    Begin();  // a match that starts without the menu
    EXPECT_TRUE(Progress().AddAndCompleteNode(1000));
    Begin();
    EXPECT_TRUE(Progress().Prepare());
    EXPECT_EQ(Map(), "1+ 2o 3o 4- 11- 12-");
    EXPECT_TRUE(Progress().IsTrophyClaimed(13));
}

TEST_F(CareerProgressTest, ConvertsProgressOfEarlierReleases) {
    const Json open{{"open", true}}, done{{"open", true}, {"completed", true}, {"seen", true}}, locked = Json::object();
    const struct {
        int version;
        Json nodes;
        const char* map;
    } cases[] = {
        {9, {{"1", done}, {"2", open}}, "1+ 2o"},
        {8, {{"1", done}, {"2", done}, {"3", done}, {"4", open}, {"11", locked}}, "1+ 2+ 3+ 4o 11- 12- 17-"},
        {8, {{"1", done}, {"2", done}}, "1+ 2+ 3o 4- 11- 12- 17-"},
        {8, {{"1", done}, {"2", open}, {"4", open}}, "1+ 2+ 3+ 4o 11- 12- 17-"},
        {8, {{"1", open}}, "1+ 2o 3- 4- 11- 12- 17-"},
        {8, {{"1", done}, {"11", done}}, "1+ 2+ 3+ 4+ 11+ 12+ 17+"},
        {2, {{"1", done}, {"2", open}}, "1o 2- 3- 4- 11- 12-"},
        {2, {{"11", done}}, "1+ 2+ 3+ 4+ 11+ 12+ 17+"},
    };
    for (const auto& [version, nodes, map] : cases) {
        BeginWith({{"progress", nodes}, {"kitType", 1}, {"version", version}});
        EXPECT_TRUE(Progress().Prepare());
        EXPECT_EQ(Map(), map) << "version " << version << ": " << nodes.dump();
        EXPECT_FALSE(Progress().WasUpdated());
        Begin();
        EXPECT_TRUE(Progress().LoadProgress());
        EXPECT_EQ(Map(), map) << "the converted progress was saved";
        EXPECT_FALSE(Progress().WasUpdated());
    }
}

TEST_F(CareerProgressTest, RejectsInvalidValues) {
    const Json node{{"open", true}};
    const std::pair<const char*, Json> documents[] = {
        {"a negative node ID", {{"progress", {{"-1", node}}}, {"version", 9}}},
        {"node ID 0", {{"progress", {{"0", node}}}, {"version", 9}}},
        {"a negative kit ID", {{"progress", {{"2", node}}}, {"alternativeKitId", -3}, {"version", 9}}},
        {"a negative version", {{"progress", {{"2", node}}}, {"version", -1}}},
    };
    for (const auto& [name, document] : documents) {
        BeginWith(document);
        EXPECT_TRUE(Progress().Prepare()) << name;
        EXPECT_EQ(Map(), "1o 2- 3- 4- 11- 12-") << name;
    }
}

TEST_F(CareerProgressTest, KeepsUnreadableSaves) {
    Progress().Prepare();
    Win(1);
    Progress().SaveProgress();
    const Core::File file = Progress().SaveFile(Progress().CurrentIndex()), aside = folder / "aside";
    std::filesystem::rename(file, aside);
    std::filesystem::create_directory(file);  // a folder in its place: the file exists, but can't be read
    Begin();
    EXPECT_FALSE(Progress().Prepare());
    EXPECT_FALSE(Progress().AddAndCompleteNode(1000)) << "it could not be saved";
    EXPECT_EQ(Map(), "");
    EXPECT_EQ(Progress().ContinueProgress(1), std::vector<int>());
    EXPECT_FALSE(Progress().LastTrophyIsClaimed());
    std::filesystem::remove(file);
    std::filesystem::rename(aside, file);
    Begin();
    EXPECT_TRUE(Progress().Prepare());
    EXPECT_EQ(Map(), "1+ 2o 3o 4- 11- 12-");
}

TEST_F(CareerProgressTest, KeepsTheKit) {
    KitType type = KitType::Away;
    int kit = 5;
    Progress().SetCurrentKit(KitType::Alternative, 12, true);
    Progress().GetCurrentKit(type, kit);
    EXPECT_EQ(type, KitType::Home) << "nothing is loaded yet";
    EXPECT_EQ(kit, 0);
    Progress().Prepare();
    Progress().SetCurrentKit(KitType::Alternative, 12, true);
    Begin();
    Progress().Prepare();
    Progress().GetCurrentKit(type, kit);
    EXPECT_EQ(type, KitType::Alternative);
    EXPECT_EQ(kit, 12);
}

}  // namespace
