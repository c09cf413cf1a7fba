#include "game/debug/pitches/ReplayManagerAiTest.h"

#include "engine/device/Input.h"
#include "engine/scene/Camera.h"
#include "game/ai/AiTestTeam.h"
#include "game/debug/pitches/AiTest.h"
#include "game/foundation/basics/UpdateOrder.h"
#include "game/pitch/team/Team.h"

namespace Corvane::KeldarFootball {

namespace {
const ComponentRegistration<ReplayObjectAiTest> kReplayObjectAiTest;
const ComponentRegistration<ReplayManagerAiTest> kReplayManagerAiTest;
}  // namespace

// ---- One object ----

void ReplayObjectAiTest::OnCreate() {
    ReplayObject::OnCreate();
    player = GetObject().Get<AI::v2::AiTestPlayer>();
    ball = GetObject().Get<BallController>();
}

ReplayObjectAiTest::State ReplayObjectAiTest::CurrentState() const {
    if (ball) return {0, ball->Owner(), ball->PreviousOwner()};
    return {player ? player->BallHandling() : 0, nullptr, nullptr};
}

void ReplayObjectAiTest::RecordFrame() {
    ReplayObject::RecordFrame();
    frameHistory.Add() = CurrentState();
}

void ReplayObjectAiTest::SaveState() {
    ReplayObject::SaveState();
    savedState = CurrentState();
}

void ReplayObjectAiTest::RestoreState() {
    ApplyState(savedState);
    ReplayObject::RestoreState();
}

void ReplayObjectAiTest::SetFrame(float frame) {
    ReplayObject::SetFrame(frame);
    if (frame >= 0 && int(frame) < frameHistory.Count()) ApplyState(frameHistory[int(frame)]);
}

/// Restores a recorded state, without raising an event if the ball's owner changes.
void ReplayObjectAiTest::ApplyState(const State& recordedState) {
    if (player) player->SetBallHandling(recordedState.ballHandling);
    if (!ball) return;
    if (ball->HasOwner()) ball->Owner()->ball = nullptr;
    ball->ClearOwnership(recordedState.owner);
    ball->SetPreviousOwner(recordedState.previousOwner);
    if (recordedState.owner) recordedState.owner->ball = ball;
}

// ---- The replay ----

void ReplayManagerAiTest::Describe(Type<ReplayManagerAiTest>& type) {
    type.Fields<&ReplayManagerAiTest::game, &ReplayManagerAiTest::panel, &ReplayManagerAiTest::replayKeySlider,
                &ReplayManagerAiTest::unfrozenObjects>();
    type.Action("ToggleReplay", &ReplayManagerAiTest::ToggleReplay);
    type.Action("ToggleAutoPlay", &ReplayManagerAiTest::ToggleAutoPlay);
    type.Action("ChangeFrameButton", &ReplayManagerAiTest::ChangeFrameButton);
    type.SetLateUpdateOrder(LateUpdateOrder::kReplay);
}

void ReplayManagerAiTest::Init() {
    const auto add = [&](Object& object) { replayObjects.push_back(&object.Add<ReplayObjectAiTest>()); };
    for (const SoccerPlayer* player : game->AllPlayers()) add(player->GetObject());
    Object& ball = BallController::Instance()->GetObject();
    add(ball);
    // The ball's visible model moves independently of the ball, so it is recorded separately.
    if (Object* look = ball.Find("Look")) replayObjects.push_back(&look->Add<ReplayObject>());
    add(Camera::Main(GetWorld())->GetObject());
    replayKeySlider->valueChanged.Subscribe<&ReplayManagerAiTest::ChangeReplayFrame>(this);
    GetWorld().frozenChanged.Subscribe<&ReplayManagerAiTest::OnFrozenChanged>(this);
    AI::v2::AiTestTeam::RegionConsidered.Subscribe<&ReplayManagerAiTest::OnRegionConsidered>(this);
}

void ReplayManagerAiTest::OnDestroy() {
    if (replayActive) GetWorld().Unfreeze();
    GetWorld().frozenChanged.Unsubscribe<&ReplayManagerAiTest::OnFrozenChanged>(this);
    AI::v2::AiTestTeam::RegionConsidered.Unsubscribe<&ReplayManagerAiTest::OnRegionConsidered>(this);
}

TeamAIBase* ReplayManagerAiTest::TeamAI(size_t teamIndex) const {
    return (teamIndex == 0 ? game->TeamA() : game->TeamB()).TeamAI();
}

void ReplayManagerAiTest::OnRegionConsidered(const TeamAIBase* team, const Region& region) {
    if (!isShowingReplay) currentSnapshot[team == TeamAI(0) ? 0 : 1].consideredRegions.push_back(region.index);
}

void ReplayManagerAiTest::ReplayMode(bool active) {
    if (active == replayActive || !replayableFrames) return;
    replayActive = active;
    isAutoPlaying = false;
    panel->SetEnabled(active);
    if (active) {
        replayKeySlider->maxValue = float(replayableFrames);
        ChangeReplayFrame(float(replayableFrames));
        GetWorld().FreezeAllExcept(unfrozenObjects);
    } else {
        GetWorld().Unfreeze();
    }
}

/// Called when the world has been frozen or resumed. Begins or ends the display of a replay.
void ReplayManagerAiTest::OnFrozenChanged(bool isFrozen) {
    if (isFrozen && replayActive) {
        for (size_t team : {0, 1}) TeamAI(team)->Regions()->SaveSnapshot(savedSnapshot[team].regions);
        for (ReplayObject* object : replayObjects) object->SaveState();
        isShowingReplay = true;
        ShowFrame();
    } else if (!isFrozen && std::exchange(isShowingReplay, false)) {
        replayActive = false;  // needed if something else has resumed the world
        panel->SetEnabled(false);
        ShowRegionSnapshot(savedSnapshot);
        for (ReplayObject* object : replayObjects) object->RestoreState();
    }
}

void ReplayManagerAiTest::ChangeReplayFrame(float frame) {
    replayFrame = std::clamp(int(frame), 1, std::max(replayableFrames, 1));
    replayKeySlider->SetValue(float(replayFrame), false);
}

void ReplayManagerAiTest::Update() {
    if (replayActive && GetWorld().GetService<Input>().WasKeyPressed(Key::Space)) ReplayMode(false);
}

void ReplayManagerAiTest::LateUpdate() {
    if (!isShowingReplay) return RecordFrame();
    if (isAutoPlaying) ChangeReplayFrame(float(replayFrame % replayableFrames + 1));
    if (replayFrame != shownFrame) ShowFrame();
}

void ReplayManagerAiTest::RecordFrame() {
    if (!game->IsPlaying() || replayObjects.empty()) return;
    for (ReplayObject* object : replayObjects) object->RecordFrame();
    for (size_t team : {0, 1}) TeamAI(team)->Regions()->SaveSnapshot(currentSnapshot[team].regions);
    snapshotHistory.Add() = currentSnapshot;
    for (TeamRegionSnapshot& team : currentSnapshot) team.consideredRegions.clear();
    replayableFrames = snapshotHistory.Count();
}

void ReplayManagerAiTest::ShowFrame() {
    shownFrame = replayFrame;
    for (ReplayObject* object : replayObjects) object->SetFrame(float(replayFrame - 1));
    ShowRegionSnapshot(snapshotHistory[replayFrame - 1]);
}

void ReplayManagerAiTest::ShowRegionSnapshot(const MatchRegionSnapshot& snapshot) {
    for (size_t team : {0, 1}) {
        TeamAIBase* ai = TeamAI(team);
        Regions& cells = *ai->Regions();
        cells.RestoreSnapshot(snapshot[team].regions);
        TeamAIBase::RegionsChanged.Raise(ai);
        for (const int index : snapshot[team].consideredRegions) {
            AI::v2::AiTestTeam::RegionConsidered.Raise(ai, cells.AllRegions()[size_t(index)]);
        }
    }
}

}  // namespace Corvane::KeldarFootball
