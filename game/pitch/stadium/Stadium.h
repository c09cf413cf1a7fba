#pragma once

#include "game/foundation/basics/Database.h"
#include "game/pitch/team/Formations.h"

namespace Corvane::KeldarFootball {

class Branka;
class Team;

/// The pitch. Its size is defined by a flat box collider centred on the origin.
class StadiumField : public Component {
public:
    static void Describe(Type<StadiumField>& type);
    Vec3 cameraClampMin{-100, 0, -60}, cameraClampMax{100, 0, 60};
    /// Half the length of the pitch, along x. Height() is half the width of the pitch, along z.
    float Width() const;
    float Height() const;
};

/// The positions of the camera, the taker and the ball for a corner kick.
class StadiumCorner : public Component {
public:
    static void Describe(Type<StadiumCorner>& type);
    Object* CameraPosition() const { return cameraPosition; }
    Object* PlayerPosition() const { return playerPosition; }
    Object* BallPosition() const { return ballPosition; }

private:
    Ref<Object> cameraPosition, playerPosition, ballPosition;
};

/// Important positions in one half of the stadium, such as the penalty spot. Despite their names, `penaltyZ` and
/// `matchfinishZ` are x coordinates.
struct StadiumSide {
    static void Describe(Type<StadiumSide>& type);
    Ref<Branka> branka, refBranka;
    Ref<Object> stadiumEntryPosition, fieldEntryPosition, celebrationSpot, ballPenaltyPoint, playerPenaltyPoint;
    Ref<Object> goalShootPoint, kickinPositionBall, kickinPositionGoalie;
    Ref<StadiumCorner> bottomCorner, topCorner;
    float startRotation = 0;
    float penaltyZ = 0;
    float matchfinishZ = 0;  ///< the x coordinate beyond which the team that defends this half is attacking
};

/// Provides important positions in the stadium, and checks whether a point is in a certain area of the pitch. Despite
/// their names, `penaltyXMin` and `penaltyXMax` are z coordinates.
class Stadium : public Component {
public:
    static void Describe(Type<Stadium>& type);
    /// The scene's stadium, or nullptr.
    static Stadium* Instance() { return instance; }
    /// How far outside the pitch a point may be (along x and z) and still count as inside.
    static constexpr Vec2 AllowedFieldOutside{5, 2};

    // ---- Anchors of a half ----

    const StadiumSide& Side(FieldSide side) const { return side == FieldSide::Left ? leftSide : rightSide; }
    Branka* GetBranka(FieldSide side) const;
    Branka* RefBranka(FieldSide side) const;
    Object* StadiumEntryPosition(FieldSide side) const { return Side(side).stadiumEntryPosition; }
    Object* FieldEntryPosition(FieldSide side) const { return Side(side).fieldEntryPosition; }
    Object* CelebrationSpot(FieldSide side) const { return Side(side).celebrationSpot; }
    Object* BallPenaltyPoint(FieldSide side) const { return Side(side).ballPenaltyPoint; }
    Object* PlayerPenaltyPoint(FieldSide side) const { return Side(side).playerPenaltyPoint; }
    Object* GoalShootPoint(FieldSide side) const { return Side(side).goalShootPoint; }
    Object* KickinPositionBall(FieldSide side) const { return Side(side).kickinPositionBall; }
    Object* KickinPositionGoalie(FieldSide side) const { return Side(side).kickinPositionGoalie; }
    float StartRotation(FieldSide side) const { return Side(side).startRotation; }
    StadiumCorner* Corner(FieldSide side, StadiumCornerSide corner) const;

    StadiumField* Field() const { return field; }
    Object* KickoffPosition() const { return kickoffPosition; }
    Object* TrophyHolderPosition() const { return trophyHolderPosition; }
    Object* FieldEntryBanner() const { return fieldEntryBanner; }
    const CornerKickFormation& DefenseCornerFormation() const { return defenseFormation; }
    const CornerKickFormation& AttackCornerFormation() const { return attackFormation; }
    const TeamPositionsBase& TrophyPositions() const { return trophyPositions; }
    int CrowdSceneId() const { return crowdSceneId; }

    // ---- Areas of the pitch ----

    bool IsInPenaltyZ(Vec3 position) const;
    bool IsInPenaltyArea(Vec3 position, FieldSide side) const;
    /// Whether a point is inside the penalty area and at least two units from its edge. Sets `clampedPosition` to the
    /// nearest point for which this is true.
    bool IsInPenaltyArea(Vec3 position, FieldSide side, Vec3& clampedPosition) const;
    bool IsWithinPenalty(Vec3 position, FieldSide side) const;
    /// The position itself or, if it is in the penalty area, a point in front of that area.
    Vec3 PenaltySafePosition(Vec3 position, FieldSide side) const;
    /// Whether a position is so far up the pitch that the team defending `side` is attacking.
    bool IsInAttackingPosition(Vec3 position, FieldSide side) const;
    bool IsInAttackingPosition(Vec3 ball) const;
    bool IsInsideField(Vec3 position, Vec3& clampedPosition) const;

    // ---- Scenery ----

    void ApplyKickOffPositions(Team& team, bool isAttacker) const;
    /// Rotates the stands and boards by 180 degrees if `opposite` is true. This simulates a change of ends, because the
    /// goals and teams stay in place.
    void SetupSide(bool opposite);

    void OnCreate() override;
    void OnStart() override;

private:
    StadiumSide leftSide, rightSide;
    Ref<StadiumField> field;
    Ref<Object> fieldEntryBanner, kickoffPosition, trophyHolderPosition;
    std::vector<Vec2> kickoffAttackers, kickoffDefenders;  // positions for a team on the left half
    float penaltyXMin = -36, penaltyXMax = 36;
    CornerKickFormation defenseFormation, attackFormation;
    TeamPositionsBase trophyPositions;
    int crowdSceneId = 0;
    Ref<Object> bannersParent, stadiumMain;
    float mainYaw = 0, bannersYaw = 0;

    static inline Ref<Stadium> instance;
};

struct StadiumDefinition : BaseDatabaseDefinition {
    static void Describe(Type<StadiumDefinition>& type);
    int sceneId = 0;
};
using StadiumDatabase = BaseLevelDatabase<StadiumDefinition>;
template <>
inline constexpr std::string_view DatabaseName<StadiumDatabase> = "stadiums";

}  // namespace Corvane::KeldarFootball
