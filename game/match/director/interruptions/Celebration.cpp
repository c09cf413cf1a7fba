#include "game/match/director/interruptions/Celebration.h"

#include "engine/animation/Animator.h"
#include "engine/animation/Skeleton.h"
#include "game/control/touch/PlayerInputManager.h"
#include "game/foundation/sound/Audio.h"
#include "game/match/director/CameraFollowTarget.h"
#include "game/match/director/ScorerCelebrationSpot.h"
#include "game/match/director/ScorerStats.h"
#include "game/pitch/ball/BallController.h"
#include "game/pitch/contracts/AbstractController.h"
#include "game/pitch/flight/FootballMath.h"
#include "game/pitch/footballer/SoccerPlayer.h"

namespace Corvane::KeldarFootball {

namespace {

/// Moves a footballer to `from`, facing `to`, and makes him run there after `delay` seconds. Cancels his current
/// animation first, because he would otherwise slide across the pitch in its pose.
Routine RunToCelebrate(SoccerPlayer& player, Vec3 from, Vec3 to, float delay) {
    player.Controller()->Celebrate(false);
    player.StopAll();
    player.PlaceOnGround(from);
    player.Controller()->LookAt(to);
    if (delay > 0) co_await Seconds(delay);
    player.Controller()->CelebrateRun(to);
}

/// Shows a footballer in the poses of his animation again, after ShowMirrored, ShowFrown or ShowRaisedArms.
void ResetPose(const SoccerPlayer& player) { player.GetObject().Get<Animator>()->adjustPose = nullptr; }

/// Shows a footballer with left and right swapped. This doesn't affect where he runs.
void ShowMirrored(const SoccerPlayer& player) {
    player.GetObject().Get<Animator>()->adjustPose = [](Pose& pose) { pose = pose.Mirrored(); };
}

/// Makes a footballer frown from now on. Otherwise, he would smile until his crying animation begins.
void ShowFrown(const SoccerPlayer& player) {
    player.GetObject().Get<Animator>()->adjustPose = [](Pose& pose) { pose.frown = 1; };
}

/// Changes the pose of a running footballer so that he raises both arms. `seconds` is the time since he began to raise
/// them.
void RaiseArms(Pose& pose, float seconds) {
    constexpr float kRaiseTime = 0.4f, kLeftDelay = 0.06f, kLeanBack = 14;
    pose.spineRotation.x -= kLeanBack * SmoothStep(seconds / kRaiseTime);
    BoneMatrices bones;
    SolveSkeleton(pose, bones);
    const auto raise = [&](Pose::Limb& hand, Bone upperArm, float side, float delay) {
        const float fraction = SmoothStep((seconds - delay) / kRaiseTime);
        const Vec3 shoulder = bones[size_t(upperArm)][3], from = hand.position - shoulder;
        // A share of the arm's swing remains, so that the raised arms move with each stride.
        const Vec3 to = glm::mat3(bones[size_t(Bone::Shoulders)]) * Vec3(0.66f * side, 0.88f + 0.2f * from.z, 0);
        // Keep the length while interpolating, so that the hand moves along an arc in front of him.
        const float length = Lerp(glm::length(from), glm::length(to), fraction);
        hand.position = shoulder + Normalized(Lerp(from, to, fraction)) * length;
    };
    raise(pose.rightHand, Bone::RightUpperArm, 1, 0);
    raise(pose.leftHand, Bone::LeftUpperArm, -1, kLeftDelay);
}

/// Shows a footballer raising both arms from now on. This doesn't affect where he runs.
void ShowRaisedArms(const SoccerPlayer& player) {
    const Clock& clock = player.GetWorld().clock;
    player.GetObject().Get<Animator>()->adjustPose = [&clock, start = clock.Time()](Pose& pose) {
        RaiseArms(pose, float(clock.Time() - start));
    };
}

}  // namespace

// ---- After a goal ----

Routine Celebration::RunAfterGoal(Team& scoringTeam, bool isOwnGoal) {
    constexpr float kWipeDelay = 0.5f;
    stage.StopPlaying();
    stage.Controls().Hide();
    AudioManager::Play(SoundType::GoalCheer);
    auto* scorer = dynamic_cast<SoccerPlayer*>(BallController::Instance()->OwnerOrLastKicker());
    AddGoalToScore(scoringTeam);
    const GoalReport report = scorerStats.CreditGoal(scoringTeam, scorer, isOwnGoal);
    stage.ReleaseBall();
    stage.ToggleTimer(false);
    MatchCrew::ForEach([&](MatchCrew& crew) { crew.OnGoalScored(report); });
    stage.GoalScored.Raise(report);
    stage.TurnOffControlledPlayer();
    stage.ClearMarkers();
    if (scorer && !isOwnGoal) {
        const bool isLeftGoal = scoringTeam.fieldSide == FieldSide::Right;
        stage.SwitchVirtualCamera(isLeftGoal ? Core::VirtualCamera_NearGoalLeft : Core::VirtualCamera_NearGoalRight);
        Celebrate(scoringTeam, *scorer);
        stage.PrepareGoalAnnouncement(scoringTeam);
        stage.BeginTransition(kWipeDelay);
        co_await stage.UntilTransitionReaches(TransitionStage::Covered);
        PlacePlayersForCelebration(scoringTeam, *scorer);
        co_await stage.UntilTransitionReaches(TransitionStage::Ended);
        AudioManager::Play(SoundType::GoalCheer);  // again, now that the scorer is visible
    } else {
        scoringTeam.Celebrate(true);
        stage.OtherTeam(&scoringTeam)->Cry(true);
        if (scorer) {
            ShowFrown(*scorer);
            MatchCrew::ForEach([&](MatchCrew& crew) { crew.OnGoalCelebrationStarted(*scorer, true); });
        }
    }
    MatchCrew::ForEach([&](MatchCrew& crew) { crew.ShowGoalBanner(report); });
    stage.isWaitingForTap = true;
    lastPlayerToFinishReaction = nullptr;
    co_await Until{[&] {
        return stage.IsContinuePressed() ||
               (lastPlayerToFinishReaction && (!scorer || lastPlayerToFinishReaction == scorer));
    }};

    EndCelebration();
    stage.BeginTransition(0);
    co_await stage.UntilTransitionReaches(TransitionStage::Covered);
    PlacePlayersForKickoff(*stage.OtherTeam(&scoringTeam));
    co_await stage.UntilTransitionReaches(TransitionStage::Ended);
}

void Celebration::AddGoalToScore(Team& scoringTeam) {
    ++stage.score.goals.GoalsOf(scoringTeam.teamSide);
    MatchCrew::ForEach([](MatchCrew& crew) { crew.OnScoreChanged(); });
}

void Celebration::Celebrate(Team& scoringTeam, SoccerPlayer& scorer) {
    const Vec3 spot = ScorerCelebrationSpot(scorer);
    scorer.Controller()->ResetCycleOffset();
    scoringTeam.Celebrate(true, &spot, &scorer);
    stage.OtherTeam(&scoringTeam)->Cry(true);
    ShowRaisedArms(scorer);
}

/// Places the scorer and two teammates for their run to the corner, and points the cameras at the scorer. Called while
/// the screen transition covers the screen.
void Celebration::PlacePlayersForCelebration(const Team& scoringTeam, SoccerPlayer& scorer) {
    constexpr float kRunLength = 27;
    stage.CameraFollow().SwitchCameraMode(Core::CameraModeDefaultNoTiltNoFocus);
    stage.CameraFollow().SetTarget(&scorer.GetObject());
    const Vec3 spot = ScorerCelebrationSpot(scorer);
    const Vec3 mirror(spot.x > 0 ? 1 : -1, 1, spot.z < 0 ? 1 : -1);
    const Vec3 direction = Normalized(Vec3(0.33f, 0, -1) * mirror), start = spot - direction * kRunLength;
    SoccerPlayer* nearest = scoringTeam.GetClosestPlayer(scorer.Position(), &scorer);
    SoccerPlayer* secondNearest = scoringTeam.GetClosestPlayer(
        scorer.Position(), &scorer, false, [nearest](const SoccerPlayer& player) { return &player != nearest; });

    ResetPose(scorer);
    scorer.PlaceOnGround(start);
    MatchCrew::ForEach([&](MatchCrew& crew) { crew.OnGoalCelebrationStarted(scorer, false); });
    std::vector<Vec3> cameras;
    for (const Vec3 position : {spot, start}) {  // twice, because one camera moves along with the scorer
        scorer.PlaceOnGround(position);
        MatchCrew::ForEach(
            [&](MatchCrew& crew) { std::ranges::copy(crew.GoalCameraPositions(), std::back_inserter(cameras)); });
    }
    SetGoalPlayerPositions(start, spot, cameras);
    const auto startRun = [&](SoccerPlayer* player, Vec3 from, Vec3 to, float delay) {
        if (player) stage.StartRoutine(RunToCelebrate(*player, start + from, spot + to * mirror, delay));
    };
    startRun(&scorer, kZero, kZero, 0);
    startRun(nearest, Vec3(-3.5f, 0, 0) * mirror - direction * 4.0f, {-4, 0, 3}, 0.13f);
    startRun(secondNearest, Vec3(3.5f, 0, 0) * mirror - direction * 6.0f, {2.2f, 0, 4.5f}, 0.26f);
    // Despite the delay, the scorer and the nearest teammate start in the same frame, because both must stand still
    // first. Mirror one of them, so that they don't run in step.
    if (nearest) ShowMirrored(*nearest);
}

/// Moves footballers aside if they are in the scorer's way or block the view of a camera.
void Celebration::SetGoalPlayerPositions(Vec3 start, Vec3 celebrationSpot, const std::vector<Vec3>& cameraPositions) {
    constexpr float kClearance = 9, kSpacing = 2.5f;
    const auto clearLine = [&](Vec3 from, Vec3 to) {
        const Vec3 line = Flat(to - from), direction = Normalized(line);
        float clearance = kClearance;  // grows with each footballer moved, so that no two end up in the same place
        for (SoccerPlayer* player : stage.AllPlayers()) {
            if (player->isDummy) continue;
            const Vec3 offset = Flat(player->Position() - from);
            const Vec3 aside = offset - direction * std::clamp(glm::dot(offset, direction), 0.0f, glm::length(line));
            const float missing = clearance - glm::length(aside);
            if (missing <= 0) continue;
            clearance += kSpacing;
            const Vec3 outward = aside == kZero ? Vec3(-direction.z, 0, direction.x) : Normalized(aside);
            player->PlaceOnGround(player->Position() + outward * missing);
        }
    };
    for (const Vec3 camera : cameraPositions) {
        clearLine(camera, start);
        clearLine(camera, celebrationSpot);
    }
    clearLine(start, celebrationSpot);
}

void Celebration::OnReactionFinished(SoccerPlayer* player) {
    lastPlayerToFinishReaction = player;
    if (stage.phase == MatchStage::Phase::Goal && !stage.HasTransition()) stage.UpdateInterruption();
}

void Celebration::EndCelebration() {
    if (AudioManager* audio = AudioManager::Instance()) audio->Stop();
    for (Team* team : stage.Teams()) team->ResetAnimSpeed();
    MatchCrew::ForEach([](MatchCrew& crew) { crew.OnGoalCelebrationEnded(); });
    stage.isWaitingForTap = false;
}

void Celebration::PlacePlayersForKickoff(Team& kickingTeam) {
    for (const SoccerPlayer* player : stage.AllPlayers()) ResetPose(*player);
    for (Team* team : stage.Teams()) {
        team->BlockGoalPlayerAnimations(true);
        team->ForceStopAllPlayers();
    }
    stage.CameraFollow().SetTarget(nullptr);
    stage.Controls().Show();
    stage.PlacePlayersForKickoff(kickingTeam);
    stage.SwitchControlledPlayer(stage.TeamA().GetKickoffPlayer());
    stage.SwitchVirtualCamera(Core::VirtualCameraKickOff);
    stage.SetTapPromptVisible(true);
    stage.NotifyPlayersPlaced(GameState::Kickoff);
}

// ---- After the match ----

void Celebration::ReactToResult(Team& winner) {
    winner.Celebrate(true);
    stage.OtherTeam(&winner)->Cry(true);
    MatchCrew::ForEach([&](MatchCrew& crew) { crew.OnMatchWon(winner.teamSide); });
    if (&winner == &stage.TeamA()) AudioManager::Play(SoundType::GoalCheer);
    SwitchToReactionCamera();
}

/// Films the reaction of the player's footballer who is closest to the ball. Prefers footballers who aren't hidden by
/// others or by the officials.
void Celebration::SwitchToReactionCamera() {
    constexpr float kCameraDistance = 11, kClearance = 4.5f;
    constexpr float kClearanceBehind = 9;  // otherwise somebody's head appears beside the filmed one
    constexpr float kHeadings[] = {180, 150, 210, 120, 240, 90, 270};  // best first; 180 faces the camera
    const Vec3 ball = BallController::Instance()->Position();
    const std::vector<Vec3> bystanders = MatchCrew::AllBystanderPositions();
    const auto isFree = [&](const SoccerPlayer& footballer, float heading) {
        const auto isInView = [&](Vec3 position) {
            const auto offset =
                FootballMath::OffsetFromRay(Flat(position), Flat(footballer.Position()), DirectionFromYaw(heading));
            return offset.distanceAlongRay > -kClearanceBehind &&
                   offset.distanceAlongRay < kCameraDistance + kClearance && offset.distanceFromRay < kClearance;
        };
        return std::ranges::none_of(bystanders, isInView) &&
               std::ranges::none_of(stage.AllPlayers(), [&](const SoccerPlayer* other) {
                   return other != &footballer && isInView(other->Position());
               });
    };
    const auto canBeFilmed = [&](const SoccerPlayer& footballer) {
        return std::ranges::any_of(kHeadings, [&](float heading) { return isFree(footballer, heading); });
    };
    SoccerPlayer* found = stage.TeamA().GetClosestPlayer(ball, nullptr, false, canBeFilmed);
    SoccerPlayer& footballer = found ? *found : *stage.TeamA().GetClosestPlayer(ball);
    const auto* freeHeading =
        std::ranges::find_if(kHeadings, [&](float heading) { return isFree(footballer, heading); });
    footballer.SetAngle(freeHeading == std::end(kHeadings) ? kHeadings[0] : *freeHeading);
    MatchCrew::ForEach([&](MatchCrew& crew) { crew.SwitchToReactionCamera(footballer, kCameraDistance); });
}

}  // namespace Corvane::KeldarFootball
