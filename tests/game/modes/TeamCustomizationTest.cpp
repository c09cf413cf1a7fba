// The player's changes to teams and footballers.

#include "game/catalogue/PlayerDatabase.h"
#include "game/catalogue/TeamDatabase.h"
#include "game/foundation/texts/NameRule.h"
#include "game/modes/TeamCustomizationProgress.h"
#include "tests/game/foundation/SavedWorld.h"

namespace Corvane::KeldarFootball {

namespace {

TEST(NameRules, RemoveInvalidCharacters) {
    struct {
        const NameRule& rule;
        const char *typed, *kept;
    } cases[] = {
        {NameRule::PersonName, "Zoë", "Zoë"},
        {NameRule::PersonName, " O'Neil--Жуков7 ", "O'Neil-Жуков"},
        {NameRule::PersonName, "D’Or", "D'Or"},
        {NameRule::PersonName, "van der Vaart-", "van der Vaart"},
        {NameRule::PersonName, ".St. Juste", "St. Juste"},
        {NameRule::PersonName, "a -b", "a b"},
        {NameRule::PersonName, "<b>Max</b>", "bMaxb"},
        {NameRule::PersonName, "Abcdefghijklmnopqrst", "Abcdefghijklmnop"},
        {NameRule::ShirtNumber, "077", "77"},
        {NameRule::ShirtNumber, "123", "12"},
        {NameRule::ShirtNumber, "0", ""},
        {NameRule::ClubName, "FC  Nord 04 -", "FC Nord 04"},
        {NameRule::ClubName, "1. FC Saint-Étienne", "1. FC Saint-Étienne"},
        {NameRule::ClubName, "Bodø/Glimt & D’Or", "Bodø/Glimt & D'Or"},
        {NameRule::Abbreviation, "n0éRd", "NRD"},
    };
    for (const auto& each : cases) EXPECT_EQ(each.rule.Sanitize(each.typed), each.kept) << each.typed;
    EXPECT_EQ(NameRule::PersonName.filterCharacter("Mac Do", 3, U'-'), char32_t(0)) << "beside a space";
    EXPECT_EQ(NameRule::PersonName.filterCharacter("MacDo", 3, U'-'), U'-');
}

class TeamCustomizationTest : public SavedWorld {
protected:
    static TeamCustomizationProgress& Store() { return TeamCustomizationProgress::Instance(); }
    static const TeamPlayerDefinition& Man(int team, int place) {
        return *Database::Get<PlayerDatabase>().GetPlayerByTeamId(team, place);
    }
    /// A footballer in his club and in his national team, with different shirt numbers.
    static std::pair<const TeamPlayerDefinition*, const TeamPlayerDefinition*> InClubAndNation() {
        const auto& players = Database::Get<PlayerDatabase>();
        const auto& teams = Database::Get<TeamDatabase>();
        for (const TeamDefinition* nation : teams.Nations()) {
            for (const TeamPlayerDefinition* there : players.GetPlayersByTeamId(nation->id)) {
                for (const int id : players.GetPlayerTeamIDs(there->playerId)) {
                    const TeamPlayerDefinition* here = players.GetTeamPlayerById(there->playerId, id);
                    if (id != nation->id && here && here->jerseyNumber != there->jerseyNumber) return {here, there};
                }
            }
        }
        return {};
    }
};

TEST_F(TeamCustomizationTest, SavesNamesAndCaptains) {
    const TeamPlayerDefinition& man = Man(6, 11);
    EXPECT_TRUE(Store().SetPlayer(man, {"Zoë", "Жуков", 77}));
    EXPECT_FALSE(Store().SetPlayer(man, {"Zoë", "Жуков", 77})) << "nothing has changed";
    Store().SetCaptain(6, man.playerId);
    EXPECT_TRUE(Store().SaveProgress());
    Restart();
    EXPECT_EQ(TeamDisplay::NameAndNumberOf(Man(6, 11)), (TeamDisplay::NameAndNumber{"Zoë", "Жуков", 77}));
    EXPECT_EQ(TeamDisplay::CaptainIdOf(*Database::Get<TeamDatabase>().GetTeamById(6)), Man(6, 11).playerId);
    EXPECT_TRUE(Store().IsTeamEdited(6));
    EXPECT_TRUE(Store().SetPlayer(Man(6, 11), TeamDisplay::DefaultNameAndNumberOf(Man(6, 11))));
    EXPECT_TRUE(Store().Save().customPlayers.IsEmpty()) << "the same as shipped again";
}

TEST_F(TeamCustomizationTest, ShirtNumbersAreStoredPerTeam) {
    const auto [club, nation] = InClubAndNation();
    ASSERT_TRUE(club && nation);
    Store().SetPlayer(*club, {"New", "Name", 88});
    EXPECT_EQ(TeamDisplay::NameAndNumberOf(*nation), (TeamDisplay::NameAndNumber{"New", "Name", nation->jerseyNumber}));
    Store().SetPlayer(*nation, {"Newer", "Name", nation->jerseyNumber});
    EXPECT_EQ(TeamDisplay::NameAndNumberOf(*club), (TeamDisplay::NameAndNumber{"Newer", "Name", 88}))
        << "the number there was not changed";
}

TEST_F(TeamCustomizationTest, IgnoresInvalidSavedValues) {
    const TeamPlayerDefinition& man = Man(6, 11);
    Store().SetTeam(6, Man(7, 1).playerId, "", "");
    Store().SetTeam(99999, 5, "Gone", "GON");
    Store().SetPlayer(man, {"<size=900>", "Max", 7777});
    Store().SaveProgress();
    Restart();
    EXPECT_EQ(TeamDisplay::NameAndNumberOf(Man(6, 11)),
              (TeamDisplay::NameAndNumber{"size", "Max", Man(6, 11).jerseyNumber}));
    const auto& players = Database::Get<PlayerDatabase>();
    EXPECT_EQ(players.GetTeamCaptainId(6), players.GetDefaultTeamCaptain(6)->playerId)
        << "the saved captain does not play in this team";
    EXPECT_TRUE(Store().GetTeamById(99999)) << "kept, as the team may return in the next release";
}

}  // namespace

}  // namespace Corvane::KeldarFootball
