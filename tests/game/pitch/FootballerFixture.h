#pragma once

#include "PitchFixture.h"
#include "game/pitch/contracts/GameSettings.h"
#include "game/pitch/footballer/SoccerPlayer.h"

namespace Corvane::KeldarFootball {

/// Plays every action in a quarter of a second, without animation clips, and logs it. Runs straight to its
/// destinations.
class ActingController : public AbstractController {
public:
    static void Describe(Engine::Type<ActingController>& type) { type.Base<AbstractController>(); }
    static constexpr float kActionTime = 0.25f, kSpeed = 15;

    SoccerPlayer* GetPlayerComponent() const override { return GetObject().Get<SoccerPlayer>(); }
    FieldObjectType Type() const override { return GetPlayerComponent()->Type(); }
    std::string TakeLog() { return std::exchange(log, ""); }
    std::string log;
    Vec3 target{0};  ///< of the last action or run
    float pace = 1;  ///< of the last run, relative to his full pace
    float averageSpeed = 0;
    bool canBeTackled = true, isTricking = false, hasFocus = true, awaitsBall = false;
    bool isBusy = false;        ///< can't start a kick, slide or trick yet
    bool isSettingOff = false;  ///< can slide, but not tackle yet
    bool isDown = false;        ///< lies on the ground
    bool standsStill = false;

    bool CanPass() const override { return !isBusy; }
    bool CanStartPass() const override { return !isBusy; }
    bool CanStartShot() const override { return !isBusy; }
    bool CanShoot() const override { return !isTricking; }
    bool CanTackle() const override { return !isBusy && !isSettingOff; }
    bool CanSlide() const override { return !isBusy; }
    bool CanSpecialMove() const override { return !isBusy; }
    bool CanBeTackled() const override { return canBeTackled; }
    bool IsSpecialMove() const override { return isTricking; }
    bool HasFocus() const override { return hasFocus; }
    bool IsLockedOnBall() const override { return awaitsBall; }
    bool LockedMovement() const override { return standsStill; }
    bool CanBeSwitchedTo() const override { return !isDown; }
    bool CanUpdateMovement() const override { return !contact; }
    bool IsMoving() const override { return destination.has_value(); }
    float MaxSpeed(bool, bool) const override { return kSpeed; }
    float RealAvgSpeed() const override { return averageSpeed; }
    Vec3 BasePosition() const override { return basePosition; }
    void UpdateBasePosition(bool) override { basePosition = GetObject().Position(); }

    bool JogTo(Vec3 to, float share) override {
        const bool hasStarted = RunTo(to);
        pace = share;
        return hasStarted;
    }
    bool MovePlayerTo(Vec3 to, bool, bool, Callback) override {
        target = to;
        pace = 1;
        if (glm::distance(Flat(to), Flat(GetObject().Position())) < 0.5f) return false;
        destination = to;
        return true;
    }
    void ChangeBallAnchor(bool) override {
        BallController* held = GetPlayerComponent()->Ball();
        held->SetParent(&GetObject());
        held->GetObject().SetLocalPosition({0, Core::BallZeroY, 0.7f});
    }
    bool StopCharacter(bool, bool) override {
        destination.reset();
        return true;
    }
    void Vybeh(Vec3 entry, Vec3 start, Callback reached) override {
        GetObject().SetPosition(entry);
        target = start;
        Act("vybeh", [reached] { reached(); });
    }
    void Stretch(bool on) override { log += on ? "stretch " : "relax "; }
    void FocusDone(Vec3) override { log += "focusDone "; }
    void LockOnBall(bool) override { log += "lockOnBall "; }

