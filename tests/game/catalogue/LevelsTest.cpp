// Lookups of challenges and their stars, drills and their descriptions, trophies, and experience levels.

#include "engine/device/Preferences.h"
#include "game/catalogue/modes/CareerDatabase.h"
#include "game/catalogue/modes/LevelingSettings.h"
#include "game/catalogue/modes/PratciseDatabase.h"
#include "game/catalogue/modes/TrophyDatabase.h"
#include "game/foundation/saves/StoredSettings.h"
#include "game/foundation/texts/Loc.h"
#include "tests/game/catalogue/CatalogueFixture.h"

using namespace Corvane::KeldarFootball;

namespace {

BaseChallengeDefinition Challenge(std::initializer_list<int> rewards) {
    BaseChallengeDefinition challenge;
    for (const int reward : rewards) challenge.ranks.push_back({reward, 0, 0});
    return challenge;
}

TEST(Challenges, ConvertPointsToStarsAndBack) {
    const struct {
        std::initializer_list<int> rewards;
        int score, stars;
    } cases[] = {
        {{0, 0, 0}, 160, 2},
        {{100, 200, 300}, 160, 2},
        {{100, 200, 300}, 300, 3},
        {{100, 200, 300}, 0, 0},
        {{0, 0, 0}, BaseChallengeDefinition::FailBaseReward, 0},
        {{10, 20, 30, 40}, 40, 4},
        {{}, 80, 0},
    };
    for (const auto& [rewards, score, stars] : cases) {
        EXPECT_EQ(Challenge(rewards).GetRankByScore(score), stars) << score;
    }
    const BaseChallengeDefinition challenge = Challenge({0, 500, 0});
    EXPECT_EQ(challenge.GetRankScore(0), 80);
    EXPECT_EQ(challenge.GetRankScore(1), 500);
    EXPECT_EQ(challenge.GetRankScore(2), 240);
    EXPECT_EQ(challenge.GetRank(-1), nullptr);
    EXPECT_EQ(challenge.GetRank(3), nullptr);
}

TEST(Challenges, HasTypeRequiresAllBits) {
    BaseChallengeDefinition challenge;
    challenge.typeFlag = LevelChallengeTypeFlag::Objectives;
    const auto both =
        LevelChallengeTypeFlag(int(LevelChallengeTypeFlag::Objectives) | int(LevelChallengeTypeFlag::Attempts));
    EXPECT_TRUE(challenge.HasType(LevelChallengeTypeFlag::Objectives));
    EXPECT_FALSE(challenge.HasType(both));
    challenge.typeFlag = both;
    EXPECT_TRUE(challenge.HasType(both));
    EXPECT_TRUE(challenge.HasType(LevelChallengeTypeFlag::None));
}

class Training : public CatalogueFixture {
protected:
    Training() {
        world.GetService<DataFolder>().SetPath(folder);
        Write("localization/en.json", R"({
            "career_1_title": "First course", "career_1_long": "Run", "career_1_long_swipe": "Run and swipe",
            "career_2_short": "A short one", "career_2_long": "Pass", "pratcise_9_desclong": "Only in a cup",
            "kind": "Movement", "menu_unlock": "Unlocks at {0}", "menu_unlock_num": "level {0}" })");
        Write("databases/career.json", R"({ "levels": [
            { "id": 1, "pratciseId": 4, "isLocalized": true, "label": "kind", "pratciseType": "Movement" },
            { "id": 2, "pratciseId": 5, "isLocalized": true, "requiredLevel": 6, "previousNodes": [0] },
            { "id": 3, "title": "Plain élan", "previousNodes": [0, 1] },
            { "id": 7, "pratciseId": 4, "isLocalized": true, "pratciseType": "Movement", "nextNodeId": 8 } ] })");
        Write("databases/careerPratcises.json", R"({ "pratcises": [ { "id": 4 }, { "id": 5 }, { "id": 9 } ] })");
    }
    static const CareerDefinition& Node(int id) { return *Database::Get<CareerDatabase>().GetLevelDataById(id); }
    static const PratciseDefinition& Drill(int id) { return *Database::Get<PratciseDatabase>().GetPratciseById(id); }
};

