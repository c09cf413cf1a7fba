#pragma once

#include "game/foundation/basics/GameTypes.h"

namespace Corvane::KeldarFootball {

class TackleLine;

/// The arrow that aims a set piece. This component's object is the base, which points along its right axis. The arrow
/// is rotated relative to the base by a yaw and an elevation in degrees.
class PenaltyArrow : public Component {
public:
    static void Describe(Type<PenaltyArrow>& type);

    void Setup(Vec3 position, float yaw);
    void SetValues(float xAngle, float yAngle);
    /// The horizontal direction of the arrow at a yaw.
    Vec3 DirectionAt(float xAngle) const { return Normalized(Flat(YawRotation(xAngle) * GetObject().Right())); }

    void SetConstraintsX(float min, float max);
    void SetConstraintsY(float min, float max);
    void ResetConstraints();
    Vec2 MinConstraints() const { return minAngles; }
    Vec2 MaxConstraints() const { return maxAngles; }
    float ClampX(float angle) const { return std::clamp(angle, minAngles.x, maxAngles.x); }
    float ClampY(float angle) const { return std::clamp(angle, minAngles.y, maxAngles.y); }

    /// Moves the end of the aim line on the grass to a point, until the arrow is rotated again.
    void SetAimLineEnd(Vec3 point);

    void SetScale(float scale);
    void SetLength(float length);
    void Show(bool visible = true, bool withAimLine = false);
    void Hide() { Show(false); }

private:
    static constexpr Vec2 kDefaultMinAngles{-30, 5}, kDefaultMaxAngles{30, 40};

    Ref<Object> arrow, arrowShadow;
    Ref<TackleLine> aimLine;
    float aimLineLength = 50;
    Vec2 minAngles = kDefaultMinAngles, maxAngles = kDefaultMaxAngles;
};

/// The current aim of a set piece in a match or level.
struct SetPieceAim {
    Ref<PenaltyArrow> arrow;
    Vec2 angle{0};            ///< yaw and elevation, as passed to BallController's kicks
    Vec3 direction{1, 0, 0};  ///< horizontal

    static SetPieceAim Current();
    /// The elevation, clamped to the limits of the arrow.
    float Elevation() const { return arrow ? arrow->ClampY(angle.y) : angle.y; }
    /// Converts the player's power, 0 to 1, to the power of the kick in percent.
    static int PowerPercent(float shotPower, float span) { return int(20 + Clamp01(shotPower) * span); }
    void HideArrow() const {
        if (arrow) arrow->Hide();
    }
};

}  // namespace Corvane::KeldarFootball
