// A bot for the mini-game BagoCareer, in which the ball has to pass through a gate. Passes through the gate if the
// footballer stands in front of its opening. Otherwise, passes round the gate to a teammate who does.

#include "game/debug/bots/LevelBot.h"
#include "game/pitch/team/Team.h"

namespace Corvane::KeldarFootball {

namespace {

class BagoCareerBot final : public LevelBot {
public:
    BagoCareerBot() { scriptName = "BagoCareer"; }

    Routine Play(const LevelContext& level) override {
        constexpr float kHoldTime = 0.3f, kFlightTime = 0.4f;
        constexpr int kSteadyFrames = 6;  // number of frames for which the footballer must face the receiver
        while (true) {
            co_await NextFrame();
            if (!level.ControlledFootballer().HasBall()) continue;
            const SoccerPlayer& teammate = BestTeammate(level);
            if (level.UsesSwipes()) {
                co_await level.touches.Tap(teammate.Position(), 1);
            } else {
                for (int steady = 0; steady < kSteadyFrames;
                     steady = IsFacing(level.ControlledFootballer(), teammate) ? steady + 1 : 0) {
                    level.RunTo(teammate.Position());
                    co_await NextFrame();
                }
                level.touches.ReleaseStick();
                co_await level.touches.Hold("Controls/Pass", kHoldTime, 1);
            }
            co_await Seconds(kFlightTime);
        }
    }

private:
    static bool IsFacing(const SoccerPlayer& footballer, const SoccerPlayer& teammate) {
        constexpr float kMaxAngle = 2.5f;  // maximum angle between his direction and the receiver, in degrees
        return AngleBetween(Flat(footballer.Forward()), Flat(teammate.Position() - footballer.Position())) < kMaxAngle;
    }

    static const SoccerPlayer& BestTeammate(const LevelContext& level) {
        constexpr float kOpeningAngle = 50, kGateClearance = 15;
        const Object& gate = *level.LevelData().GetObject().FindDescendant("Gate");
        const Vec3 ownPosition = Flat(level.ControlledFootballer().Position());
        const auto aside = [&](Vec3 position) {
            return AngleBetween(gate.Forward(), Flat(position - gate.Position()));
        };
        const bool isOpen = aside(ownPosition) < kOpeningAngle;
        const SoccerPlayer* best = nullptr;
        float lowestValue = std::numeric_limits<float>::max();
        for (const SoccerPlayer* teammate : level.ControlledFootballer().ParentTeam()->Players()) {
            if (teammate == &level.ControlledFootballer()) continue;
            const Vec3 position = Flat(teammate->Position());
            // The footballers stand in a circle around the gate, so a pass comes closest to the gate at its midpoint.
            const float toGate = glm::distance((ownPosition + position) * 0.5f, Flat(gate.Position()));
            if (!isOpen && toGate < kGateClearance) continue;
            const float value = isOpen ? toGate : aside(position);
            if (value < lowestValue) best = teammate, lowestValue = value;
        }
        return *best;
    }
};

const Registration<LevelBot, BagoCareerBot> kBagoCareerBot;

}  // namespace

}  // namespace Corvane::KeldarFootball
