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
const Register<TouchPitch> kTouchPitch;
}

class TouchPitch::Level : public LevelRules {
public:
    explicit Level(TouchPitch& pitch) : pitch(pitch) {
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
        if (pitch.IsOver()) return;
        pitch.goals += goal;
        pitch.outs += !goal && (behindGoal || aut);
    }
    void NextStage() override {
        canShoot = false;
        pitch.KickTaken(false);
    }

private:
    TouchPitch& pitch;
};

// ---- Lifecycle ----

void TouchPitch::Describe(Type<TouchPitch>& type) {
    type.Base<PracticePitch>();
    type.UpdateOrder(-100);  // before the controls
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
    Stage(TouchSituation::OpenPlay);
}

void TouchPitch::OnDisable() {
    if (schemeBefore) StoredSettings::ToggleSwipe(*schemeBefore);
    if (BallController* ball = BallController::Instance()) {
        ball->OwnerChanged.Unsubscribe<&TouchPitch::OnOwnerChanged>(this);
    }
}

bool TouchPitch::BeginsSeries(std::string_view name) {
    if (!PracticePitch::BeginsSeries(name)) return false;
    comesBack = false;
    schemeBefore = StoredSettings::Swipe();
    return true;
}

// ---- Staging ----

void (TouchPitch::*const TouchPitch::kPlace[])() = {
    &TouchPitch::PlaceOpenPlay, &TouchPitch::PlaceFreeKick, &TouchPitch::PlaceCorner,        &TouchPitch::PlaceThrowIn,
    &TouchPitch::PlaceGoalKick, &TouchPitch::PlacePenalty,  &TouchPitch::PlacePenaltyAgainst};

void TouchPitch::Stage(TouchSituation next) {
    // GCC 12 with sanitizers calls the wrong function straight from the table.
    const auto placeFootballers = kPlace[size_t(next)];
    situation = next;
    controls->GetObject().SetActive(false);  // the controls find their host when they are activated again
    level.reset();
    if (next == TouchSituation::FreeKick) level = std::make_unique<Level>(*this);
    setPiece = {};
    isPenaltyShootout = next == TouchSituation::Penalty || next == TouchSituation::PenaltyAgainst;
    wasGK_KickIn = false;
    BeginControls();
    ToggleBrankaEnabled(true, true);
    for (Team* team : {home.Get(), away.Get()}) team->CancelActions();
    TakePlaces();
    isWaitingForKick = next != TouchSituation::OpenPlay;
    penaltyArrow->Hide();
    (this->*placeFootballers)();

    controls->LockJoystick(isWaitingForKick);
    // The marker would hide the aim of a taker.
    playerSelector->SetAnchor(isWaitingForKick ? nullptr : Pawn()->Controller()->selectorTransform.Get());
    goals = outs = 0;
    sinceStaged = timeOver = 0;
}

/// Hides the goal during a goal kick, because it would be between the goalkeeper and the camera.
void TouchPitch::ToggleBrankaEnabled(bool isLeft, bool on) {
    const Team& team = isLeft ? *home : *away;
    team.branka->GetObject().Parent()->SetActive(on);
}

void TouchPitch::PlaceOpenPlay() {
    GiveBall(*homePlayers[1]);
    SwitchControlledPlayer(homePlayers[1]);
    controls->SwitchByState();
}

void TouchPitch::StageOurs(SetPiece::Kind kind, const KickPlace& positions) {
    AimRange range = AimRange::Of(kind);
    range.elevation = (range.lowest.y + range.highest.y) / 2;
    StageKick({.kind = kind, .taker = homePlayers[1]}, positions, range);
}

void TouchPitch::PlaceFreeKick() {
    constexpr Vec3 kSpot{66, 0, 14}, kGoal{100, 0, 0};
    const Vec3 direction = Normalized(kGoal - kSpot);
    StageOurs(SetPiece::FreeKick, {kSpot, kSpot - direction * 4.0f, Degrees(std::atan2(direction.x, direction.z))});
}

void TouchPitch::PlaceCorner() {
    constexpr Vec3 kMates[] = {{88, 0, -8}, {84, 0, 6}, {72, 0, -14}};
    constexpr Vec3 kMarkers[] = {{92, 0, -3}, {88, 0, 10}};
    for (size_t i = 0; i < std::size(kMates); ++i) Place(*homePlayers[i + 2], kMates[i], 135);
    for (size_t i = 0; i < std::size(kMarkers); ++i) Place(*awayPlayers[i + 1], kMarkers[i], 180);
    StageOurs(SetPiece::Corner, KickPlace::Corner());
}

