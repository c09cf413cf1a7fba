#pragma once

#include "engine/animation/Animator.h"
#include "engine/ui/Widgets.h"
#include "game/pitch/footballer/SoccerPlayer.h"

namespace Corvane::KeldarFootball {

namespace AI::v2 {
class AiTest;
class AiTestPlayer;
}  // namespace AI::v2

/// Remembers where a footballer or the ball was in the last frames of play, how he moved, and who had the ball.
class ReplayObjectAiTest : public Component {
public:
    static void Describe(Type<ReplayObjectAiTest>&) {}
    static constexpr int kMaxFrames = 2500;

    void Record();
    /// Nothing moves it but SetFrame, until it is released and is as it was before.
    void Freeze(bool frozen);
    /// 0 is the oldest one.
    void SetFrame(int index);

    void OnCreate() override;

private:
    struct Frame {
        Vec3 position{0};
        Quat rotation{1, 0, 0, 0};
        AnimatorState state, next;
        AnimatorTransition transition;
        float ballHandling = 0;
        Ref<BallOwner> owner, previousOwner;
    };
    Frame Present() const;
    void ShowThoughts(const Frame& frame);

    std::vector<Frame> frames;
    size_t oldest = 0;
    Frame before;  // the replay
    Ref<Animator> animator;
    Ref<AI::v2::AiTestPlayer> player;
    Ref<BallController> ball;
};

/// Records a scene of two teams that play by themselves, and shows any of its last frames again, with what the teams
/// thought then.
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

    void LateStep() override;

private:
    void FreezeAll(bool frozen);
    void ShowFrame();

    Ref<AI::v2::AiTest> game;
    Ref<Object> panel;
    Ref<Slider> replayKeySlider;
    std::vector<Ref<ReplayObjectAiTest>> replayObjects;
    int replayFrame = 0, shownFrame = 0, replayableFrames = 0;  // frames count from 1
    bool replayActive = false, autoPlay = false;
};

}  // namespace Corvane::KeldarFootball