TEST_F(Training, NodesHaveLocalizedTexts) {
    EXPECT_EQ(Node(1).LocalizedTitle(), "First course");
    EXPECT_EQ(Node(1).LocalizedLabel(), "Movement");
    EXPECT_EQ(Node(2).LocalizedDescription(), "A short one");
    EXPECT_EQ(Node(2).LocalizedLongDescriptionSwipe(), "Pass")
        << "swipe controls have no description of their own here";
    EXPECT_EQ(Node(2).LocalizedDescriptionLocked(), "Unlocks at level 6");
    EXPECT_EQ(Node(3).LocalizedTitle(), "PLAIN ÉLAN");
    EXPECT_EQ(Node(3).LocalizedLongDescription(), "");
}

TEST_F(Training, DrillsUseTheDescriptionsOfTheirNode) {
    EXPECT_EQ(Drill(4).DescriptionLong(), "Run");
    EXPECT_EQ(Drill(4).DescriptionLongSwipe(), "Run and swipe");
    EXPECT_EQ(Drill(9).DescriptionLong(), "Only in a cup");
    EXPECT_EQ(Drill(9).Title(), Loc::NotTranslated);
    EXPECT_EQ(Database::Get<PratciseDatabase>().GetPratciseById(6), nullptr);
}

TEST_F(Training, FindsNodesByDrillAndType) {
    const auto& map = Database::Get<CareerDatabase>();
    EXPECT_EQ(map.GetCareerByPratcise(4)->id, 1);
    EXPECT_EQ(map.GetCareerByPratcise(0), nullptr) << "0 is not a drill";
    EXPECT_EQ(map.AllPratcisesOfTypeComplete(BasicsPracticeType::Movement).size(), 2u);
    for (const auto& [id, isUsed] : {std::pair(1, false), {2, false}, {3, true}, {7, true}}) {
        EXPECT_EQ(Node(id).IsUsed(), isUsed) << id;
    }
}

TEST_F(Training, SwipeControlsCanHaveTheirOwnThreshold) {
    const LevelChallengeRank alike{0, 20, 0}, easier{0, 20, 30};
    for (const bool swipes : {false, true}) {
        StoredSettings::ToggleSwipe(swipes);
        EXPECT_EQ(alike.Threshold(), 20);
        EXPECT_EQ(easier.Threshold(), swipes ? 30 : 20);
    }
}

TEST(Trophies, AreFoundByModeAndNode) {
    TrophyDatabase database;
    const auto add = [&](int id, GameType type, int careerId, bool hidden = false) {
        TrophyDefinition& trophy = database.trophies.emplace_back();
        trophy.id = id;
        trophy.type = type;
        trophy.careerId = careerId;
        trophy.hidden = hidden;
    };
    add(1, GameType::Copa, 1225);
    add(2, GameType::Copa, 1200, true);
    add(3, GameType::Pratcise, 7);
    add(4, GameType::DailyChallenge, 1104);
    EXPECT_EQ(database.GetTrophyByCareerId(7)->id, 3);
    EXPECT_EQ(database.GetTrophyByCareerId(25), nullptr);
    EXPECT_EQ(database.GetTrophyByType(GameType::Copa)->id, 1);
    EXPECT_EQ(database.GetTrophyByChallengeDivision(4)->id, 4);
    EXPECT_EQ(database.Size(), 3);
}

TEST(Experience, PointsDetermineTheLevel) {
    const LevelingSettings settings{{{1, 5, {}, {}, {}}, {2, 10, {}, {}, {}}, {3, 0, {}, {}, {}}}};
    const struct {
        int xp, level, inLevel, shownFull;
    } cases[] = {{0, 1, 0, 0}, {4, 1, 4, 4}, {5, 2, 0, 5}, {14, 2, 9, 9}, {15, 3, 0, 10}, {20, 3, 5, 5}};
    for (const auto& [xp, level, inLevel, shownFull] : cases) {
        EXPECT_EQ(settings.GetLevel(xp), level) << xp;
        EXPECT_EQ(settings.GetCurrentLevelXp(xp, false), inLevel) << xp;
        EXPECT_EQ(settings.GetCurrentLevelXp(xp, true), shownFull) << xp;
    }
    EXPECT_EQ(LevelingSettings().GetLevel(3), 0);
    EXPECT_EQ(LevelingSettings().GetCurrentLevelXp(3, true), 0);
}

}  // namespace
