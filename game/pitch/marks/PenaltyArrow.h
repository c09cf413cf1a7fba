#pragma once

#include "game/foundation/basics/GameTypes.h"

namespace Corvane::KeldarFootball {

class TackleLine;

/// The arrow with which the player aims a set piece. Its yaw and elevation (in degrees) are relative to the right axis
/// of this component's object.
class PenaltyArrow : public Component {
public:
    static void Describe(Type<PenaltyArrow>& type);

    void Setup(Vec3 position, float yaw);
    void SetValues(float xAngle, float yAngle);
    /// Returns the horizontal direction in which the arrow points at a given yaw.
    Vec3 DirectionAt(float xAngle) const { return Normalized(Flat(YawRotation(xAngle) * GetObject().Right())); }

    void SetConstraintsX(float min, float max);
    void SetConstraintsY(float min, float max);
    void ResetConstraints();
    Vec2 MinConstraints() const { return minAngles; }
    Vec2 MaxConstraints() const { return maxAngles; }
    float ClampX(float angle) const { return std::clamp(angle, minAngles.x, maxAngles.x); }
    float ClampY(float angle) const { return std::clamp(angle, minAngles.y, maxAngles.y); }

    /// Sets where the aim line on the grass ends. Rotating the arrow resets it.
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
    /// Returns the elevation, clamped to the limits of the arrow.
    float Elevation() const { return arrow ? arrow->ClampY(angle.y) : angle.y; }
    /// Converts the player's shot power (0 to 1) to the power of the kick in percent, which ranges from 20 to 20 +
    /// `span`.
    static int PowerPercent(float shotPower, float span) { return int(20 + Clamp01(shotPower) * span); }
    void HideArrow() const {
        if (arrow) arrow->Hide();
    }
};

}  // namespace Corvane::KeldarFootball
