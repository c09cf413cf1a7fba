#pragma once

#include "game/pitch/footballer/SoccerPlayer.h"

namespace Corvane::KeldarFootball {

class Game;

/// Measures how easy a match is to play: whether a bot has teammates to pass to, and whether the buttons do what the
/// bot intended.
class BotStats {
public:
    enum Action { Shot, Trick, Slide, kActionCount };

    /// Call just before the bot requests an action. Actions without a recent request are counted as unintended.
    void RecordActionRequest(Action action) { requestTimes[action] = World::Get().clock.Time(); }
    /// Call just before the bot requests a pass to `teammate`, so that the outcome of the pass is counted.
    void RecordPassRequest(const void* teammate);
    /// Call every frame.
    void Update(const Game& game);
    std::string Summary() const;

private:
    void MeasurePassOptions(const Game& game, const SoccerPlayer& footballer);
    void TrackAction(Action action, bool isInProgress, bool shouldCount);
    void TrackPass(const SoccerPlayer& footballer, bool isPlaying);
    void TrackPossession(const Game& game);

    Ref<const SoccerPlayer> controlledFootballer;
    std::array<double, kActionCount> requestTimes{-100, -100, -100};
    std::array<bool, kActionCount> isActionInProgress{};
    std::array<int, kActionCount> actionCounts{};
    int unintendedActionCount = 0, successfulSlideCount = 0;
    double slideEndTime = -1;  // time until which a slide may still win the ball
    float timeOnBall = 0, timeWithPassOption = 0, totalVisibleTeammateTime = 0;  // in seconds
    float possessionTime = 0, longestPossession = 0;  // how long the team has kept the ball, in seconds of play
    int attackCount = 0;  // number of times that the team took the ball into the opponents' half
    bool isAttacking = false;

    struct RequestedPass {
        const void* receiver = nullptr;
        bool isFirstTimePass = false;  // requested before the ball arrived
        float timeOnBall = 0;          // how long the passer has had the ball since the request, in seconds
    };
    std::optional<RequestedPass> requestedPass;
    Ref<const SoccerPlayer> passer;  // the footballer who is playing a pass, or nullptr
    struct PassOutcomes {
        int intendedReceiverCount = 0, otherReceiverCount = 0, unplayedPassCount = 0;
    };
    PassOutcomes passes, firstTimePasses;  // firstTimePasses are those requested before the ball arrived
};

}  // namespace Corvane::KeldarFootball
