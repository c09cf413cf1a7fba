#include "game/pitch/footballer/SoccerPlayer.h"

#include "game/catalogue/PlayerDefinition.h"
#include "game/modes/TeamSheet.h"
#include "game/pitch/ball/BallController.h"
#include "game/pitch/contracts/AbstractController.h"
#include "game/pitch/contracts/GameSettings.h"
#include "game/pitch/contracts/IBrankarController.h"
#include "game/pitch/contracts/LevelRules.h"
#include "game/pitch/contracts/MatchRules.h"
#include "game/pitch/contracts/TeamAIBase.h"
#include "game/pitch/regions/RegionFactory.h"
#include "game/pitch/stadium/Stadium.h"
#include "game/pitch/team/Team.h"

namespace Corvane::KeldarFootball {

namespace {
const Register<SoccerPlayer> kSoccerPlayer;
constexpr double kTackleTimeout = 0.3;
}  // namespace

void SoccerPlayer::Describe(Engine::Type<SoccerPlayer>& type) { type.Base<BallOwner>(); }

void SoccerPlayer::OnCreate() {
    BallOwner::OnCreate();
    if (!controller) Fail("a footballer needs a controller");
    regions = GetObject().Get<class Regions>();
}

void SoccerPlayer::OnEnable() {
    BallController* ball = BallController::Instance();
    if (ball && IsGoalkeeper()) ball->OwnerChanged.Subscribe<&SoccerPlayer::ForgetPass>(this);
}

void SoccerPlayer::OnDisable() {
    if (BallController* ball = BallController::Instance())
        ball->OwnerChanged.Unsubscribe<&SoccerPlayer::ForgetPass>(this);
}

// ---- Who he is ----

int SoccerPlayer::ID() const { return playerDef ? playerDef->playerId : 0; }

void SoccerPlayer::SetupData(Team* team, int number, const TeamPlayerDefinition* definition) {
    parentTeam = team;
    playerDef = definition;
    SetPlayerNumber(definition ? TeamSheet::Of(*definition).number : number);
}

void SoccerPlayer::SetupDataPratcise(Team* team, int number) {
    parentTeam = team;
    SetPlayerNumber(number);
    controller->SetAnimSpeed(1);
}

void SoccerPlayer::SetupDefinitions(const TeamDefinition* team, const TeamPlayerDefinition* player) {
    if (parentTeam && !parentTeam->teamDefinition) parentTeam->teamDefinition = team;
    playerDef = player;
}

void SoccerPlayer::Setup() {
    const auto read = [](ProceduralAnimation::Reach& reach, const ProceduralAnimation* animation, float speed) {
        if (animation) reach = animation->GetProceduralParams(speed);
    };
    read(tackle, controller->GetTackleAnimation(), controller->TackleAnimSpeedMod());
    if (const ProceduralAnimation* animation = controller->GetTackleAnimation()) {
        firstTry = animation->FirstTry(controller->TackleAnimSpeedMod());
    }
    read(slide, controller->GetSlideAnimation(), controller->TackleAnimSpeedMod());
    read(gkTackleLeft, controller->GetZakrokAnimation(true), controller->ZakrokAnimSpeedMod());
    read(gkTackleRight, controller->GetZakrokAnimation(false), controller->ZakrokAnimSpeedMod());
}

void SoccerPlayer::ChangeState(PlayerState next, bool force) {
    if (state == next && !force) return;
    state = next;
    LocalPlayerChanged.Raise();
}

IBrankarController* SoccerPlayer::KeeperController() const {
    return dynamic_cast<IBrankarController*>(controller.Get());
}

Vec3 SoccerPlayer::OnGround(Vec3 point) const { return {point.x, controller->DefaultY(), point.z}; }

bool SoccerPlayer::IsHumanTeam() const { return parentTeam && parentTeam->isPlayerControlled; }

// ---- What he can do ----

bool SoccerPlayer::CanMove() const {
    const GameBase* game = GameBase::Instance();
    if (IsGoalkeeper() && game && game->FacesPenalty()) return !isLocked && !HasBall();
    return generation == int(PlayerGeneration::Third) || !isLocked;
}

bool SoccerPlayer::CanBeTackled() const { return !isLocked && !isThrowIn && GetWorld().clock.Time() >= safeUntil; }

void SoccerPlayer::BeSafeFromTackles() { safeUntil = GetWorld().clock.Time() + kTackleTimeout; }

void SoccerPlayer::SafeUnlock() {
    if (!isLocked) return;
    Lock(false);
    if (HasBall()) ball->Unlock(this);
}

bool SoccerPlayer::AllowSprint() {
    const MatchRules* match = MatchRules::Instance();
    return match && match->gameSettings && match->gameSettings->allowSprint;
}

bool SoccerPlayer::GameIsPlaying() {
    const MatchRules* match = MatchRules::Instance();
    return !match || match->IsPlaying();
}

// ---- His place ----

void SoccerPlayer::SetupFormation(const TeamFormationPosition& slot, bool resetPosition) {
    aiFormationPosition = slot;
    ResetRegions(resetPosition);
}

void SoccerPlayer::SetupFormation(const RegionFactory& grid, const FormationPosition& slot, bool resetPosition) {
    if (!regions) Fail("a footballer who plays by regions needs his own");
    regions->Setup(grid);
    formationPosition = slot;
    ResetRegions(resetPosition);
}

void SoccerPlayer::ResetRegions(bool resetPosition) {
    const FieldSide side = parentTeam ? parentTeam->fieldSide : FieldSide::Left;
    if (formationPosition) {
        const auto cell = [&](int index) { return &regions->IndexToRegion(index, side); };
        defenseRegion = cell(formationPosition->defenseRegionIndex);
        attackRegion = cell(formationPosition->attackRegionIndex);
        if (!IsGoalkeeper()) {
            moveAreaStart = cell(formationPosition->moveStartIndex);
            moveAreaEnd = cell(formationPosition->moveEndIndex);
        }
    }
    if (aiFormationPosition) {
        const auto place = [&](Vec3 point) {
            if (!parentTeam) return point;
            point = parentTeam->GetObject().PointToWorld(point);
            return side == FieldSide::Left ? Vec3(-point.x, point.y, -point.z) : point;
        };
        positionType = aiFormationPosition->type;
        positionSide = aiFormationPosition->side;
        defaultFormationPosition = place(aiFormationPosition->defaultPosition);
        defenseFormationPosition = place(aiFormationPosition->defendingPosition);
        offenseFormationPosition = place(aiFormationPosition->attackingPosition);
        const TeamAIBase* ai = parentTeam ? parentTeam->TeamAI() : nullptr;
        const class Regions* shared = ai ? ai->Regions() : nullptr;
        if (shared) attackRegion = &shared->WorldPosToRegion(offenseFormationPosition);
    }
    if (resetPosition && (aiFormationPosition || formationPosition)) ResetPosition();
}

const Region& SoccerPlayer::RegionByPosition(Vec3 position) const {
    return regions ? regions->WorldPosToRegion(position) : Region::kInvalid;
}

Vec3 SoccerPlayer::GetPositionByLerp(float /*teamLerp*/) const { return defaultFormationPosition; }

void SoccerPlayer::ResetPosition(std::optional<float> teamLerp) {
    StopMovement();
    const bool hasRegion = defenseRegion && defenseRegion->IsValid();
    PutOnGrass(hasRegion  ? regions->RegionToWorldPos(*defenseRegion)
               : teamLerp ? GetPositionByLerp(*teamLerp)
                          : defaultFormationPosition);
    BeSafeFromTackles();
    isPasee = false;
}

void SoccerPlayer::StartPlaying() {
    ChangeState(PlayerState::Idle, true);
    isPasee = false;
    PlayerStartedPlaying.Raise();
}

// ---- Movement ----

bool SoccerPlayer::MovePlayerTo(Vec3 destination, bool allowSprint) {
    return controller->MovePlayerTo(destination, allowSprint, false, {});
}
bool SoccerPlayer::MovePlayerTowards(Vec3 direction, bool allowSprint) {
    return controller->MovePlayerTo(direction, allowSprint, true, {});
}

bool SoccerPlayer::MoveAndChangeState(Vec3 destination, bool allowSprint) {
    const bool hasStarted = MovePlayerTo(destination, allowSprint);
    if (hasStarted) ChangeState(PlayerState::Moving);
    return hasStarted;
}
bool SoccerPlayer::MoveTowardsAndChangeState(Vec3 direction, bool allowSprint) {
    const bool hasStarted = MovePlayerTowards(direction, allowSprint);
    if (hasStarted) ChangeState(PlayerState::Moving);
    return hasStarted;
}

bool SoccerPlayer::Walk() {
    GiveBall(nullptr);
    return controller->Walk();
}

void SoccerPlayer::StopMovement() { controller->StopCharacter(); }
void SoccerPlayer::Relax() {
    StopMovement();
    ClearFocus();
}
void SoccerPlayer::StopAll() {
    controller->StopAtOnce();
    ClearFocus();
}
void SoccerPlayer::FinishMoving() { ChangeState(PlayerState::Idle); }

void SoccerPlayer::Vybeh(Vec3 entry) {
    const bool hasRegion = defenseRegion && defenseRegion->IsValid();
    const Vec3 place = hasRegion ? regions->RegionToWorldPos(*defenseRegion) : defaultFormationPosition;
    controller->Vybeh(OnGround(entry), OnGround(place), [this] { controller->Stretch(true); });
}

void SoccerPlayer::DoSatne(bool opposite) {
    const Stadium* stadium = Stadium::Instance();
    if (!stadium || !parentTeam) return;
    const FieldSide side = parentTeam->fieldSide;
    Vec3 path[] = {stadium->FieldEntryPosition(side)->Position(), stadium->StadiumEntryPosition(side)->Position()};
    if (opposite) {
        for (Vec3& point : path) point.z = -point.z;
    }
    controller->LookAt(OnGround(path[0]));
    controller->MovePlayerOnPath(path, false, false, {});
}

// ---- The ball ----

void SoccerPlayer::GiveBall(BallController* given, bool toHands, bool changeParent, bool callback) {
    if (IsGoalkeeper()) {
        GiveBallGk(given, toHands, changeParent, callback);
    } else {
        GiveBallDefault(given, toHands, changeParent);
    }
    lastPosWithBall = Position();
}

void SoccerPlayer::GiveBallGk(BallController* given, bool toHands, bool changeParent, bool callback) {
    const float height = given ? given->Position().y : 0;
    BallOwner::GiveBall(given, toHands, changeParent, false);
    if (given && changeParent) controller->ChangeBallAnchor(toHands);
    controller->GiveBall(HasBall(), toHands);

    MatchRules* match = MatchRules::Instance();
    if (!match) return;
    IBrankarController* keeper = KeeperController();
    if (given && match->FacesPenalty() && keeper && !controller->IsAnimating()) keeper->GrabBall(height);

    const bool isNews = match->IsPenalty() || (match->IsPlaying() && !IsHumanTeam());
    if (callback && HasBall() && isNews) match->SetGoalKeeperHasBall();
}

void SoccerPlayer::GiveBallDefault(BallController* given, bool toHands, bool changeParent) {
    BeSafeFromTackles();
    isThrowIn = canDoOneTimeShot = false;
    if (given && !IsPlayerControlled()) {
        switchTarget = nullptr;
        canDoOneTimeShot = given->IsPassed() && !given->CanBeFocused();  // it still flies
    }
    BallOwner::GiveBall(given, toHands, changeParent, false);
    if (given && changeParent) controller->ChangeBallAnchor(toHands);
    controller->GiveBall(given != nullptr, toHands);
}

void SoccerPlayer::SetIsPasee() {
    isPasee = true;
    desiredPaseePosition.reset();
}
void SoccerPlayer::SetIsPasee(Vec3 desired) {
    SetIsPasee();
    if (MatchRules::Instance()) desiredPaseePosition = desired;
}
bool SoccerPlayer::HasDesiredPaseePosition(Vec3& position) const {
    position = desiredPaseePosition.value_or(kZero);
    return desiredPaseePosition.has_value();
}
bool SoccerPlayer::IsAfterBall() const { return isPasee || (IsPlayerControlled() && controller->IsLockedOnBall()); }
void SoccerPlayer::ForgetPass(BallOwner* owner) {
    if (owner) isPasee = false;
}

void SoccerPlayer::SetShotPower(float power) { shotPower = Lerp(shotPowerMin, shotPowerMax, power); }
void SoccerPlayer::SetShotPowerLerp(float min, float max) {
    shotPowerMax = Clamp01(max);
    shotPowerMin = std::min(Clamp01(min), shotPowerMax);
}

}  // namespace Corvane::KeldarFootball
