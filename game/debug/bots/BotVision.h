#pragma once

#include "game/foundation/basics/GameTypes.h"

namespace Corvane::KeldarFootball {

class Game;

/// The pitch as a bot perceives it.
struct PitchView {
    struct Footballer {
        Vec3 position{0}, velocity{0}, facingDirection{0};
        bool isTeammate = false, isGoalkeeper = false;
        const void* id = nullptr;
        Vec3 PositionAfter(float seconds) const { return position + velocity * seconds; }
    };
    enum class Possession { Loose, Self, Teammate, Opponent };

    std::vector<Footballer> footballers = {};  ///< all footballers on screen except the controlled one
    std::optional<Footballer> controlledFootballer = {};
    Vec3 ballPosition{0}, ballVelocity{0};
    Possession possession = Possession::Loose;
    bool wasOwnTeamLastInPossession = false;  ///< whether the bot's team was the last to have the ball

    /// The opponents' goalkeeper, or nullptr if he is off-screen.
    const Footballer* OpposingGoalkeeper() const;
};

/// Simulates human perception. The bot only sees what is on screen, and sees it with a delay. From that, it estimates
/// the current positions, as a human player would.
class BotVision {
public:
    float perceptionDelay = 0;  ///< in seconds

    /// Call every frame.
    void Update(const Game& game);
    PitchView CurrentView() const;
    PitchView::Possession PerceivedPossession() const { return DelayedFrame(perceptionDelay).possession; }

private:
    static constexpr size_t kFootballerCount = 22, kFrameCount = 32;
    struct Sighting {
        const void* id = nullptr;
        Vec3 position{0}, facingDirection{0};
        bool isVisible = false, isTeammate = false, isGoalkeeper = false;
    };
    struct Frame {
        std::array<Sighting, kFootballerCount> sightings = {};
        const void* controlledFootballerId = nullptr;
        Vec3 ballPosition{0};
        PitchView::Possession possession = PitchView::Possession::Loose;
        bool wasOwnTeamLastInPossession = false;
    };
    const Frame& DelayedFrame(float seconds) const;
    PitchView::Footballer Extrapolate(size_t index) const;

    std::array<Frame, kFrameCount> frames;
    size_t latestFrameIndex = 0;
};

}  // namespace Corvane::KeldarFootball