void TouchPitch::PlaceThrowIn() {
    Place(*homePlayers[2], {34, 0, -47}, 180);
    StageOurs(SetPiece::ThrowIn, KickPlace::ThrowIn(30));
}

void TouchPitch::PlaceGoalKick() {
    const KickPlace positions = KickPlace::GoalKick(FieldSide::Left);
    SoccerPlayer& keeper = *homePlayers[0];
    StageKick({.kind = SetPiece::GoalKick, .taker = &keeper, .side = FieldSide::Left}, positions,
              {.lowest = {-30, 15}, .highest = {30, 40}, .elevation = 27.5f});
    if (auto* controller = dynamic_cast<IBrankarController*>(keeper.Controller())) controller->KickinFromGround();
    Place(keeper, positions.taker, positions.heading);
    ToggleBrankaEnabled(true, false);
}

void TouchPitch::PlacePenalty() {
    StageKick({.kind = SetPiece::Penalty, .taker = homePlayers[1]}, KickPlace::Penalty(FieldSide::Right),
              {.lowest = {-30, 5}, .highest = {30, 40}, .elevation = 12});  // below the crossbar
}

void TouchPitch::PlacePenaltyAgainst() {
    StageKick({.kind = SetPiece::Penalty, .taker = awayPlayers[1], .isForHumanTeam = false, .side = FieldSide::Left},
              KickPlace::Penalty(FieldSide::Left), {});
}

// ---- Play ----

void TouchPitch::OnOwnerChanged(BallOwner* owner) {
    if (!isWaitingForKick) SwitchControlledPlayer(owner);
}

void TouchPitch::KickTaken(bool playGoesOn) {
    isWaitingForKick = false;
    penaltyArrow->Hide();
    if (playGoesOn) PlayOn();
}

void TouchPitch::Update() {
    constexpr float kPause = 2, kLongestFlight = 5, kSettling = 0.5f;
    sinceStaged += Delta();
    controls->inputEnabled = sinceStaged > kSettling;  // by then, all earlier actions have ended
    for (const auto* players : {&homePlayers, &awayPlayers}) {
        for (const Ref<SoccerPlayer>& player : *players) player->Tick(Delta());
    }
    if (situation == TouchSituation::PenaltyAgainst) TakeTheirPenalty();
    auto* dribbler = dynamic_cast<SoccerPlayer*>(BallController::Instance()->Owner());
    const bool isPlay = !level && IsPlaying();
    if (dribbler && !dribbler->IsGoalkeeper() && isPlay) {
        dribbler->ParentTeam() == home ? Press(*dribbler) : Dribble(*dribbler);
    }

    const Input& input = GetWorld().Use<Input>();
    if (input.WentDown(Key::Tab)) {
        StoredSettings::ToggleSwipe(!StoredSettings::Swipe());
        return Stage(situation);
    }
    for (int i = 0; i < int(TouchSituation::Count); ++i) {
        if (input.WentDown(Key(int(Key::Digit1) + i))) return Stage(TouchSituation(i));
    }
    const BallOwner* owner = BallController::Instance()->Owner();
    const bool isCaught = owner && owner == awayPlayers[0];
    const bool isShotSpent = !isPlay && !isWaitingForKick;
    timeOver = IsOver() || isCaught || isShotSpent ? timeOver + Delta() : 0;
    const bool wasDecided = IsOver() || isCaught || (owner && isShotSpent);
    if (comesBack && timeOver > (wasDecided ? kPause : kLongestFlight)) Stage(situation);
}

void TouchPitch::TakeTheirPenalty() {
    constexpr float kPause = 1.5f;
    if (!isWaitingForKick || sinceStaged < kPause) return;
    isWaitingForKick = false;
    awayPlayers[1]->ShootBall(0.7f);
}

/// Sends the nearest opponent to the dribbler if he is close enough.
void TouchPitch::Press(SoccerPlayer& dribbler) const {
    constexpr float kNear = 10;
    SoccerPlayer* opponent = away->GetClosestPlayer(dribbler.Position());
    const bool isNear = opponent && glm::distance(opponent->Position(), dribbler.Position()) < kNear;
    if (isNear && !opponent->IsFocusing() && opponent->Controller()->CanTackle() && dribbler.CanBeFocused()) {
        opponent->SetFocusTarget(&dribbler);
    }
}

}  // namespace Corvane::KeldarFootball
