#include "game/debug/pitches/TouchPitch.h"

#include "engine/device/Input.h"
#include "game/control/touch/PlayerInputManager.h"
#include "game/control/widgets/PlayerSelector.h"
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
const ComponentRegistration<TouchPitch> kTouchPitch;
}

class TouchPitch::FreeKickRules : public LevelRules {
public:
    explicit FreeKickRules(TouchPitch& pitch) : pitch(pitch) {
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
    void UpdateBallFlags(bool goal, bool behindGoal, bool aut) override {
        if (pitch.IsBallOut()) return;
        pitch.goalCount += goal;
        pitch.outOfPlayCount += !goal && (behindGoal || aut);
    }
    void NextStage() override {
        canShoot = false;
        pitch.OnKickTaken(false);
    }

private:
    TouchPitch& pitch;
};

// ---- Lifecycle ----

void TouchPitch::Describe(Type<TouchPitch>& type) {
    type.Base<PracticePitch>();
    type.SetUpdateOrder(-100);  // update before the controls
}

void TouchPitch::OnStart() {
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
    BallController::Instance()->OwnerChanged.Subscribe<&TouchPitch::OnOwnerChanged>(this);
    StartExercise(TouchSituation::OpenPlay);
}

void TouchPitch::OnDisable() {
    if (savedSwipeSetting) StoredSettings::ToggleSwipe(*savedSwipeSetting);
    if (BallController* ball = BallController::Instance()) {
        ball->OwnerChanged.Unsubscribe<&TouchPitch::OnOwnerChanged>(this);
    }
}

bool TouchPitch::ShouldRunTestSeries(std::string_view seriesName) {
    if (!PracticePitch::ShouldRunTestSeries(seriesName)) return false;
    shouldRestartAutomatically = false;
    savedSwipeSetting = StoredSettings::Swipe();
    return true;
}

// ---- Staging ----

void (TouchPitch::*const TouchPitch::kPlacementFunctions[])() = {
    &TouchPitch::PlaceOpenPlay, &TouchPitch::PlaceFreeKick, &TouchPitch::PlaceCorner,        &TouchPitch::PlaceThrowIn,
    &TouchPitch::PlaceGoalKick, &TouchPitch::PlacePenalty,  &TouchPitch::PlacePenaltyAgainst};

void TouchPitch::StartExercise(TouchSituation newExercise) {
    // Workaround: GCC 12 with sanitizers calls the wrong function if the pointer isn't stored in a variable first.
    const auto setUpExercise = kPlacementFunctions[size_t(newExercise)];
    situation = newExercise;
    controls->GetObject().SetActive(false);  // the controls look up their host when they are reactivated
    freeKickRules.reset();
    if (newExercise == TouchSituation::FreeKick) freeKickRules = std::make_unique<FreeKickRules>(*this);
    setPiece = {};
    isPenaltyShootout = newExercise == TouchSituation::Penalty || newExercise == TouchSituation::PenaltyAgainst;
    wasGK_KickIn = false;
    ActivateControls();
    ToggleBrankaEnabled(true, true);
    for (Team* team : {homeTeam.Get(), awayTeam.Get()}) team->CancelActions();
    ResetPositions();
    isWaitingForKick = newExercise != TouchSituation::OpenPlay;
    penaltyArrow->Hide();
    (this->*setUpExercise)();

    controls->LockJoystick(isWaitingForKick);
    // Hide the marker above the taker, because it would cover his target.
    playerSelector->SetAnchor(isWaitingForKick ? nullptr
                                               : ControlledFootballer()->Controller()->selectorTransform.Get());
    goalCount = outOfPlayCount = 0;
    timeSinceStaged = timeSinceOver = 0;
}

/// Shows or hides a goal. The goal is hidden during a goal kick, because it would be between the camera and the
/// goalkeeper.
void TouchPitch::ToggleBrankaEnabled(bool isLeft, bool on) {
    const Team& team = isLeft ? *homeTeam : *awayTeam;
    team.branka->GetObject().Parent()->SetActive(on);
}

void TouchPitch::PlaceOpenPlay() {
    GiveBall(*homePlayers[1]);
    SwitchControlledPlayer(homePlayers[1]);
    controls->SwitchByState();
}

void TouchPitch::SetUpOwnSetPiece(SetPiece::Kind kind, const KickPositions& positions) {
    AimRange range = AimRange::DefaultFor(kind);
    range.initialElevation = (range.minAngles.y + range.maxAngles.y) / 2;
    SetUpSetPiece({.kind = kind, .taker = homePlayers[1]}, positions, range);
}

void TouchPitch::PlaceFreeKick() {
    constexpr Vec3 kSpot{66, 0, 14}, kGoal{100, 0, 0};
    const Vec3 direction = Normalized(kGoal - kSpot);
    SetUpOwnSetPiece(SetPiece::FreeKick,
                     {kSpot, kSpot - direction * 4.0f, Degrees(std::atan2(direction.x, direction.z))});
}

void TouchPitch::PlaceCorner() {
    constexpr Vec3 kTeammates[] = {{88, 0, -8}, {84, 0, 6}, {72, 0, -14}};
    constexpr Vec3 kMarkers[] = {{92, 0, -3}, {88, 0, 10}};
    for (size_t i = 0; i < std::size(kTeammates); ++i) PlaceFootballer(*homePlayers[i + 2], kTeammates[i], 135);
    for (size_t i = 0; i < std::size(kMarkers); ++i) PlaceFootballer(*awayPlayers[i + 1], kMarkers[i], 180);
    SetUpOwnSetPiece(SetPiece::Corner, KickPositions::Corner());
}

void TouchPitch::PlaceThrowIn() {
    PlaceFootballer(*homePlayers[2], {34, 0, -47}, 180);
    SetUpOwnSetPiece(SetPiece::ThrowIn, KickPositions::ThrowIn(30));
}

void TouchPitch::PlaceGoalKick() {
    const KickPositions positions = KickPositions::GoalKick(FieldSide::Left);
    SoccerPlayer& keeper = *homePlayers[0];
    SetUpSetPiece({.kind = SetPiece::GoalKick, .taker = &keeper, .side = FieldSide::Left}, positions,
                  {.minAngles = {-30, 15}, .maxAngles = {30, 40}, .initialElevation = 27.5f});
    if (auto* controller = dynamic_cast<IBrankarController*>(keeper.Controller())) controller->KickinFromGround();
    PlaceFootballer(keeper, positions.takerPosition, positions.heading);
    ToggleBrankaEnabled(true, false);
}

void TouchPitch::PlacePenalty() {
    SetUpSetPiece({.kind = SetPiece::Penalty, .taker = homePlayers[1]}, KickPositions::Penalty(FieldSide::Right),
                  {.minAngles = {-30, 5}, .maxAngles = {30, 40}, .initialElevation = 12});  // below the crossbar
}

void TouchPitch::PlacePenaltyAgainst() {
    SetUpSetPiece(
        {.kind = SetPiece::Penalty, .taker = awayPlayers[1], .isForHumanTeam = false, .side = FieldSide::Left},
        KickPositions::Penalty(FieldSide::Left), {});
}

// ---- Play ----

void TouchPitch::OnOwnerChanged(BallOwner* owner) {
    if (!isWaitingForKick) SwitchControlledPlayer(owner);
}

void TouchPitch::OnKickTaken(bool shouldResumePlay) {
    isWaitingForKick = false;
    penaltyArrow->Hide();
    if (shouldResumePlay) EndSetPiece();
}

void TouchPitch::Update() {
    constexpr float kPause = 2, kLongestFlight = 5, kSettling = 0.5f;
    timeSinceStaged += DeltaTime();
    controls->inputEnabled = timeSinceStaged > kSettling;  // by then, all earlier actions have ended
    for (const auto* players : {&homePlayers, &awayPlayers}) {
        for (const Ref<SoccerPlayer>& player : *players) player->Tick(DeltaTime());
    }
    if (situation == TouchSituation::PenaltyAgainst) TakeOpponentPenalty();
    auto* dribbler = dynamic_cast<SoccerPlayer*>(BallController::Instance()->Owner());
    const bool isPlay = !freeKickRules && IsPlaying();
    if (dribbler && !dribbler->IsGoalkeeper() && isPlay) {
        dribbler->ParentTeam() == homeTeam ? PressDribbler(*dribbler) : DribbleAcross(*dribbler);
    }

    const Input& input = GetWorld().GetService<Input>();
    if (input.WasKeyPressed(Key::Tab)) {
        StoredSettings::ToggleSwipe(!StoredSettings::Swipe());
        return StartExercise(situation);
    }
    for (int i = 0; i < int(TouchSituation::Count); ++i) {
        if (input.WasKeyPressed(Key(int(Key::Digit1) + i))) return StartExercise(TouchSituation(i));
    }
    const BallOwner* owner = BallController::Instance()->Owner();
    const bool isCaught = owner && owner == awayPlayers[0];
    const bool isShotSpent = !isPlay && !isWaitingForKick;
    timeSinceOver = IsBallOut() || isCaught || isShotSpent ? timeSinceOver + DeltaTime() : 0;
    const bool wasDecided = IsBallOut() || isCaught || (owner && isShotSpent);
    if (shouldRestartAutomatically && timeSinceOver > (wasDecided ? kPause : kLongestFlight)) StartExercise(situation);
}

void TouchPitch::TakeOpponentPenalty() {
    constexpr float kPause = 1.5f;
    if (!isWaitingForKick || timeSinceStaged < kPause) return;
    isWaitingForKick = false;
    awayPlayers[1]->ShootBall(0.7f);
}

/// Makes the nearest opponent press the dribbler, if he is close enough.
void TouchPitch::PressDribbler(SoccerPlayer& dribbler) const {
    constexpr float kNear = 10;
    SoccerPlayer* opponent = awayTeam->GetClosestPlayer(dribbler.Position());
    const bool isNear = opponent && glm::distance(opponent->Position(), dribbler.Position()) < kNear;
    if (isNear && !opponent->IsFocusing() && opponent->Controller()->CanTackle() && dribbler.CanBeFocused()) {
        opponent->SetFocusTarget(&dribbler);
    }
}

}  // namespace Corvane::KeldarFootball
