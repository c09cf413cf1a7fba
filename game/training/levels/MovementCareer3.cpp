// A level with a run past opponents, who run back and forth across the course.

#include "game/training/levels/GauntletLevel.h"

namespace Corvane::KeldarFootball {

namespace {

class MovementCareer3 final : public GauntletLevel {
public:
    static void Describe(Type<MovementCareer3>& type) {
        type.Base<GauntletLevel>();
        type.Field("startPosition", &MovementCareer3::startPoint);
        type.Fields<&MovementCareer3::checkpoints, &MovementCareer3::borders>();
    }

    void Init(const PratciseDefinition& level) override {
        constexpr float kPace = 0.5f;
        finishZone = checkpoints.back();
        GauntletLevel::Init(level);
        for (size_t i = 0; i + 1 < checkpoints.size(); ++i) {
            SoccerPlayer& footballer = CreateOpponent(int(i) + 2, kPace);
            opponents.push_back({&footballer, checkpoints[i], checkpoints[i]->GetObject().Position()});
            enemyPlayers.push_back(&footballer);
        }
    }

    void Restart(bool isFirstAttempt) override {
        GauntletLevel::Restart(isFirstAttempt);
        RandomizeLanes();
    }

    void Update() override {
        if (blockAll) return;
        for (size_t i = 0; i < opponents.size(); ++i) {
            if (!opponents[i].IsMoving()) opponents[i].destination.z = NextEnd(i);
        }
        MoveOpponents();
    }

private:
    static constexpr float kEnd = 20.5f;

    /// The z coordinate of the opponent's next destination, which is one end of his lane. Initially, neighbouring
    /// opponents run in opposite directions.
    float NextEnd(size_t i) const {
        constexpr float kAtEnd = 20;
        const float z = opponents[i].footballer->Position().z;
        if (std::abs(z) < kAtEnd) return i % 2 ? -kEnd : kEnd;
        return z > 0 ? -kEnd : kEnd;
    }

    std::vector<Ref<PratciseCheckpoint>> checkpoints;  // the last one is the finish
};

const ComponentRegistration<MovementCareer3> kMovementCareer3;

}  // namespace

}  // namespace Corvane::KeldarFootball
