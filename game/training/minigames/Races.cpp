// Races over a course of obstacles, most of them against a computer's runner who has a course of his own.

#include "game/control/widgets/ControlButton.h"
#include "game/control/widgets/PlayerSelector.h"
#include "game/match/director/CameraFollowTarget.h"
#include "game/pitch/contracts/AbstractController.h"
#include "game/pitch/footballer/SoccerPlayer.h"
#include "game/pitch/team/Team.h"
#include "game/training/host/PratciseGame.h"
#include "game/training/minigames/MiniGame.h"
#include "game/training/minigames/Obstacle.h"

namespace Corvane::KeldarFootball {

namespace {

/// How one race differs from the others.
struct RaceRules {
    Vec2 bubble{0};
    float rivalPace = 0.85f;
    bool hasStock = false;  ///< points are only lost, from a thousand on
    bool stopsAtDummies = false;
    float sway = 0;  ///< so far the eye goes along when he runs to the farther side
};

class Race : public MiniGame {
public:
    explicit Race(const RaceRules& rules) : rules(rules) {}
    static void Describe(Type<Race>& type) {
        type.Base<MiniGame>();
        type.Field("startPosition", &Race::start);
        type.Field("endCheckpoint", &Race::finish);
        type.Field("obstacles", &Race::obstacles);
        type.Field("enemyStartPosition", &Race::enemyStart).Optional();
        type.Field("enemyEndCheckpoint", &Race::enemyFinish).Optional();
        type.Field("enemyObstacles", &Race::enemyObstacles).Optional();
        type.Field("cameraTarget", &Race::cameraTarget);
    }

    void Init(const PratciseDefinition& level) override {
        constexpr float kPace = 0.85f;
        MiniGame::Init(level);
        SoccerPlayer& runner = CreateRunner({.special = true, .move = true, .trick = false});
        runner.Controller()->SetGlobalLocomotionSpeedMod(kPace);
        Control("Special")->Get<ControlButton>()->SetHasBall(true);  // it says "Sprint", since that is all it does
        HideBall();
        for (Obstacle* piece : obstacles) piece->Setup(runner.GetObject());
        if (enemyFinish) {
            SoccerPlayer& rival = CreateRival();
            rival.Controller()->SetGlobalLocomotionSpeedMod(rules.rivalPace);
            Host().enemyPlayerSelector->ForceHide(true);
            for (Obstacle* piece : enemyObstacles) piece->Setup(rival.GetObject());
            FindRoute();
        }
        ExplainGame(rules.bubble);
        Eye().SwitchCameraMode(Core::CameraModeHigherNoTiltWithOffset);
        Eye().SetTarget(cameraTarget);
        eyeLine = cameraTarget->Position().z;
    }

    void Restart(bool first) override {
        constexpr int kStock = 1000;
        Runner().StopAll(true);
        Place(Runner(), *start);
        finish->WhiteColors();
        if (Rival()) {
            Rival()->StopAll(true);
            Place(*Rival(), *enemyStart);
            enemyFinish->WhiteColors();
            nextPoint = 0;
        }
        ForAllPieces([](Obstacle& piece) { piece.ResetAll(); });
        mostPoints = rules.hasStock ? kStock : 0;
        if (!rules.hasStock) {
            for (const Obstacle* piece : obstacles) mostPoints += piece->MaxScore();
        }
        pointsLost = 0;
        BeginCount(first, rules.hasStock ? kStock : 0);
        FollowRace();
        if (first) Eye().ForceUpdate();
    }

    /// There is no ball.
    void CheckFlags(bool, bool, bool) override {}

    void Update() override {
        FollowRace();
        if (blockAll) return;
        ForAllPieces([](Obstacle& piece) { piece.UpdateAll(); });
        if (Rival()) RunRival();
        RunClock();
    }

    void UpdateProgress(PratciseCheckpoint& zone, Object& who) override {
        if (blockAll) return;
        if (&who == &Runner().GetObject()) Enter(zone);
        if (Rival() && &who == &Rival()->GetObject()) RivalEnters(zone);
    }

protected:
    void Stop(bool isSuccess) override {
        MiniGame::Stop(isSuccess);
        isSuccess ? finish->GreenColors(false) : finish->RedColors();
        if (!enemyFinish) return;
        isSuccess ? enemyFinish->RedColors() : enemyFinish->GreenColors(false);
    }

private:
    static constexpr int kFinish = 2;

    SoccerPlayer& Runner() const { return *players[0]; }
    SoccerPlayer* Rival() const { return enemyPlayers.empty() ? nullptr : enemyPlayers[0].Get(); }

    template <class Function>
    void ForAllPieces(Function&& function) const {
        for (Obstacle* piece : obstacles) function(*piece);
        for (Obstacle* piece : enemyObstacles) function(*piece);
    }

