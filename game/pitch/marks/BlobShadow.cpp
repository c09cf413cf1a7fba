#include "game/pitch/marks/BlobShadow.h"

#include "engine/draw/Models.h"
#include "game/foundation/basics/UpdateOrder.h"
#include "game/pitch/ball/BallController.h"
#include "game/pitch/footballer/SoccerPlayer.h"

namespace Corvane::KeldarFootball {

namespace {
const ComponentRegistration<FollowShadowBall> kFollowShadowBall;
}  // namespace

void BlobShadow::Describe(Type<BlobShadow>& type) {
    type.SetLateUpdateOrder(LateUpdateOrder::kBlobShadow);
    type.Fields<&BlobShadow::maxHeight, &BlobShadow::minAlpha>();
    type.Field("height", &BlobShadow::defaultY);
}

void BlobShadow::OnCreate() { shadowModel = GetObject().Get<Model>(); }

void BlobShadow::MoveBelow(Vec3 position, bool force) {
    const Vec3 ground(position.x, defaultY, position.z), moved = ground - lastPosition;
    if (!shadowModel || maxHeight < 1 || (!force && glm::dot(moved, moved) < 1e-10f)) return;
    lastPosition = ground;
    GetObject().SetPosition(ground);
    shadowModel->materials.front().color.a = baseAlpha * Lerp(1, minAlpha, position.y / maxHeight);
}

// ---- The ball's shadow ----

void FollowShadowBall::Describe(Type<FollowShadowBall>& type) {
    type.Base<BlobShadow>();
    type.Fields<&FollowShadowBall::ball, &FollowShadowBall::showIfOwnerByPlayer>();
}

void FollowShadowBall::LateUpdate() {
    if (!shadowModel) return;
    const bool isShown = ball->GetObject().IsActive() && (showIfOwnerByPlayer || !ball->HasOwner());
    shadowModel->SetEnabled(isShown);
    if (isShown) MoveBelow(ball->Position());
}

}  // namespace Corvane::KeldarFootball
