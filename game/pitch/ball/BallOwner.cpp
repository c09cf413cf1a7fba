#include "game/pitch/ball/BallOwner.h"

#include "game/pitch/ball/BallController.h"
#include "game/pitch/contracts/AbstractController.h"
#include "game/pitch/footballer/KitElementMeshes.h"
#include "game/pitch/team/Team.h"

namespace Corvane::KeldarFootball {

void BallOwner::Describe(Engine::Type<BallOwner>& type) {
    type.Base<FieldObject>();
    type.Fields<&BallOwner::isDummy, &BallOwner::generation>();
}

void BallOwner::OnCreate() { controller = GetObject().Get<AbstractController>(); }

// ---- Position ----

Vec3 BallOwner::CameraAnchorPosition() const {
    const Object* camera = controller ? controller->cameraTransform.Get() : nullptr;
    if (!camera) return Position();
    const Vec3 position = camera->Position();
    return {position.x, controller->DefaultY(), position.z};
}

void BallOwner::PlaceOnGround(Vec3 position) {
    if (controller) position.y = controller->DefaultY();
    SetPosition(position);
}

void BallOwner::SetAngle(float degrees) {
    if (controller) controller->SetRotation(degrees);
}

// ---- Identity ----

bool BallOwner::Equals(const BallOwner* other) const {
    if (this == other) return true;
    return other && ID() == other->ID() && PlayerNumber() == other->PlayerNumber() &&
           Team::IsSameTeam(parentTeam, other->parentTeam);
}

void BallOwner::SetIsPlayerControlled(bool controlled) {
    isPlayerControlled = controlled;
    if (controller) controller->SetIsPlayerControlled(controlled);
}

void BallOwner::SetMaterials(const std::vector<Material>& materials) {
    if (materialsThirdGen.empty()) materialsThirdGen = materials;
    ApplyMaterials(GetObject(), materials);
}

void BallOwner::SetShirt(const Asset<Picture>& shirt) {
    for (std::vector<Material>* materials : {&materialsThirdGen, &GetObject().Get<SkinnedModel>()->materials})
        materials->at(size_t(FigurePart::Shirt)).picture = shirt;
}

// ---- The ball ----

void BallOwner::GiveBall(BallController* newBall, bool toHands, bool changeParent, bool /*shouldNotifyMatch*/) {
    if (!newBall) {
        ballInHands = false;
        if (BallController* held = ball) {
            held->GiveTo(nullptr);
            if (changeParent) held->SetParent(nullptr);
        }
        ball = nullptr;
        return;
    }
    if (!ball) {
        BallOwner* former = newBall->Owner();
        if (former && !former->Equals(this)) former->GiveBall(nullptr, false, false, true);
        ball = newBall;
        newBall->GiveTo(this);
    }
    ballInHands = toHands;
}

}  // namespace Corvane::KeldarFootball
