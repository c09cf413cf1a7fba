#pragma once

#include "engine/ui/Widgets.h"
#include "game/foundation/basics/GameTypes.h"

namespace Corvane::KeldarFootball {

class MatchRules;

/// A round button on the pitch. It calls back at each moment of a press, and shows another word when the human's team
/// has the ball. Whoever steers by keys also sees which one presses it.
class ControlButton : public Component, public PressHandler, public HoverHandler, public ClickHandler {
public:
    static void Describe(Type<ControlButton>& type);
    using Delegate = std::function<void()>;

    void SetClickDelegate(Delegate value) { clickDelegate = std::move(value); }
    void SetHoldDelegate(Delegate value) { holdDelegate = std::move(value); }  ///< each frame while it is touched
    void SetDownDelegate(Delegate value) { downDelegate = std::move(value); }
    void SetUpDelegate(Delegate value) { upDelegate = std::move(value); }
    void SetExitDelegate(Delegate value) { exitDelegate = std::move(value); }

    void SetHasBall(bool hasBall);
    /// Sets the word for when the human's team has the ball, by its key.
    void SetWordWithBall(std::string_view key);
    void SetLetter(std::string_view letter);
    /// The finger that came down on it has not been lifted, wherever it is now.
    bool IsPressed() const { return pointerDown; }
    /// Where a speech bubble about it points.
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

    Ref<Object> hasBallText, hasNoBallText, bubbleAnchorPoint, key;
    Delegate clickDelegate, holdDelegate, downDelegate, upDelegate, exitDelegate;
    bool pointerIn = false, pointerDown = false;
};

/// Lets the buttons say what they do, and pales all controls from a whistle until there is something to do again.
class ControlButtons : public Component {
public:
    static void Describe(Type<ControlButtons>& type);
    /// True if the buttons are for the ball, false if they are against an opponent: from when he has it until the
    /// human's team has it again. So they pass and shoot also while a pass is on its way.
    static bool AreForBall();
    void Update() override;

private:
    void ShowWhistle(const MatchRules& match) const;
    Ref<Group> group;
    Ref<ControlButton> passButton, shootButton, specialButton, swipeSpecialButton, slideButton;
    bool showForBall = false;
};

}  // namespace Corvane::KeldarFootball
