#include "game/pitch/marks/FollowShadow.h"

#include "engine/draw/Models.h"
#include "game/pitch/ball/BallController.h"
#include "game/pitch/footballer/SoccerPlayer.h"

namespace Corvane::KeldarFootball {

namespace {
const Register<FollowShadowBall> kFollowShadowBall;
}  // namespace

void FollowShadow::Describe(Type<FollowShadow>& type) {
    type.LateOrder(50);  // after ball and footballers
    type.Fields<&FollowShadow::maxHeight, &FollowShadow::minAlpha>();
    type.Field("height", &FollowShadow::defaultY);
}

void FollowShadow::OnCreate() { spot = GetObject().Get<Model>(); }

void FollowShadow::Follow(Vec3 position, bool force) {
    const Vec3 ground(position.x, defaultY, position.z), moved = ground - lastPosition;
    if (!spot || maxHeight < 1 || (!force && glm::dot(moved, moved) < 1e-10f)) return;
    lastPosition = ground;
    GetObject().SetPosition(ground);
    spot->materials.front().color.a = baseAlpha * Lerp(1, minAlpha, position.y / maxHeight);
}

// ---- The ball's shadow ----

void FollowShadowBall::Describe(Type<FollowShadowBall>& type) {
    type.Base<FollowShadow>();
    type.Fields<&FollowShadowBall::ball, &FollowShadowBall::showIfOwnerByPlayer>();
}

void FollowShadowBall::LateStep() {
    if (!spot) return;
    const bool isShown = ball->GetObject().IsActive() && (showIfOwnerByPlayer || !ball->HasOwner());
    spot->SetEnabled(isShown);
    if (isShown) Follow(ball->Position());
}

}  // namespace Corvane::KeldarFootball
