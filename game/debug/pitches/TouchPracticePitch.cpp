#include "game/debug/pitches/TouchPracticePitch.h"

#include "engine/device/Input.h"
#include "game/control/touch/PlayerInputManager.h"
#include "game/control/widgets/PlayerSelector.h"
#include "game/foundation/basics/UpdateOrder.h"
#include "game/foundation/saves/StoredSettings.h"
#include "game/pitch/ball/BallController.h"
#include "game/pitch/contracts/AbstractController.h"
#include "game/pitch/contracts/IBrankarController.h"
#include "game/pitch/contracts/LevelRules.h"
#include "game/pitch/goal/Branka.h"
#include "game/pitch/marks/PenaltyArrow.h"
#include "game/pitch/team/Team.h"

namespace Corvane::KeldarFootball {

namespace {
const ComponentRegistration<TouchPracticePitch> kTouchPracticePitch;
}

class TouchPracticePitch::FreeKickRules : public LevelRules {
public:
    explicit FreeKickRules(TouchPracticePitch& pitch) : pitch(pitch) {
        canShoot = true;
        penaltyArrow = pitch.penaltyArrow;
        playerSelector = pitch.playerSelector;
        powerBooster = pitch.powerBooster;
    }

    Team* OtherTeam(const Team* team) const override { return pitch.OtherTeam(team); }
    void SwitchControlledPlayer(BallOwner* player) override {
        pitch.SwitchControlledPlayer(player);
        controlledPlayer = pitch.controlledPlayer;
    }
    void UpdateBallFlags(bool isGoal, bool isBehindGoal, bool isOut) override {
        if (pitch.IsBallOut()) return;
        pitch.goalCount += isGoal;
        pitch.outOfPlayCount += !isGoal && (isBehindGoal || isOut);
    }
    void NextStage() override {
        canShoot = false;
        pitch.OnKickTaken(false);
    }

private:
    TouchPracticePitch& pitch;
};

// ---- Lifecycle ----

void TouchPracticePitch::Describe(Type<TouchPracticePitch>& type) {
    type.Base<PracticePitch>();
    type.SetUpdateOrder(UpdateOrder::kGame);
}

void TouchPracticePitch::OnStart() {
    PracticePitch::OnStart();
    int number = 1;
    for (const auto* players : {&homePlayers, &awayPlayers}) {
        for (const Ref<SoccerPlayer>& player : *players) {
            const Vec3 position = player->Position();
            TeamFormationPosition slot{TeamPositionType::Midfielder, TeamPositionSide::Center, position, position,
                                       position};
            if (player->IsGoalkeeper()) slot.type = TeamPositionType::Goalkeeper;
            player->SetPlayerNumber(number++);
            player->SetupFormation(slot, false);
        }
    }
    BallController::Instance()->OwnerChanged.Subscribe<&TouchPracticePitch::OnOwnerChanged>(this);
    StartExercise(TouchExercise::OpenPlay);
}

void TouchPracticePitch::OnDisable() {
    if (savedSwipeSetting) StoredSettings::ToggleSwipe(*savedSwipeSetting);
    if (BallController* ball = BallController::Instance()) {
        ball->OwnerChanged.Unsubscribe<&TouchPracticePitch::OnOwnerChanged>(this);
    }
}

bool TouchPracticePitch::ShouldRunTestSeries(std::string_view seriesName) {
    if (!PracticePitch::ShouldRunTestSeries(seriesName)) return false;
    shouldRestartAutomatically = false;
    savedSwipeSetting = StoredSettings::Swipe();
    return true;
}

// ---- Setting up an exercise ----

void (TouchPracticePitch::*const TouchPracticePitch::kSetupFunctions[])() = {
    &TouchPracticePitch::SetUpOpenPlay,       &TouchPracticePitch::SetUpFreeKick, &TouchPracticePitch::SetUpCorner,
    &TouchPracticePitch::SetUpThrowIn,        &TouchPracticePitch::SetUpGoalKick, &TouchPracticePitch::SetUpPenalty,
    &TouchPracticePitch::SetUpOpponentPenalty};

void TouchPracticePitch::StartExercise(TouchExercise newExercise) {
    // Workaround: GCC 12 with sanitizers calls the wrong function if the pointer isn't stored in a variable first.
    const auto setUpExercise = kSetupFunctions[size_t(newExercise)];
    currentExercise = newExercise;
    controls->GetObject().SetActive(false);  // the controls look up their host when they are reactivated
    freeKickRules.reset();
    if (newExercise == TouchExercise::FreeKick) freeKickRules = std::make_unique<FreeKickRules>(*this);
    setPiece = {};
    isPenaltyShootout = newExercise == TouchExercise::Penalty || newExercise == TouchExercise::OpponentPenalty;
    wasGK_KickIn = false;
    ActivateControls();
    ToggleBrankaEnabled(true, true);
    for (Team* team : {homeTeam.Get(), awayTeam.Get()}) team->CancelActions();
    ResetPositions();
    isWaitingForKick = newExercise != TouchExercise::OpenPlay;
    penaltyArrow->Hide();
    (this->*setUpExercise)();

    controls->LockJoystick(isWaitingForKick);
    // Hide the marker above the taker, because it would cover his target.
    playerSelector->SetAnchor(isWaitingForKick ? nullptr
                                               : ControlledFootballer()->Controller()->selectorTransform.Get());
    goalCount = outOfPlayCount = 0;
    timeSinceStart = timeSinceEnd = 0;
}

/// Shows or hides a goal. The goal is hidden during a goal kick, because it would be between the camera and the
/// goalkeeper.
void TouchPracticePitch::ToggleBrankaEnabled(bool isLeft, bool on) {
    const Team& team = isLeft ? *homeTeam : *awayTeam;
    team.branka->GetObject().Parent()->SetActive(on);
}

void TouchPracticePitch::SetUpOpenPlay() {
    GiveBall(*homePlayers[1]);
    SwitchControlledPlayer(homePlayers[1]);
    controls->SwitchByState();
}

void TouchPracticePitch::SetUpHomeSetPiece(SetPiece::Kind kind, const SetPiecePositions& positions) {
    AimSettings aimSettings = AimSettings::DefaultFor(kind);
    aimSettings.initialElevation = (aimSettings.minAngles.y + aimSettings.maxAngles.y) / 2;
    SetUpSetPiece({.kind = kind, .taker = homePlayers[1]}, positions, aimSettings);
}

void TouchPracticePitch::SetUpFreeKick() {
    constexpr Vec3 kSpot{66, 0, 14}, kGoal{100, 0, 0};
    const Vec3 direction = Normalized(kGoal - kSpot);
    SetUpHomeSetPiece(SetPiece::FreeKick,
                      {kSpot, kSpot - direction * 4.0f, Degrees(std::atan2(direction.x, direction.z))});
}

void TouchPracticePitch::SetUpCorner() {
    constexpr Vec3 kTeammates[] = {{88, 0, -8}, {84, 0, 6}, {72, 0, -14}};
    constexpr Vec3 kMarkers[] = {{92, 0, -3}, {88, 0, 10}};
    for (size_t i = 0; i < std::size(kTeammates); ++i) PlaceFootballer(*homePlayers[i + 2], kTeammates[i], 135);
    for (size_t i = 0; i < std::size(kMarkers); ++i) PlaceFootballer(*awayPlayers[i + 1], kMarkers[i], 180);
    SetUpHomeSetPiece(SetPiece::Corner, SetPiecePositions::Corner());
}

void TouchPracticePitch::SetUpThrowIn() {
    PlaceFootballer(*homePlayers[2], {34, 0, -47}, 180);
    SetUpHomeSetPiece(SetPiece::ThrowIn, SetPiecePositions::ThrowIn(30));
}

void TouchPracticePitch::SetUpGoalKick() {
    const SetPiecePositions positions = SetPiecePositions::GoalKick(FieldSide::Left);
    SoccerPlayer& keeper = *homePlayers[0];
    SetUpSetPiece({.kind = SetPiece::GoalKick, .taker = &keeper, .side = FieldSide::Left}, positions,
                  {.minAngles = {-30, 15}, .maxAngles = {30, 40}, .initialElevation = 27.5f});
    if (auto* controller = dynamic_cast<IBrankarController*>(keeper.Controller())) controller->KickinFromGround();
    PlaceFootballer(keeper, positions.takerPosition, positions.heading);
    ToggleBrankaEnabled(true, false);
}

void TouchPracticePitch::SetUpPenalty() {
    SetUpSetPiece({.kind = SetPiece::Penalty, .taker = homePlayers[1]}, SetPiecePositions::Penalty(FieldSide::Right),
                  {.minAngles = {-30, 5}, .maxAngles = {30, 40}, .initialElevation = 12});  // below the crossbar
}

void TouchPracticePitch::SetUpOpponentPenalty() {
    SetUpSetPiece(
        {.kind = SetPiece::Penalty, .taker = awayPlayers[1], .isForHumanTeam = false, .side = FieldSide::Left},
        SetPiecePositions::Penalty(FieldSide::Left), {});
}

// ---- Play ----

void TouchPracticePitch::OnOwnerChanged(BallOwner* owner) {
    if (!isWaitingForKick) SwitchControlledPlayer(owner);
}

void TouchPracticePitch::OnKickTaken(bool shouldResumePlay) {
    isWaitingForKick = false;
    penaltyArrow->Hide();
    if (shouldResumePlay) EndSetPiece();
}

void TouchPracticePitch::Update() {
    constexpr float kPause = 2, kLongestFlight = 5, kSettling = 0.5f;
    timeSinceStart += DeltaTime();
    controls->inputEnabled = timeSinceStart > kSettling;  // by then, all earlier actions have ended
    for (const auto* players : {&homePlayers, &awayPlayers}) {
        for (const Ref<SoccerPlayer>& player : *players) player->Tick(DeltaTime());
    }
    if (currentExercise == TouchExercise::OpponentPenalty) TakeOpponentPenalty();
    auto* dribbler = dynamic_cast<SoccerPlayer*>(BallController::Instance()->Owner());
    const bool isPlay = !freeKickRules && IsPlaying();
    if (dribbler && !dribbler->IsGoalkeeper() && isPlay) {
        dribbler->ParentTeam() == homeTeam ? PressDribbler(*dribbler) : DribbleBackAndForth(*dribbler);
    }

    const Input& input = GetWorld().GetService<Input>();
    if (input.WasKeyPressed(Key::Tab)) {
        StoredSettings::ToggleSwipe(!StoredSettings::Swipe());
        return StartExercise(currentExercise);
    }
    for (int i = 0; i < int(TouchExercise::Count); ++i) {
        if (input.WasKeyPressed(Key(int(Key::Digit1) + i))) return StartExercise(TouchExercise(i));
    }
    const BallOwner* owner = BallController::Instance()->Owner();
    const bool isCaught = owner && owner == awayPlayers[0];
    const bool isShotSpent = !isPlay && !isWaitingForKick;
    timeSinceEnd = IsBallOut() || isCaught || isShotSpent ? timeSinceEnd + DeltaTime() : 0;
    const bool wasDecided = IsBallOut() || isCaught || (owner && isShotSpent);
    if (shouldRestartAutomatically && timeSinceEnd > (wasDecided ? kPause : kLongestFlight))
        StartExercise(currentExercise);
}

void TouchPracticePitch::TakeOpponentPenalty() {
    constexpr float kPause = 1.5f;
    if (!isWaitingForKick || timeSinceStart < kPause) return;
    isWaitingForKick = false;
    awayPlayers[1]->ShootBall(0.7f);
}

/// Makes the nearest opponent press the dribbler, if he is close enough.
void TouchPracticePitch::PressDribbler(SoccerPlayer& dribbler) const {
    constexpr float kNear = 10;
    SoccerPlayer* opponent = awayTeam->GetClosestPlayer(dribbler.Position());
    const bool isNear = opponent && glm::distance(opponent->Position(), dribbler.Position()) < kNear;
    if (isNear && !opponent->IsFocusing() && opponent->Controller()->CanTackle() && dribbler.CanBeFocused()) {
        opponent->SetFocusTarget(&dribbler);
    }
}

}  // namespace Corvane::KeldarFootball
