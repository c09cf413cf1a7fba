#pragma once

#include "engine/ui/Widgets.h"
#include "game/foundation/basics/GameTypes.h"

namespace Corvane::KeldarFootball {

class MatchRules;

/// A round on-screen button with callbacks for each phase of a press. Its label depends on whether the player's team
/// has the ball. If the player uses a keyboard, the button also shows its key.
class ControlButton : public Component, public PressHandler, public HoverHandler, public ClickHandler {
public:
    static void Describe(Type<ControlButton>& type);
    using Delegate = std::function<void()>;

    void SetClickDelegate(Delegate delegate) { clickDelegate = std::move(delegate); }
    void SetHoldDelegate(Delegate delegate) { holdDelegate = std::move(delegate); }  ///< called every frame while held
    void SetDownDelegate(Delegate delegate) { downDelegate = std::move(delegate); }
    void SetUpDelegate(Delegate delegate) { upDelegate = std::move(delegate); }
    void SetExitDelegate(Delegate delegate) { exitDelegate = std::move(delegate); }

    void SetHasBall(bool hasBall);
    /// Sets the localization key of the label that is shown while the player's team has the ball.
    void SetHasBallLabel(std::string_view textKey);
    void SetKeyLabel(std::string_view letter);
    /// True until the finger that pressed the button is lifted, even if the finger has left the button.
    bool IsPressed() const { return isPointerDown; }
    /// The position that a speech bubble about this button points at.
    Vec3 BubbleAnchorPosition() const;

    void OnPointerDown(const PointerEvent&) override;
    void OnPointerUp(const PointerEvent&) override;
    void OnPointerEnter(const PointerEvent&) override;
    void OnPointerExit(const PointerEvent&) override;
    void OnPointerClick(const PointerEvent&) override;
    void OnDisable() override;
    void Update() override;

private:
    void Release();

    Ref<Object> hasBallText, hasNoBallText, bubbleAnchorPoint, keyLabel;
    Delegate clickDelegate, holdDelegate, downDelegate, upDelegate, exitDelegate;
    bool isPointerInside = false, isPointerDown = false;
};

/// Updates the labels of all control buttons, and dims the controls while play is stopped.
class ControlButtons : public Component {
public:
    static void Describe(Type<ControlButtons>& type);
    /// True if the buttons are labelled for attacking (pass and shoot), false if they are labelled for defending
    /// (tackle and switch). The labels don't change while a pass is on its way.
    static bool HasBallActions();
    void Update() override;

private:
    void DimDuringStoppage(const MatchRules& match) const;
    Ref<Group> canvasGroup;
    Ref<ControlButton> passButton, shootButton, specialButton, swipeSpecialButton, slideButton;
    bool showsBallActions = false;
};

}  // namespace Corvane::KeldarFootball
