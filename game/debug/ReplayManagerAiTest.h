#pragma once

#include "engine/animation/Animator.h"
#include "engine/ui/Widgets.h"
#include "game/pitch/contracts/TeamAIBase.h"
#include "game/pitch/footballer/SoccerPlayer.h"
#include "game/pitch/regions/Regions.h"

namespace Corvane::KeldarFootball {

namespace AI::v2 {
class AiTest;
class AiTestPlayer;
}  // namespace AI::v2

/// Remembers where a footballer, the ball or the camera was in the last frames of play, how he stood, and who had the
/// ball.
class ReplayObjectAiTest : public Component {
public:
    static void Describe(Type<ReplayObjectAiTest>&) {}
    static constexpr int kMaxFrames = 2500;

    void Record();
    /// Keeps all that SetFrame changes, until it is given back.
    void Remember();
    void GiveBack();
    /// 0 is the oldest one.
    void SetFrame(int index);

    void OnCreate() override;

private:
    struct Frame {
        Vec3 position{0}, lookPosition{0};
        Quat rotation{1, 0, 0, 0}, lookRotation{1, 0, 0, 0};
        Pose pose;
        float ballHandling = 0;
        Ref<BallOwner> owner, previousOwner;
    };
    /// A part of the body, as it lies in its parent.
    struct Place {
        Ref<Object> object;
        Vec3 position;
        Quat rotation;
    };
    Frame Present() const;
    void RememberPlaces(Object& object);
    void ShowThoughts(const Frame& frame);

    std::vector<Frame> frames;
    size_t oldest = 0;
    Frame before;  // the replay
    std::vector<Place> places;
    Ref<Animator> animator;
    Ref<AI::v2::AiTestPlayer> player;
    Ref<BallController> ball;
    Ref<Object> look;  // the ball's picture has a place of its own
};

/// Records a scene of two teams that play by themselves, and shows any of its last frames again, with what the teams
/// thought then. Meanwhile play stands still, and goes on as if nothing had been.
class ReplayManagerAiTest : public Component {
public:
    static void Describe(Type<ReplayManagerAiTest>& type);

    void Init();
    bool ReplayActive() const { return replayActive; }
    int ReplayFrame() const { return replayFrame; }
    int ReplayableFrames() const { return replayableFrames; }
    void ReplayMode(bool active);

    // ---- For its buttons ----

    void ToggleReplay() { ReplayMode(!replayActive); }
    void ToggleAutoPlay() { autoPlay = !autoPlay; }
    void ChangeReplayFrame(float frame);
    void ChangeFrameButton(float step) { ChangeReplayFrame(float(replayFrame) + step); }

    void Update() override;
    void LateStep() override;
    void OnDestroy() override;

private:
    /// What a team thought of the pitch, and which cells its carrier.
    struct Thoughts {
        Regions::Record cells;
        std::vector<int> considered;
    };
    using BothThoughts = std::array<Thoughts, 2>;

    void OnRegionConsidered(const TeamAIBase* team, const Region& region);
    void OnHeldChanged(bool isHeld);
    void Record();
    void ShowFrame();
    void ShowThoughts(const BothThoughts& shown);
    TeamAIBase* TeamAI(size_t team) const;

    Ref<AI::v2::AiTest> game;
    Ref<Object> panel;
    Ref<Slider> replayKeySlider;
    std::vector<Ref<Object>> awake;  // what goes on in a replay
    std::vector<Ref<ReplayObjectAiTest>> replayObjects;
    std::vector<BothThoughts> thoughts;
    size_t oldestThoughts = 0;
    BothThoughts present, before;                               // of this frame; of the one before the replay
    int replayFrame = 0, shownFrame = 0, replayableFrames = 0;  // frames count from 1
    bool replayActive = false, autoPlay = false;
    bool isShowing = false;  // old frames: the world stands still for it
};

}  // namespace Corvane::KeldarFootball
