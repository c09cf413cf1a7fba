#pragma once

#include "game/debug/bots/ActionCounter.h"
#include "game/debug/bots/BotDecision.h"
#include "game/debug/bots/BotStats.h"
#include "game/debug/bots/BotStrategy.h"
#include "game/debug/bots/MatchTouches.h"
#include "game/debug/bots/TackleCounter.h"
#include "game/match/director/MatchCrew.h"

namespace Corvane::KeldarFootball {

/// A bot that plays a whole match for the player by simulated touches, with human errors and delays. The option
/// "person" in the scene's name enables it. Other options choose the kind of player:
///
///     child, expert      a beginner, a very good player
///     practised          reacts a little faster than average, the default
///     winger, hopeful    likes to cross, likes long shots
///     runner, shooter    runs at the goal, shoots from anywhere
///     swipes             swipes instead of using buttons
///     hasty              requests passes and shots before the ball arrives
///     sprints            for a runner: sprints while the goal is far away
///     tricks             does as many tricks and slides as possible
///     copycat            uses exploits that have won for others
///     shown              also plays in a window, instead of the player
///
/// BotVision simulates what the bot sees. BotStrategy, if the options set one, or else BotDecision decides what it
/// does with the ball. MatchBotActions.cpp contains the touches, MatchBotExploits.cpp the exploits.
class MatchBot : public Component {
public:
    static void Describe(Type<MatchBot>& type);

    void OnEnable() override;
    void OnStart() override;
    void OnDisable() override;
    void Update() override;

private:
    /// The middle of the goal that the bot attacks.
    Vec3 OpponentGoal() const;
    void OnPeriodEnded(const MatchBreak& ended);
    bool IsReactingToCatch();
    void Decide();
    /// True if the goal is far away, which is worth a sprint.
    bool IsFarFromGoal(const PitchView& view) const;
    static bool IsUnderPressure(const PitchView& view);
    static bool HasCloserTeammate(const PitchView& view);
    bool ShouldKeepBall() const;
    void AwaitPass(const PitchView& view);
    void PlayWithBall(const PitchView& view);
    void Defend(const PitchView& view);
    /// Pushes the stick towards a point, starting from where the bot sees its footballer.
    void RunTo(const PitchView& view, Vec3 point);
    /// Starts an action of one thumb, while the other thumb aims with the stick.
    void StartAction(Routine next) { action = StartRoutine(std::move(next)); }

    // ---- MatchBotActions.cpp ----

    Routine Pass(BotDecision choice);
    Routine Cross(BotDecision choice);
    Routine AwaitKick();
    Routine Shoot(Vec3 corner);
    Routine ChaseBall();
    bool WantsToSlide(const PitchView& view) const;
    Routine Slide();
    Routine SwitchFootballer();
    Routine Sprint();
    Routine DoTrick();
    Routine TakeSetPiece();
    Routine TakeCorner();
    Routine TakePenalty();
    Routine Dive();

    // ---- MatchBotExploits.cpp ----

    std::optional<Routine> ExploitSetPiece();
    Routine ExploitCorner();
    Routine ExploitBySwipe(std::string_view trick, Vec3 position, float shotDelay);
    bool ExploitOneOnOne(const PitchView& view);
    Routine ShootPastGoalkeeper(Vec3 post);
    void RecordExploit(std::string_view trick);
    Routine ReportOutcome(std::string_view trick);

    Ref<Game> game;
    Ref<TrialMatch> trial;
    SimulatedTouches touches{*this};
    BotProfile profile;
    std::optional<StrategyDecider> strategy;
    BotVision vision;
    TapPrompt tapPrompt;
    TackleCounter tackles;
    BotStats stats;
    std::optional<Registration<ProgressTracker, ActionCounter>> actionCounter;
    bool usesSwipes = false;
    std::optional<bool> savedSwipeSetting;  // the player's own setting
    float timeUntilDecision = 0;            // seconds
    bool hasRequestedKick = false;          // requested a pass or a shot before the ball arrived
    float timeSinceCatch = 0;               // seconds that the bot's goalkeeper has held the ball
    double nextSlideTime = 0;
    std::optional<Vec3> aimPoint;  // where the stick points while the other thumb kicks
    Ref<RunningRoutine> action;
    Ref<RunningRoutine> exploitWatch;  // watches whether a copied exploit leads to a goal
};

}  // namespace Corvane::KeldarFootball
