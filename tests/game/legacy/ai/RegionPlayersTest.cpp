// Tests footballers with the cell-based AI. Their bodies only record the orders that they get.

#include "game/legacy/ai/AI.h"
#include "game/legacy/ai/RegionPlayer.h"
#include "game/legacy/ai/TeamAI.h"
#include "game/pitch/regions/RegionFactory.h"
#include "tests/game/pitch/FootballerFixture.h"

namespace Corvane::KeldarFootball::AI::v1 {

namespace {

class GridMatch : public FakeMatch {
public:
    class RegionFactory* RegionFactory() const override {
        return grid;
    }
    class RegionFactory* grid = nullptr;
};

class TestRegionPlayer : public RegionPlayer {
public:
    static void Describe(Engine::Type<TestRegionPlayer>& type) { type.Base<RegionPlayer>(); }
    void SetType(FieldObjectType value) { type = value; }
};

constexpr std::array kSides{FieldSide::Left, FieldSide::Right};

/// Columns and rows are counted as a footballer's team does, starting at its own goal.
class RegionPlayersTest : public PitchFixture {
protected:
    RegionPlayersTest() {
        match.grid = world.Spawn("pitch/field")->Get<RegionFactory>();
        match.gameSettings = &world.Create("Settings").Add<GameSettings>();
        match.home = AddTeam(FieldSide::Left);
        match.away = AddTeam(FieldSide::Right);
    }
    Team* AddTeam(FieldSide side) {
        Object* object = world.Spawn("legacy/team", nullptr, [&](Object& made) {
            made.Get<Team>()->fieldSide = side;
            made.Get<Team>()->teamSide = side == FieldSide::Left ? TeamSide::Home : TeamSide::Away;
        });
        return object->Get<Team>();
    }
    Team& TeamOf(FieldSide side) { return side == FieldSide::Left ? *match.home : *match.away; }

    int Index(int column, int row) const { return match.grid->PosToIndex(column, row); }
    Vec3 Place(FieldSide side, int column, int row) const {
        const Vec3 place = match.grid->RegionToWorldPos(float(column), float(row));
        return side == FieldSide::Left ? place : Vec3(-place.x, place.y, -place.z);
    }
    /// Adds a footballer who faces the goal that he attacks, and who may go anywhere in a rectangle of cells.
    RegionPlayer& Add(FieldSide side, int column, int row, bool isKeeper = false, glm::ivec2 from = {20, 0},
                      glm::ivec2 to = {21, 1}) {
        Object& object = world.Create("Footballer");
        object.SetActive(false);
        object.Add<ActingController>();
        object.Add<Regions>();
        auto& player = object.Add<TestRegionPlayer>();
        player.generation = int(PlayerGeneration::Third);
        player.SetType(isKeeper ? FieldObjectType::Goalkeeper : FieldObjectType::FieldPlayer);
        object.SetPositionAndRotation(Place(side, column, row), YawRotation(side == FieldSide::Left ? 90 : -90));
        object.SetActive(true);
        Team& team = TeamOf(side);
        std::vector<SoccerPlayer*> all(team.Players().begin(), team.Players().end());
        all.push_back(&player);
        team.SetPlayers(all);
        const FormationPosition slot{.role = {PlayerRolePosition::None, PlayerRoleSide::None},
                                     .attackRegionIndex = Index(20, 12),
                                     .defenseRegionIndex = Index(20, 12),
                                     .moveStartIndex = Index(from.x, from.y),
                                     .moveEndIndex = Index(to.x, to.y)};
        player.SetupFormation(*match.grid, slot, false);
        Mind(player).SetSettings(*team.GetObject().Get<AI>());
        return player;
    }
    static AIController& Mind(const RegionPlayer& player) { return *player.GetObject().Get<AIController>(); }
    static ActingController& ControllerOf(const RegionPlayer& player) {
        return *player.GetObject().Get<ActingController>();
    }
    static const Region& Cell(const RegionPlayer& player, int column, int row) {
        const Regions& grid = *player.Regions();
        return grid.IndexToRegion(column + row * grid.NumRegionsX(), player.ParentTeam()->fieldSide);
    }

