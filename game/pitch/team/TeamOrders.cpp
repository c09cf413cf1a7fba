// Part of Team: actions of all footballers.

#include "game/pitch/ball/BallController.h"
#include "game/pitch/contracts/AbstractController.h"
#include "game/pitch/contracts/GameBase.h"
#include "game/pitch/footballer/SoccerPlayer.h"
#include "game/pitch/team/Team.h"

namespace Corvane::KeldarFootball {

namespace {

/// Turns a footballer in a random direction, so that a group doesn't look synchronised. Doesn't turn him while he is
/// running, because he would slide in the new direction until he stops.
void FaceRandomDirection(SoccerPlayer& player) {
    const float heading = World::Get().random.Range(0.0f, 360.0f);
    if (player.Controller()->IsIdleFull()) player.SetAngle(heading);
}
void VaryAnimSpeed(SoccerPlayer& player) {
    if (player.generation != int(PlayerGeneration::Third)) {
        player.Controller()->SetAnimSpeed(World::Get().random.Range(0.9f, 1.2f));
    }
}

}  // namespace

// ---- Stopping and turning ----

void Team::StopAllPlayers() {
    ForEachPlayer([](SoccerPlayer& player) { player.StopAndClearFocus(); });
}

void Team::ForceStopAllPlayers() {
    ForEachPlayer([](SoccerPlayer& player) { player.Controller()->ForceStop(); });
}

void Team::CancelActions() {
    ForEachPlayer([](SoccerPlayer& player) {
        if (player.HasBall()) player.GiveBall(nullptr);
        player.SafeUnlock();
        BallController::Instance()->Unlock(&player);
        player.StopAll();
        player.Controller()->ForceStop();
    });
}

void Team::ResetAllPlayers(std::optional<float> lerp) {
    ForEachPlayer([&](SoccerPlayer& player) {
        if (player.isDummy) return;
        player.Controller()->Cry(false);
        player.Controller()->Celebrate(false);
        player.StopAll();
        if (player.IsGoalkeeper()) {
            player.Controller()->ResetPosition();
        } else {
            player.SetAngle(StartRotation(fieldSide));
            player.ResetPosition(lerp);
        }
    });
}

void Team::ResetAnimSpeed() {
    const float speed = GameBase::Settings().baseAnimSpeed;
    ForEachPlayer([&](SoccerPlayer& player) { player.Controller()->SetAnimSpeed(speed); });
}

void Team::BlockGoalPlayerAnimations(bool block) {
    ForEachPlayer([&](SoccerPlayer& player) { player.Controller()->BlockGoalAnimations(block); });
}

void Team::LookAt(Vec3 point, bool skipGk) {
    ForEachPlayer([&](SoccerPlayer& player) {
        if (player.IsGoalkeeper() && (skipGk || player.isDummy)) return;
        player.Controller()->LookAt(point);
    });
}

// ---- Celebrating and crying; placeholder footballers do neither ----

void Team::Cry(bool on) {
    ForEachPlayer([&](SoccerPlayer& player) {
        if (player.isDummy) return;
        if (!player.IsGoalkeeper()) FaceRandomDirection(player);
        player.Controller()->Cry(on);
        VaryAnimSpeed(player);
    });
}

void Team::Celebrate(bool on, const Vec3* celebrationPoint, SoccerPlayer* scorer) {
    constexpr float kMaxOffset = 0.12f;
    ForEachPlayer([&](SoccerPlayer& player) {
        if (&player == scorer || player.isDummy) return;
        const float offset = GetWorld().random.Range(0.0f, kMaxOffset);
        FaceRandomDirection(player);
        VaryAnimSpeed(player);
        player.Controller()->Celebrate(on, false, offset);
    });
    if (!celebrationPoint || !scorer) return;
    scorer->StopAll();
    scorer->Controller()->CelebrateRun(*celebrationPoint);
}

// ---- Walking on and off ----

void Team::Vybeh(Vec3 entry) {
    if (!isRunningOntoPitch) StartRoutine(RunOntoPitch(entry));
}

Routine Team::RunOntoPitch(Vec3 entry) {
    constexpr float kInterval = 0.2f;
    isRunningOntoPitch = true;
    for (int slot = 0; slot < PlayerCount(); ++slot) {
        if (!GetPlayer(slot) || GetPlayer(slot)->IsGoalkeeper()) continue;
        co_await Seconds(kInterval);
        if (!isRunningOntoPitch) co_return;
        if (SoccerPlayer* player = GetPlayer(slot)) player->Vybeh(entry);
    }
    isRunningOntoPitch = false;
}

void Team::StopVybeh() {
    isRunningOntoPitch = false;
    ForEachPlayer([](SoccerPlayer& player) {
        if (!player.isDummy) player.Controller()->Stretch(false);
    });
}

void Team::DoSatne(bool opposite) {
    ForEachPlayer([&](SoccerPlayer& player) {
        if (!player.IsGoalkeeper()) {
            if (player.Walk()) player.DoSatne(opposite);
        } else if (BallController* held = player.Ball()) {
            player.GiveBall(nullptr);
            held->PlaceOnGround(held->Position());
        }
    });
}

}  // namespace Corvane::KeldarFootball
