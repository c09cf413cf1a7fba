// The profile shows the progress in season and tournament.

#include "game/foundation/texts/Loc.h"
#include "game/modes/tournament/TournamentProgress.h"
#include "tests/game/menu/MenuFixture.h"

using namespace Corvane::KeldarFootball;

namespace {

class ProfileTest : public MenuFixture {};

TEST_F(ProfileTest, ShowsRunningCompetitions) {
    CompleteBasics();
    TournamentProgress::Start(109, KitType::Home, 0);
    Enter();
    const Object& page = *Open("legacy/profile").FindDescendant("Page");
    EXPECT_TRUE(page.Find("Season/None")->IsActive());
    EXPECT_TRUE(page.Find("Tournament/Some")->IsActive());
    EXPECT_EQ(page.Find("Tournament/Some/Stage")->Get<Text>()->Content(), Loc::Get("tournament_stage0"));
}

}  // namespace
