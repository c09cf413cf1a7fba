#pragma once

#include "game/ai/AiTestTeam.h"
#include "game/pitch/contracts/GameBase.h"
#include "tests/game/pitch/FootballerFixture.h"

namespace Corvane::KeldarFootball::AI::v2 {

class TestGame : public FakeMatch {
public:
    class RegionFactory* RegionFactory() const override {
        return grid;
    }
    int ShotsOnTarget(TeamSide side) const override { return shotsOnTarget[size_t(side)]; }
    class RegionFactory* grid = nullptr;
    std::array<int, 2> shotsOnTarget{};
};

class TestThinker : public AiTestPlayer {
public:
    static void Describe(Engine::Type<TestThinker>& type) { type.Base<AiTestPlayer>(); }
    void SetType(FieldObjectType value) { type = value; }
    int ID() const override { return id; }
    int id = 0;
};

/// Two AI teams whose footballers only record the orders that they get.
class AiFixture : public PitchFixture {
protected:
    AiFixture() {
        match.grid = world.Spawn("pitch/field")->Get<RegionFactory>();
        match.home = home = &AddTeam(TeamSide::Home, left);
        match.away = away = &AddTeam(TeamSide::Away, right);
    }

    Team& AddTeam(TeamSide side, Branka* goal) {
        Object& object = world.Create("Team");
        object.SetActive(false);
        object.Add<AiTestTeam>();
        Team& team = object.Add<Team>();
        team.branka = goal;
        object.SetActive(true);
        team.Setup(int(side) + 1, side, side == TeamSide::Home ? FieldSide::Left : FieldSide::Right);
        return team;
    }

    /// Adds a footballer. His formation is that of a team on the right half.
    AiTestPlayer& Add(Team& team, Vec3 position, TeamPositionType role = TeamPositionType::Midfielder,
                      Vec3 defending = {60, 0, 0}, Vec3 usual = {30, 0, 0}, Vec3 attacking = {-60, 0, 0}) {
        Object& object = world.Create("Footballer");
        object.SetActive(false);
        object.Add<ActingController>();
        auto& player = object.Add<TestThinker>();
        player.generation = int(PlayerGeneration::Third);
        player.SetType(role == TeamPositionType::Goalkeeper ? FieldObjectType::Goalkeeper
                                                            : FieldObjectType::FieldPlayer);
        player.id = ++players;
        object.SetPositionAndRotation(position, YawRotation(team.fieldSide == FieldSide::Left ? 90 : -90));
        object.SetActive(true);
        std::vector<SoccerPlayer*> all(team.Players().begin(), team.Players().end());
        all.push_back(&player);
        team.SetPlayers(all);
        player.SetupFormation(TeamFormationPosition{role, TeamPositionSide::Center, defending, usual, attacking},
                              false);
        return player;
    }

    /// Starts play once all footballers were added.
    void Begin(BallOwner* owner = nullptr) {
        std::vector<SoccerPlayer*> all;
        for (Team* team : {home, away}) {
            team->TeamAI()->SetupPlayers();
            team->StartPlaying();
            for (SoccerPlayer* player : team->Players()) all.push_back(player);
        }
        match.SetAllPlayers(all);
        if (owner) owner->GiveBall(ball);
        for (Team* team : {home, away}) team->TeamAI()->StartPlaying();
    }
    static AiTestTeam& Ai(const Team& team) { return static_cast<AiTestTeam&>(*team.TeamAI()); }
    static ActingController& ControllerOf(const SoccerPlayer& player) {
        return *player.GetObject().Get<ActingController>();
    }
    void Tick(int times = 1) {
        for (int i = 0; i < times; ++i) {
            for (Team* team : {home, away}) team->TeamAI()->Tick(1 / 60.0f);
        }
    }
    static int WeightAt(const Team& team, int x, int y) { return Ai(team).Regions()->At(x, y).weight; }
    /// The centre of a cell.
    Vec3 CellPlace(int x, int y) const { return match.grid->RegionToWorldPos(float(x), float(y)); }

    TestGame match;
    Team *home, *away;
    int players = 0;
};

}  // namespace Corvane::KeldarFootball::AI::v2
