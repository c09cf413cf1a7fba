#pragma once

#include "game/foundation/sound/Audio.h"
#include "game/training/host/PratciseData.h"

namespace Corvane::KeldarFootball {

/// Base class of all mini-games. Depending on the type of the challenge, the player is rated by time, points or
/// completed objectives.
///
/// A game calls Success(true) after an intermediate step, and Success() after the last one.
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
    /// Returns the definition of the challenge.
    const BaseChallengeDefinition& Level() const { return *challenge; }
    /// Returns the requirement for the first star.
    int FirstStarThreshold() const;
    /// Returns the number of targets in a score challenge.
    int NumTargets() const;

    // ---- For Init ----

    /// Creates the only footballer of the player's team, without a ball or a marker.
    SoccerPlayer& CreateRunner(const ControlLayout& layout);
    SoccerPlayer& CreateRival();
    /// Hides the ball in games that don't use it. Also moves it onto the pitch, because a ball out of play would end
    /// the attempt.
    void HideBall();
    /// Shows the level's instructions at a position on the screen.
    void ShowGameInstructions(Vec2 position);

    // ---- For Restart ----

    /// Resets all counters and begins an attempt. Only the first attempt waits for a tap.
    void ResetAndBegin(bool first, int initialScore = 0);
    /// Resets the number of completed objectives, except in a challenge ranked by attempts, where it is counted across
    /// all attempts.
    void ResetObjectives() const;

    // ---- During an attempt ----

    /// Updates the clock of a timed challenge, and fails the attempt when the time is up. Call every frame.
    /// `gracePeriod` is extra time for a shot in the air, in seconds.
    void UpdateClock(float gracePeriod = 0);
    /// Adds points and one completed objective. In a score challenge, the points appear above `position`, otherwise
    /// `count`.
    void AddPoints(Vec3 position, int points = 100, int count = 1);
    /// Shows that the player has missed a target, without a penalty.
    void ShowMiss(Vec3 position);
    /// Deducts 50 points or 5 seconds for touching something forbidden.
    void ApplyPenalty(Vec3 position);
    /// Text colours for gains, losses and misses.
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
