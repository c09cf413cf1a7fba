#pragma once

#include "game/ai/AiTestTeam.h"
#include "game/debug/AiTest.h"
#include "game/debug/Kickabout.h"
#include "game/pitch/Stadium.h"
#include "tests/game/pitch/PitchFixture.h"

namespace Corvane::KeldarFootball {

/// A footballer without clips: a point that runs, turns at once, takes what it touches and acts after a moment. A
/// keeper catches what comes within his reach.
class PointController : public AbstractController, public IBrankarController {
public:
    static void Describe(Engine::Type<PointController>& type) { type.Base<AbstractController>(); }

    SoccerPlayer* GetPlayerComponent() const override { return GetObject().Get<SoccerPlayer>(); }
    bool CanPass() const override { return !contact; }
    bool CanShoot() const override { return !contact; }
    bool CanTackle() const override { return !contact && GetWorld().clock.Time() > busyUntil; }
    bool CanBeTackled() const override { return true; }
    bool IsMoving() const override { return destination.has_value(); }
    bool IsIdleFull() const override { return !destination && !contact; }
    bool HasFocus() const override { return true; }
    float RealAvgSpeed() const override { return destination ? kSpeed : 0; }
    float BaseRunSpeed() const override { return kSpeed; }
    float MaxSpeed(bool, bool) const override { return kSpeed; }
    Vec3 BasePosition() const override { return home; }
    void UpdateBasePosition(bool) override { home = GetObject().Position(); }
    void ResetPosition(bool) override { GetObject().SetPosition(home); }
    bool CheckBasePosition() override { return MovePlayerTo(home, false, false, {}); }

    bool MovePlayerTo(Vec3 to, bool, bool, Callback) override {
        if (glm::distance(Flat(to), Flat(GetObject().Position())) < kStopDistance) return false;
        destination = to;
        return true;
    }
    bool StopCharacter(bool, bool) override { return destination.reset(), true; }
    void ForceStop() override { contact = {}; }
    void ChangeBallAnchor(bool) override {
        BallController* held = GetPlayerComponent()->Ball();
        held->SetParent(&GetObject());
        held->GetObject().SetLocalPosition({0, Core::BallZeroY, 0.7f});
    }
    void Vybeh(Vec3, Vec3, Callback) override {}
    void PassAnim(Vec3, bool) override {
        Act([this] { GetPlayerComponent()->FinishPassing(); });
    }
    void ShootAnim(Vec3, float) override {
        Act([this] { GetPlayerComponent()->FinishShooting(); });
    }
    void ShootBall(Vec3, bool fromGround) override {
        Act([this, fromGround] { GetPlayerComponent()->ShootFinished(fromGround, false); });
    }
    void ThrowAnim(Vec3, bool start) override {
        if (!start) Act([this] { GetPlayerComponent()->FinishThrowing(); });
    }
    void CornerAnim() override {
        Act([this] { GetPlayerComponent()->FinishShooting(); });
    }
    void TackleAnim(bool slide, int gkMode) override {
        Act([this, slide, gkMode] { GetPlayerComponent()->FinishTackling(slide, 0, gkMode != 0); });
    }
    void Stagger(bool, Vec3) override { busyUntil = GetWorld().clock.Time() + 1; }

    bool CompleteBlock() const override { return false; }
    void SetCompleteBlock(bool) override {}
    void AddTarget() override {}
    void RemoveTarget() override {}
    void SetFocusPoint(const ShotPrediction&) override {}
    void SetFocusPointRaw(const ShotPrediction&) override {}
    bool HasFocusPoint() const override { return false; }
    void BallOwnerChanged(BallOwner*) override {}
    Vec3 FocusPointRaw() const override { return kZero; }
    void KickinFromGround() override {}
    void JumpLeft() override {}
    void JumpRight() override {}
    bool CanCatch() const override { return true; }

    void Update() override {
        if (destination && GetWorld().clock.Time() > busyUntil) Run();
        if (contact && (contactTime -= Delta()) <= 0) std::exchange(contact, {})();
        TakeBall();
    }

private:
    static constexpr float kSpeed = 15.2f, kStopDistance = 2, kActionTime = 0.3f, kReach = 2.2f;

