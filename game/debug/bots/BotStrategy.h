#pragma once

#include "game/debug/bots/BotDecision.h"

namespace Corvane::KeldarFootball {

class MatchOptions;

/// A fixed strategy for a bot whose team has the ball, set by options in the scene's name. For example,
/// "match/person/passes-3/to-1/shoots-34" passes three times to the teammate furthest forward, runs at the goal, and
/// shoots from 34 units. The script tools/tricks searches for strategies that win too often.
struct BotStrategy {
    enum ReceiverPreference { BestPlaced, FurthestAhead, InFrontOfGoal };

    int initialPassCount = 0;          ///< number of passes played immediately after winning the ball
    int receiverPreference = 0;        ///< who gets these passes, as a value of ReceiverPreference
    int maxFirstTimeShotDistance = 0;  ///< distance from the goal within which a receiver shoots first time, in units
    int waitTimeBeforeRun = 0;         ///< seconds to stand still before running
    int wingRunOffset = 0;             ///< distance from the middle of the pitch when running along the wing, in units
    int cutInsideDistance = 0;         ///< distance from the goal line at which the run cuts inside, in units
    int shootingDistance = 34;         ///< distance from the goal at which the bot shoots, in units
    int opponentDistanceForPass = 0;   ///< passes if an opponent ahead is within this distance, in units
    int opponentDistanceForTrick = 0;  ///< does a trick if an opponent ahead is within this distance, in units
    int dodgeAngle = 0;                ///< angle by which the run turns to get past opponents, in degrees
    int shouldRoundGoalkeeper = 0;     ///< 1 to run round the goalkeeper too

    /// True if `text` is an option that sets a strategy, such as "passes-3".
    static bool IsOption(std::string_view text);
    /// The strategy set by the options of a match, or empty if there is none.
    static std::optional<BotStrategy> FromOptions(const MatchOptions& matchOptions);
};

class StrategyActionSelector {
public:
    explicit StrategyActionSelector(const BotStrategy& strategy) : strategy(strategy) {}

    /// Updates which footballer has the ball, and since when. Call before each decision.
    void Update(const PitchView& view, double time);
    /// Chooses the next action of the footballer with the ball. `goal` is the centre of the goal that he attacks.
    BotDecision ChooseAction(const PitchView& view, Vec3 goal) const;

private:
    struct Opponent {
        float distance = 100, leftOffset = 0;  // in units; the offset is positive to the left
    };
    static Opponent NearestOpponentAhead(const PitchView& view, Vec3 direction);
    Vec3 RunTarget(const PitchView& view, Vec3 goal) const;
    std::optional<BotDecision> ChoosePass(const PitchView& view, Vec3 goal) const;
    std::optional<BotDecision> ChooseForwardPass(const PitchView& view, Vec3 goal) const;

    BotStrategy strategy;
    const void* carrierId = nullptr;
    int carrierCountSinceBallWin = 0;  // number of footballers who have had the ball since the team won it
    double currentTime = 0, carrierStartTime = 0;
};

}  // namespace Corvane::KeldarFootball
