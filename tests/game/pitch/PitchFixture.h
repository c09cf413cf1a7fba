#pragma once

#include <gtest/gtest.h>

#include "engine/content/Content.h"
#include "engine/physics/Body.h"
#include "engine/physics/Collider.h"
#include "game/pitch/ball/BallController.h"
#include "game/pitch/ball/BallOwner.h"
#include "game/pitch/contracts/AbstractController.h"
#include "game/pitch/contracts/IBrankarController.h"
#include "game/pitch/contracts/LevelRules.h"
#include "game/pitch/contracts/MatchRules.h"
#include "game/pitch/contracts/PitchLayers.h"
#include "game/pitch/goal/Branka.h"
#include "game/pitch/goal/GoalKeeperCollider.h"
#include "game/pitch/team/Team.h"

namespace Corvane::KeldarFootball {

/// Stands still, and takes the ball whenever he may.
class FakeController : public AbstractController, public IBrankarController {
public:
    static void Describe(Engine::Type<FakeController>& type) { type.Base<AbstractController>(); }

    BallOwner* GetPlayerComponent() const override { return GetObject().Get<BallOwner>(); }
    bool MovePlayerTo(Vec3, bool, bool, Callback) override { return false; }
    void Vybeh(Vec3, Vec3, Callback) override {}
    bool TriggerCheck(Object& other, bool) override {
        BallController* ball = other.GetInParents<BallController>();
        if (!takesBall || !ball->CanCatch(GetPlayerComponent())) return false;
        GetPlayerComponent()->GiveBall(ball);
        return true;
    }
    bool IsMoving() const override { return isRunning; }
    bool takesBall = true, isRunning = false;

    bool CompleteBlock() const override { return false; }
    void SetCompleteBlock(bool) override {}
    void AddTarget() override { ++targets; }
    void RemoveTarget() override { --targets; }
    void SetFocusPoint(const ShotPrediction& shot) override { shots.push_back(shot); }
    void SetFocusPointRaw(const ShotPrediction&) override {}
    bool HasFocusPoint() const override { return false; }
    void BallOwnerChanged(BallOwner*) override { ++ownerChanges; }
    Vec3 FocusPointRaw() const override { return kZero; }
    void KickinFromGround() override {}
    void JumpLeft() override {}
    void JumpRight() override {}
    bool CanCatch() const override { return canCatch; }
    bool CanPunch() const override { return canPunch; }
    void SetCanPunch(bool value) override { canPunch = value; }
    Vec3 PunchVector() const override { return punchVector; }

    bool canCatch = true, canPunch = false;
    Vec3 punchVector{0};
    int targets = 0, ownerChanges = 0;
    std::vector<ShotPrediction> shots;
};

class FakePlayer : public BallOwner {
public:
    static void Describe(Engine::Type<FakePlayer>& type) { type.Base<BallOwner>(); }
    int ID() const override { return id; }
    void SetType(FieldObjectType value) { type = value; }
    int id = 0;
};

/// Logs what the ball reports, one word per event.
class FakeMatch : public MatchRules {
public:
    bool IsPlaying() const override { return isPlaying; }
    Team* OtherTeam(const Team* team) const override { return team == home ? away : home; }
    void Goal(Team* scorer, bool ownGoal) override {
        log += ownGoal ? "owngoal" : "goal";
        log += scorer == home ? ":home " : ":away ";
    }
    void BehindGoal(Branka*, BallOwner* last) override {
        const bool isKeepers = last && last->Type() == FieldObjectType::Goalkeeper;
        log += isKeepers ? "behind:keeper " : "behind ";
    }
    void Aut(bool, bool) override { log += "aut "; }
    void ShotOnTarget(TeamSide, bool gkSave) override { saves += gkSave; }

    bool isPlaying = true;
    Team *home = nullptr, *away = nullptr;
    std::string log;
    int saves = 0;
};

/// A pitch with a ball, both goals and their surroundings, from the shipped content.
class PitchFixture : public testing::Test {
protected:
    PitchFixture() {
        ball = world.Spawn("pitch/ball")->Get<BallController>();
        left = Goal("Left", -100, 0);
        right = Goal("Right", 100, 180);
        for (const float side : {-1.0f, 1.0f}) AddVolume(PitchLayers::Aut, {0, 30, side * 75.9f}, {260, 62, 30});
        world.RunFrame();
    }

    Branka* Goal(const char* side, float x, float yaw) {
        Object* goal = world.Spawn("pitch/goal", nullptr, [&](Object& object) {
            object.SetPositionAndRotation({x, 0, 0}, YawRotation(yaw));
            object.GetInChildren<Branka>()->fieldSide = *EnumFromName<FieldSide>(side);
        });
        return goal->GetInChildren<Branka>();
    }
    void AddVolume(std::string_view layer, Vec3 position, Vec3 size) {
        Object& object = world.Create("Volume");
        object.SetLayer(Layers::IndexOf(layer));
        object.SetPosition(position);
        auto& box = object.Add<Collider>();
        box.SetTrigger(true);
        box.SetSize(size);
    }
    Team& AddTeam(TeamSide side, FieldSide field) {
        Team& team = world.Create("Team").Add<Team>();
        team.teamSide = side;
        team.fieldSide = field;
        return team;
    }
    FakePlayer& AddPlayer(Vec3 position, Team* team, bool isKeeper = false, float yaw = 0) {
        Object& object = world.Create("Player");
        object.SetActive(false);
        object.SetLayer(Layers::IndexOf(isKeeper ? PitchLayers::GoalKeeper : PitchLayers::FieldPlayer));
        object.SetPositionAndRotation(position, YawRotation(yaw));
        object.Add<Body>().SetKind(BodyKind::Kinematic);
        auto& body = object.Add<Collider>();
        body.SetShape(ColliderShape::Capsule);
        body.SetTrigger(!isKeeper);
        body.SetCenter({0, 2, 0});
        body.SetHeight(4);
        body.SetRadius(0.6f);
        object.Add<FakeController>();
        if (isKeeper) object.Add<GoalKeeperCollider>().colliderType = JumpColliderType::Hand;
        auto& player = object.Add<FakePlayer>();
        player.SetType(isKeeper ? FieldObjectType::Goalkeeper : FieldObjectType::FieldPlayer);
        player.id = ++players;
        player.parentTeam = team;
        object.SetActive(true);
        return player;
    }
    static FakeController& Controls(FakePlayer& player) { return *player.GetObject().Get<FakeController>(); }

    void Run(float seconds) {
        for (int i = 0; i < int(seconds * 60); ++i) world.RunFrame();
    }
    /// Returns the seconds until the ball rests.
    float RunUntilRest(float limit = 60) {
        int frames = 0;
        for (; ball->IsMoving() && float(frames) < limit * 60; ++frames) world.RunFrame();
        return float(frames) / 60;
    }
    void Put(Vec3 position) {
        ball->Stop();
        ball->PlaceAt(position);
        world.RunFrame();
    }

    World world;
    Content& content = world.GetService<Content>();
    BallController* ball = nullptr;
    Branka *left = nullptr, *right = nullptr;
    int players = 0;
};

}  // namespace Corvane::KeldarFootball
