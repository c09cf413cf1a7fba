#pragma once

#include "engine/base/Registration.h"
#include "game/debug/thumbs/SimulatedTouches.h"
#include "game/pitch/ball/BallController.h"
#include "game/training/host/PratciseData.h"
#include "game/training/host/PratciseGame.h"

namespace Corvane::KeldarFootball {

/// Gives a bot access to its level and to the simulated touches with which it plays.
struct LevelView {
    SimulatedTouches& touches;
    Ref<PratciseGame> host;

    SoccerPlayer& ControlledFootballer() const { return dynamic_cast<SoccerPlayer&>(*host->controlledPlayer); }
    BallController& Ball() const { return *host->ball; }
    PratciseData& Script() const { return *host->Data(); }
    bool UsesSwipes() const { return host->gameControls->IsSwipe(); }
    /// Returns true if the bot can see a point. Bots with a reaction delay only see what is on screen.
    bool CanSee(Vec3 point) const { return !touches.HasReactionDelay() || touches.IsOnScreen(point); }
    /// Returns the reaction delay of the simulated touches, in seconds. Bots have to act earlier by this amount.
    float TouchDelay() const { return touches.precision.reactionDelay; }
    /// Pushes the stick so that the footballer runs towards a point.
    void RunTo(Vec3 point) const;
    /// Slides towards a point. With buttons, the game chooses the direction, and the point is ignored.
    Routine SlideTowards(Vec3 point) const;
    /// Takes a short, low shot towards a point.
    Routine ShootAt(Vec3 point) const;
    /// Chases the ball or the opponent who has it for `seconds`, by holding the Shoot button or, with swipe controls,
    /// by touching the pitch.
    Routine ChaseBall(float seconds) const;
    /// Returns the open zone with the lowest number, or nullptr if there is none.
    PratciseCheckpoint* NextZone() const;
};

/// Base class for bots that play training levels with simulated touches. Each subclass plays the level of one script.
/// The touches are either perfect, or late and imprecise. Bots register themselves with a Registration.
class LevelBot {
public:
    virtual ~LevelBot() = default;
    std::string_view scriptName;  ///< class name of the level's script
    virtual Routine Play(const LevelView& level) = 0;
};

/// Prevents bots from playing newly opened levels for as long as an instance exists. Used by runs that play levels
/// themselves.
class BotBlocker {
public:
    BotBlocker() { ++instanceCount; }
    ~BotBlocker() { --instanceCount; }
    BotBlocker(const BotBlocker&) = delete;
    BotBlocker& operator=(const BotBlocker&) = delete;
    static bool IsActive() { return instanceCount > 0; }

private:
    static inline int instanceCount = 0;
};

}  // namespace Corvane::KeldarFootball