    GridMatch match;
};

TEST_F(RegionPlayersTest, OwnerAndPositionOfTheBallDecideWhetherATeamAttacks) {
    enum Has { Nobody, Me, Teammate, Opponent, OurKeeper, TheirKeeper, TheirKeepersFeet };
    struct Case {
        Has who;
        int column;
        bool attacks;
    };
    const Case cases[] = {
        {Nobody, 28, false},      {Nobody, 29, true},          {Teammate, 13, false}, {Teammate, 14, true},
        {Opponent, 28, false},    {Opponent, 29, true},        {Me, 2, true},         {OurKeeper, 2, true},
        {TheirKeeper, 40, false}, {TheirKeepersFeet, 40, true}};
    for (const FieldSide side : kSides) {
        for (Team* team : {match.home, match.away}) team->SetPlayers({});
        const FieldSide other = Opposite(side);
        RegionPlayer &keeper = Add(side, 1, 12, true), &me = Add(side, 20, 12), &teammate = Add(side, 20, 20);
        RegionPlayer &theirKeeper = Add(other, 1, 12, true), &opponent = Add(other, 20, 3);
        RegionPlayer* const owners[] = {nullptr, &me, &teammate, &opponent, &keeper, &theirKeeper, &theirKeeper};
        for (const Case& c : cases) {
            if (ball->HasOwner()) ball->Owner()->GiveBall(nullptr);
            ball->ClearOwnership(nullptr);
            ball->SetPreviousOwner(nullptr);
            if (RegionPlayer* owner = owners[c.who]) {
                owner->SetPosition(Place(side, c.column, 12));
                owner->GiveBall(ball, c.who == OurKeeper || c.who == TheirKeeper);
            }
            ball->GetObject().SetPosition(Place(side, c.column, 12));
            Mind(me).DoWeights();
            EXPECT_EQ(Mind(me).IsAttacking(), c.attacks) << int(side) << " " << int(c.who) << " " << c.column;
        }
        ball->Owner()->GiveBall(nullptr);
    }
}

TEST_F(RegionPlayersTest, GoalAttractsANearbyCarrier) {
    struct Case {
        FieldSide side;
        int column;
        std::array<int, 3> weights;  // of a goal cell and the two in front of it
    };
    for (const Case& c : {Case{FieldSide::Left, 39, {75, 70, 65}}, Case{FieldSide::Right, 39, {75, 5, 10}},
                          Case{FieldSide::Left, 34, {50, 45, 40}}, Case{FieldSide::Left, 33, {0, 0, 0}},
                          Case{FieldSide::Right, 33, {0, 0, 0}}}) {
        RegionPlayer& player = Add(c.side, c.column, 18);
        player.GiveBall(ball);
        Mind(player).DoWeights();
        for (const int row : {11, 12, 13}) {
            for (int before = 0; before < 3; ++before) {
                EXPECT_EQ(Cell(player, 42 - before, row).weight, c.weights[size_t(before)]) << row << " " << before;
            }
        }
        player.GiveBall(nullptr);
        TeamOf(c.side).SetPlayers({});
    }
}

TEST_F(RegionPlayersTest, DecideInTurnAndOnlyOneRunsForTheBall) {
    for (const FieldSide side : kSides) {
        RegionPlayer &first = Add(side, 0, 0), &second = Add(side, 0, 0);
        auto& ai = dynamic_cast<TeamAI&>(*TeamOf(side).TeamAI());
        ai.SetupPlayers();
        first.SetPosition(Place(side, 17, 18));
        second.SetPosition(Place(side, 23, 18));
        ball->PlaceOnGround(Place(side, 20, 18));
        const auto wantsBall = [&](const RegionPlayer& player) {
            return Mind(player).BestRegion() == &Cell(player, 20, 18);
        };
        EXPECT_EQ(ai.DoRecalculateWeightsSingle(), &Mind(first));
        EXPECT_TRUE(wantsBall(first));
        Mind(second).DoWeights();
        EXPECT_TRUE(wantsBall(second));  // as long as he decides alone
        EXPECT_EQ(ai.DoRecalculateWeightsSingle(), &Mind(second));
        EXPECT_TRUE(Mind(second).BestRegion());
        EXPECT_FALSE(wantsBall(second));

        EXPECT_EQ(ai.DoRecalculateWeightsSingle(), nullptr);  // too soon
        Run(0.1f);
        Mind(second).shouldSkipNextUpdate = true;
        EXPECT_EQ(ai.DoRecalculateWeightsSingle(), nullptr);
        EXPECT_EQ(ai.DoRecalculateWeightsSingle(), &Mind(first));
        EXPECT_EQ(ai.DoRecalculateWeightsSingle(), &Mind(second));
        EXPECT_FALSE(wantsBall(second));
    }
}

TEST_F(RegionPlayersTest, ShootsOrTurnsToTheGoalInFrontOfIt) {
    for (const FieldSide side : kSides) {
        RegionPlayer& player = Add(side, 38, 12);
        player.GiveBall(ball);
        Run(0.4f);
        ControllerOf(player).log.clear();
        player.SetAngle(side == FieldSide::Left ? -90 : 90);
        player.GiveNextRegion(Cell(player, 42, 12));
        player.Tick(1 / 60.0f);
        EXPECT_EQ(ControllerOf(player).TakeLog(), "");
        EXPECT_GT(ControllerOf(player).target.x * (side == FieldSide::Left ? 1 : -1), 100);
        player.SetAngle(side == FieldSide::Left ? 90 : -90);
        player.GiveNextRegion(Cell(player, 42, 12));
        player.Tick(1 / 60.0f);
        EXPECT_EQ(ControllerOf(player).TakeLog(), "shot ");
        Run(1);
        TeamOf(side).SetPlayers({});
    }
}

TEST_F(RegionPlayersTest, TacklesOnlyACarrierInFrontOfHim) {
    RegionPlayer& carrier = Add(FieldSide::Right, 22, 12);
    RegionPlayer& player = Add(FieldSide::Left, 20, 12, false, {15, 8}, {25, 16});
    carrier.SetPosition(player.Position() + Vec3(2, 0, 0));
    carrier.GiveBall(ball);
    Run(0.4f);
    const Region& cell = player.RegionByPosition(carrier.Position());
    for (const bool looks : {false, true}) {
        player.SetAngle(looks ? 90 : -90);
        Mind(player).DoWeights();
        for (int chance = 0; chance < 30 && !player.IsLocked(); ++chance) {  // he tries in half of the cases
            player.GiveNextRegion(cell);
            player.Tick(1 / 60.0f);
        }
        EXPECT_EQ(ControllerOf(player).TakeLog(), looks ? "tackle " : "");
    }
}

}  // namespace

}  // namespace Corvane::KeldarFootball::AI::v1
