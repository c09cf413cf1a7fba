// Checks that the shipped teams keep the rules of menus, cups and matches.

#include <gtest/gtest.h>

#include "game/catalogue/Faces.h"
#include "game/catalogue/Kits.h"
#include "game/catalogue/Nationalities.h"
#include "game/catalogue/PlayerDatabase.h"
#include "game/catalogue/TeamDatabase.h"
#include "game/catalogue/TeamLogos.h"
#include "game/catalogue/modes/Cups.h"
#include "game/foundation/texts/Loc.h"

using namespace Corvane::KeldarFootball;

namespace {

constexpr int kTeams = 152, kClubs = 100;
constexpr int kLeagues = 10, kSeats = 10;  // the last league is the top one
constexpr int kEurope = int(TeamTypeFlag::Europe), kAmerica = int(TeamTypeFlag::America),
              kOther = int(TeamTypeFlag::Other);

/// The regions of the nations, by ranges of ids.
constexpr struct {
    int first, last, region;
} kNations[] = {{1, 2, kEurope}, {72, 72, kEurope}, {104, 124, kEurope}, {125, 140, kAmerica}, {141, 152, kOther}};

class ShippedTeams : public testing::Test {
protected:
    /// Anything that is logged while the databases are read is an error in one of them.
    ShippedTeams() {
        const int listener = Log::AddListener([this](const LogLine& line) { errors += line.text + "\n"; });
        teams = Database::Find<TeamDatabase>();
        players = Database::Find<PlayerDatabase>();
        faces = Database::Find<FaceDatabase>();
        nationalities = Database::Find<NationalityDatabase>();
        names = Database::Find<NameDictionary>();
        logos = Database::Find<TeamLogoDatabase>();
        leagues = Database::Find<DefaultTeamGroups>("realCareerTeams");
        Log::RemoveListener(listener);
    }
    void SetUp() override {
        EXPECT_EQ(errors, "");
        ASSERT_TRUE(teams && players && faces && nationalities && names && logos && leagues);
    }

