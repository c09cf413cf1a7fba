#pragma once

#include "game/debug/bots/ActionCounter.h"
#include "game/debug/bots/BotDecision.h"
#include "game/debug/bots/BotStats.h"
#include "game/debug/bots/BotStrategy.h"
#include "game/debug/bots/MatchTouches.h"
#include "game/debug/bots/TackleCounter.h"
#include "game/match/director/MatchCrew.h"

namespace Corvane::KeldarFootball {

/// A bot that plays a whole match for the player with simulated touches, including human errors and delays. The option
/// "person" in the scene's name enables it. Other options select the kind of player:
///
///     child, expert      a beginner, a very good player
///     practised          reacts slightly faster than the default, an average player
///     winger, hopeful    prefers crosses, prefers long shots
///     runner, shooter    runs at the goal, shoots from anywhere
///     swipes             swipes instead of using buttons
///     hasty              requests passes and shots before the ball arrives
///     sprints            for a runner: sprints while the goal is far away
///     tricks             does as many tricks and slides as possible
///     copycat            uses known exploits
///     shown              also plays in a window, instead of the player
///
/// BotVision simulates what the bot sees. BotStrategy decides what the bot does with the ball if the options set a
/// strategy, otherwise BotDecision does. MatchBotActions.cpp contains the touches, MatchBotExploits.cpp the exploits.
class MatchBot : public Component {
public:
    static void Describe(Type<MatchBot>& type);

    void OnEnable() override;
    void OnStart() override;
    void OnDisable() override;
    void Update() override;

private:
    /// The centre of the goal that the bot attacks.
    Vec3 OpposingGoalPosition() const;
    void OnPeriodEnded(const PeriodSummary& summary);
    bool IsWaitingAfterCatch();
    void ChooseAction();
    /// True if the goal is far enough away to be worth a sprint.
    bool IsFarFromGoal(const PitchView& view) const;
    static bool IsUnderPressure(const PitchView& view);
    static bool HasTeammateCloserToBall(const PitchView& view);
    bool ShouldKeepBall() const;
    void AwaitPass(const PitchView& view);
    void PlayWithBall(const PitchView& view);
    void Defend(const PitchView& view);
    /// Pushes the stick so that the controlled footballer runs towards a point. `view` contains his current position,
    /// as seen by the bot.
    void RunTo(const PitchView& view, Vec3 point);
    /// Starts an action that uses one thumb, while the other thumb aims with the stick.
    void StartAction(Routine action) { currentAction = StartRoutine(std::move(action)); }

    // ---- MatchBotActions.cpp ----

    Routine Pass(BotDecision decision);
    Routine Cross(BotDecision decision);
    Routine WaitUntilBallKicked();
    Routine Shoot(Vec3 goalCorner);
    Routine ChaseBall();
    bool ShouldSlide(const PitchView& view) const;
    Routine Slide();
    Routine SwitchPlayer();
    Routine Sprint();
    Routine DoTrick();
    Routine TakeSetPiece();
    Routine TakeCorner();
    Routine TakePenalty();
    Routine Dive();

    // ---- MatchBotExploits.cpp ----

    std::optional<Routine> ExploitSetPiece();
    Routine ExploitCorner();
    Routine ExploitBySwipe(std::string_view exploitName, Vec3 position, float shotDelay);
    bool ExploitOneOnOne(const PitchView& view);
    Routine ShootPastGoalkeeper(Vec3 post);
    void RecordExploit(std::string_view exploitName);
    Routine ReportExploitOutcome(std::string_view exploitName);

    Ref<Game> game;
    Ref<MatchOptions> matchOptions;
    SimulatedTouches touches{*this};
    BotProfile profile;
    std::optional<StrategyActionSelector> actionSelector;
    BotVision vision;
    TapPromptDetector tapPromptDetector;
    TackleCounter tackleCounter;
    BotStats stats;
    std::optional<Registration<ProgressTracker, ActionCounter>> actionCounter;
    bool usesSwipes = false;
    std::optional<bool> savedSwipeSetting;  // the player's own control scheme, restored at the end
    float timeUntilDecision = 0;            // in seconds
    bool hasRequestedKick = false;          // whether a pass or shot was requested before the ball arrived
    float timeSinceCatch = 0;               // how long the bot's goalkeeper has held the ball, in seconds
    double nextSlideTime = 0;
    std::optional<Vec3> aimPoint;  // the point at which the stick aims while the other thumb kicks
    Ref<RunningRoutine> currentAction;
    Ref<RunningRoutine> exploitObservation;  // checks whether an exploit leads to a goal
};

}  // namespace Corvane::KeldarFootball
