// One against one: past a defender, and against an attacker.

#include "game/debug/bots/LevelBot.h"
#include "game/pitch/contracts/AbstractController.h"
#include "game/pitch/team/Team.h"

namespace Corvane::KeldarFootball {

namespace {

/// Rounds the defender, and shoots as soon as the way to the goal is free.
class OneOnOneCareerBot final : public LevelBot {
public:
    OneOnOneCareerBot() { script = "OneOnOneCareer"; }

    Routine Play(const LevelView& level) override {
        constexpr float kPress = 0.4f;
        const SoccerPlayer& defender = *level.Script().teamB->GetPlayer(0);
        side = level.host->GetWorld().random.Value() < 0.5f ? -1.0f : 1.0f;
        while (true) {
            const SoccerPlayer& man = level.Man();
            if (defender.HasBall()) {
                level.thumbs.LetGo();
                co_await level.Press(kPress);
            } else if (!man.HasBall()) {
                level.RunTo(level.Ball().Position());
            } else if (IsFree(level, defender)) {
                co_await Shoot(level, defender);
            } else {
                level.RunTo(Beside(man, defender));
            }
            co_await NextFrame();
        }
    }

private:
    static constexpr Vec3 kGoal{26, 0, 0};

    Vec3 Beside(const SoccerPlayer& man, const SoccerPlayer& defender) const {
        constexpr float kRoom = 9, kPast = 3;
        if (man.Position().x > defender.Position().x) return kGoal;
        return {defender.Position().x + kPast, 0, std::clamp(defender.Position().z + side * kRoom, -20.0f, 20.0f)};
    }

    static bool IsFree(const LevelView& level, const SoccerPlayer& defender) {
        constexpr float kRoom = 2, kFarthest = 30;
        const Vec3 from = Flat(level.Man().Position()), way = Mark(defender) - from, there = Normalized(way);
        const Vec3 his = Flat(defender.Position()) - from;
        const float along = glm::dot(his, there);
        const float beside = glm::length(his - there * along);
        return glm::length(way) < kFarthest && (along < 0 || along > glm::length(way) || beside > kRoom);
    }
    /// The half of the goal that he does not cover.
    static Vec3 Mark(const SoccerPlayer& defender) {
        constexpr float kHalf = 3;
        return kGoal + Vec3(0, 0, defender.Position().z > 0 ? -kHalf : kHalf);
    }

    static Routine Shoot(const LevelView& level, const SoccerPlayer& defender) {
        constexpr float kHold = 0.3f, kSwipe = 0.2f;
        const Vec3 mark = Mark(defender), from = level.Ball().Position();
        if (level.Swipes()) co_return co_await level.thumbs.Swipe(from, mark, kSwipe, 0.5f);
        level.RunTo(mark);
        co_await level.thumbs.Hold("Controls/Shoot", kHold, 0.5f);
    }

    float side = 1;
};

/// Runs at the attacker at once, and slides while he is still some way off.
class ProtectTheMidCareerBot final : public LevelBot {
public:
    ProtectTheMidCareerBot() { script = "ProtectTheMidCareer"; }

    Routine Play(const LevelView& level) override {
        constexpr float kReads = 1, kRest = 0.5f, kSlide = 14;
        while (true) {
            const bool isStill = level.host->GetWorld().clock.scale == 0;
            if (isStill) co_await RealSeconds(kReads);
            const SoccerPlayer* attacker = Attacker(level);
            if (!attacker) {
                level.thumbs.LetGo();
            } else if (isStill || glm::distance(attacker->Position(), level.Man().Position()) < kSlide) {
                co_await level.SlideAt(attacker->Position());
                co_await RealSeconds(kRest);
            } else {
                level.RunTo(attacker->Position());
            }
            co_await NextFrame();
        }
    }

private:
    /// Who runs.
    static const SoccerPlayer* Attacker(const LevelView& level) {
        for (const SoccerPlayer* man : level.Script().teamB->Players()) {
            if (man->Controller()->IsMoving()) return man;
        }
        return nullptr;
    }
};

const Joins<LevelBot, OneOnOneCareerBot> kDuel;
const Joins<LevelBot, ProtectTheMidCareerBot> kSlides;

}  // namespace

}  // namespace Corvane::KeldarFootball
