#pragma once

#include "engine/base/Registration.h"
#include "game/debug/thumbs/SimulatedTouches.h"
#include "game/pitch/ball/BallController.h"
#include "game/training/host/PratciseData.h"
#include "game/training/host/PratciseGame.h"

namespace Corvane::KeldarFootball {

/// Gives a bot access to its level and to the simulated touches with which it plays.
struct LevelContext {
    SimulatedTouches& touches;
    Ref<PratciseGame> pratciseGame;

    SoccerPlayer& ControlledFootballer() const { return dynamic_cast<SoccerPlayer&>(*pratciseGame->controlledPlayer); }
    BallController& Ball() const { return *pratciseGame->ball; }
    PratciseData& LevelData() const { return *pratciseGame->Data(); }
    bool UsesSwipes() const { return pratciseGame->gameControls->IsSwipe(); }
    /// True if the bot can see a point. Bots with a reaction delay only see what is on screen.
    bool CanSee(Vec3 point) const { return !touches.HasReactionDelay() || touches.IsOnScreen(point); }
    /// The reaction delay of the simulated touches, in seconds. Bots have to act earlier by this amount.
    float TouchReactionDelay() const { return touches.skill.reactionDelay; }
    /// Pushes the stick so that the footballer runs towards a point.
    void RunTo(Vec3 point) const;
    /// Slides towards `point`. With button controls, `point` is ignored, because the game chooses the direction.
    Routine SlideTowards(Vec3 point) const;
    /// Takes a short, low shot towards a point.
    Routine ShootAt(Vec3 point) const;
    /// For `seconds`, chases the ball or the opponent with the ball. Holds the Shoot button or, with swipe controls,
    /// touches the pitch.
    Routine ChaseBall(float seconds) const;
    /// The checkpoint with the lowest number among those that can still be entered, or nullptr if there are none.
    PratciseCheckpoint* NextCheckpoint() const;
};

/// Base class for bots that play training levels with simulated touches, which are either perfect, or late and
/// imprecise. Each subclass plays the level of one script. To add a bot, register it with a static Registration.
class LevelBot {
public:
    virtual ~LevelBot() = default;
    std::string_view scriptName;  ///< class name of the level's script
    virtual Routine Play(const LevelContext& level) = 0;
};

/// Prevents bots from playing newly opened levels while an instance exists. Used by automated runs that play the levels
/// themselves.
class LevelBotBlocker {
public:
    LevelBotBlocker() { ++instanceCount; }
    ~LevelBotBlocker() { --instanceCount; }
    LevelBotBlocker(const LevelBotBlocker&) = delete;
    LevelBotBlocker& operator=(const LevelBotBlocker&) = delete;
    static bool IsActive() { return instanceCount > 0; }

private:
    static inline int instanceCount = 0;
};

}  // namespace Corvane::KeldarFootball
