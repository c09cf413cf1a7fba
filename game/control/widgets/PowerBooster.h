#pragma once

#include "game/foundation/windows/GameWindow.h"
#include "game/pitch/contracts/SetPiece.h"

namespace Corvane::KeldarFootball {

class BallOwner;

/// The power bar below the footballer who is about to kick. The power rises from 0 to 1 while a button is held, or with
/// the length of a swipe.
class PowerBooster : public GameWindow {
public:
    static void Describe(Type<PowerBooster>& type);

    // ---- Power ----

    float ShotPower() const { return shotPower; }
    /// Shows the bar below a footballer who starts charging a kick. `heldSeconds` is how long the button has already
    /// been held.
    void BeginCharging(BallOwner* player, float heldSeconds = 0);
    void EndCharging();
    void ResetShotPower();
    /// Increases the power. Call every frame while the button is held. Returns true once the bar is full.
    bool UpdateShotPower();
    /// Sets the power from the length of a swipe, given as a fraction of the screen width. The power doesn't decrease
    /// if the swipe gets shorter. Returns true once the bar is full.
    bool UpdateShotPowerBySwipe(float swipeDistance);
    /// Sets the swipe length that results in full power. Ignored unless positive.
    void SetMaxSwipeViewportDistance(float distance);
    void SetPowerBoosterColor(float power);

    // ---- Position ----

    /// Shows the bar and makes it follow a footballer or a point.
    void SetTarget(BallOwner* player);
    void SetTarget(Vec3 point);
    bool HasTarget() const { return hasTarget; }
    /// Adjusts the bar's size and position to a set piece. `usesSwipes` is true if the player takes it with a swipe,
    /// not with a button.
    void SetMode(const SetPiece& setPiece, bool usesSwipes);

    void Hide() override;
    void OnCreate() override;
    void LateUpdate() override;

private:
    static constexpr float kShotPowerPerSecond = 1.5f;

    void SetPower(float power);
    Vec2 CurrentPositionOffset() const;

    Ref<Panel> shotPowerSlider;
    Color red = Color::FromHex(0xe5384f), orange = Color::FromHex(0xffb400), green = Color::FromHex(0x12c97e);
    // How far below its target the bar is displayed in each situation, in layout units.
    float positionOffset = 68, penaltyPositionOffset = 80, cornerPositionOffset = 80, cornerFarSidePositionOffset = 80;
    float throwinPositionOffset = 80, freekickPositionOffset = 80;
    Vec2 goalKickPositionOffset{0, 80};  ///< offset to the left and downwards

    Ref<BallOwner> targetPlayer;
    Vec3 targetPosition{0};  ///< if not zero, the bar follows this point instead of a footballer
    bool hasTarget = false;
    SetPiece currentSetPiece;
    bool isSwipe = false;
    float maxSwipeViewportDistance = 0.4f;
    float maxSwipeDistance = 0;  ///< the longest swipe length during this kick
    float shotPower = 0;
};

}  // namespace Corvane::KeldarFootball
