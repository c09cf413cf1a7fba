// Races over a course of obstacles, most of them against a computer's runner who has a course of his own.

#include "game/control/widgets/PlayerSelector.h"
#include "game/pitch/contracts/AbstractController.h"
#include "game/pitch/team/Team.h"
#include "game/training/host/PratciseGame.h"
#include "game/training/minigames/ObstacleCourse.h"

namespace Corvane::KeldarFootball {

namespace {

class Race : public ObstacleCourse {
public:
    static void Describe(Type<Race>& type) {
        type.Base<ObstacleCourse>();
        type.Field("enemyStartPosition", &Race::enemyStart).Optional();
        type.Field("enemyEndCheckpoint", &Race::enemyFinish).Optional();
        type.Field("enemyObstacles", &Race::enemyObstacles).Optional();
    }

    void Init(const PratciseDefinition& level) override {
        ObstacleCourse::Init(level);
        if (!enemyFinish) return;
        SoccerPlayer& rival = CreateRival();
        rival.Controller()->SetGlobalLocomotionSpeedMod(rivalPace);
        Host().enemyPlayerSelector->ForceHide(true);
        for (Obstacle* piece : enemyObstacles) {
            piece->Setup(rival.GetObject());
            route.insert(route.end(), piece->Waypoints().begin(), piece->Waypoints().end());
        }
        route.push_back(&enemyFinish->GetObject());
    }

    void Restart(bool first) override {
        if (Rival()) {
            Rival()->StopAll(true);
            Place(*Rival(), *enemyStart);
            enemyFinish->WhiteColors();
            nextPoint = 0;
        }
        for (Obstacle* piece : enemyObstacles) piece->ResetAll();
        ObstacleCourse::Restart(first);
    }

    void UpdateProgress(PratciseCheckpoint& zone, Object& who) override {
        ObstacleCourse::UpdateProgress(zone, who);
        if (blockAll || !Rival() || &who != &Rival()->GetObject()) return;
        if (zone.intData == kFinish) return PratciseData::Fail();
        if (zone.intData < Obstacle::kBad) return PratciseData::Success();
        if (zone.intData == Obstacle::kBad) Touch(zone);
    }

protected:
    Race(const CourseRules& rules, float rivalPace, bool stopsAtDummies)
        : ObstacleCourse(rules), rivalPace(rivalPace), stopsAtDummies(stopsAtDummies) {}

    void Step() override {
        for (Obstacle* piece : enemyObstacles) piece->UpdateAll();
        if (Rival()) RunRival();
        ObstacleCourse::Step();
    }
    void Stop(bool isSuccess) override {
        ObstacleCourse::Stop(isSuccess);
        if (!enemyFinish) return;
        isSuccess ? enemyFinish->RedColors() : enemyFinish->GreenColors(false);
    }

private:
    SoccerPlayer* Rival() const { return enemyPlayers.empty() ? nullptr : enemyPlayers[0].Get(); }

    void RunRival() {
        constexpr float kThere = 3;
        const auto goal = [this] { return Flat(route[nextPoint]->Position()); };
        if (nextPoint + 1 < route.size() && glm::distance(Rival()->Position(), goal()) < kThere) ++nextPoint;
        if (stopsAtDummies && SeesDummy()) {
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

    const float rivalPace;
    const bool stopsAtDummies;
    Ref<Object> enemyStart;
    Ref<PratciseCheckpoint> enemyFinish;
    std::vector<Ref<Obstacle>> enemyObstacles;
    std::vector<Ref<Object>> route;  // the rival's, with his finish
    size_t nextPoint = 0;
};

struct CrossRaceCareer final : Race {
    CrossRaceCareer() : Race({.bubble = {0, -400}}, 0.75f, false) {}
    static void Describe(Type<CrossRaceCareer>& type) { type.Base<Race>(); }
};
struct EnemyRaceCareer final : Race {
    EnemyRaceCareer() : Race({.stock = 1000, .sway = 10}, 0.85f, true) {}
    static void Describe(Type<EnemyRaceCareer>& type) { type.Base<Race>(); }
};

const Register<CrossRaceCareer> kCross;
const Register<EnemyRaceCareer> kAgainstRival;

}  // namespace

}  // namespace Corvane::KeldarFootball
