#include "FootballerFixture.h"

namespace Corvane::KeldarFootball {

namespace {

class TeamTest : public FootballerFixture {
protected:
    /// Adds a goalkeeper, and the others 10 apart along the halfway line.
    void Fill(Team& team, int fieldPlayers) {
        Add(team, {team.fieldSide == FieldSide::Left ? -95 : 95, 0, 0}, true);
        for (int i = 0; i < fieldPlayers; ++i) Add(team, {0, 0, -45.0f + 10 * float(i)});
    }
};

TEST_F(TeamTest, EveryoneButTheKeeperTakesPenaltiesInTurn) {
    Fill(*home, 10);
    home->ResetPenaltyShooters();
    for (int i = 0; i < 12; ++i) EXPECT_EQ(home->GetPenaltyShooter(), home->GetPlayer(i < 10 ? 10 - i : 20 - i)) << i;
    home->ResetPenaltyShooters();
    EXPECT_EQ(home->GetPenaltyShooter(), home->GetKickoffPlayer());
    EXPECT_EQ(Team().GetPenaltyShooter(), nullptr);
}

TEST_F(TeamTest, FindsTheNearestFootballer) {
    Fill(*home, 4);
    const Vec3 between{0, 0, -40};
    EXPECT_EQ(home->GetClosestPlayer(between), home->GetPlayer(1));
    EXPECT_EQ(home->GetClosestPlayer(between, home->GetPlayer(1)), home->GetPlayer(2));
    EXPECT_EQ(home->GetClosestPlayer({-90, 0, 0}, nullptr, true), home->Brankar());
    EXPECT_EQ(home->GetClosestPlayer(between, nullptr, false, [&](SoccerPlayer& p) { return p.Position().z > 0; }),
              nullptr);
    EXPECT_EQ(home->GetRandomPlayer(nullptr, false), home->GetPlayer(1));
}

TEST_F(TeamTest, HasTheBallUntilTheOpponentsTakeIt) {
    Fill(*home, 1);
    Fill(*away, 1);
    EXPECT_FALSE(home->HasBall());
    home->GetPlayer(1)->GiveBall(ball);
    home->GetPlayer(1)->GiveBall(nullptr);
    EXPECT_TRUE(home->HasBall());
    away->GetPlayer(1)->GiveBall(ball);
    EXPECT_FALSE(home->HasBall());
}

TEST_F(TeamTest, ThrowInsAreTakenByTheRoleOnThatFlank) {
    using enum TeamPositionType;
    using enum TeamPositionSide;
    for (Team* team : {home, away}) {
        for (const auto type : {Defender, Midfielder}) {
            for (const auto side : {TeamPositionSide::Left, TeamPositionSide::Right}) {
                Add(*team, kZero).SetupFormation({.type = type, .side = side}, false);
            }
        }
    }
    struct Case {
        Team* team;
        Vec3 at;
        TeamPositionType type;
        TeamPositionSide side;
    };
    for (const Case& c : std::initializer_list<Case>{{away, {65, 0, 60}, Defender, TeamPositionSide::Right},
                                                     {away, {65.1f, 0, 60}, Midfielder, TeamPositionSide::Right},
                                                     {away, {-90, 0, -60}, Defender, TeamPositionSide::Left},
                                                     {home, {-66, 0, 60}, Midfielder, TeamPositionSide::Left},
                                                     {home, {90, 0, -60}, Defender, TeamPositionSide::Right}}) {
        const SoccerPlayer* taker = c.team->GetThrowinShooter(c.at);
        ASSERT_TRUE(taker);
        EXPECT_EQ(taker->PositionType(), c.type) << c.at.x;
        EXPECT_EQ(taker->SideType(), c.side) << c.at.x;
    }
}

TEST_F(TeamTest, TakesItsPositionsForACorner) {
    Fill(*home, 3);
    const CornerKickFormation formation{.positions = {{90, -5}, {85, 3}, {70, 0}}};
    const Vec3 look{100, 0, 60};
    const auto standsAt = [&](int slot, Vec3 place) {
        constexpr float kStray = 2.2f;
        const Vec3 at = home->GetPlayer(slot)->Position();
        EXPECT_LT(glm::distance(at, place), kStray) << slot;
        EXPECT_LE(std::abs(at.x), std::abs(place.x)) << slot << " must not stand behind the line";
    };
    EXPECT_EQ(home->ApplyCornerFormation(formation, look, true, FieldSide::Right, StadiumCornerSide::Top),
              home->GetPlayer(3));
    standsAt(1, {90, 0, 5});
    standsAt(2, {85, 0, -3});
    EXPECT_EQ(home->GetPlayer(3)->Position(), Vec3(0, 0, -25));
    EXPECT_EQ(home->ApplyCornerFormation(formation, look, false, FieldSide::Left, StadiumCornerSide::Bottom), nullptr);
    standsAt(3, {-70, 0, 0});
    const Vec3 before = home->GetPlayer(3)->Position();
    home->ApplyCornerFormation(formation, look, false, FieldSide::Left, StadiumCornerSide::Bottom);
    EXPECT_NE(home->GetPlayer(3)->Position(), before) << "positions vary from corner to corner";
}

TEST_F(TeamTest, KeepsItsDistanceFromThrowIns) {
    Fill(*home, 3);
    SoccerPlayer* thrower = home->GetPlayer(3);
    thrower->SetPosition(Vec3(0, 0, 64));
    home->GetPlayer(1)->SetPosition(Vec3(0, 0, 60));
    EXPECT_EQ(home->EnsureNobodyInAut(thrower), home->GetPlayer(1));
    EXPECT_EQ(home->GetPlayer(1)->Position().z, 54);
    EXPECT_EQ(thrower->Position().z, 64);
}

TEST_F(TeamTest, EntersThePitchOneByOneUntilItIsStopped) {
    Fill(*home, 3);
    home->Vybeh({-20, 0, -60});
    home->Vybeh({-20, 0, -60});  // already on the way
    Run(0.5f);
    EXPECT_EQ(home->GetPlayer(2)->Position().z, -60);
    EXPECT_EQ(home->GetPlayer(3)->Position().z, -25);
    EXPECT_EQ(ControllerOf(*home->GetPlayer(1)).TakeLog(), "vybeh stretch ");
    home->StopVybeh();
    Run(0.5f);
    EXPECT_EQ(home->GetPlayer(3)->Position().z, -25);
}

TEST_F(TeamTest, StandsInItsOwnHalf) {
    Fill(*away, 1);
    away->GetPlayer(1)->SetupFormation(TeamFormationPosition{.defaultPosition = {30, 0, 10}}, false);
    away->SwitchSide();
    EXPECT_EQ(away->GetPlayer(1)->Position(), Vec3(30, 0, 10));
    EXPECT_NEAR(away->GetPlayer(1)->Forward().x, -1, 1e-5f);
    EXPECT_NEAR(away->Brankar()->Position().x, 95, 0.1f);
    EXPECT_NEAR(away->Brankar()->Forward().x, -1, 1e-5f);
    EXPECT_EQ(right->Brankar(), away->Brankar());
    EXPECT_NEAR(ControllerOf(*away->Brankar()).BasePosition().x, 95, 0.1f);
}

}  // namespace

}  // namespace Corvane::KeldarFootball
