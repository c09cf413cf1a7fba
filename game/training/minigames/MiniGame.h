#pragma once

#include "game/foundation/sound/Audio.h"
#include "game/training/host/PratciseData.h"

namespace Corvane::KeldarFootball {

/// Base class of all mini-games, with a clock, points and intermediate steps. The type of the challenge determines
/// whether seconds, points or objectives count.
///
/// A game calls Success(true) for an intermediate step, and Success() for the last one. After an intermediate step the
/// game continues, unless the host has ended the attempt.
class MiniGame : public DailyChallengePratcise {
public:
    static void Describe(Type<MiniGame>& type);

    void Init(const PratciseDefinition& level) override;
    using PratciseData::Fail;
    using PratciseData::Success;
    void Success(bool checkpoint) override { ReportResult(true, checkpoint); }
    void Fail(bool checkpoint) override { ReportResult(false, checkpoint); }

protected:
    bool IsTimeChallenge() const { return challengeType == LevelChallengeType::Time; }
    bool IsScoreChallenge() const { return challengeType == LevelChallengeType::Score; }
    /// The level as a challenge.
    const BaseChallengeDefinition& Level() const { return *challenge; }
    /// The requirement for the first star.
    int FirstStarThreshold() const;
    /// The number of targets in a score challenge.
    int NumTargets() const;

    // ---- For Init ----

    /// Creates the only footballer of the player's team, without a ball and without a marker above him.
    SoccerPlayer& CreateRunner(const ControlLayout& layout);
    SoccerPlayer& CreateRival();
    /// Hides the ball in games that don't use it. Moves the ball onto the pitch first, because a ball out of play would
    /// end the attempt.
    void HideBall();
    /// Shows the level's instructions in the bubble at a position on the screen.
    void ShowGameInstructions(Vec2 position);

    // ---- For Restart ----

    /// Resets all counters and begins an attempt. Only the first attempt waits for a tap.
    void ResetAndBegin(bool first, int initialScore = 0);
    /// Resets the host's count of objectives, for games that are won or lost in one attempt. In a challenge ranked by
    /// attempts, the host keeps counting across attempts.
    void ResetObjectives() const;

    // ---- During an attempt ----

    /// Updates the clock of a timed challenge, which fails the attempt when the time is up. Call this every frame of an
    /// attempt. `gracePeriod` is extra time in seconds for a shot that is in the air.
    void UpdateClock(float gracePeriod = 0);
    /// Adds points and one objective, and shows a number above `position`: the points in a score challenge, otherwise
    /// `count`.
    void AddPoints(Vec3 position, int points = 100, int count = 1);
    /// Shows that the player has missed a target. There is no penalty.
    void ShowMiss(Vec3 position);
    /// Deducts 50 points or 5 seconds because the player has touched something forbidden.
    void ApplyPenalty(Vec3 position);
    /// Text colours: green for gains, red for losses, orange for misses.
    static constexpr Color kGreenText{0, 1, 0, 1}, kRedText{1, 0, 0, 1}, kOrangeText{1, 0.65f, 0, 1};
    static constexpr float kTextSize = 144, kTextHeight = 3;

    /// Stops all footballers after a short delay.
    void OnAttemptEnded(bool isSuccess) override;

    bool failureClearsStars = true;  ///< a failed attempt gives no stars, even if it reached a rank

private:
    void ReportResult(bool isSuccess, bool isCheckpoint);
    Routine StopFootballersSoon();

    const BaseChallengeDefinition* challenge = nullptr;
};

}  // namespace Corvane::KeldarFootball
