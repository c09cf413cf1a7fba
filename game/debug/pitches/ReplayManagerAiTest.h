#pragma once

#include "engine/ui/Widgets.h"
#include "game/match/crew/replay/ReplayObject.h"
#include "game/pitch/contracts/TeamAIBase.h"
#include "game/pitch/footballer/SoccerPlayer.h"
#include "game/pitch/regions/Regions.h"

namespace Corvane::KeldarFootball {

namespace AI::v2 {
class AiTest;
class AiTestPlayer;
}  // namespace AI::v2

/// A ReplayObject with additional state: the ball's owners or, for a footballer, his ball handling.
class ReplayObjectAiTest : public ReplayObject {
public:
    static void Describe(Type<ReplayObjectAiTest>& type) { type.Base<ReplayObject>(); }

    void RecordFrame() override;
    void SaveState() override;
    void RestoreState() override;
    void SetFrame(float frame) override;

    void OnCreate() override;

private:
    struct State {
        float ballHandling = 0;
        Ref<BallOwner> owner, previousOwner;
    };
    State CurrentState() const;
    void ApplyState(const State& recordedState);

    FrameHistory<State> frameHistory;
    State savedState;  // state before the replay
    Ref<AI::v2::AiTestPlayer> player;
    Ref<BallController> ball;
};

/// Records an AiTest, and replays recent frames together with the teams' ratings of the pitch. Play is paused during a
/// replay, and then continues where it stopped.
class ReplayManagerAiTest : public Component {
public:
    static void Describe(Type<ReplayManagerAiTest>& type);

    void Init();
    bool ReplayActive() const { return replayActive; }
    int CurrentReplayFrame() const { return replayFrame; }
    int ReplayableFrameCount() const { return replayableFrames; }
    void ReplayMode(bool active);

    // ---- Button actions ----

    void ToggleReplay() { ReplayMode(!replayActive); }
    void ToggleAutoPlay() { isAutoPlaying = !isAutoPlaying; }
    void ChangeReplayFrame(float frame);
    void ChangeFrameButton(float step) { ChangeReplayFrame(float(replayFrame) + step); }

    void Update() override;
    void LateUpdate() override;
    void OnDestroy() override;

private:
    /// A team's ratings of the pitch, and the cells considered by its footballer with the ball.
    struct TeamRegionSnapshot {
        Regions::Snapshot regions;
        std::vector<int> consideredRegions;
    };
    using MatchRegionSnapshot = std::array<TeamRegionSnapshot, 2>;

    void OnRegionConsidered(const TeamAIBase* team, const Region& region);
    void OnFrozenChanged(bool isFrozen);
    void RecordFrame();
    void ShowFrame();
    void ShowRegionSnapshot(const MatchRegionSnapshot& snapshot);
    TeamAIBase* TeamAI(size_t teamIndex) const;

    Ref<AI::v2::AiTest> game;
    Ref<Canvas> panel;  // stays active, because its images can't be loaded during a replay
    Ref<Slider> replayKeySlider;
    std::vector<Ref<Object>> unfrozenObjects;  // objects that stay active during a replay
    std::vector<Ref<ReplayObject>> replayObjects;
    FrameHistory<MatchRegionSnapshot> snapshotHistory;
    MatchRegionSnapshot currentSnapshot;
    MatchRegionSnapshot savedSnapshot;                          // of the last frame before the replay
    int replayFrame = 0, shownFrame = 0, replayableFrames = 0;  // frame numbers start at 1
    bool replayActive = false, isAutoPlaying = false;
    bool isShowingReplay = false;  // true while a recorded frame is shown and the world is paused
};

}  // namespace Corvane::KeldarFootball
