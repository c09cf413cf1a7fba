// Bots for one-on-one levels: getting past a defender, and stopping an attacker.

#include "game/debug/bots/LevelBot.h"
#include "game/pitch/contracts/AbstractController.h"
#include "game/pitch/team/Team.h"

namespace Corvane::KeldarFootball {

namespace {

/// Runs round the defender, and shoots as soon as the path to the goal is free.
class OneOnOneCareerBot final : public LevelBot {
public:
    OneOnOneCareerBot() { scriptName = "OneOnOneCareer"; }

    Routine Play(const LevelView& level) override {
        constexpr float kPress = 0.4f;
        const SoccerPlayer& defender = *level.Script().teamB->GetPlayer(0);
        side = level.host->GetWorld().random.Value() < 0.5f ? -1.0f : 1.0f;
        while (true) {
            const SoccerPlayer& footballer = level.ControlledFootballer();
            if (defender.HasBall()) {
                level.touches.ReleaseStick();
                co_await level.ChaseBall(kPress);
            } else if (!footballer.HasBall()) {
                co_await GetBall(level);
            } else if (IsFree(level, defender)) {
                co_await level.ShootAt(ChooseMark(level, defender));
            } else {
                level.RunTo(Beside(footballer, defender));
            }
            co_await NextFrame();
        }
    }

private:
    static constexpr Vec3 kGoal{26, 0, 0};

    /// Runs to the ball. If the ball is too close to turn towards, the footballer stops first, because otherwise he
    /// would circle it forever.
    static Routine GetBall(const LevelView& level) {
        constexpr float kNear = 5, kBeside = 50, kStop = 0.4f, kTurn = 0.3f;
        const Object& footballer = level.ControlledFootballer().GetObject();
        const Vec3 offset = Flat(level.Ball().Position() - footballer.Position());
        if (glm::length(offset) < kNear && std::abs(DeltaAngle(footballer.Heading(), Yaw(offset))) > kBeside) {
            level.touches.ReleaseStick();
            co_await Seconds(kStop);
            level.RunTo(level.Ball().Position());
            co_await Seconds(kTurn);
        }
        level.RunTo(level.Ball().Position());
    }

    /// The point to run to: wide of the defender until the footballer has passed him, then the goal.
    Vec3 Beside(const SoccerPlayer& footballer, const SoccerPlayer& defender) const {
        constexpr float kRoom = 14, kWidest = 18;
        if (footballer.Position().x > defender.Position().x) return kGoal;
        const float z = std::clamp(defender.Position().z + side * kRoom, -kWidest, kWidest);
        return {std::max(footballer.Position().x, 0.0f) + std::abs(z - footballer.Position().z) / 2, 0, z};
    }

    /// The distance between the defender and the path of a shot.
    static float ShotClearance(Vec3 from, Vec3 mark, const SoccerPlayer& defender) {
        const Vec3 offset = Flat(mark - from), defenderOffset = Flat(defender.Position() - from);
        const float fraction = Clamp01(glm::dot(defenderOffset, offset) / glm::dot(offset, offset));
        return glm::distance(defenderOffset, offset * fraction);
    }
    /// The point to aim at, in the half of the goal that the defender covers less.
    static Vec3 ChooseMark(const LevelView& level, const SoccerPlayer& defender) {
        const Vec3 from = level.ControlledFootballer().Position(),
                   beside(0, 0, level.touches.HasReactionDelay() ? 4 : 3);
        const Vec3 low = kGoal - beside, high = kGoal + beside;
        return ShotClearance(from, low, defender) > ShotClearance(from, high, defender) ? low : high;
    }
    static bool IsFree(const LevelView& level, const SoccerPlayer& defender) {
        constexpr float kFarthest = 28, kTries = 30;  // in units; clumsy bots shoot from farther away
        const float room = level.touches.HasReactionDelay() ? 2 : 2.5f,
                    farthest = level.touches.HasReactionDelay() ? kTries : kFarthest;
        const Vec3 from = level.ControlledFootballer().Position(), mark = ChooseMark(level, defender);
        return glm::distance(from, mark) < farthest && ShotClearance(from, mark, defender) > room;
    }

    float side = 1;
};

/// Waits in the middle until the attacker gets closer, then runs at him and slides.
class ProtectTheMidCareerBot final : public LevelBot {
public:
    ProtectTheMidCareerBot() { scriptName = "ProtectTheMidCareer"; }

    Routine Play(const LevelView& level) override {
        constexpr float kReadTime = 1, kRestTime = 0.5f, kStartDistance = 36, kSlide = 17, kClosing = 34;
        while (true) {
            const bool isTimeStopped = level.host->GetWorld().clock.scale == 0;
            if (isTimeStopped) co_await RealSeconds(kReadTime);
            const SoccerPlayer* attacker = Attacker(level);
            const float distance = attacker
                                       ? glm::distance(attacker->Position(), level.ControlledFootballer().Position())
                                       : kStartDistance;
            if (distance >= kStartDistance) {
                level.touches.ReleaseStick();
            } else if (isTimeStopped || distance < kSlide + level.TouchDelay() * kClosing) {
                co_await level.SlideTowards(attacker->Position());
                co_await RealSeconds(kRestTime);
            } else {
                level.RunTo(attacker->Position());
            }
            co_await NextFrame();
        }
    }

private:
    /// The opponent who is running, or nullptr.
    static const SoccerPlayer* Attacker(const LevelView& level) {
        for (const SoccerPlayer* footballer : level.Script().teamB->Players()) {
            if (footballer->Controller()->IsMoving()) return footballer;
        }
        return nullptr;
    }
};

const Registration<LevelBot, OneOnOneCareerBot> kOneOnOneCareerBot;
const Registration<LevelBot, ProtectTheMidCareerBot> kProtectTheMidCareerBot;

}  // namespace

}  // namespace Corvane::KeldarFootball
