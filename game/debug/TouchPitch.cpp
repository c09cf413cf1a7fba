#include "game/debug/TouchPitch.h"

#include "engine/device/Input.h"
#include "game/control/footballer/PlayerController.h"
#include "game/control/touch/PlayerInputManager.h"
#include "game/control/widgets/PlayerSelector.h"
#include "game/control/widgets/PowerBooster.h"
#include "game/foundation/saves/StoredSettings.h"
#include "game/match/director/CameraFollowTarget.h"
#include "game/pitch/ball/BallController.h"
#include "game/pitch/contracts/AbstractController.h"
#include "game/pitch/contracts/GameSettings.h"
#include "game/pitch/contracts/IBrankarController.h"
#include "game/pitch/goal/Branka.h"
#include "game/pitch/marks/PenaltyArrow.h"
#include "game/pitch/marks/Sipka.h"
#include "game/pitch/stadium/Stadium.h"
#include "game/pitch/team/Team.h"

namespace Corvane::KeldarFootball {

namespace {

const Register<TouchPitch> kTouchPitch;

/// Where everybody stands in open play, the keepers aside.
constexpr Vec3 kHomePlaces[] = {{0, 0, 0}, {28, 0, 22}, {26, 0, -12}, {-18, 0, 18}};
constexpr Vec3 kAwayPlaces[] = {{15, 0, 12}, {14, 0, -6}};

std::vector<SoccerPlayer*> Pointers(const std::vector<Ref<SoccerPlayer>>& players) {
    return {players.begin(), players.end()};
}

}  // namespace

// ---- The hosts ----

class TouchPitch::Match : public MatchRules {
public:
    explicit Match(TouchPitch& pitch) : pitch(pitch) {}

    bool IsPlaying() const override { return !setPiece; }
    Team* OtherTeam(const Team* team) const override { return team == pitch.home ? pitch.away : pitch.home; }
    void SwitchControlledPlayer(BallOwner* player, bool, bool) override { pitch.Steer(player); }
    void ThrowStart() override { pitch.KickTaken(true); }
    void CornerKickStart() override { pitch.KickTaken(true); }
    void PenaltyShotStart(bool) override { pitch.KickTaken(setPiece.kind == SetPiece::GoalKick); }
    /// His own goal would hide the keeper who kicks from the ground.
    void ToggleBrankaEnabled(bool isLeft, bool on) override {
        const Team& team = isLeft ? *pitch.home : *pitch.away;
        team.branka->GetObject().Parent()->SetActive(on);
    }
    void Goal(Team*, bool) override { ++pitch.goals; }
    void BehindGoal(Branka*, BallOwner*, bool) override { ++pitch.outs; }
    void Aut(bool, bool) override { ++pitch.outs; }

private:
    TouchPitch& pitch;
};

class TouchPitch::Level : public LevelRules {
public:
    explicit Level(TouchPitch& pitch) : pitch(pitch) { canShoot = true; }

