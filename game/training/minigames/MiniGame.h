#pragma once

#include "game/foundation/sound/Audio.h"
#include "game/training/host/PratciseData.h"

namespace Corvane::KeldarFootball {

/// What all mini-games share: a clock, points, and reports, some of which are only steps on the way. The type of the
/// challenge says what counts: seconds, points, or objectives.
///
/// A game calls Success(true) for a step and Success() for the last one. After a step it goes on, unless the host says
/// that this was enough; then it stops as after a last one.
class MiniGame : public DailyChallengePratcise {
public:
    static void Describe(Type<MiniGame>& type);

    void Init(const PratciseDefinition& level) override;
    void Play() override { BeginTry(); }
    using PratciseData::Fail;
    using PratciseData::Success;
    void Success(bool checkpoint) override { Tell(true, checkpoint); }
    void Fail(bool checkpoint) override { Tell(false, checkpoint); }

protected:
    bool IsTime() const { return challengeType == LevelChallengeType::Time; }
    bool IsScore() const { return challengeType == LevelChallengeType::Score; }
    /// The level as a challenge.
    const BaseChallengeDefinition& Level() const { return *challenge; }
    /// What the first star asks for.
    int FirstThreshold() const;
    /// How many targets come one after the other where points count.
    int NumSpawns() const;

    // ---- For Init ----

    /// The only one of the human's team, without a ball; nothing marks him from above.
    SoccerPlayer& CreateRunner(const ControlLayout& layout);
    /// Number 1 of the others.
    SoccerPlayer& CreateRival();
    /// In games without one. It must not be left outside the lines either: that would end a try.
    void HideBall();
    /// What the level says, in the bubble at a place of the screen, and behind the help button.
    void ExplainGame(Vec2 at);

    // ---- For Restart ----

    /// The first try waits for a tap, every other one begins at once. Nothing is counted yet; `stock` are the points
    /// that he begins with.
    void BeginCount(bool first, int stock = 0);
    /// For games that are won or lost in one try. Where tries count, the host adds them up.
    void ClearObjectives() const;

    // ---- In play ----

    /// Every frame of a try. He fails when his time is up; `grace` are seconds more, for a shot that is in the air.
    void RunClock(float grace = 0);
    /// Something worth having: points, or one objective more. `shown` rises over it where points don't count.
    void Gain(Vec3 at, int points = 100, int shown = 1);
    /// Something that he could have had.
    void Miss(Vec3 at);
    /// Something that he should have left alone: 50 points less, or 5 seconds.
    void Penalty(Vec3 at);
    /// A text that rises over a thing: green what is won, red what is lost, orange what was missed.
    static constexpr Color kGreenText{0, 1, 0, 1}, kRedText{1, 0, 0, 1}, kOrangeText{1, 0.65f, 0, 1};
    static constexpr float kTextSize = 144, kTextHeight = 3;
    static void PlaySound(SoundType sound);

    /// The game is over, or the try: everybody stops. By default a moment later.
    virtual void Stop(bool isSuccess);

    bool losesAll = true;  ///< a try that failed brings no star, whatever he had by then

private:
    void Tell(bool isSuccess, bool isStep);
    Routine StopSoon();

    const BaseChallengeDefinition* challenge = nullptr;
};

}  // namespace Corvane::KeldarFootball
