// Passes through the gate if it is open for the footballer, otherwise round it to a teammate for whom it is.

#include "game/debug/bots/LevelBot.h"
#include "game/pitch/team/Team.h"

namespace Corvane::KeldarFootball {

namespace {

class BagoCareerBot final : public LevelBot {
public:
    BagoCareerBot() { script = "BagoCareer"; }

    Routine Play(const LevelView& level) override {
        constexpr float kHold = 0.3f, kFlight = 0.4f;
        constexpr int kSteady = 6;  // frames for which he must face the receiver
        while (true) {
            co_await NextFrame();
            if (!level.ControlledFootballer().HasBall()) continue;
            const SoccerPlayer& mate = BestMate(level);
            if (level.UsesSwipes()) {
                co_await level.thumbs.Tap(mate.Position(), 1);
            } else {
                for (int steady = 0; steady < kSteady;
                     steady = Faces(level.ControlledFootballer(), mate) ? steady + 1 : 0) {
                    level.RunTo(mate.Position());
                    co_await NextFrame();
                }
                level.thumbs.ReleaseStick();
                co_await level.thumbs.Hold("Controls/Pass", kHold, 1);
            }
            co_await Seconds(kFlight);
        }
    }

private:
    static bool Faces(const SoccerPlayer& man, const SoccerPlayer& mate) {
        constexpr float kWell = 2.5f;  // degrees
        return AngleBetween(Flat(man.Forward()), Flat(mate.Position() - man.Position())) < kWell;
    }

    static const SoccerPlayer& BestMate(const LevelView& level) {
        constexpr float kOpen = 50, kRoom = 15;
        const Object& gate = *level.Script().GetObject().FindDeep("Gate");
        const Vec3 man = Flat(level.ControlledFootballer().Position());
        const auto aside = [&](Vec3 place) { return AngleBetween(gate.Forward(), Flat(place - gate.Position())); };
        const bool isOpen = aside(man) < kOpen;
        const SoccerPlayer* best = nullptr;
        float least = std::numeric_limits<float>::max();
        for (const SoccerPlayer* mate : level.ControlledFootballer().ParentTeam()->Players()) {
            if (mate == &level.ControlledFootballer()) continue;
            const Vec3 place = Flat(mate->Position());
            // The footballers stand in a ring.
            const float toGate = glm::distance((man + place) * 0.5f, Flat(gate.Position()));
            if (!isOpen && toGate < kRoom) continue;
            const float value = isOpen ? toGate : aside(place);
            if (value < least) best = mate, least = value;
        }
        return *best;
    }
};

const Registration<LevelBot, BagoCareerBot> kBagoCareerBot;

}  // namespace

}  // namespace Corvane::KeldarFootball
