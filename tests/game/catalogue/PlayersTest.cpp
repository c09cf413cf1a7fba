#include "game/catalogue/Faces.h"
#include "game/catalogue/Nationalities.h"
#include "tests/game/catalogue/CatalogueFixture.h"

namespace Corvane::KeldarFootball {

namespace {

/// Players 1 to 11 of club 1 have these shirt numbers. Player 3 doesn't exist, and 4 is the captain. Player 1 also
/// plays for nation 3, and 12 for no team.
class PlayersTest : public CatalogueFixture {
protected:
    PlayersTest() {
        for (int id = 1; id <= 12; ++id) {
            if (id != 3) players.players.push_back({id, 0, {"First", "Last" + std::to_string(id), id % 2 ? 3 : 4}});
            players.playersToTeams.push_back({id, id <= 11 ? 1 : 0, id, id == 4});
        }
        players.playersToTeams.push_back({1, 3, 10, false});
    }
    ~PlayersTest() override { PlayerDatabase::chosenCaptainIdProvider = {}; }

    int IdAt(int teamId, int position) const {
        const auto* player = players.GetPlayerByTeamId(teamId, position);
        return player ? player->refPlayer->id : 0;
    }

    PlayerDatabase players;
};

TEST_F(PlayersTest, SquadsKeepTheirOrderAndSkipMissingPlayers) {
    std::vector<int> forward, backward;
    for (const auto* link : players.GetPlayersByTeamId(1)) forward.push_back(link->refPlayer->id);
    for (const auto* link : players.GetPlayersByTeamId(1, true)) backward.push_back(link->refPlayer->id);
    EXPECT_EQ(forward, (std::vector<int>{1, 2, 4, 5, 6, 7, 8, 9, 10, 11}));
    std::ranges::reverse(backward);
    EXPECT_EQ(backward, forward);

    EXPECT_EQ(IdAt(1, 1), 1);
    EXPECT_EQ(IdAt(1, 3), 4) << "the next one takes the place of a missing player";
    EXPECT_EQ(IdAt(1, 11), 11);
    EXPECT_EQ(IdAt(1, 12), 0);
    std::set<int> drawn;
    for (int i = 0; i < 300; ++i) drawn.insert(IdAt(1, 0));
    EXPECT_EQ(drawn, std::set<int>(forward.begin(), forward.end()));
}

TEST_F(PlayersTest, FindsPlayersInEitherTeam) {
    EXPECT_EQ(players.GetTeamPlayerById(1, 3)->jerseyNumber, 10);
    EXPECT_EQ(players.GetTeamPlayerById(2, 3), nullptr);
    EXPECT_EQ(players.GetTeamPlayerById(2, 3, 1)->LastName(), "Last2");
    EXPECT_EQ(players.GetTeamPlayerById(3, 1), nullptr) << "that player does not exist";
    EXPECT_EQ(players.GetTeamPlayerById(12, 5, 0), nullptr) << "team 0 is not a team";
}

TEST_F(PlayersTest, ChosenCaptainReplacesTheDefault) {
    const TeamPlayerDefinition* captain = nullptr;
    EXPECT_TRUE(players.GetTeamCaptain(1, captain));
    EXPECT_EQ(captain->playerId, 4);
    EXPECT_FALSE(players.GetTeamCaptain(3, captain));
    EXPECT_EQ(players.GetTeamCaptainId(3), 0);

    PlayerDatabase::chosenCaptainIdProvider = [](int teamId, bool isRealCareer) {
        return teamId == 1 ? (isRealCareer ? 7 : 12) : 0;
    };
    EXPECT_TRUE(players.GetTeamCaptain(1, captain, true));
    EXPECT_EQ(captain->playerId, 7);
    EXPECT_FALSE(players.GetTeamCaptain(1, captain)) << "a captain who has left the squad does not count";
    EXPECT_EQ(captain->playerId, 11);
    EXPECT_EQ(players.GetTeamCaptainId(1), 12);
}

TEST_F(PlayersTest, NewPlayersGetAFreeShirtNumber) {
    const auto freeWith = [&](std::vector<int> worn) {
        PlayerDatabase team;
        for (const int number : worn) team.playersToTeams.push_back({1, 1, number, false});
        return team.GetFreeJersey(1);
    };
    EXPECT_EQ(players.GetFreeJersey(1), 12);
    EXPECT_EQ(freeWith({1, 2, 3, 4, 6}), 11);
    std::vector<int> all(99);
    for (int i = 0; i < 99; ++i) all[size_t(i)] = i + 1;
    EXPECT_EQ(freeWith(all), 99);
}

TEST_F(PlayersTest, FindsPlayersWithoutATeam) {
    EXPECT_EQ(players.OrphanedPlayers(), (std::vector<int>{12}));
    EXPECT_EQ(players.OrphanedPlayers(3), (std::vector<int>{5, 7, 9, 11}));
    EXPECT_EQ(players.GetOrphanedPlayer(3), 5);
    EXPECT_EQ(players.GetRandomOrphanedPlayer(), 12);
    EXPECT_EQ(players.GetRandomOrphanedPlayer(99), 0);
    EXPECT_EQ(players.GetPlayerTeams(1), (std::vector<const TeamDefinition*>{&Team(1), &Team(3)}));
    EXPECT_EQ(players.GetPlayerTeamIDs(12), std::vector<int>{});
    EXPECT_EQ(players.GetPlayerTeamIDs(12, true), std::vector<int>{0});
}

TEST_F(PlayersTest, ReportsWrongSquadSizes) {
    LogCapture log;
    players.CheckNumberOfPlayers();
    EXPECT_EQ(log.lines, (std::vector<std::string>{"team id:0, ma 1 hracov!", "team id:3, ma 1 hracov!"}));
    log.lines.clear();
    std::erase_if(players.playersToTeams, [](const auto& link) { return link.teamId != 1; });
    players.CheckNumberOfPlayers();
    EXPECT_EQ(log.lines, std::vector<std::string>{"vsetky teamy maju spravne pocty hracov.. success!"});
}

TEST_F(PlayersTest, UpdatesRecords) {
    TeamPlayerDefinition link{1, 2, 9, false};
    EXPECT_FALSE(link.Update(2, 9, false));
    EXPECT_TRUE(link.Update(2, 9, true));
    EXPECT_TRUE(link.isCaptain);
    EXPECT_EQ(players.MaxPlayedID(), 12);
    EXPECT_TRUE(players.UpdateExistingPlayer({2, 5, {"New", "Name", 1}}));
    EXPECT_EQ(players.GetPlayerById(2)->LastName(), "Name");
    EXPECT_FALSE(players.UpdateExistingPlayer({3, 0, {}}));
}

// ---- Faces and names ----

TEST_F(PlayersTest, HairAndBeardsMatch) {
    FaceDatabase faces;
    faces.levels.resize(3);
    faces.levels[0].position = PlayerRolePosition::Goalkeeper;
    faces.hairGroups.resize(2);
    faces.hairGroups[0].hairGroup = KitElementHairGroup::Bald;
    faces.hairGroups[1].hairGroup = KitElementHairGroup::Afro;
    faces.hairGroups[1].hair = {{HairColor::DarkBrown, Asset<Picture>("#2a1a12")}};
    faces.beard.resize(1);
    EXPECT_EQ(faces.DefaultFace(), &faces.levels[1]);
    EXPECT_EQ(faces.GetFaceByRole(PlayerRolePosition::Goalkeeper, PlayerRoleSide::None), &faces.levels[0]);
    EXPECT_EQ(faces.GetFaceByRole(PlayerRolePosition::Goalkeeper, PlayerRoleSide::Left), nullptr);

    LogCapture log;
    const auto chance = world.random.GetState();
    EXPECT_EQ(faces.GetHairTexture(KitElementHairGroup::Afro)->color, HairColor::DarkBrown);
    EXPECT_EQ(world.random.GetState(), chance) << "a single texture must be chosen without a random number";
    EXPECT_EQ(faces.GetBeardTexture(HairColor::LightBlonde), &faces.beard[0].texture);
    EXPECT_TRUE(log.lines.empty());
    EXPECT_EQ(faces.GetHairTexture(KitElementHairGroup::Bald), nullptr);
    EXPECT_EQ(faces.GetBeardTexture(HairColor::DarkBrown), nullptr);
    EXPECT_EQ(log.lines, (std::vector<std::string>{"Hair returns null - group Bald", "Beard returns null lol"}));
}

TEST_F(PlayersTest, PicksNamesByLanguage) {
    const NameDictionary names{{{"Norse", 4, {}, {"Berg"}}}};
    EXPECT_EQ(names.GetDictionaryById(4)->GetRandomFirstName(), "");
    EXPECT_EQ(names.GetDictionaryById(4)->GetRandomLastName(), "Berg");
    EXPECT_EQ(names.GetDictionaryById(5), nullptr);
}

}  // namespace

}  // namespace Corvane::KeldarFootball
