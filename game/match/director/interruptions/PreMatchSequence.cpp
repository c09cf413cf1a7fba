/*
 * Stages the walk-on before the match while the match day scene loads. Begin puts the players in
 * the tunnel, starts their walk as a separate routine and loads the scene, after which the crew
 * may show the line-ups. The player can leave the preview at any moment, so both routines check
 * the game state again after waiting. End and Begin share UnloadMatchday, which lets either of
 * them remove the scene.
 */
#include "game/match/director/interruptions/PreMatchSequence.h"

#include "game/match/director/CameraFollowTarget.h"
#include "game/pitch/ball/BallController.h"
#include "game/pitch/footballer/SoccerPlayer.h"
#include "game/pitch/stadium/MatchTrophyHolder.h"
#include "game/pitch/stadium/Stadium.h"

namespace Corvane::KeldarFootball {

void PreMatchSequence::PlaceTrophy() {
    const Object* marker = Stadium::Instance()->TrophyHolderPosition();
    MatchTrophyHolder* holder = stage.TrophyHolder();
    if (!holder || !marker || stage.Config().isPractice || stage.IsPratciseShootout()) return;
    holder->GetObject().SetActive(true);
    holder->GetObject().SetPosition(MirroredPosition(*marker));
    // An empty template and a failed spawn both lead to the ball.
    Object* trophy =
        stage.Config().trophyTemplate.empty() ? nullptr : stage.GetWorld().Spawn(stage.Config().trophyTemplate);
    if (trophy) {
        holder->SetTrophy(*trophy, trophy->LocalPosition());
    } else {
        holder->SetBall(BallController::Instance());
    }
}

Routine PreMatchSequence::Begin() {
    const bool isTurned = stage.PlayingOnOppositeSide();
    stage.CameraFollow().SwitchCameraMode(isTurned ? Core::CameraModeMatchPreviewInitOther
                                                   : Core::CameraModeMatchPreviewInit);
    for (const Team* team : stage.Teams()) {
        const Object* tunnel = Stadium::Instance()->StadiumEntryPosition(team->fieldSide);
        for (SoccerPlayer* player : FieldPlayers(team->Players())) player->PlaceOnGround(MirroredPosition(*tunnel));
    }
    // Started before the load, so that the teams don't wait for the scene.
    stage.StartRoutine(SendTeamsOntoPitch());
    const auto load = stage.LoadAdditiveScene(Core::SceneMatchDay);
    co_await load;
    if (load) matchDayScene = load->scene;
    // The preview may have ended during the load. End then found no scene to unload, so this
    // routine must do it. `matchDayScene` is set first because UnloadMatchday reads it.
    if (stage.gameState != GameState::MatchPreview) {
        co_await UnloadMatchday();
        co_return;
    }
    stage.CameraFollow().SwitchCameraMode(isTurned ? Core::CameraModeMatchPreviewOther : Core::CameraModeMatchPreview);
    areLineUpsShown = MatchCrew::Any([](MatchCrew& crew) { return crew.ShowLineUps(); });
}

Routine PreMatchSequence::SendTeamsOntoPitch() {
    constexpr float kDelay = 0.5f;
    co_await Seconds(kDelay);
    if (stage.gameState != GameState::MatchPreview) co_return;
    for (Team* team : stage.Teams()) {
        team->Vybeh(MirroredPosition(*Stadium::Instance()->FieldEntryPosition(team->fieldSide)));
    }
}

// While the scene is still loading, no line-ups are shown yet, so a tap ends the sequence at once.
bool PreMatchSequence::OnTapped() {
    const bool isLastTap = MatchCrew::Any([](MatchCrew& crew) { return crew.OnLineUpsTapped(); });
    return isLastTap || !areLineUpsShown;
}

void PreMatchSequence::End() {
    if (MatchTrophyHolder* holder = stage.TrophyHolder()) {
        holder->Clear();
        holder->GetObject().SetActive(false);
    }
    stage.StartRoutine(UnloadMatchday());
}

Routine PreMatchSequence::UnloadMatchday() {
    Scene* scene = matchDayScene;
    // Cleared before the wait, so that a second call doesn't unload the same scene again.
    matchDayScene = nullptr;
    if (!scene) co_return;
    const auto unload = stage.GetWorld().scenes.Unload(*scene);
    co_await unload;
}

/// The marker's position, mirrored if the stadium is rotated.
Vec3 PreMatchSequence::MirroredPosition(const Object& marker) const {
    // Only z changes sign: (50, 0, 12) becomes (50, 0, -12).
    return marker.Position() * Vec3(1, 1, stage.PlayingOnOppositeSide() ? -1 : 1);
}

}  // namespace Corvane::KeldarFootball
