#include "game/match/director/MatchStage.h"

#include "engine/device/Input.h"
#include "engine/ui/Pointer.h"
#include "game/control/footballer/PlayerController.h"
#include "game/control/touch/PlayerInputManager.h"
#include "game/control/touch/SetPieceAiming.h"
#include "game/control/widgets/PlayerSelector.h"
#include "game/control/widgets/PowerBooster.h"
#include "game/foundation/app/GameInfo.h"
#include "game/foundation/sound/Audio.h"
#include "game/foundation/widgets/ButtonNavigation.h"
#include "game/foundation/windows/PratciseBubble.h"
#include "game/match/director/CameraFollowTarget.h"
#include "game/modes/TeamDisplay.h"
#include "game/pitch/ball/BallController.h"
#include "game/pitch/contracts/AbstractController.h"
#include "game/pitch/contracts/GameSettings.h"
#include "game/pitch/contracts/TeamAIBase.h"
#include "game/pitch/footballer/SoccerPlayer.h"
#include "game/pitch/goal/Branka.h"
#include "game/pitch/marks/PenaltyArrow.h"
#include "game/pitch/marks/Sipka.h"
#include "game/pitch/marks/TackleIndicators.h"
#include "game/pitch/marks/TackleLine.h"
#include "game/pitch/regions/RegionFactory.h"
#include "game/pitch/stadium/MatchTrophyHolder.h"
#include "game/pitch/stadium/Stadium.h"

