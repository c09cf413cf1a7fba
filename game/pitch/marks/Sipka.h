#pragma once

#include "game/foundation/basics/GameTypes.h"

namespace Corvane::Engine {
class Model;
}

namespace Corvane::KeldarFootball {

class AbstractController;

/// The arrow on the grass below the footballer controlled by the player. It points in the direction in which he runs or
/// looks, and its colour shows his stamina.
class Sipka : public Component {
public:
    static void Describe(Type<Sipka>& type);

    /// Shows the arrow under a footballer and follows him. Pass nullptr to stop following.
    void SetTarget(AbstractController* controller);
    /// Points the arrow in a direction. If `isFromInput` is true, this overrides the footballer's own direction until
    /// the end of the frame.
    void Rotate(Vec3 direction, bool isFromInput);
    /// Shows or hides the arrow. SetTarget shows it again.
    void ToggleSipkaEnabled(bool enabled);
    /// Shows or hides the second arrow, which indicates sprinting.
    void Sprint(bool isSprinting);
    /// Colours the arrow according to the footballer's stamina, from red (0) to green (1).
    void StaminaIndication(float stamina);

    void OnCreate() override;
    void LateUpdate() override;

private:
    void FollowPlayer();
    Vec3 TargetDirection() const;

    Ref<Model> prvaSipka, druhaSipka;
    Color red = Color::FromHex(0xff4d4d), orange = Color::FromHex(0xffa53a), green = Color::FromHex(0x6dff5a);
    Ref<AbstractController> targetController;
    float height = 0;
    bool isDirectionFromInput = false;
};

}  // namespace Corvane::KeldarFootball
