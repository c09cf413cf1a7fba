#include "game/training/host/LevelStage.h"

#include "engine/base/Format.h"
#include "game/control/footballer/PlayerController.h"
#include "game/control/touch/PlayerInputManager.h"
#include "game/control/widgets/PlayerSelector.h"
#include "game/control/widgets/PowerBooster.h"
#include "game/control/widgets/TutorialHand.h"
#include "game/foundation/app/GameInfo.h"
#include "game/match/crew/Weather.h"
#include "game/match/director/CameraFollowTarget.h"
#include "game/pitch/ball/BallController.h"
#include "game/pitch/footballer/FootballerLook.h"
#include "game/pitch/goal/Branka.h"
#include "game/pitch/marks/PenaltyArrow.h"
#include "game/pitch/marks/Sipka.h"
#include "game/pitch/marks/TackleIndicators.h"
#include "game/pitch/marks/TackleLine.h"
#include "game/pitch/regions/RegionFactory.h"
#include "game/pitch/stadium/Stadium.h"
#include "game/pitch/team/Team.h"
#include "game/training/host/LevelDisplay.h"
#include "game/training/host/PratciseData.h"

namespace Corvane::KeldarFootball {

void LevelStage::Describe(Type<LevelStage>& type) {
    type.Field("camera", &LevelStage::pratciseCamera);
    type.Field("controls", &LevelStage::gameControls);
    type.Field("directionArrow", &LevelStage::sipky);
    type.Field("arrow", &LevelStage::penaltyArrow);
    type.Field("powerBar", &LevelStage::powerBooster);
    type.Field("tackleLine", &LevelStage::tackleLine).MarkOptional();
    type.Field("marker", &LevelStage::playerSelector);
    type.Field("opponentMarker", &LevelStage::enemyPlayerSelector);
    type.Field("hand", &LevelStage::tutorialHand).MarkOptional();
    type.Fields<&LevelStage::bubble, &LevelStage::hintBubble, &LevelStage::weather>();
    type.Field("decoration", &LevelStage::pratciseFluff).MarkOptional();
    type.Fields<&LevelStage::playerPrefab, &LevelStage::goaliePrefab, &LevelStage::celebrationParticlesPrefab>();
    type.Field("scoreTextPrefab", &LevelStage::pratciseScoreTextPrefab);
}

// ---- Setup ----

void LevelStage::OnCreate() {
    GameBase::OnCreate();
    canShoot = true;
}

/// Finds the level and sets the friction of a rolling ball. This happens in OnEnable, because the ball precomputes its
/// trajectories in OnStart.
void LevelStage::OnEnable() {
    ball = BallController::Instance();
    FindLevel();
    if (def && def->rollDrag > 0) ball->Movement()->kickPhysics.ball.rollDrag = def->rollDrag;
}

void LevelStage::OnStart() {
    ball->OwnerChanged.Subscribe<&LevelStage::OnOwnerChanged>(this);
    pratciseCamera->CameraChanged.Subscribe<&LevelStage::OnCameraChanged>(this);
}

void LevelStage::OnDisable() {
    if (ball) ball->OwnerChanged.Unsubscribe<&LevelStage::OnOwnerChanged>(this);
    if (pratciseCamera) pratciseCamera->CameraChanged.Unsubscribe<&LevelStage::OnCameraChanged>(this);
}

void LevelStage::FindLevel() {
    const GameInfo& info = GameInfo::Instance();
    gameType = info.gameType;
    levelMode = &LevelMode::Find(gameType, info.pratciseId);
    careerDef = levelMode->FindLevel(info.pratciseId);
    if (careerDef && careerDef->pratciseId < 1) careerDef = nullptr;
    if (careerDef) def = Database::Get<PratciseDatabase>().GetPratciseById(careerDef->pratciseId);
}

Routine LevelStage::StartStadium() {
    World& world = GetWorld();
    const int id = careerDef ? careerDef->stadiumId : 0;
    const StadiumDefinition* stadium = id > 0 ? Database::Get<StadiumDatabase>().GetLevelDataById(id) : nullptr;
    const auto load =
        world.scenes.Load(stadium ? stadium->sceneId : Core::SceneStadionKingdom, SceneLoadMode::Additive);
    co_await PreloadFootballerData(world);  // while the stadium loads
    co_await load;
    const Stadium* loadedStadium = Stadium::Instance();
    if (loadedStadium && loadedStadium->CrowdSceneId() > 0)
        world.scenes.Load(loadedStadium->CrowdSceneId(), SceneLoadMode::Additive);
}

void LevelStage::SetupStadion(Stadium& stadium) {
    const StadiumField& field = *stadium.Field();
    regionFactory = field.GetObject().Get<class RegionFactory>();
    pratciseCamera->SetupClampByField(field.cameraClampMin, field.cameraClampMax);
}

/// Resets the on-screen controls and hides all markers. Activates the open-play camera first, because the controls use
/// it to measure swipes.
void LevelStage::PrepareControls() {
    pratciseCamera->SwitchCameraMode(Core::CameraModeDefault);
    pratciseCamera->ForceUpdate();
    gameControls->GetObject().SetActive(true);
    gameControls->LockJoystick(true);
    gameControls->SetArrows(sipky);
    playerSelector->SetAnchor(nullptr);
    enemyPlayerSelector->SetAnchor(nullptr);
    penaltyArrow->Hide();
    if (tackleLine) tackleLine->Show(false);
}

bool LevelStage::CreateScript() {
    Object* level = GetWorld().Spawn(def->data.Address());
    data = level ? level->Get<PratciseData>() : nullptr;
    if (data) data->Init(*def);
    return data;
}

void LevelStage::ChooseWeather() {
    const WeatherType randomWeather = WeatherType(GetWorld().random.Range(1, Core::CustomizationWeathers));
    weather->SetWeather(levelMode->IsAlwaysSunny() ? WeatherType::SunnyDay : randomWeather);
}

// ---- The controlled footballer ----

void LevelStage::OnOwnerChanged(BallOwner* owner) {
    const Team* team = owner ? owner->ParentTeam() : nullptr;
    const bool isPlayerTeam = team && team->isPlayerControlled;
    const bool isMarked = owner && !isPlayerTeam && owner->Type() == FieldObjectType::FieldPlayer;
    if (!enemyPlayerSelector->ForceHidden()) {
        enemyPlayerSelector->SetAnchor(isMarked ? owner->Controller()->selectorTransform.Get() : nullptr);
    }
    if (!owner) return;
    if (isPlayerTeam) SwitchControlledPlayer(owner);
    if (data) data->UpdateOnOwnerChanged(owner->GetObject());
}

void LevelStage::SwitchControlledPlayer(BallOwner* player) {
    using Player::v3::PlayerController;
    if (!player || !player->ParentTeam() || !player->ParentTeam()->isPlayerControlled) {
        return playerSelector->SetAnchor(nullptr);
    }
    if (player == controlledPlayer) return;
    auto* previous = controlledPlayer ? dynamic_cast<PlayerController*>(controlledPlayer->Controller()) : nullptr;
    if (controlledPlayer) {
        controlledPlayer->SetIsPlayerControlled(false);
        if (TackleIndicators* marks = controlledPlayer->Controller()->Indicators()) marks->Hide();
    }
    player->SetIsPlayerControlled(true);
    AbstractController& controller = *player->Controller();
    if (controller.Indicators()) controller.Indicators()->SetIsTackler(true);
    const bool isMarked = player->Type() != FieldObjectType::Goalkeeper && !playerSelector->ForceHidden();
    if (isMarked) playerSelector->SetAnchor(controller.selectorTransform);
    gameControls->SetCurrentController(&controller);
    controller.EnableArrow(showPlayerArrow);
    auto* next = dynamic_cast<PlayerController*>(&controller);
    if (next && previous && next != previous) next->TakeOverInput(*previous);
    controlledPlayer = player;
    PlayerSwitched.Raise(player);
}

void LevelStage::UpdatePlayerArrow() {
    gameControls->SipkyForceUpdate();
    if (controlledPlayer) controlledPlayer->Controller()->EnableArrow(showPlayerArrow);
}

/// Shows the markers above footballers only while an open-play camera is active.
void LevelStage::OnCameraChanged(const KeldarFootball::CameraMode&, int index) {
    static constexpr int kOpenPlayModes[] = {Core::CameraModeDefault, Core::CameraModeDefaultNoTilt,
                                             Core::CameraModeDefaultNoTiltWithOffset,
                                             Core::CameraModeDefaultNoTiltNoFocus, Core::CameraModeDefaultFOV};
    for (KeldarFootball::PlayerSelector* marker : {playerSelector.Get(), enemyPlayerSelector.Get()}) {
        if (!marker->ForceHidden()) marker->Show(std::ranges::count(kOpenPlayModes, index) > 0);
    }
}

int LevelStage::CameraMode() const { return pratciseCamera->CurrentModeIndex(); }

// ---- Called by the pitch and the controls ----

Team* LevelStage::OtherTeam(const Team* team) const {
    if (!team || !data || !data->teamA || !data->teamB) return nullptr;
    return Team::IsSameTeam(team, data->teamA)   ? data->teamB
           : Team::IsSameTeam(team, data->teamB) ? data->teamA
                                                 : nullptr;
}

void LevelStage::UpdateBallFlags(bool isGoal, bool isBehindGoal, bool isOut) {
    if (data) data->CheckFlags(isGoal, isBehindGoal, isOut);
}
void LevelStage::CheckpointEnter(Object& checkpoint, Object& other) {
    auto* zone = checkpoint.GetInParents<PratciseCheckpoint>();
    if (zone && !zone->isTrigger) zone->CheckpointEnter(other);
}
void LevelStage::NextStage() {
    if (data) data->Next();
}
bool LevelStage::HasLocalRefDistance(Vec3 ballPosition, float& squaredDistance) const {
    return data ? data->HasLocalRefDistance(ballPosition, squaredDistance)
                : LevelRules::HasLocalRefDistance(ballPosition, squaredDistance);
}
void LevelStage::NotifyPenaltyAngle(Vec2 angle) {
    if (data) data->NotifyPenaltyAngle(angle);
}
void LevelStage::CelebrationFinished(SoccerPlayer* player, int index) {
    if (data && player) data->CelebrationFinished(*player, index);
}
void LevelStage::CryFinished(SoccerPlayer* player, int index) {
    if (data && player) data->CryFinished(*player, index);
}

// ---- Scenery ----

void LevelStage::CreateScoreText(Vec3 position, int score, Color color, float size) {
    CreateScoreText(position, Format(score >= 0 ? "+{0}" : "{0}", score), color, size);
}
void LevelStage::CreateScoreText(Vec3 position, std::string_view score, Color color, float size) {
    Object* object = data ? GetWorld().Spawn(pratciseScoreTextPrefab, &data->GetObject()) : nullptr;
    if (auto* text = object ? object->Get<PratciseScoreText>() : nullptr) text->SetText(position, score, color, size);
}

void LevelStage::PratciseFluff(int pattern) {
    if (size_t(pattern) < pratciseFluff.size() && pratciseFluff[size_t(pattern)]) {
        pratciseFluff[size_t(pattern)]->SetActive(true);
    }
}

}  // namespace Corvane::KeldarFootball