    Team* OtherTeam(const Team* team) const override { return team == pitch.home ? pitch.away : pitch.home; }
    void SwitchControlledPlayer(BallOwner* player, bool, bool) override { pitch.Steer(player); }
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

GameBase& TouchPitch::Host() const { return match ? static_cast<GameBase&>(*match) : *level; }

void TouchPitch::MakeHost() {
    match.reset();
    level.reset();
    if (situation == TouchSituation::FreeKick) {
        level = std::make_unique<Level>(*this);
    } else {
        match = std::make_unique<Match>(*this);
        match->gameSettings = settings;
        match->isPenaltyShootout = kSetUps[size_t(situation)].kind == SetPiece::Penalty;
    }
    Host().penaltyArrow = arrow;
    Host().playerSelector = marker;
    Host().powerBooster = controls->GetObject().GetInChildren<PowerBooster>();
}

// ---- Life ----

void TouchPitch::Describe(Engine::Type<TouchPitch>& type) {
    type.UpdateOrder(-100);  // before the controls
    type.Field("home", &TouchPitch::home);
    type.Field("away", &TouchPitch::away);
    type.Field("homePlayers", &TouchPitch::homePlayers);
    type.Field("awayPlayers", &TouchPitch::awayPlayers);
    type.Field("eye", &TouchPitch::eye);
    type.Field("controls", &TouchPitch::controls);
    type.Field("directionArrow", &TouchPitch::directionArrow);
    type.Field("arrow", &TouchPitch::arrow);
    type.Field("marker", &TouchPitch::marker);
    type.Field("settings", &TouchPitch::settings);
}

void TouchPitch::OnCreate() { MakeHost(); }

void TouchPitch::OnStart() {
    home->SetPlayers(Pointers(homePlayers));
    away->SetPlayers(Pointers(awayPlayers));
    int number = 1;
    for (const auto* players : {&homePlayers, &awayPlayers}) {
        for (const Ref<SoccerPlayer>& player : *players) {
            const Vec3 place = player->Position();
            TeamFormationPosition slot{TeamPositionType::Midfielder, TeamPositionSide::Center, place, place, place};
            if (player->IsGoalkeeper()) slot.type = TeamPositionType::Goalkeeper;
            player->SetPlayerNumber(number++);
            player->SetupFormation(slot, false);
        }
    }
    const StadiumField& field = *Stadium::Instance()->Field();
    eye->SetupClampByField(field.cameraClampMin, field.cameraClampMax);
    home->SetupBrankarByFieldSide();
    away->SetupBrankarByFieldSide();
    BallController::Instance()->OwnerChanged.Subscribe<&TouchPitch::OnOwnerChanged>(this);
    Stage(TouchSituation::OpenPlay);
}

void TouchPitch::OnDisable() {
    if (BallController* ball = BallController::Instance()) {
        ball->OwnerChanged.Unsubscribe<&TouchPitch::OnOwnerChanged>(this);
    }
}

// ---- Staging ----

const TouchPitch::SetUp TouchPitch::kSetUps[] = {
    {SetPiece::None, Core::CameraModeDefault, &TouchPitch::PlaceOpenPlay},
    {SetPiece::FreeKick, Core::CameraModeFreeKick, &TouchPitch::PlaceFreeKick},
    {SetPiece::Corner, Core::CameraModeCorner, &TouchPitch::PlaceCorner},
    {SetPiece::ThrowIn, Core::CameraModeCorner, &TouchPitch::PlaceThrowIn},
    {SetPiece::GoalKick, Core::CameraModeFreeKick, &TouchPitch::PlaceGoalKick},
    {SetPiece::Penalty, Core::CameraModePenaltyAway, &TouchPitch::PlacePenalty},
    {SetPiece::Penalty, Core::CameraModePenaltyHome, &TouchPitch::PlacePenaltyAgainst},
};

void TouchPitch::Stage(TouchSituation next) {
    const SetUp& setUp = kSetUps[size_t(next)];
    const auto place = setUp.place;  // GCC 12 calls the wrong one straight from the table when it looks for faults
    situation = next;
    controls->GetObject().SetActive(false);  // it looks for its host when it comes back
    MakeHost();
    BeginControls();
    home->branka->GetObject().Parent()->SetActive(true);
    PlaceEverybody();
    isWaitingForKick = next != TouchSituation::OpenPlay;
    arrow->Hide();
    (this->*place)();

    controls->LockJoystick(isWaitingForKick);
    // Over a taker it would hide where he aims.
    marker->SetAnchor(isWaitingForKick ? nullptr : pawn->Controller()->selectorTransform.Get());
    goals = outs = 0;
    sinceStaged = timeOver = 0;
}

/// They measure swipes with the camera on the centre spot.
void TouchPitch::BeginControls() {
    eye->SwitchCameraMode(Core::CameraModeDefault);
    eye->SetTarget(Stadium::Instance()->KickoffPosition());
    eye->ForceUpdate();
    eye->SetTarget(nullptr);
    controls->GetObject().SetActive(true);
    controls->SetTeams(home, away);
    controls->SetArrows(directionArrow);
    controls->OnStart();
}

void TouchPitch::Place(SoccerPlayer& player, Vec3 position, float yaw) const {
    player.SetPosition(position, true);
    player.SetAngle(yaw);
}

void TouchPitch::PlaceEverybody() {
    BallController& ball = *BallController::Instance();
    for (const auto* players : {&homePlayers, &awayPlayers}) {
        for (const Ref<SoccerPlayer>& player : *players) {
            if (player->HasBall()) player->GiveBall(nullptr);
            player->SafeUnlock();
            ball.Unlock(player);
            player->ClearFocus();
            player->StopAll(true);
            player->Controller()->ForceStop();
            if (player->IsGoalkeeper()) player->Controller()->ResetPosition(true);
        }
    }
    for (size_t i = 0; i < std::size(kHomePlaces); ++i) Place(*homePlayers[i + 1], kHomePlaces[i], 90);
    for (size_t i = 0; i < std::size(kAwayPlaces); ++i) Place(*awayPlayers[i + 1], kAwayPlaces[i], -90);
}

void TouchPitch::PutBall(Vec3 position) const {
    BallController& ball = *BallController::Instance();
    ball.UpdateOwnership(nullptr, true);
    ball.SetParent(nullptr);
    ball.Stop();
    ball.SetPosition(position, true);
    ball.ResetFlags();
    ball.BlockAut(false);
}

void TouchPitch::PlaceOpenPlay() {
    SoccerPlayer& man = *homePlayers[1];
    PutBall(man.Position());
    man.GiveBall(BallController::Instance());
    Steer(&man);
    controls->SwitchByState();
}

void TouchPitch::PrepareKick(SoccerPlayer& taker, Vec3 ballAt, Vec3 takerAt, float heading,
                             const std::optional<AimRange>& own) {
    const SetUp& setUp = kSetUps[size_t(situation)];
    PutBall(ballAt);
    BallController::Instance()->UpdateOwnership(&taker, true);
    Place(taker, takerAt, heading);
    const FieldSide side = setUp.kind == SetPiece::GoalKick ? FieldSide::Left : FieldSide::Right;
    Host().setPiece = {.kind = setUp.kind, .taker = &taker, .side = side, .mayBeTaken = true};
    AimRange range = own.value_or(AimRange::Of(setUp.kind));
    if (!own) range.elevation = (range.lowest.y + range.highest.y) / 2;
    StageSetPiece(ballAt, heading, range);
    eye->LookAlongKick(setUp.camera, ballAt, heading);
}

void TouchPitch::PlaceFreeKick() {
    constexpr Vec3 kSpot{66, 0, 14}, kGoal{100, 0, 0};
    const Vec3 way = Normalized(kGoal - kSpot);
    PrepareKick(*homePlayers[1], kSpot, kSpot - way * 4.0f, Degrees(std::atan2(way.x, way.z)));
}

void TouchPitch::PlaceCorner() {
    const StadiumCorner& corner = *Stadium::Instance()->Corner(FieldSide::Right, StadiumCornerSide::Bottom);
    constexpr Vec3 kMates[] = {{88, 0, -8}, {84, 0, 6}, {72, 0, -14}};
    constexpr Vec3 kMarkers[] = {{92, 0, -3}, {88, 0, 10}};
    for (size_t i = 0; i < std::size(kMates); ++i) Place(*homePlayers[i + 2], kMates[i], 135);
    for (size_t i = 0; i < std::size(kMarkers); ++i) Place(*awayPlayers[i + 1], kMarkers[i], 180);
    PrepareKick(*homePlayers[1], corner.BallPosition()->Position(), corner.PlayerPosition()->Position(),
                corner.PlayerPosition()->Heading());
}

void TouchPitch::PlaceThrowIn() {
    constexpr Vec3 kSpot{30, 0, -64.26f};
    SoccerPlayer& thrower = *homePlayers[1];
    Place(*homePlayers[2], {34, 0, -47}, 180);
    PrepareKick(thrower, kSpot, kSpot, 0);
    thrower.GiveBall(BallController::Instance(), true);
    thrower.Controller()->ThrowAnim(kZero, true);
}

void TouchPitch::PlaceGoalKick() {
    const Stadium& stadium = *Stadium::Instance();
    const Object& place = *stadium.KickinPositionGoalie(FieldSide::Left);
    SoccerPlayer& keeper = *homePlayers[0];
    PrepareKick(keeper, stadium.KickinPositionBall(FieldSide::Left)->Position(), place.Position(), place.Heading(),
                AimRange{.lowest = {-30, 15}, .highest = {30, 40}, .elevation = 27.5f});
    if (auto* hands = dynamic_cast<IBrankarController*>(keeper.Controller())) hands->KickinFromGround();
    Place(keeper, place.Position(), place.Heading());
    match->ToggleBrankaEnabled(true, false);
}

void TouchPitch::PlacePenalty() {
    const Stadium& stadium = *Stadium::Instance();
    const Object& taker = *stadium.PlayerPenaltyPoint(FieldSide::Right);
    PrepareKick(*homePlayers[1], stadium.BallPenaltyPoint(FieldSide::Right)->Position(), taker.Position(),
                taker.Heading(), AimRange{.lowest = {-30, 5}, .highest = {30, 40}, .elevation = 12});  // below the bar
}

void TouchPitch::PlacePenaltyAgainst() {
    const Stadium& stadium = *Stadium::Instance();
    const Object& taker = *stadium.PlayerPenaltyPoint(FieldSide::Left);
    const Vec3 spot = stadium.BallPenaltyPoint(FieldSide::Left)->Position();
    PutBall(spot);
    BallController::Instance()->UpdateOwnership(awayPlayers[1], true);
    Place(*awayPlayers[1], taker.Position(), taker.Heading());
    Host().setPiece = {.kind = SetPiece::Penalty,
                       .taker = awayPlayers[1],
                       .isHumans = false,
                       .side = FieldSide::Left,
                       .mayBeTaken = true};
    Steer(homePlayers[0]);
    controls->SwitchByState();
    eye->LookAlongKick(kSetUps[size_t(situation)].camera, spot, taker.Heading());
}

// ---- Play ----

void TouchPitch::Steer(BallOwner* player) {
    auto* next = dynamic_cast<SoccerPlayer*>(player);
    if (!next || next->ParentTeam() != home || next == pawn) {
        if (next && next == pawn) controls->SetCurrentController(next->Controller());
        return;
    }
    using Player::v3::PlayerController;
    auto* former = pawn ? dynamic_cast<PlayerController*>(pawn->Controller()) : nullptr;
    if (pawn) {
        pawn->ClearFocus();
        pawn->SetIsPlayerControlled(false);
    }
    pawn = next;
    next->SetIsPlayerControlled(true);
    controls->SetCurrentController(next->Controller());
    if (auto* legs = dynamic_cast<PlayerController*>(next->Controller()); legs && former) legs->ContinueInput(*former);
    marker->SetAnchor(next->Controller()->selectorTransform);
    if (match) {
        match->controlledPlayer = next;
        match->PlayerSwitched.Raise(next);
    } else {
        level->controlledPlayer = next;
        level->PlayerSwitched.Raise(next);
    }
}

void TouchPitch::OnOwnerChanged(BallOwner* owner) {
    if (owner && owner->ParentTeam() == home && !isWaitingForKick) Steer(owner);
}

void TouchPitch::KickTaken(bool playGoesOn) {
    arrow->Hide();
    isWaitingForKick = false;
    if (!playGoesOn || !match) return;
    match->setPiece = {};
    eye->SwitchCameraMode(Core::CameraModeDefault);
    marker->SetAnchor(pawn->Controller()->selectorTransform);
    controls->SwitchByState();
    controls->LockJoystick(false);
}

bool TouchPitch::IsOver() const { return goals + outs > 0; }

void TouchPitch::Update() {
    constexpr float kPause = 2, kLongestFlight = 5, kSettling = 0.5f;
    sinceStaged += Delta();
    controls->inputEnabled = sinceStaged > kSettling;  // by then nobody finishes what he did before
    for (const auto* players : {&homePlayers, &awayPlayers}) {
        for (const Ref<SoccerPlayer>& player : *players) player->Tick(Delta());
    }
    if (situation == TouchSituation::PenaltyAgainst) TakeTheirPenalty();
    auto* dribbler = dynamic_cast<SoccerPlayer*>(BallController::Instance()->Owner());
    if (dribbler && !dribbler->IsGoalkeeper() && match && match->IsPlaying()) {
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
    const bool isPlay = match && match->IsPlaying();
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

/// An opponent with the ball runs to and fro across the pitch.
void TouchPitch::Dribble(SoccerPlayer& opponent) const {
    constexpr float kFarthest = 20;
    if (opponent.Controller()->IsMoving()) return;
    const Vec3 at = opponent.Position();
    opponent.MovePlayerTo({at.x, 0, at.z > 0 ? -kFarthest : kFarthest}, false);
}

/// Who is near comes for the ball.
void TouchPitch::Press(SoccerPlayer& dribbler) const {
    constexpr float kNear = 10;
    SoccerPlayer* opponent = away->GetClosestPlayer(dribbler.Position());
    const bool isNear = opponent && glm::distance(opponent->Position(), dribbler.Position()) < kNear;
    if (isNear && !opponent->IsFocusing() && opponent->Controller()->CanTackle() && dribbler.CanBeFocused()) {
        opponent->SetFocusTarget(&dribbler, false);
    }
}

}  // namespace Corvane::KeldarFootball