    /// Along the course.
    void FollowRace() {
        const Vec3 place = Runner().Position();
        cameraTarget->SetPosition({place.x, 0, eyeLine + std::clamp(place.z, 0.0f, rules.sway)});
    }

    // ---- What zones come to ----

    void Enter(PratciseCheckpoint& zone) {
        if (zone.intData == kFinish) return PratciseData::Success();
        if (zone.intData < Obstacle::kBad) return PratciseData::Fail();
        if (zone.intData == Obstacle::kUsed) return;
        const bool isGood = zone.intData == Obstacle::kGood;
        zone.intData = Obstacle::kUsed;
        if (isGood) {
            Gain(zone.GetObject().Position());
            Take(zone);
        } else if (zone.checkpointType == CheckpointType::Gate) {
            PratciseData::Fail();
        } else {
            Punish(zone);
        }
    }

    static void Take(PratciseCheckpoint& zone) {
        zone.GreenColors(false);
        if (zone.checkpointType != CheckpointType::Coin) return;
        zone.GetObject().SetActive(false);
        PieceOf(zone).UpdateObstacle();
    }

    void Punish(PratciseCheckpoint& zone) {
        constexpr int kPoints = 50;
        Touch(zone);
        if (!IsTime() && !IsScore()) return PratciseData::Fail();
        Penalty(zone.GetObject().Position());
        pointsLost += kPoints;
        if (IsScore() && mostPoints - pointsLost < FirstThreshold()) PratciseData::Fail();
    }

    /// It has been run into, by whomever.
    void Touch(PratciseCheckpoint& zone) {
        zone.intData = Obstacle::kUsed;
        if (zone.checkpointType == CheckpointType::Panak) PieceOf(zone).PanakHit(zone);
        if (zone.checkpointType == CheckpointType::Cone) zone.GetObject().SetActive(false);
    }

    static Obstacle& PieceOf(const PratciseCheckpoint& zone) { return *zone.GetObject().GetInParents<Obstacle>(); }

    // ---- The rival ----

    void FindRoute() {
        for (const Obstacle* piece : enemyObstacles) {
            route.insert(route.end(), piece->Waypoints().begin(), piece->Waypoints().end());
        }
        route.push_back(&enemyFinish->GetObject());
    }

    void RunRival() {
        constexpr float kThere = 3;
        const Vec3 place = Rival()->Position();
        const auto goal = [this] { return Flat(route[nextPoint]->Position()); };
        if (nextPoint + 1 < route.size() && glm::distance(place, goal()) < kThere) ++nextPoint;
        if (rules.stopsAtDummies && SeesDummy()) {
            Rival()->StopMovement(false);
        } else {
            Rival()->MoveAndChangeState(goal(), false);
        }
    }

    /// One stands close before him.
    bool SeesDummy() const {
        constexpr float kAngle = 80, kNear = 8;
        const SoccerPlayer& rival = *Rival();
        bool isSeen = false;
        for (const Obstacle* piece : enemyObstacles) {
            piece->GetObject().ForEach<PratciseCheckpoint>([&](const PratciseCheckpoint& zone) {
                const Vec3 way = Flat(zone.GetObject().Position() - rival.Position());
                isSeen |= zone.checkpointType == CheckpointType::Panak && zone.intData == Obstacle::kBad &&
                          glm::length(way) < kNear && AngleBetween(way, rival.Forward()) < kAngle;
            });
        }
        return isSeen;
    }

    void RivalEnters(PratciseCheckpoint& zone) {
        if (zone.intData == kFinish) return PratciseData::Fail();
        if (zone.intData < Obstacle::kBad) return PratciseData::Success();
        if (zone.intData == Obstacle::kBad) Touch(zone);
    }

    const RaceRules rules;
    Ref<Object> start, enemyStart, cameraTarget;
    Ref<PratciseCheckpoint> finish, enemyFinish;
    std::vector<Ref<Obstacle>> obstacles, enemyObstacles;
    std::vector<Ref<Object>> route;  // the rival's, with his finish
    size_t nextPoint = 0;
    float eyeLine = 0;  // z
    int mostPoints = 0, pointsLost = 0;
};

struct CrossRaceCareer final : Race {
    CrossRaceCareer() : Race({.bubble = {0, -400}, .rivalPace = 0.75f}) {}
    static void Describe(Type<CrossRaceCareer>& type) { type.Base<Race>(); }
};
struct EnemyRaceCareer final : Race {
    EnemyRaceCareer() : Race({.hasStock = true, .stopsAtDummies = true, .sway = 10}) {}
    static void Describe(Type<EnemyRaceCareer>& type) { type.Base<Race>(); }
};

const Register<CrossRaceCareer> kCross;
const Register<EnemyRaceCareer> kAgainstRival;

}  // namespace

}  // namespace Corvane::KeldarFootball
