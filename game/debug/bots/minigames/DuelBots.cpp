// Bots for one-on-one mini-games: one gets past a defender, the other stops an attacker.

#include "game/debug/bots/LevelBot.h"
#include "game/pitch/contracts/AbstractController.h"
#include "game/pitch/team/Team.h"

namespace Corvane::KeldarFootball {

namespace {

/// A bot that runs round the defender and shoots as soon as the path to the goal is free.
class OneOnOneCareerBot final : public LevelBot {
public:
    OneOnOneCareerBot() { scriptName = "OneOnOneCareer"; }

    Routine Play(const LevelContext& level) override {
        constexpr float kPressTime = 0.4f;
        const SoccerPlayer& defender = *level.LevelData().teamB->GetPlayer(0);
        side = level.pratciseGame->GetWorld().random.NextFloat() < 0.5f ? -1.0f : 1.0f;
        while (true) {
            const SoccerPlayer& footballer = level.ControlledFootballer();
            if (defender.HasBall()) {
                level.touches.ReleaseStick();
                co_await level.ChaseBall(kPressTime);
            } else if (!footballer.HasBall()) {
                co_await RunToBall(level);
            } else if (IsShotPossible(level, defender)) {
                co_await level.ShootAt(ChooseMark(level, defender));
            } else {
                level.RunTo(PointBesideDefender(footballer, defender));
            }
            co_await NextFrame();
        }
    }

private:
    static constexpr Vec3 kGoal{26, 0, 0};

    /// Runs to the ball. If the ball is close but not in front of the footballer, he stops before he turns, because he
    /// would otherwise circle the ball forever.
    static Routine RunToBall(const LevelContext& level) {
        constexpr float kNearDistance = 5, kSideAngle = 50, kStopTime = 0.4f, kTurnTime = 0.3f;
        const Object& footballer = level.ControlledFootballer().GetObject();
        const Vec3 offset = Flat(level.Ball().Position() - footballer.Position());
        if (glm::length(offset) < kNearDistance &&
            std::abs(DeltaAngle(footballer.Heading(), Yaw(offset))) > kSideAngle) {
            level.touches.ReleaseStick();
            co_await Seconds(kStopTime);
            level.RunTo(level.Ball().Position());
            co_await Seconds(kTurnTime);
        }
        level.RunTo(level.Ball().Position());
    }

    /// The point to run to: a point beside the defender until the footballer has passed him, and then the goal.
    Vec3 PointBesideDefender(const SoccerPlayer& footballer, const SoccerPlayer& defender) const {
        constexpr float kSideDistance = 14, kMaxZ = 18;
        if (footballer.Position().x > defender.Position().x) return kGoal;
        const float z = std::clamp(defender.Position().z + side * kSideDistance, -kMaxZ, kMaxZ);
        return {std::max(footballer.Position().x, 0.0f) + std::abs(z - footballer.Position().z) / 2, 0, z};
    }

    /// The distance between the defender and the path of a shot, in units.
    static float ShotClearance(Vec3 from, Vec3 mark, const SoccerPlayer& defender) {
        const Vec3 offset = Flat(mark - from), defenderOffset = Flat(defender.Position() - from);
        const float fraction = Clamp01(glm::dot(defenderOffset, offset) / glm::dot(offset, offset));
        return glm::distance(defenderOffset, offset * fraction);
    }
    /// The point in the goal to aim at, on the side that is further from the defender.
    static Vec3 ChooseMark(const LevelContext& level, const SoccerPlayer& defender) {
        const Vec3 from = level.ControlledFootballer().Position(),
                   beside(0, 0, level.touches.HasReactionDelay() ? 4 : 3);
        const Vec3 low = kGoal - beside, high = kGoal + beside;
        return ShotClearance(from, low, defender) > ShotClearance(from, high, defender) ? low : high;
    }
    static bool IsShotPossible(const LevelContext& level, const SoccerPlayer& defender) {
        // The maximum distance of a shot, in units. Bots with imprecise touches also try slightly longer shots.
        constexpr float kFarthest = 28, kFarthestClumsy = 30;
        const float room = level.touches.HasReactionDelay() ? 2 : 2.5f,
                    farthest = level.touches.HasReactionDelay() ? kFarthestClumsy : kFarthest;
        const Vec3 from = level.ControlledFootballer().Position(), mark = ChooseMark(level, defender);
        return glm::distance(from, mark) < farthest && ShotClearance(from, mark, defender) > room;
    }

    float side = 1;
};

/// A bot that waits in the middle until the attacker comes close, then runs at him and slides.
class ProtectTheMidCareerBot final : public LevelBot {
public:
    ProtectTheMidCareerBot() { scriptName = "ProtectTheMidCareer"; }

    Routine Play(const LevelContext& level) override {
        constexpr float kReadTime = 1, kRestTime = 0.5f, kStartDistance = 36, kSlideDistance = 17, kClosingSpeed = 34;
        while (true) {
            const bool isTimeStopped = level.pratciseGame->GetWorld().clock.IsPaused();
            if (isTimeStopped) co_await RealSeconds(kReadTime);
            const SoccerPlayer* attacker = FindAttacker(level);
            const float distance = attacker
                                       ? glm::distance(attacker->Position(), level.ControlledFootballer().Position())
                                       : kStartDistance;
            if (distance >= kStartDistance) {
                level.touches.ReleaseStick();
            } else if (isTimeStopped || distance < kSlideDistance + level.TouchReactionDelay() * kClosingSpeed) {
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
    static const SoccerPlayer* FindAttacker(const LevelContext& level) {
        for (const SoccerPlayer* footballer : level.LevelData().teamB->Players()) {
            if (footballer->Controller()->IsMoving()) return footballer;
        }
        return nullptr;
    }
};

const Registration<LevelBot, OneOnOneCareerBot> kOneOnOneCareerBot;
const Registration<LevelBot, ProtectTheMidCareerBot> kProtectTheMidCareerBot;

}  // namespace

}  // namespace Corvane::KeldarFootball
