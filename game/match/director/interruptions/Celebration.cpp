#include "game/match/director/interruptions/Celebration.h"

#include "game/control/touch/PlayerInputManager.h"
#include "game/foundation/sound/Audio.h"
#include "game/match/director/CameraFollowTarget.h"
#include "game/match/director/ScorerCelebrationSpot.h"
#include "game/match/director/Scorers.h"
#include "game/pitch/ball/BallController.h"
#include "game/pitch/contracts/AbstractController.h"
#include "game/pitch/flight/FootballMath.h"
#include "game/pitch/footballer/SoccerPlayer.h"

namespace Corvane::KeldarFootball {

namespace {

/// Places a footballer and makes him run off to celebrate. Stops his previous action first, or he would slide along in
/// its pose. A delay of `late` seconds keeps him out of step with the others.
Routine SetOffForDance(SoccerPlayer& player, Vec3 from, Vec3 to, float late) {
    player.Controller()->Celebrate(false);
    player.StopAll();
    player.PutOnGrass(from);
    if (late > 0) co_await Seconds(late);
    player.Controller()->CelebrateRun(to);
}

}  // namespace

// ---- After a goal ----

Routine Celebration::AfterGoal(Team& scoring, bool ownGoal) {
    constexpr float kBeforeWipe = 0.5f;
    stage.StopPlay();
    stage.Controls().Hide();
    AudioManager::Play(SoundType::GoalCheer);
    auto* scorer = dynamic_cast<SoccerPlayer*>(BallController::Instance()->Kicker());
    CountGoal(scoring);
    const GoalNotice notice = scorers.Credit(scoring, scorer, ownGoal);
    stage.DropBall();
    stage.ToggleTimer(false);
    MatchCrew::ForEach([&](MatchCrew& crew) { crew.Goal(notice); });
    stage.Scored.Raise(notice);
    stage.TurnOffControlledPlayer();
    stage.HideMarkers();
    if (scorer && !ownGoal) {
        const bool isLeft = scoring.fieldSide == FieldSide::Right;
        stage.SwitchVirtualCamera(isLeft ? Core::VirtualCamera_NearGoalLeft : Core::VirtualCamera_NearGoalRight);
        Celebrate(scoring, *scorer);
        stage.AnnounceGoal(scoring);
        stage.BeginWipe(kBeforeWipe);
        co_await stage.UntilWipe(Wipe::Covered);
        PlaceForCelebration(scoring, *scorer);
        co_await stage.UntilWipe(Wipe::Ended);
        AudioManager::Play(SoundType::GoalCheer);  // again, now that the scorer is visible
    } else {
        scoring.Celebrate(true);
        stage.OtherTeam(&scoring)->Cry(true);
        if (scorer) MatchCrew::ForEach([&](MatchCrew& crew) { crew.FilmGoal(*scorer, true); });
    }
    MatchCrew::ForEach([&](MatchCrew& crew) { crew.ShowGoal(notice); });
    stage.isWaitingForTap = true;
    lastFinished = nullptr;
    co_await Until{[&] { return stage.IsContinuePressed() || (lastFinished && (!scorer || lastFinished == scorer)); }};

    Clear();
    stage.BeginWipe(0);
    co_await stage.UntilWipe(Wipe::Covered);
    PlaceForKickoff(*stage.OtherTeam(&scoring));
    co_await stage.UntilWipe(Wipe::Ended);
}

void Celebration::CountGoal(Team& scoring) {
    ++stage.score.goals.Of(scoring.teamSide);
    MatchCrew::ForEach([](MatchCrew& crew) { crew.ScoreChanged(); });
}

void Celebration::Celebrate(Team& scoring, SoccerPlayer& scorer) {
    const Vec3 corner = ScorerCelebrationSpot(scorer);
    scorer.Controller()->ResetCycleOffset();
    scoring.Celebrate(true, &corner, &scorer);
    stage.OtherTeam(&scoring)->Cry(true);
}

/// Behind the wipe, points the cameras at the scorer and starts his run to the corner from a new position, with two
/// teammates.
void Celebration::PlaceForCelebration(const Team& scoring, SoccerPlayer& scorer) {
    constexpr float kRun = 27;
    stage.CameraFollow().SwitchCameraMode(Core::CameraModeDefaultNoTiltNoFocus);
    stage.CameraFollow().SetTarget(&scorer.GetObject());
    const Vec3 dance = ScorerCelebrationSpot(scorer);
    const Vec3 mirror(dance.x > 0 ? 1 : -1, 1, dance.z < 0 ? 1 : -1);
    const Vec3 way = Normalized(Vec3(0.33f, 0, -1) * mirror), start = dance - way * kRun;
    SoccerPlayer* first = scoring.GetClosestPlayer(scorer.Position(), &scorer);
    SoccerPlayer* second = scoring.GetClosestPlayer(scorer.Position(), &scorer, false,
                                                    [first](const SoccerPlayer& player) { return &player != first; });

    scorer.PutOnGrass(start);
    MatchCrew::ForEach([&](MatchCrew& crew) { crew.FilmGoal(scorer, false); });
    std::vector<Vec3> eyes;
    for (const Vec3 place : {dance, start}) {  // twice, because a camera runs along
        scorer.PutOnGrass(place);
        MatchCrew::ForEach([&](MatchCrew& crew) { std::ranges::copy(crew.GoalCameras(), std::back_inserter(eyes)); });
    }
    SetGoalPlayerPositions(start, dance, eyes);
    const auto setOff = [&](SoccerPlayer* player, Vec3 from, Vec3 to, float late) {
        if (player) stage.StartRoutine(SetOffForDance(*player, start + from, dance + to * mirror, late));
    };
    setOff(&scorer, kZero, kZero, 0);
    setOff(first, Vec3(-3.5f, 0, 0) * mirror - way * 4.0f, {-4, 0, 3}, 0.13f);
    setOff(second, Vec3(3.5f, 0, 0) * mirror - way * 6.0f, {2.2f, 0, 4.5f}, 0.26f);
}

/// Moves everybody aside who stands in the scorer's way, or between him and a camera.
void Celebration::SetGoalPlayerPositions(Vec3 start, Vec3 dance, const std::vector<Vec3>& eyes) {
    constexpr float kRoom = 9, kApart = 2.5f;
    const auto clear = [&](Vec3 from, Vec3 to) {
        const Vec3 sight = Flat(to - from), ahead = Normalized(sight);
        float room = kRoom;  // grows with each footballer moved, so that no two end up in the same place
        for (SoccerPlayer* player : stage.AllPlayers()) {
            if (player->isDummy) continue;
            const Vec3 way = Flat(player->Position() - from);
            const Vec3 aside = way - ahead * std::clamp(glm::dot(way, ahead), 0.0f, glm::length(sight));
            const float missing = room - glm::length(aside);
            if (missing <= 0) continue;
            room += kApart;
            const Vec3 out = aside == kZero ? Vec3(-ahead.z, 0, ahead.x) : Normalized(aside);
            player->PutOnGrass(player->Position() + out * missing);
        }
    };
    for (const Vec3 eye : eyes) {
        clear(eye, start);
        clear(eye, dance);
    }
    clear(start, dance);
}

void Celebration::EmotionFinished(SoccerPlayer* player) {
    lastFinished = player;
    if (stage.phase == MatchStage::Phase::Goal && !stage.HasTransition()) stage.StepInterruption();
}

void Celebration::Clear() {
    if (AudioManager* audio = AudioManager::Instance()) audio->Stop();
    for (Team* team : stage.Teams()) team->ResetAnimSpeed();
    MatchCrew::ForEach([](MatchCrew& crew) { crew.HideGoal(); });
    stage.isWaitingForTap = false;
}

void Celebration::PlaceForKickoff(Team& kicking) {
    for (Team* team : stage.Teams()) {
        team->BlockGoalPlayerAnimations(true);
        team->ForceStopAllPlayers();
    }
    stage.CameraFollow().SetTarget(nullptr);
    stage.Controls().Show();
    stage.PlaceForKickoff(kicking);
    stage.SwitchControlledPlayer(stage.TeamA().GetKickoffPlayer());
    stage.SwitchVirtualCamera(Core::VirtualCameraKickOff);
    stage.ShowPrompt(true);
    stage.NotifyPlaced(GameState::Kickoff);
}

// ---- After the match ----

void Celebration::AfterMatch(Team& winner) {
    winner.Celebrate(true);
    stage.OtherTeam(&winner)->Cry(true);
    MatchCrew::ForEach([&](MatchCrew& crew) { crew.Won(winner.teamSide); });
    if (&winner == &stage.TeamA()) AudioManager::Play(SoundType::GoalCheer);
    FilmReaction();
}

/// Films one of the player's footballers from the front: the nearest to the ball who has nobody in front of or beside
/// him. The margin is for the few steps that the others still run.
void Celebration::FilmReaction() {
    constexpr float kFar = 11, kRoom = 4.5f;
    constexpr float kHeadings[] = {180, 150, 210, 120, 240, 90, 270};  // best first; 180 faces the camera
    const Vec3 ball = BallController::Instance()->Position();
    const auto isFree = [&](const SoccerPlayer& man, float heading) {
        return std::ranges::none_of(stage.AllPlayers(), [&](const SoccerPlayer* other) {
            if (other == &man) return false;
            const auto off = FootballMath::OffsetOf(Flat(other->Position()), Flat(man.Position()), FromYaw(heading));
            return off.ahead > -kRoom && off.ahead < kFar + kRoom && off.aside < kRoom;
        });
    };
    const auto isSeen = [&](const SoccerPlayer& man) {
        return std::ranges::any_of(kHeadings, [&](float heading) { return isFree(man, heading); });
    };
    SoccerPlayer* found = stage.TeamA().GetClosestPlayer(ball, nullptr, false, isSeen);
    SoccerPlayer& man = found ? *found : *stage.TeamA().GetClosestPlayer(ball);
    const auto* free = std::ranges::find_if(kHeadings, [&](float heading) { return isFree(man, heading); });
    man.SetAngle(free == std::end(kHeadings) ? kHeadings[0] : *free);
    MatchCrew::ForEach([&](MatchCrew& crew) { crew.FilmReaction(man, kFar); });
}

}  // namespace Corvane::KeldarFootball
