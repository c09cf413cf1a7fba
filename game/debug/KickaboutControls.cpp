#include "game/debug/KickaboutControls.h"

#include "engine/device/Input.h"
#include "game/debug/RegionsUI.h"
#include "game/pitch/ball/BallController.h"
#include "game/pitch/contracts/AbstractController.h"
#include "game/pitch/footballer/SoccerPlayer.h"
#include "game/pitch/marks/TackleIndicators.h"
#include "game/pitch/stadium/PlayCamera.h"
#include "game/pitch/team/Team.h"

namespace Corvane::KeldarFootball {

namespace {
const Register<KickaboutControls> kRegistered;
}

void KickaboutControls::Describe(Type<KickaboutControls>& type) {
    type.Field("match", &KickaboutControls::match);
    type.Field("home", &KickaboutControls::home);
    type.Field("away", &KickaboutControls::away);
    type.Field("overlay", &KickaboutControls::overlay);
    type.Field("eye", &KickaboutControls::eye);
    type.Field("marks", &KickaboutControls::marks);
}

void KickaboutControls::OnStart() {
    if (GetObject().GetScene()->detail == "regions") SwitchOverlay();
    BallController::Instance()->OwnerChanged.Subscribe<&KickaboutControls::OnOwnerChanged>(this);
}
void KickaboutControls::OnDisable() {
    if (BallController* ball = BallController::Instance()) {
        ball->OwnerChanged.Unsubscribe<&KickaboutControls::OnOwnerChanged>(this);
    }
}

// ---- Who is steered ----

void KickaboutControls::ToggleSteering() {
    isSteering = home->isPlayerControlled = !isSteering;
    if (!isSteering) return match->ReleaseControlledPlayer();
    BallOwner* owner = BallController::Instance()->Owner();
    const bool isOurs = owner && owner->ParentTeam() == home && owner->Type() == FieldObjectType::FieldPlayer;
    const Vec3 ball = BallController::Instance()->Position();
    match->SwitchControlledPlayer(isOurs ? owner : home->GetClosestPlayer(ball), false, false);
}

void KickaboutControls::SwitchPlayer() {
    const auto isFree = [](const SoccerPlayer& mate) { return !mate.IsPlayerControlled(); };
    SoccerPlayer* mate = home->GetClosestPlayer(BallController::Instance()->Position(), nullptr, false, isFree);
    if (isSteering && mate) match->SwitchControlledPlayer(mate, false, false);
}

void KickaboutControls::OnOwnerChanged(BallOwner* owner) {
    if (!isSteering || !owner || owner->ParentTeam() != home || !match->IsPlaying()) return;
    if (owner->Type() == FieldObjectType::FieldPlayer) match->SwitchControlledPlayer(owner, false, false);
}

void KickaboutControls::SwitchOverlay() {
    TeamAIBase* shown = overlay->GetObject().IsActive() ? overlay->AiTestTeam() : nullptr;
    overlay->GetObject().SetActive(shown != away->TeamAI());
    overlay->SelectTestTeam(shown ? away->TeamAI() : home->TeamAI());
}

void KickaboutControls::Update() {
    const Input& input = GetWorld().Use<Input>();
    if (input.WentDown(Key::Tab)) ToggleSteering();
    if (input.WentDown(Key::Q)) SwitchPlayer();
    if (input.WentDown(Key::G)) SwitchOverlay();
    auto* player = dynamic_cast<SoccerPlayer*>(match->controlledPlayer.Get());
    if (!isSteering || !player || !match->IsPlaying()) return;
    Steer(*player);
    Act(*player);
}

// ---- What he does ----

void KickaboutControls::Steer(SoccerPlayer& player) {
    const Input& input = GetWorld().Use<Input>();
    const BallController& ball = *BallController::Instance();
    const Vec2 stick(input.Axis("Horizontal"), input.Axis("Vertical"));
    AbstractController& legs = *player.Controller();
    if (stick != Vec2(0)) {
        legs.InputMovePlayerTo(Vec3(stick, 0), true, true, {});
    } else if (!ball.HasOwner() && !legs.IsLockedOnBall() && legs.MovePlayerTo(ball.Target(), true, false, {})) {
        legs.LockOnBall(true);
    }
    legs.UpdateSprint(input.IsDown(Key::Shift) && stick != Vec2(0));
}

void KickaboutControls::Act(SoccerPlayer& player) {
    constexpr float kPower = 0.65f;
    const Input& input = GetWorld().Use<Input>();
    const AbstractController& body = *player.Controller();
    if (player.HasBall()) {
        if (input.ButtonWentDown("Pass") && body.CanStartPass()) Pass(player);
        if (input.ButtonWentDown("Shoot") && body.CanStartShot()) player.ShootBall(kPower);
        if (input.ButtonWentDown("Special") && body.CanSpecialMove()) player.SpecialMove();
    } else if (body.CanTackle()) {
        if (input.ButtonWentDown("Pass")) Challenge(player);
        if (input.ButtonWentDown("Slide")) player.TacklePlayer(true);
    }
}

/// To the nearest team-mate in front of him, or else to the nearest one.
void KickaboutControls::Pass(SoccerPlayer& player) {
    constexpr float kAngle = 40, kLeastDistance = 6;
    const auto isAhead = [&](const SoccerPlayer& mate) {
        const Vec3 way = Flat(mate.Position() - player.Position());
        return glm::length(way) > kLeastDistance && AngleBetween(way, player.Forward()) < kAngle;
    };
    SoccerPlayer* mate = home->GetClosestPlayer(player.Position(), &player, false, isAhead);
    player.PassBall(mate ? mate : home->GetClosestPlayer(player.Position(), &player));
}

void KickaboutControls::Challenge(SoccerPlayer& player) {
    BallOwner* owner = BallController::Instance()->Owner();
    if (owner && owner->ParentTeam() != home) player.SetFocusTarget(owner, true);
}

// ---- What he sees ----

void KickaboutControls::LateStep() {
    PlaceMark();
    eye->Follow(BallController::Instance()->Position());
}

void KickaboutControls::PlaceMark() {
    constexpr float kAboveGrass = 0.04f;
    const BallOwner* player = isSteering ? match->controlledPlayer.Get() : nullptr;
    marks->SetIsTackler(player);
    if (player) marks->GetObject().SetPosition(Flat(player->Position()) + kUp * kAboveGrass);
}

}  // namespace Corvane::KeldarFootball
