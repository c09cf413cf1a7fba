#include "game/debug/ReplayManagerAiTest.h"

#include "game/ai/AiTestTeam.h"
#include "game/debug/AiTest.h"
#include "game/pitch/contracts/AbstractController.h"
#include "game/pitch/team/Team.h"

namespace Corvane::KeldarFootball {

namespace {
const Register<ReplayObjectAiTest> kObject;
const Register<ReplayManagerAiTest> kManager;
}  // namespace

// ---- One object ----

void ReplayObjectAiTest::OnCreate() {
    animator = GetObject().Get<Animator>();
    player = GetObject().Get<AI::v2::AiTestPlayer>();
    ball = GetObject().Get<BallController>();
    frames.reserve(kMaxFrames);
}

ReplayObjectAiTest::Frame ReplayObjectAiTest::Present() const {
    Frame frame;
    frame.position = GetObject().Position();
    frame.rotation = GetObject().Rotation();
    if (animator) {
        frame.state = animator->Current();
        frame.next = animator->Next();
        frame.transition = animator->Transition();
    }
    if (player) frame.ballHandling = player->BallHandling();
    if (ball) {
        frame.owner = ball->Owner();
        frame.previousOwner = ball->PreviousOwner();
    }
    return frame;
}

void ReplayObjectAiTest::Record() {
    const Frame frame = Present();
    if (frames.size() < kMaxFrames) {
        frames.push_back(frame);
    } else {
        frames[std::exchange(oldest, (oldest + 1) % kMaxFrames)] = frame;
    }
}

void ReplayObjectAiTest::Freeze(bool frozen) {
    if (frozen) {
        before = Present();
    } else {
        ShowThoughts(before);
    }
    if (animator) animator->speed = frozen ? 0 : 1;
    if (player) player->Controller()->SetEnabled(!frozen);
    if (ball) {
        ball->SetEnabled(!frozen);
        ball->Movement()->SetEnabled(!frozen);
    }
}

/// What the teams judge by, beside the places. Nobody hears that the ball has another owner.
void ReplayObjectAiTest::ShowThoughts(const Frame& frame) {
    if (player) player->SetBallHandling(frame.ballHandling);
    if (!ball) return;
    if (ball->HasOwner()) ball->Owner()->ball = nullptr;
    ball->ClearOwnership(frame.owner);
    ball->SetPreviousOwner(frame.previousOwner);
    if (frame.owner) frame.owner->ball = ball;
}

void ReplayObjectAiTest::SetFrame(int index) {
    if (index < 0 || size_t(index) >= frames.size()) return;
    const Frame& frame = frames[(oldest + size_t(index)) % frames.size()];
    GetObject().SetPlace(frame.position, frame.rotation);
    ShowThoughts(frame);
    if (!animator) return;
    animator->Play(frame.state.name, frame.state.time);
    if (frame.transition.name && frame.next.name) {
        animator->CrossFade(frame.next.name, frame.transition.duration, frame.next.time);
    }
}

// ---- All of them ----

void ReplayManagerAiTest::Describe(Type<ReplayManagerAiTest>& type) {
    type.Field("game", &ReplayManagerAiTest::game);
    type.Field("panel", &ReplayManagerAiTest::panel);
    type.Field("replayKeySlider", &ReplayManagerAiTest::replayKeySlider);
    type.Action("ToggleReplay", &ReplayManagerAiTest::ToggleReplay);
    type.Action("ToggleAutoPlay", &ReplayManagerAiTest::ToggleAutoPlay);
    type.Action("ChangeFrameButton", &ReplayManagerAiTest::ChangeFrameButton);
}

void ReplayManagerAiTest::Init() {
    const auto add = [&](Object& object) { replayObjects.push_back(&object.Add<ReplayObjectAiTest>()); };
    for (const SoccerPlayer* player : game->AllPlayers()) {
        if (player) add(player->GetObject());
    }
    add(BallController::Instance()->GetObject());
    replayKeySlider->changed.Subscribe<&ReplayManagerAiTest::ChangeReplayFrame>(this);
}

void ReplayManagerAiTest::ReplayMode(bool active) {
    if (active == replayActive || !replayableFrames) return;
    replayActive = active;
    autoPlay = false;
    panel->SetActive(active);
    replayKeySlider->highest = float(replayableFrames);
    ChangeReplayFrame(float(replayableFrames));
    if (active) {
        game->Pause();
        FreezeAll(true);
        ShowFrame();
    } else {
        ShowFrame();
        FreezeAll(false);
        game->ChangeIsPlaying();
    }
}

void ReplayManagerAiTest::FreezeAll(bool frozen) {
    for (ReplayObjectAiTest* object : replayObjects) object->Freeze(frozen);
}

void ReplayManagerAiTest::ChangeReplayFrame(float frame) {
    replayFrame = std::clamp(int(frame), 1, std::max(replayableFrames, 1));
    replayKeySlider->SetValue(float(replayFrame), false);
}

void ReplayManagerAiTest::LateStep() {
    if (!replayActive) {
        if (!game->IsPlaying() || replayObjects.empty()) return;
        for (ReplayObjectAiTest* object : replayObjects) object->Record();
        replayableFrames = std::min(replayableFrames + 1, ReplayObjectAiTest::kMaxFrames);
    } else {
        if (autoPlay) ChangeReplayFrame(float(replayFrame % replayableFrames + 1));
        if (replayFrame != shownFrame) ShowFrame();
    }
}

void ReplayManagerAiTest::ShowFrame() {
    shownFrame = replayFrame;
    for (ReplayObjectAiTest* object : replayObjects) object->SetFrame(replayFrame - 1);
    for (const Team* team : {&game->TeamA(), &game->TeamB()}) {
        static_cast<AI::v2::AiTestTeam*>(team->TeamAI())->ReplayWeights();
    }
}

}  // namespace Corvane::KeldarFootball
