#pragma once

#include "game/debug/bots/ActionCounter.h"
#include "game/debug/bots/BotDecision.h"
#include "game/debug/bots/BotStats.h"
#include "game/debug/bots/BotStrategy.h"
#include "game/debug/bots/MatchTouches.h"
#include "game/debug/bots/TackleCount.h"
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
/// PitchSight simulates what the bot sees. BotStrategy, if the options set one, or else BotDecision decides what it
/// does with the ball. MatchPersonDeeds.cpp contains the touches, MatchPersonTricks.cpp the exploits.
class MatchBot : public Component {
public:
    static void Describe(Type<MatchBot>& type);

    void OnEnable() override;
    void OnStart() override;
    void OnDisable() override;
    void Update() override;

private:
    /// The middle of the goal that the bot attacks.
    Vec3 TheirGoal() const;
    void OnPeriod(const MatchBreak& ended);
    bool StillRunsBack();
    void Decide();
    /// True if the goal is far away, which is worth a sprint.
    bool IsFar(const PitchView& view) const;
    static bool IsHunted(const PitchView& view);
    static bool HasNearerMate(const PitchView& view);
    bool KeepsBall() const;
    void AwaitBall(const PitchView& view);
    void PlayOn(const PitchView& view);
    void Defend(const PitchView& view);
    /// Pushes the stick towards a point, starting from where the bot sees its footballer.
    void RunTo(const PitchView& view, Vec3 point);
    /// Starts an action of one thumb, while the other thumb aims with the stick.
    void StartAction(Routine next) { deed = StartRoutine(std::move(next)); }

    // ---- MatchPersonDeeds.cpp ----

    Routine Pass(BotDecision choice);
    Routine Cross(BotDecision choice);
    Routine SeeKick();
    Routine Shoot(Vec3 corner);
    Routine Press();
    bool WantsToSlide(const PitchView& view) const;
    Routine Slide();
    Routine Switch();
    Routine Sprint();
    Routine Trick();
    Routine TakeSetPiece();
    Routine TakeCorner();
    Routine TakePenalty();
    Routine Dive();

    // ---- MatchPersonTricks.cpp ----

    std::optional<Routine> CopySetPiece();
    Routine CopyCorner();
    Routine CopyBySwipes(std::string_view trick, Vec3 position, float shotDelay);
    bool CopyRun(const PitchView& view);
    Routine TapPast(Vec3 post);
    void RecordExploit(std::string_view trick);
    Routine ReportOutcome(std::string_view trick);

    Ref<Game> game;
    Ref<TrialMatch> trial;
    SimulatedTouches thumbs{*this};
    BotProfile skill;
    std::optional<StrategyDecisions> habit;
    PitchSight sight;
    TapWatch taps;
    TackleCount tackles;
    BotStats figures;
    std::optional<Registration<TallyKeeper, ActionCounter>> counted;
    bool swipes = false;
    std::optional<bool> schemeBefore;  // the player's own setting
    float untilDecision = 0;           // seconds
    bool hasRequestedKick = false;     // requested a pass or a shot before the ball arrived
    float sinceCatch = 0;              // seconds that the bot's goalkeeper has held the ball
    double nextSlide = 0;
    std::optional<Vec3> aim;  // where the stick points while the other thumb kicks
    Ref<RunningRoutine> deed;
    Ref<RunningRoutine> tried;  // watches whether a copied exploit leads to a goal
};

}  // namespace Corvane::KeldarFootball