    void Run() {
        const Vec3 way = Flat(*destination - GetObject().Position());
        GetObject().SetPosition(GetObject().Position() + Normalized(way) * kSpeed * Delta());
        GetObject().SetRotation(AroundY(Yaw(way)));
        if (glm::length(way) < kStopDistance) destination.reset();
    }
    void TakeBall() {
        SoccerPlayer& player = *GetPlayerComponent();
        BallController& ball = *BallController::Instance();
        const MatchRules* match = MatchRules::Instance();
        if (player.IsGoalkeeper() || ball.HasOwner() || !match->IsPlaying() || !ball.CanCatch(&player)) return;
        const Vec3 at = ball.Position();
        if (at.y > Core::PlayerHeight || glm::distance(Flat(at), Flat(player.Position())) > kReach) return;
        if (GetWorld().clock.Time() > busyUntil) player.GiveBall(&ball);
    }
    void Act(Callback onContact) {
        contact = std::move(onContact);
        contactTime = kActionTime;
    }

    std::optional<Vec3> destination;
    Vec3 home{0};
    Callback contact;
    float contactTime = 0;
    double busyUntil = 0;
};

class PointPlayer : public AI::v2::AiTestPlayer {
public:
    static void Describe(Engine::Type<PointPlayer>& type) { type.Base<AiTestPlayer>(); }
    void SetType(FieldObjectType value) { type = value; }
    int ID() const override { return id; }
    int id = 0;
};

/// Two whole teams of points on a pitch with everything that play needs.
class MovingPoints : public PitchFixture {
protected:
    MovingPoints() {
        AddStadium();
        Team* teams[] = {&AddTeam(TeamSide::Home, FieldSide::Left), &AddTeam(TeamSide::Away, FieldSide::Right)};
        const auto formation = content.Read<AITeamFormation>("formations/4-4-2");
        Json names = Json::array({teams[0]->GetObject().Name(), teams[1]->GetObject().Name()});
        Reader reader("test");
        Json description{{"name", "Director"},
                         {"AiTest", {{"teams", names}, {"regionFactory", "Field"}, {"aiOnly", true}}},
                         {"Kickabout", {{"director", "Director"}}}};
        Object& host = world.Build(description, nullptr, reader);
        for (const std::string& problem : reader.problems) ADD_FAILURE() << problem;
        director = host.Get<AI::v2::AiTest>();
        match = host.Get<Kickabout>();
        for (Team* team : teams) Fill(*team, *formation);
    }

    Team& AddTeam(TeamSide side, FieldSide field) {
        Object& object = world.Create(side == TeamSide::Home ? "Home" : "Away");
        object.SetActive(false);
        object.Add<AI::v2::AiTestTeam>();
        Team& team = object.Add<Team>();
        team.teamSide = side;
        team.fieldSide = field;
        team.branka = field == FieldSide::Left ? left : right;
        object.SetActive(true);
        return team;
    }

    void Fill(Team& team, const AITeamFormation& formation) {
        team.Setup(int(team.teamSide) + 1, team.teamSide, team.fieldSide);
        std::vector<SoccerPlayer*> players;
        for (const TeamFormationPosition& slot : formation.positions) {
            const bool isKeeper = slot.type == TeamPositionType::Goalkeeper;
            Object& object = world.Create("Footballer");
            object.SetActive(false);
            object.Add<PointController>();
            auto& player = object.Add<PointPlayer>();
            player.generation = int(PlayerGeneration::Third);
            player.SetType(isKeeper ? FieldObjectType::Goalkeeper : FieldObjectType::FieldPlayer);
            player.id = ++players_;
            player.springStopRange = 2.5f;
            if (isKeeper) AddHands(object);
            object.SetActive(true);
            players.push_back(&player);
        }
        team.SetPlayers(players);
        for (size_t i = 0; i < players.size(); ++i) players[i]->SetupFormation(formation.positions[i], true);
        team.SetupBrankarByFieldSide();
        team.SetupPlayersByFieldSide(true);
        team.TeamAI()->SetupPlayers();
    }