    void PassAnim(Vec3 to, bool) override {
        target = to;
        Act("pass", [this] { GetPlayerComponent()->FinishPassing(); });
    }
    void ShootAnim(Vec3 to, float) override {
        target = to;
        Act("shot", [this] { GetPlayerComponent()->FinishShooting(); });
    }
    void ShootBall(Vec3 to, bool fromGround) override {
        target = to;
        Act(fromGround ? "groundKick" : "handKick",
            [this, fromGround] { GetPlayerComponent()->ShootFinished(fromGround, false); });
    }
    void ThrowAnim(Vec3 to, bool) override {
        target = to;
        Act("throw", [this] { GetPlayerComponent()->FinishThrowing(); });
    }
    void FreekickAnim() override {
        Act("freekick", [this] { GetPlayerComponent()->FinishShooting(); });
    }
    void CornerAnim() override {
        Act("corner", [this] {
            SoccerPlayer& player = *GetPlayerComponent();
            player.IsGoalkeeper() ? player.ShootFinished(true, false) : player.FinishShooting();
        });
    }
    void PenaltyAnim() override {
        Act("penalty", [this] { GetPlayerComponent()->FinishShooting(); });
    }
    void TackleAnim(bool slide, int gkMode) override {
        Act(slide    ? "slide"
            : gkMode ? "lunge"
                     : "tackle",
            [this, slide, gkMode] { GetPlayerComponent()->FinishTackling(slide, 0, gkMode != 0); });
    }
    bool SpecialMoveAnim() override {
        log += "trick ";
        return false;
    }
    void Stagger(bool slide, Vec3) override { log += slide ? "fall " : "stagger "; }

    void Update() override {
        if (destination) {
            Vec3 way = Flat(*destination - GetObject().Position());
            const float step = std::min(kSpeed * DeltaTime(), glm::length(way));
            GetObject().SetPosition(GetObject().Position() + Normalized(way) * step);
            if (step < kSpeed * DeltaTime()) destination.reset();
        }
        if (contact && (contactTime -= DeltaTime()) <= 0) std::exchange(contact, {})();
    }

private:
    void Act(const char* name, Callback onContact) {
        log += name;
        log += ' ';
        contact = std::move(onContact);
        contactTime = kActionTime;
    }
    std::optional<Vec3> destination;
    Vec3 basePosition{0};
    Callback contact;
    float contactTime = 0;
};

class TestFootballer : public SoccerPlayer {
public:
    static void Describe(Engine::Type<TestFootballer>& type) { type.Base<SoccerPlayer>(); }
    void SetType(FieldObjectType value) { type = value; }
};

/// A match with only a controlled footballer and stats.
class SmallMatch : public FakeMatch {
public:
    SmallMatch() { SetShootingArrow(0, 15); }
    void SwitchControlledPlayer(BallOwner* player) override {
        if (controlledPlayer) controlledPlayer->SetIsPlayerControlled(false);
        controlledPlayer = player;
        player->SetIsPlayerControlled(true);
    }
    void StatUpdated(TeamSide side, GameStatType type, bool) override { stats.emplace_back(side, type); }
    std::vector<std::pair<TeamSide, GameStatType>> stats;
};

class FootballerFixture : public PitchFixture {
protected:
    FootballerFixture() {
        home = &AddTeam(TeamSide::Home, FieldSide::Left);
        away = &AddTeam(TeamSide::Away, FieldSide::Right);
        home->isPlayerControlled = true;
        home->branka = left;
        away->branka = right;
    }
    SoccerPlayer& Add(Team& team, Vec3 position, bool isKeeper = false) {
        Object& object = world.Create("Footballer");
        object.SetActive(false);
        object.SetPositionAndRotation(position, YawRotation(team.fieldSide == FieldSide::Left ? 90 : -90));
        object.Add<ActingController>();
        auto& player = object.Add<TestFootballer>();
        player.generation = int(PlayerGeneration::Third);
        player.SetType(isKeeper ? FieldObjectType::Goalkeeper : FieldObjectType::FieldPlayer);
        object.SetActive(true);
        std::vector<SoccerPlayer*> players(team.Players().begin(), team.Players().end());
        players.push_back(&player);
        team.SetPlayers(players);
        return player;
    }
    static ActingController& ControllerOf(const SoccerPlayer& player) {
        return *player.GetObject().Get<ActingController>();
    }
    /// Gives him the ball, and waits until others may take it.
    void GiveBall(SoccerPlayer& player, bool toHands = false) {
        player.GiveBall(ball, toHands);
        Run(0.32f);
        ControllerOf(player).log.clear();
    }

    Team *home, *away;
};

}  // namespace Corvane::KeldarFootball