    World world;
    std::string errors;
    const TeamDatabase* teams;
    const PlayerDatabase* players;
    const FaceDatabase* faces;
    const NationalityDatabase* nationalities;
    const NameDictionary* names;
    const TeamLogoDatabase* logos;
    const DefaultTeamGroups* leagues;
};

TEST_F(ShippedTeams, IdsDetermineRegions) {
    EXPECT_EQ(teams->Size(), kTeams);
    EXPECT_EQ(teams->NumClubs(), kClubs);
    std::map<int, int> regions;
    for (const auto& range : kNations) {
        for (int id = range.first; id <= range.last; ++id) regions[id] = range.region;
    }
    for (int id = 1; id <= kTeams; ++id) {
        const TeamDefinition* team = teams->GetTeamById(id);
        ASSERT_NE(team, nullptr) << id;
        EXPECT_EQ(team->type, regions.contains(id) ? TeamType::Nation : TeamType::Club) << id;
        if (regions.contains(id)) {
            EXPECT_EQ(team->typeFlag, regions[id]) << id;
        }
    }
}

TEST_F(ShippedTeams, LeaguesContainAllClubsByStrength) {
    ASSERT_EQ(leagues->groups.size(), size_t(kLeagues));
    std::set<int> seen;
    int weaker = 0;
    for (int league = 0; league < kLeagues; ++league) {
        const std::vector<int> ids = leagues->groups[size_t(league)].Teams();
        ASSERT_EQ(ids.size(), size_t(kSeats)) << league;
        int strength = 0;
        for (int seat = 0; seat < kSeats; ++seat) {
            const TeamDefinition& club = *teams->GetTeamById(ids[size_t(seat)]);
            EXPECT_TRUE(seen.insert(club.id).second) << club.id;
            const int region = seat < 6 ? kEurope : seat < 8 ? kAmerica : kOther;
            EXPECT_EQ(club.typeFlag, region) << club.id;
            strength += club.stats.Overall();
        }
        EXPECT_GT(strength, weaker) << "league " << league;
        weaker = strength;
    }
    EXPECT_EQ((*leagues)[0]->teamIds[0], 95);
    EXPECT_EQ((*leagues)[0]->teamIds[1], 3);
    EXPECT_EQ((*leagues)[kLeagues - 1]->teamIds[0], 4);
}

TEST_F(ShippedTeams, CupsDistributeTheirTeamsOverTheGroups) {
    constexpr size_t kGroupSize = 4;
    const std::tuple<GameType, TeamType, size_t, int> kCups[] = {{GameType::Copa, TeamType::Nation, 4, kAmerica},
                                                                 {GameType::Euro, TeamType::Nation, 6, kEurope},
                                                                 {GameType::Qatar, TeamType::Nation, 8, 0},
                                                                 {GameType::LoC, TeamType::Club, 8, kEurope}};
    for (const auto& [game, type, count, region] : kCups) {
        const Cup& cup = Cup::Get(game);
        SCOPED_TRACE(cup.name);
        const auto& groups = cup.Groups().Groups();
        ASSERT_EQ(groups.size(), count);
        int last = 0;
        for (size_t i = 0; i < count * kGroupSize; ++i) {
            const int id = groups[i % count][int(i / count)];
            EXPECT_GT(id, last) << "group " << i % count;
            last = id;
            const TeamDefinition* team = teams->GetTeamById(id);
            EXPECT_TRUE(team && team->type == type && (region == 0 || team->typeFlag == region)) << id;
        }
    }
    for (const DefaultTeamGroup& group : Database::Get<DefaultTeamGroups>("locTeams2023").groups) {
        std::set<UEFAAssociation> associations{UEFAAssociation::Unknown};
        for (const int id : group.Teams()) {
            EXPECT_TRUE(associations.insert(teams->GetTeamById(id)->association).second)
                << "two clubs of one country, " << id;
        }
    }
}

TEST_F(ShippedTeams, EveryTeamCanPlay) {
    EXPECT_GE(teams->goalieJerseys.size(), 2u);
    EXPECT_GE(teams->goalieJerseys2ndGen.size(), 2u);
    EXPECT_GE(teams->goalieGloves.size(), 2u);
    const auto& kits = Database::Get<KitDatabase>();
    for (const TeamDefinition& team : teams->teams) {
        SCOPED_TRACE(team.id);
        EXPECT_NE(team.homeJersey.type, team.awayJersey.type);
        EXPECT_NE(team.gkJerseyId, team.gkAlternateJerseyId);
        for (const int id : {team.gkJerseyId, team.gkAlternateJerseyId})
            EXPECT_NE(teams->GetGoalieJerseyById(id), nullptr);
        for (const TeamJersey* jersey : {&team.homeJersey, &team.awayJersey}) {
            EXPECT_NE(kits.GetKitById(jersey->id), nullptr);
            EXPECT_FALSE(jersey->refTexture.Address().empty());
            EXPECT_FALSE(jersey->refRenderSprite.Address().empty());
        }
        for (const int rating : {team.stats.attack, team.stats.midfield, team.stats.defense}) {
            EXPECT_GE(rating, 45);
            EXPECT_LE(rating, 99);
        }
    }
}

TEST_F(ShippedTeams, SashesAddNoContrast) {
    constexpr int kSilverWithASash = 2075, kWhite = 2103, kHoops = 1103;
    EXPECT_LT(ShirtContrast(kSilverWithASash, kWhite), kMinContrast);
    EXPECT_GT(ShirtContrast(kSilverWithASash, kHoops), kMinContrast);
}

TEST_F(ShippedTeams, NamesExistInAllLanguages) {
    std::set<std::string> shortest;
    for (const Localization& localization : std::vector(Loc::Localizations())) {
        Loc::ChangeLanguage(localization.languageLabel, false);
        std::set<std::string> names;
        for (const TeamDefinition& team : teams->teams) {
            SCOPED_TRACE(localization.languageLabel + " " + std::to_string(team.id));
            EXPECT_FALSE(team.Name().empty());
            EXPECT_NE(team.ShortName(), Loc::NotTranslated);
            EXPECT_TRUE(names.insert(team.Name()).second) << team.Name() << " is used twice";
            EXPECT_FALSE(Loc::KeyFound(team.shortestName));
        }
    }
    for (const TeamDefinition& team : teams->teams) {
        EXPECT_EQ(team.shortestName.size(), 3u) << team.id;
        EXPECT_TRUE(shortest.insert(team.shortestName).second) << team.shortestName << " is used twice";
        if (team.type == TeamType::Nation) {
            EXPECT_EQ(team.nationality, team.id);
        }
    }
}

TEST_F(ShippedTeams, SquadsAreElevenWithOneCaptain) {
    std::set<int> ids;
    for (const PlayerDefinition& player : players->players) {
        EXPECT_TRUE(ids.insert(player.id).second) << player.id;
        EXPECT_FALSE(player.LastName().empty()) << player.id;
        EXPECT_NE(nationalities->GetNationalityById(player.Nationality()), nullptr) << player.id;
        if (player.faceId) {
            EXPECT_NE(faces->GetLevelDataById(player.faceId), nullptr) << player.id;
        }
    }
    std::set<std::pair<int, TeamType>> engaged;
    for (const TeamDefinition& team : teams->teams) {
        SCOPED_TRACE(team.id);
        const auto squad = players->GetPlayersByTeamId(team.id);
        ASSERT_EQ(squad.size(), size_t(PlayerDatabase::kPlayersPerTeam));
        std::set<int> numbers, faceIds;
        for (const TeamPlayerDefinition* link : squad) {
            EXPECT_TRUE(faceIds.insert(link->FaceId()).second) << "two footballers have face " << link->FaceId();
            EXPECT_TRUE(link->jerseyNumber >= 1 && link->jerseyNumber <= 99);
            EXPECT_TRUE(numbers.insert(link->jerseyNumber).second) << "number " << link->jerseyNumber;
            EXPECT_TRUE(engaged.emplace(link->playerId, team.type).second) << "player " << link->playerId;
            if (team.type == TeamType::Nation) {
                EXPECT_EQ(link->Nationality(), team.id);
            }
        }
        EXPECT_EQ(std::ranges::count(squad, true, &TeamPlayerDefinition::isCaptain), 1);
        // Menus show the last footballer.
        const FaceDefinition* face = faces->GetLevelDataById(squad.back()->FaceId());
        EXPECT_TRUE(face && face->position == PlayerRolePosition::Attacker);
    }
    EXPECT_EQ(players->playersToTeams.size(), size_t(kTeams * PlayerDatabase::kPlayersPerTeam));
}

TEST_F(ShippedTeams, FacesAreComplete) {
    EXPECT_GE(faces->Size(), 12);
    for (const FaceDefinition& face : faces->levels) EXPECT_TRUE(face.skinTexture.IsSet()) << face.id;
    EXPECT_NE(faces->DefaultFace(), nullptr);
    for (const auto* texture : {&faces->defaultHomeFace, &faces->defaultHomeSkin, &faces->defaultAwayFace,
                                &faces->defaultAwaySkin, &faces->defaultFallbackFace}) {
        EXPECT_TRUE(texture->IsSet());
    }
    for (int group = int(KitElementHairGroup::Afro); group <= int(KitElementHairGroup::Square); ++group) {
        EXPECT_NE(faces->GetHairTexture(KitElementHairGroup(group)), nullptr);
    }
    EXPECT_EQ(faces->beard.size(), 4u);
    for (int color = 0; color < 4; ++color) EXPECT_NE(faces->GetBeardTexture(HairColor(color)), nullptr);
}

TEST_F(ShippedTeams, NationalitiesHaveFlagsAndNames) {
    std::set<int> ids;
    for (const NationalityDefinition& nationality : nationalities->nationalities) {
        SCOPED_TRACE(nationality.name);
        EXPECT_TRUE(ids.insert(nationality.id).second);
        EXPECT_TRUE(nationality.flag.IsSet());
        const auto* language = names->GetDictionaryById(nationality.nameDictionaryId);
        ASSERT_NE(language, nullptr);
        EXPECT_FALSE(language->GetRandomFirstName().empty());
        EXPECT_FALSE(language->GetRandomLastName().empty());
    }
    for (const TeamDefinition& team : teams->teams) EXPECT_TRUE(ids.contains(team.nationality)) << team.id;
}

TEST_F(ShippedTeams, FlagsAndCrestsDiffer) {
    std::map<std::vector<uint8_t>, int> pictures;
    for (const TeamDefinition& team : teams->teams) {
        const TeamLogo* logo = logos->GetLogo(team.id);
        ASSERT_NE(logo, nullptr) << team.id;
        EXPECT_TRUE(logo->smallLogo.IsSet()) << team.id;
        const auto flag =
            AssetLoader<Picture>::CreateFactory(world.GetService<Content>(), team.refFlag.Address())().Finish();
        ASSERT_NE(flag, nullptr) << team.id;
        const auto [known, isNew] = pictures.emplace(flag->pixels, team.id);
        EXPECT_TRUE(isNew) << team.id << " looks like " << known->second;
    }
    EXPECT_EQ(logos->items.size(), size_t(kTeams));
}

}  // namespace
