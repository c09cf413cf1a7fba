#include "game/debug/tools/FootballerLabels.h"

#include "engine/base/EnumName.h"
#include "engine/base/Format.h"
#include "game/ai/AiTestPlayer.h"
#include "game/control/keeper/GoalkeeperBase.h"
#include "game/foundation/basics/UpdateOrder.h"
#include "game/legacy/control/NewPlayerController.h"
#include "game/pitch/contracts/AbstractController.h"
#include "game/pitch/contracts/GameBase.h"
#include "game/pitch/contracts/LevelRules.h"
#include "game/pitch/team/Team.h"

namespace Corvane::KeldarFootball {

namespace {

const ComponentRegistration<DebugNumber> kDebugNumber;
const ComponentRegistration<PlayerDebugLocal> kPlayerDebugLocal;
const ComponentRegistration<FootballerLabels> kFootballerLabels;

constexpr Color kHomeColor = Color::FromHex(0xffeb04), kAwayColor = Color::FromHex(0x00ff00);
constexpr float kLabelHeight = 5;

/// Moves a UI object to where `point` appears on screen, shifted down by `offset` layout units. Returns false if the
/// point is behind the camera.
bool MoveToScreenPoint(Object& object, Vec3 point, float offset = 0) {
    const Camera* camera = Camera::Main(object.GetWorld());
    const Vec3 viewportPoint = camera ? camera->WorldToViewport(point) : Vec3(-1);
    if (viewportPoint.z <= 0) return false;
    const Rect screen = object.Parent()->GetLayoutRect()->LocalRect();
    object.SetLocalPosition({screen.min + Vec2(viewportPoint) * screen.size - Vec2(0, offset), 0});
    return true;
}

/// The footballer's current action, as shown in his debug label: a kick or tackle, or otherwise the task given by the
/// AI.
std::string_view ActionName(const SoccerPlayer& player) {
    const GameBase* game = GameBase::Instance();
    const bool hasTask = game && game->IsPlaying() && !LevelRules::Instance();
    const auto* fieldPlayer = hasTask ? dynamic_cast<const AI::v2::AiTestPlayer*>(&player) : nullptr;
    const auto* keeper = dynamic_cast<const Player::v3::GoalkeeperBase*>(player.Controller());
    if (player.IsPlayerControlled() || player.State() > PlayerState::Moving) return EnumName(player.State());
    return keeper        ? EnumName(keeper->CurrentActivity())
           : fieldPlayer ? EnumName(fieldPlayer->CurrentTask())
                         : EnumName(player.State());
}

}  // namespace

// ---- Numbers ----

void DebugNumber::Describe(Type<DebugNumber>& type) {
    type.SetLateUpdateOrder(LateUpdateOrder::kAfterCamera);
    type.Fields<&DebugNumber::text, &DebugNumber::offset>();
}

void DebugNumber::UpdateValue(float value) { text->SetContent(Format("{0:0.000}", value)); }

void DebugNumber::LateUpdate() {
    text->SetEnabled(trackedPlayer && MoveToScreenPoint(GetObject(), trackedPlayer->Position(), offset));
}

// ---- Labels ----

void PlayerDebugLocal::Describe(Type<PlayerDebugLocal>& type) {
    type.SetLateUpdateOrder(LateUpdateOrder::kAfterCamera);
    type.Fields<&PlayerDebugLocal::label, &PlayerDebugLocal::marker>();
}

void PlayerDebugLocal::LateUpdate() {
    const bool isVisible = parentPlayer && parentPlayer->GetObject().IsActive() &&
                           MoveToScreenPoint(GetObject(), parentPlayer->Position() + kUp * kLabelHeight);
    label->SetEnabled(isVisible);
    marker->SetEnabled(isVisible);
    if (!isVisible) return;
    const Team* team = parentPlayer->ParentTeam();
    marker->color = team && team->teamSide == TeamSide::Away ? kAwayColor : kHomeColor;
    label->SetContent(ActionName(*parentPlayer));
}

// ---- All footballers ----

void FootballerLabels::Describe(Type<FootballerLabels>& type) {
    type.Fields<&FootballerLabels::numbers, &FootballerLabels::params>();
}

bool FootballerLabels::HasLabel(const SoccerPlayer& player) const {
    return std::ranges::any_of(labels, [&](const Ref<PlayerDebugLocal>& mark) { return mark->Player() == &player; });
}

void FootballerLabels::Update() {
    for (const Ref<PlayerDebugLocal>& mark : labels) {
        if (!mark->Player()) mark->GetObject().Destroy();
    }
    std::erase_if(labels, [](const Ref<PlayerDebugLocal>& mark) { return !mark || !mark->Player(); });
    const SoccerPlayer* controlled = nullptr;
    std::vector<const SoccerPlayer*> unmarked;
    GetWorld().ForEach<SoccerPlayer>([&](const SoccerPlayer& player) {
        if (player.IsPlayerControlled()) controlled = &player;
        if (!HasLabel(player)) unmarked.push_back(&player);
    });
    for (const SoccerPlayer* player : unmarked) {
        labels.push_back(GetWorld().Spawn("debug/footballer", &GetObject())->Get<PlayerDebugLocal>());
        labels.back()->SetPlayer(*player);
    }
    const AbstractController* controller = controlled ? controlled->Controller() : nullptr;
    for (const Ref<DebugNumber>& number : numbers)
        number->SetTrackedPlayer(controller ? &controller->GetObject() : nullptr);
    const auto* secondGeneration = dynamic_cast<const Player::v2::NewPlayerController*>(controller);
    params->SetContent(secondGeneration ? secondGeneration->DebugText() : "");
    if (!controller) return;
    numbers[0]->UpdateValue(controller->Speed());
    numbers[1]->UpdateValue(controller->RealAvgSpeed());
}

}  // namespace Corvane::KeldarFootball
