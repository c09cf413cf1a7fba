#pragma once

#include "game/foundation/basics/GameTypes.h"

namespace Corvane::KeldarFootball {

class Game;

/// The pitch as a bot perceives it.
struct PitchView {
    struct Footballer {
        Vec3 at{0}, speed{0}, facing{0};
        bool isOurs = false, isKeeper = false;
        const void* who = nullptr;
        Vec3 PositionIn(float seconds) const { return at + speed * seconds; }
    };
    enum class Ball { Free, Mine, Mates, Theirs };

    std::vector<Footballer> footballers = {};  ///< all footballers on the screen except the controlled one
    std::optional<Footballer> me = {};
    Vec3 ballAt{0}, ballSpeed{0};
    Ball ball = Ball::Free;
    bool wasOurs = false;  ///< true if the bot's team had the ball last

    /// The opponents' goalkeeper, or nullptr if he isn't on the screen.
    const Footballer* TheirKeeper() const;
};

/// Simulates human perception: only what is on the screen, with a delay. Current positions are extrapolated.
class PitchSight {
public:
    float delay = 0;  ///< delay in seconds

    /// Call every frame.
    void Look(const Game& game);
    PitchView Now() const;
    PitchView::Ball Ball() const { return Late(delay).ball; }

private:
    static constexpr size_t kMen = 22, kFrames = 32;
    struct Man {
        const void* who = nullptr;
        Vec3 at{0}, facing{0};
        bool isSeen = false, isOurs = false, isKeeper = false;
    };
    struct Picture {
        std::array<Man, kMen> men = {};
        const void* me = nullptr;
        Vec3 ballAt{0};
        PitchView::Ball ball = PitchView::Ball::Free;
        bool wasOurs = false;
    };
    const Picture& Late(float seconds) const;
    PitchView::Footballer MovedOn(size_t index) const;

    std::array<Picture, kFrames> pictures;
    size_t last = 0;
};

}  // namespace Corvane::KeldarFootball