    static void AddHands(Object& object) {
        object.SetLayer(Layers::Find(PitchLayers::GoalKeeper));
        object.Add<Body>().SetKind(BodyKind::Kinematic);
        auto& reach = object.Add<Collider>();
        reach.SetShape(ColliderShape::Capsule);
        reach.SetCenter({0, 2.5f, 0});
        reach.SetHeight(5);
        reach.SetRadius(2);
    }

    void AddStadium() {
        const auto side = [](const char* goal, float outward) {
            const std::string prefix = outward < 0 ? "L" : "R";
            return Json{{"branka", goal},
                        {"refBranka", goal},
                        {"stadiumEntry", "Spot"},
                        {"fieldEntry", "Spot"},
                        {"celebrationSpot", "Spot"},
                        {"ballPenaltyPoint", "Spot"},
                        {"playerPenaltyPoint", "Spot"},
                        {"goalShootPoint", "Spot"},
                        {"kickinBall", prefix + "Ball"},
                        {"kickinGoalie", prefix + "Keeper"},
                        {"bottomCorner", prefix + "Bottom"},
                        {"topCorner", prefix + "Top"},
                        {"startRotation", -90 * outward},
                        {"penaltyZ", 67.4f * outward},
                        {"matchfinishZ", 0}};
        };
        const auto spot = [](std::string name, float x, float z, float yaw = 0) {
            return Json{{"name", name}, {"at", {x, 0, z}}, {"turn", {0, yaw, 0}}};
        };
        Json children = Json::array({spot("Spot", 0, 0)});
        for (const float end : {-1.0f, 1.0f}) {
            const std::string prefix = end < 0 ? "L" : "R";
            children.push_back(spot(prefix + "Ball", 90 * end, 6));
            children.push_back(spot(prefix + "Keeper", 92 * end, 6, -90 * end));
            for (const float z : {-1.0f, 1.0f}) {
                const std::string name = prefix + (z < 0 ? "Bottom" : "Top");
                Json corner = spot(name, 0, 0);
                corner["StadiumCorner"] = {{"camera", "Spot"}, {"player", name + "Taker"}, {"ball", name + "Flag"}};
                children.push_back(corner);
                children.push_back(spot(name + "Taker", 101 * end, 61 * z, z < 0 ? -45 * end : -135 * end));
                children.push_back(spot(name + "Flag", 99.5f * end, 59.5f * z));
            }
        }
        Json places = Json::array({{-3, -8}, {-20, 34}, {-20, 11}, {-20, -11}, {-20, -34},
                                   {-50, 30}, {-55, 12}, {-55, -12}, {-50, -30}, {-30, 0}});
        Json corners = Json::array({{95, -3}, {93, 3}, {90, 0}, {88, 6}, {88, -6}, {84, 0}, {82, 8}, {80, -10}, {70, 0}, {60, 10}});
        Json goals[] = {side("Left/Mouth", -1), side("Right/Mouth", 1)};
        left->GetObject().Parent()->SetName("Left");
        right->GetObject().Parent()->SetName("Right");
        Reader reader("stadium");
        world.Spawn("pitch/field");
        world.Build({{"name", "Stadium"},
                     {"Stadium", {{"left", goals[0]}, {"right", goals[1]}, {"field", "Field"},
                                  {"kickoffPosition", "Spot"}, {"kickoffAttackers", places},
                                  {"kickoffDefenders", places},
                                  {"defenseFormation", {{"positions", corners}}},
                                  {"attackFormation", {{"positions", corners}}}}},
                     {"children", children}},
                    nullptr, reader);
        for (const std::string& problem : reader.problems) ADD_FAILURE() << problem;
    }

    AI::v2::AiTest* director = nullptr;
    Kickabout* match = nullptr;
    int players_ = 0;
};

}  // namespace Corvane::KeldarFootball
