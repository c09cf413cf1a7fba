#include "game/pitch/stadium/Stadium.h"

#include "engine/physics/Collider.h"
#include "engine/sound/Sound.h"
#include "game/pitch/contracts/AbstractController.h"
#include "game/pitch/contracts/GameBase.h"
#include "game/pitch/footballer/SoccerPlayer.h"
#include "game/pitch/goal/Branka.h"
#include "game/pitch/team/Team.h"

namespace Corvane::KeldarFootball {

namespace {
const ComponentRegistration<Stadium> kStadium;
const ComponentRegistration<StadiumField> kStadiumField;
const ComponentRegistration<StadiumCorner> kStadiumCorner;
}  // namespace

void StadiumDefinition::Describe(Type<StadiumDefinition>& type) {
    type.Base<BaseDatabaseDefinition>();
    type.Fields<&StadiumDefinition::sceneId>();
}

// ---- The pitch ----

void StadiumField::Describe(Type<StadiumField>& type) {
    type.Fields<&StadiumField::cameraClampMin, &StadiumField::cameraClampMax>();
}

float StadiumField::Width() const {
    const Collider* box = GetObject().Get<Collider>();
    return box ? box->Size().x / 2 : 0;
}
float StadiumField::Height() const {
    const Collider* box = GetObject().Get<Collider>();
    return box ? box->Size().z / 2 : 0;
}

void StadiumCorner::Describe(Type<StadiumCorner>& type) {
    type.Field("camera", &StadiumCorner::cameraPosition);
    type.Field("player", &StadiumCorner::playerPosition);
    type.Field("ball", &StadiumCorner::ballPosition);
}

// ---- Anchors ----

void StadiumSide::Describe(Type<StadiumSide>& type) {
    type.Fields<&StadiumSide::branka, &StadiumSide::refBranka>();
    type.Field("stadiumEntry", &StadiumSide::stadiumEntryPosition);
    type.Field("fieldEntry", &StadiumSide::fieldEntryPosition);
    type.Fields<&StadiumSide::celebrationSpot, &StadiumSide::ballPenaltyPoint, &StadiumSide::playerPenaltyPoint,
                &StadiumSide::goalShootPoint>();
    type.Field("kickinBall", &StadiumSide::kickinPositionBall);
    type.Field("kickinGoalie", &StadiumSide::kickinPositionGoalie);
    type.Fields<&StadiumSide::bottomCorner, &StadiumSide::topCorner, &StadiumSide::startRotation,
                &StadiumSide::penaltyZ, &StadiumSide::matchfinishZ>();
}

void Stadium::Describe(Type<Stadium>& type) {
    type.Field("left", &Stadium::leftSide);
    type.Field("right", &Stadium::rightSide);
    type.Fields<&Stadium::field>();
    type.Field("fieldEntryBanner", &Stadium::fieldEntryBanner).MarkOptional();
    type.Fields<&Stadium::kickoffPosition>();
    type.Field("trophyHolderPosition", &Stadium::trophyHolderPosition).MarkOptional();
    type.Fields<&Stadium::kickoffAttackers, &Stadium::kickoffDefenders, &Stadium::penaltyXMin, &Stadium::penaltyXMax,
                &Stadium::defenseFormation, &Stadium::attackFormation, &Stadium::trophyPositions,
                &Stadium::crowdSceneId>();
    type.Field("bannersParent", &Stadium::bannersParent).MarkOptional();
    type.Field("stadiumMain", &Stadium::stadiumMain).MarkOptional();
}

Branka* Stadium::GetBranka(FieldSide side) const { return Side(side).branka; }
Branka* Stadium::RefBranka(FieldSide side) const { return Side(side).refBranka; }
StadiumCorner* Stadium::Corner(FieldSide side, StadiumCornerSide corner) const {
    return corner == StadiumCornerSide::Bottom ? Side(side).bottomCorner : Side(side).topCorner;
}

void Stadium::OnCreate() {
    if (!instance) instance = this;
    if (crowdSceneId > 0)
        GetWorld().GetService<SoundSystem>().Preload("crowd");  // the crowd loads last, but must be audible immediately
}

void Stadium::OnStart() {
    const auto yawOf = [](Object* root) { return root ? ToEuler(root->LocalRotation()).y : 0; };
    mainYaw = yawOf(stadiumMain);
    bannersYaw = yawOf(bannersParent);
    if (GameBase* game = GameBase::Instance()) game->SetupStadion(*this);
}

// ---- Areas of the pitch ----

namespace {
bool IsBeyond(float x, float line, FieldSide side) { return side == FieldSide::Right ? x > line : x < line; }
}  // namespace

bool Stadium::IsInPenaltyZ(Vec3 position) const { return position.z >= penaltyXMin && position.z <= penaltyXMax; }

bool Stadium::IsInPenaltyArea(Vec3 position, FieldSide side) const {
    constexpr float kGoalLine = 100;
    return IsInPenaltyZ(position) && IsBeyond(position.x, Side(side).penaltyZ, side) &&
           std::abs(position.x) < kGoalLine;
}

bool Stadium::IsInPenaltyArea(Vec3 position, FieldSide side, Vec3& clampedPosition) const {
    constexpr float kMargin = 2;
    clampedPosition = position;
    clampedPosition.z = std::clamp(position.z, penaltyXMin + kMargin, penaltyXMax - kMargin);
    const float line = Side(side).penaltyZ + kMargin * OutwardSign(side);
    if ((position.x - line) * OutwardSign(side) < 0) clampedPosition.x = line;
    return clampedPosition == position;
}

bool Stadium::IsWithinPenalty(Vec3 position, FieldSide side) const {
    if (position.z < penaltyXMin + 1 || position.z > penaltyXMax - 1) return false;
    const float line = Side(side).penaltyZ - 0.25f;  // shifted towards -x on both halves
    return side == FieldSide::Right ? position.x >= line : position.x <= line;
}

Vec3 Stadium::PenaltySafePosition(Vec3 position, FieldSide side) const {
    constexpr float kDistance = 10;
    if (IsInPenaltyArea(position, side)) position.x = Side(side).penaltyZ - kDistance * OutwardSign(side);
    return position;
}

bool Stadium::IsInAttackingPosition(Vec3 position, FieldSide side) const {
    return IsBeyond(position.x, Side(side).matchfinishZ, Opposite(side));
}

bool Stadium::IsInAttackingPosition(Vec3 ball) const {
    return ball.x > leftSide.matchfinishZ || ball.x < rightSide.matchfinishZ;
}

bool Stadium::IsInsideField(Vec3 position, Vec3& clampedPosition) const {
    clampedPosition = position;
    if (const float width = field->Width(); width > 0) {
        clampedPosition.x = std::clamp(position.x, -width - AllowedFieldOutside.x, width + AllowedFieldOutside.x);
    }
    if (const float height = field->Height(); height > 0) {
        clampedPosition.z = std::clamp(position.z, -height - AllowedFieldOutside.y, height + AllowedFieldOutside.y);
    }
    return clampedPosition == position;
}

// ---- Kick-off and scenery ----

void Stadium::ApplyKickOffPositions(Team& team, bool isAttacker) const {
    const auto& positions = isAttacker ? kickoffAttackers : kickoffDefenders;
    size_t next = 0;
    for (int slot = team.PlayerCount() - (isAttacker ? 2 : 1); slot >= 0 && next < positions.size(); --slot) {
        SoccerPlayer* player = team.GetPlayer(slot);
        if (!player || player->Type() == FieldObjectType::Goalkeeper) continue;
        player->PlaceOnGround(Vec3(positions[next].x, 0, positions[next].y) * UpfieldSign(team.fieldSide));
        ++next;
    }
}

void Stadium::SetupSide(bool opposite) {
    const auto rotate = [&](Object* root, float yaw) {
        if (root) root->SetLocalRotation(YawRotation(yaw + (opposite ? 180.0f : 0.0f)));
    };
    rotate(stadiumMain, mainYaw);
    rotate(bannersParent, bannersYaw);
}

}  // namespace Corvane::KeldarFootball