namespace Corvane::KeldarFootball {

namespace {

constexpr float kSignalDuration = 2;  // in seconds, for an assistant's signal before the screen transition

}  // namespace

void MatchStage::Describe(Type<MatchStage>& type) {
    type.Base<Game>();
    type.Field("wipe", &MatchStage::transitionScreen);
    type.Field("controls", &MatchStage::ovladanie);
    type.Field("directionArrow", &MatchStage::sipky);
    type.Field("arrow", &MatchStage::penaltyArrow);
    type.Field("powerBar", &MatchStage::powerBooster);
    type.Field("tackleLine", &MatchStage::tackleLine).MarkOptional();
    type.Field("marker", &MatchStage::playerSelector);
    type.Field("opponentMarker", &MatchStage::enemyPlayerSelector);
    type.Field("prompt", &MatchStage::tapToPlayUi);
    type.Fields<&MatchStage::topBar>();
    type.Field("bubble", &MatchStage::pratciseBubble);
    type.Field("trophy", &MatchStage::trophyHolder).MarkOptional();
    type.Field("settings", &MatchStage::gameSettings);
}

// ---- Starting and stopping play ----

void MatchStage::SetIsPlaying(bool playing) {
    if (isPlaying == playing) return;
    isPlaying = playing;
    if (!playing) return stats->StopLogging();
    if (const BallOwner* owner = BallController::Instance()->Owner()) stats->UpdatePosession(owner);
    stats->StartLogging();
}

void MatchStage::StartPlaying() {
    SetIsPlaying(true);
    tapToPlayUi->SetEnabled(false);
    clock->StartPlaying();
    for (Team* team : Teams()) team->TeamAI()->StartPlaying();
}

void MatchStage::StopPlaying() {
    SetIsPlaying(false);
    lastAttack.Reset();
    stats->ResetPassFlag();
    clock->PausePlaying();
    for (Team* team : Teams()) team->StopAllPlayers();
}

bool MatchStage::IsContinuePressed() const {
    const Input& input = GetWorld().GetService<Input>();
    if (ButtonNavigation::IsConfirmPressed(input) || input.WasButtonPressed("Shoot")) return true;
    return std::ranges::any_of(input.Touches(), [this](const Touch& touch) {
        if (touch.phase != TouchPhase::Began) return false;
        const Graphic* graphic = GetWorld().GetService<CanvasSystem>().HitTest(touch.position);
        return !graphic || !graphic->GetObject().GetInParents<ClickHandler>();
    });
}

// ---- The stadium ----

std::shared_ptr<SceneLoad> MatchStage::LoadAdditiveScene(int sceneIndex) const {
    World& world = GetWorld();
    const std::string name = world.scenes.NameOf(sceneIndex);
    const bool exists = !name.empty() && world.loadDocument && world.loadDocument("scenes/" + name);
    return exists ? world.scenes.Load(sceneIndex, SceneLoadMode::Additive) : nullptr;
}

void MatchStage::SetupStadion(Stadium& stadium) {
    const StadiumField& field = *stadium.Field();
    regionFactory = field.GetObject().Get<class RegionFactory>();
    cameraFollow->SetupClampByField(field.cameraClampMin, field.cameraClampMax);
    for (Team* team : Teams()) team->branka = stadium.GetBranka(team->fieldSide);
}

void MatchStage::ToggleBrankaEnabled(bool isLeft, bool isGoalEnabled) {
    if (Object* goal = isLeft ? brankaL : brankaR) goal->SetActive(isGoalEnabled);
}

void MatchStage::RotateStadium() {
    const bool isTurned = PlayingOnOppositeSide();
    Stadium::Instance()->SetupSide(isTurned);
    MatchCrew::ForEach([isTurned](MatchCrew& crew) { crew.OnStadiumRotated(isTurned); });
}

// ---- Ball and positions ----

void MatchStage::PlaceBall(Vec3 position) {
    BallController& ball = *BallController::Instance();
    for (Team* team : Teams()) team->CancelActions();
    ball.UpdateOwnership(nullptr);
    ball.SetParent(nullptr);
    ball.Stop();
    ball.PlaceOnGround(position);
}

void MatchStage::ReleaseBall() {
    constexpr float kDistance = 4, kPower = 0.25f;
    BallController& ball = *BallController::Instance();
    BallOwner* owner = ball.Owner();
    if (!owner) return;
    owner->GiveBall(nullptr);
    ball.PassTo(ball.Position() + owner->Forward() * kDistance, kPower, {.updateStats = false});
}

void MatchStage::PlacePlayersForKickoff(Team& kickingTeam) {
    const Stadium& stadium = *Stadium::Instance();
    PlaceBall(stadium.KickoffPosition()->Position());
    for (Team* team : Teams()) {
        team->ResetAllPlayers();
        stadium.ApplyKickOffPositions(*team, team == &kickingTeam);
    }
    SoccerPlayer& taker = *kickingTeam.GetKickoffPlayer();
    taker.PlaceOnGround(stadium.KickoffPosition()->Position());
    taker.SetAngle(0);
    taker.GiveBall(BallController::Instance());
    cameraFollow->ForceUpdate();
}

// ---- The controlled footballer ----

bool MatchStage::IsControlled(const SoccerPlayer& player) const {
    return &player == controlledPlayer && player.IsPlayerControlled();
}

void MatchStage::SwitchControlledPlayer(BallOwner* player) {
    using Player::v3::PlayerController;
    if (!playerCanControl || !IsInHumanTeam(player)) return playerSelector->SetAnchor(nullptr);
    const bool isAlreadyControlled = player == controlledPlayer && player->IsPlayerControlled();
    if (isAlreadyControlled || player->isDummy) return;
    auto* previous = controlledPlayer ? dynamic_cast<PlayerController*>(controlledPlayer->Controller()) : nullptr;
    TurnOffControlledPlayer();
    player->SetIsPlayerControlled(true);
    AbstractController& controller = *player->Controller();
    if (controller.Indicators()) controller.Indicators()->SetIsTackler(true);
    playerSelector->SetAnchor(IsPenalty() ? nullptr : controller.selectorTransform.Get());
    ovladanie->SetCurrentController(&controller);
    auto* next = dynamic_cast<PlayerController*>(&controller);
    if (next && previous && previous != next) next->TakeOverInput(*previous);
    controlledPlayer = player;
    PlayerSwitched.Raise(player);
}

void MatchStage::TurnOffControlledPlayer() {
    if (!controlledPlayer) return;
    controlledPlayer->ClearFocus();
    controlledPlayer->SetIsPlayerControlled(false);
    if (TackleIndicators* indicators = controlledPlayer->Controller()->Indicators()) indicators->SetIsTackler(false);
}

void MatchStage::HandControlToAi() {
    TurnOffControlledPlayer();
    controlledPlayer = nullptr;
    ovladanie->SetCurrentController(nullptr);
    sipky->GetObject().SetActive(false);
    playerSelector->SetAnchor(nullptr);
}

void MatchStage::StartAiming(Vec3 from, float heading) {
    BeginSetPieceAiming(from, heading);
    ovladanie->LockJoystick(true);
    setPiece.taker->Controller()->EnableArrow(false);
}

Routine MatchStage::AllowSetPiece() {
    constexpr float kReactionTime = 0.4f;
    if (setPiece.isForHumanTeam) {
        co_await Seconds(kReactionTime);
        ovladanie->ConsumePresses(true);
    }
    setPiece.canBeTaken = true;
}

Routine MatchStage::ShowWhereToTap() {
    constexpr float kDelay = 4;
    while (ovladanie->IsSwipe()) {
        co_await Seconds(kDelay);
        const Vec3 position = TeammateInView().Position();
        MatchCrew::ForEach([position](MatchCrew& crew) { crew.ShowGestureHint(false, position, position); });
        co_await Until{[this] { return IsContinuePressed(); }};
        MatchCrew::ForEach([](MatchCrew& crew) { crew.HideGestureHint(); });
    }
}

/// The footballer in the player's team who is closest to the centre of the screen, except the taker of the set piece.
const SoccerPlayer& MatchStage::TeammateInView() const {
    const auto distanceFromCenter = [&camera = *Camera::Main(GetWorld())](const SoccerPlayer* teammate) {
        return glm::distance(Vec2(camera.WorldToViewport(teammate->Position())), Vec2(0.5f));
    };
    auto teammates = FieldPlayers(teamA->Players()) |
                     std::views::filter([this](const SoccerPlayer* player) { return player != setPiece.taker; });
    return **std::ranges::min_element(teammates, {}, distanceFromCenter);
}

// ---- UI ----

void MatchStage::ToggleGameUi(bool isVisible) {
    if (isVisible) {
        ovladanie->Show();
    } else {
        ovladanie->Hide();
    }
    topBar->SetEnabled(isVisible);
    MatchCrew::ForEach([isVisible](MatchCrew& crew) { crew.SetOpenPlayUiVisible(isVisible); });
}

void MatchStage::ToggleTimer(bool isVisible) {
    if (std::exchange(isTimerActive, isVisible) == isVisible) return;
    MatchCrew::ForEach([isVisible](MatchCrew& crew) { crew.SetKeeperTimerVisible(isVisible); });
}
void MatchStage::UpdateBrankarTimer(int seconds) {
    MatchCrew::ForEach([seconds](MatchCrew& crew) { crew.UpdateKeeperTimer(seconds); });
}
void MatchStage::SwipeTrailForceHide() { ovladanie->SwipeTrailForceHide(); }

void MatchStage::SetTapPromptVisible(bool isVisible) { tapToPlayUi->SetEnabled(isVisible); }

void MatchStage::SetOpponentMarkerTarget(const BallOwner* player) {
    enemyPlayerSelector->SetAnchor(player ? player->Controller()->selectorTransform.Get() : nullptr);
}
void MatchStage::ClearMarkers() {
    for (PlayerSelector* marker : {playerSelector.Get(), enemyPlayerSelector.Get()}) marker->SetAnchor(nullptr);
    sipky->ToggleSipkaEnabled(false);
}
void MatchStage::SetMarkersVisible(bool isVisible) {
    for (PlayerSelector* marker : {playerSelector.Get(), enemyPlayerSelector.Get()}) marker->Show(isVisible);
}

void MatchStage::PrepareGoalAnnouncement(const Team& scoringTeam) {
    const TeamDefinition& team = *scoringTeam.teamDefinition;
    transitionScreen->PrepareGoalAnnouncement(TeamDisplay::BadgeOf(team),
                                              TeamDisplay::KitColorOf(team, scoringTeam.teamSide));
}

// ---- Cameras ----

int MatchStage::CameraMode() const { return cameraFollow->CurrentModeIndex(); }

void MatchStage::SwitchVirtualCamera(int index) {
    if (index == currentCameraId) return;
    currentCameraId = index;
    kickCamera.reset();
    if (MatchCrew::Any([index](MatchCrew& crew) { return crew.SwitchCamera(index); })) return;
    // If the follow camera is already in its default mode, let it glide to its new position instead of cutting.
    const bool isCut = index == Core::VirtualCameraMatchForceCut || CameraMode() != Core::CameraModeDefault;
    if (isCut) cameraFollow->SwitchCameraMode(Core::CameraModeDefault);
}

void MatchStage::SwitchToFollowCamera(int cameraMode) {
    currentCameraId = -1;
    kickCamera.reset();
    MatchCrew::ForEach([](MatchCrew& crew) { crew.SwitchCamera(Core::VirtualCameraMatch); });
    cameraFollow->SwitchCameraMode(cameraMode);
}

void MatchStage::SwitchToKickCamera(int camera, Vec3 ball, float heading) {
    struct View {
        int camera, mode;
        float aimInfluence;  // how far the camera turns with the aim, 0 to 1
    };
    static constexpr View kViews[] = {
        {Core::VirtualCamera_5kaLeft, Core::CameraModeFreeKick, 0.5f},
        {Core::VirtualCamera_5kaRight, Core::CameraModeFreeKick, 0.5f},
        {Core::VirtualCamera_PenaltyLeft, Core::CameraModePenaltyHome, 0},
        {Core::VirtualCamera_PenaltyRight, Core::CameraModePenaltyAway, 0},
        {Core::VirtualCamera_ThrowinBottom, Core::CameraModeThrowIn, 0.4f},
        {Core::VirtualCamera_ThrowinTop, Core::CameraModeThrowIn, 0.4f},
    };
    currentCameraId = camera;
    kickCamera.reset();
    if (MatchCrew::Any([camera](MatchCrew& crew) { return crew.SwitchCamera(camera); })) return;
    const auto* found = std::ranges::find(kViews, camera, &View::camera);
    const View view = found == std::end(kViews) ? View{camera, Core::CameraModeCorner, 0} : *found;
    cameraFollow->SwitchToKickView(view.mode, ball, heading);
    if (view.aimInfluence > 0)
        kickCamera = {.ball = ball, .heading = heading, .yaw = heading, .aimInfluence = view.aimInfluence};
}

void MatchStage::UpdateKickCamera() {
    constexpr float kTurnRate = 2;
    if (!kickCamera) return;
    const float targetYaw = kickCamera->heading + ShootingAngle().x * kickCamera->aimInfluence;
    kickCamera->yaw += (targetYaw - kickCamera->yaw) * std::min(kTurnRate * DeltaTime(), 1.0f);
    const KickView view =
        KickView::BehindBall(kickCamera->ball, kickCamera->yaw, cameraFollow->CurrentMode().distanceOffset);
    cameraFollow->SetPositionAndRotation(view.position, view.yaw);
}

// ---- The crew ----

void MatchStage::SwitchState(GameState next) {
    gameState = next;
    MatchCrew::ForEach([next](MatchCrew& crew) { crew.OnStateChanged(next); });
}

void MatchStage::NotifyPlayersPlaced(GameState state) const {
    MatchCrew::ForEach([state](MatchCrew& crew) { crew.OnPlayersPlaced(state); });
}

bool MatchStage::GiveRefereeSignal(const RefereeSignal& signal) {
    const bool isShown = MatchCrew::Any([&](MatchCrew& crew) { return crew.OnRefereeSignal(signal); });
    const bool isForAssistant = signal.state == GameState::ThrowIn || signal.state == GameState::Corner;
    if (!isShown && !isForAssistant)
        AudioManager::Play(signal.isLongWhistle ? SoundType::WhistleShortLong : SoundType::WhistleShort);
    return isShown;
}

void MatchStage::BeginTransitionAfter(const RefereeSignal& signal) {
    const bool isShown = GiveRefereeSignal(signal);
    BeginTransition(isShown ? kSignalDuration : 0);
    if (isShown) RunDuringInterruption(SkipSignalOnTap());
}

/// Lets the player skip an assistant's signal with a tap. Touches on the controls are ignored, because the player may
/// just be putting a thumb back on the stick. A press on Pause also skips the signal, because the match can't be paused
/// until the screen transition has ended.
Routine MatchStage::SkipSignalOnTap() {
    constexpr float kIgnoredTime = 0.4f;  // earlier taps were probably still meant for the ball
    const auto now = [this] { return GetWorld().clock.RealTime(); };
    const auto isSkipPressed = [this] {
        return isPausePending || (IsContinuePressed() && ovladanie->FindNewTouchTarget() != TouchTarget::Controls);
    };
    const double end = now() + kSignalDuration;
    co_await RealSeconds(kIgnoredTime);
    co_await Until{[&] { return isSkipPressed() || now() >= end; }};
    if (now() < end) BeginTransition(0);
}

// ---- Statistics ----

void MatchStage::PassStart(TeamSide side) {
    stats->PassStart(side);
    PassPlayed.Raise(side);
}
void MatchStage::ShotStart(TeamSide side) {
    stats->ShotStart(side);
    ShotTaken.Raise(side);
}
void MatchStage::ShotOnTarget(TeamSide defender, bool gkSave) {
    stats->ShotOnTarget(defender, gkSave);
    ShotReachedGoal.Raise(defender, gkSave);
}

}  // namespace Corvane::KeldarFootball
