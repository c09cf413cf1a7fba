#pragma once

#include "game/foundation/windows/GameWindow.h"

namespace Corvane::KeldarFootball {

/// The position of a speech bubble's tail. Values from LeftBottom to RightTop place it at the left or right side, and
/// values from BottomLeft to TopRight at the lower or upper edge. The Center values have no tail.
enum class PratciseBubbleDirection {
    LeftBottom,
    RightBottom,
    LeftTop,
    RightTop,
    Center,
    CenterTop,
    CenterBottom,
    BottomLeft,
    TopLeft,
    BottomRight,
    TopRight,
};

/// Callback interface for restoring a level's default help text after the speech bubble has closed.
class HintHost {
public:
    virtual ~HintHost() = default;
    virtual void HintBubbleDefaultText() = 0;
};

/// A speech bubble whose tail points at a position on the screen. Positions are relative to the anchor of its
/// rectangle, which is usually the centre of the canvas. The whole bubble always stays on screen.
class PratciseBubble : public GameWindow {
public:
    static void Describe(Type<PratciseBubble>& type);

    struct Options {
        bool autoTurn = false;  ///< derives the direction from the position
        bool centerText = false;
        bool swipeMode = false;  ///< the text is for the swipe controls
        bool upperCase = true;
        bool hotfix = false;
        /// Wider texts are split into two lines. With the default, bubbles don't overlap the controls on both sides.
        float maxTextWidth = 800;
    };
    void Setup(std::string_view text, Vec2 position, PratciseBubbleDirection tailDirection, Options options);
    void Setup(std::string_view text, Vec2 position, PratciseBubbleDirection tailDirection) {
        Setup(text, position, tailDirection, Options());
    }
    void UpdateText(std::string_view text);
    void ForceUpdate() { UpdateText(GetCurrentText()); }

    void Show() override;
    void Hide() override;
    void Update() override;
    /// Called when the help button is pressed. Opens the help text and pauses the game, or closes it and resumes the
    /// game.
    void Clicked();
    void DefaultState();
    void ForceHide();
    // Called by the animation.
    void AnimationEventHide();
    void AnimationEventEnd() { isAnimating = false; }

    /// The position at which the bubble's tail points at `target`. For UI objects, the tail points at the centre of the
    /// rectangle.
    Vec2 PositionForTarget(const Object& target) const;
    /// Whether the bubble covers this world position in the main camera's view.
    bool IsCovering(Vec3 position) const;
    void SetFontSize(float size);

    Object* BgRect() const { return bgRect; }
    const std::string& GetCurrentText() const { return contents->Content(); }
    int ShowCounter() const { return showCounter; }
    bool IsSwipeMode() const { return isSwipeMode; }
    bool Animating() const { return isAnimating; }

private:
    struct Layout {
        Vec2 size{0}, offset{0};  ///< relative to the target position
        Vec2 textPosition{0}, textSize{0};
        /// How far the background extends beyond the lower left and upper right corners of the bubble.
        Vec2 backgroundOffsetMin{0}, backgroundOffsetMax{0};
    };
    Layout ComputeLayout(const Options& options) const;
    void ApplyLayout(const Layout& layout);
    void MoveTo(Vec2 targetPosition);
    Vec2 ClampToScreen(Vec2 position, Vec2 size) const;
    /// The anchor of the bubble's rectangle, relative to the centre of its parent.
    Vec2 AnchorOffset() const;

    Ref<Object> bgRect, bublinqaBg;
    std::array<Ref<Object>, 3> backgrounds;  // by position of the tail: none, side or edge
    Ref<Text> contents;
    Ref<Animator> animator;
    float verticalPadding = 40, horizontalPadding = 40, arrowOffsetX = 20, arrowOffsetY = 40;
    float extraLeftPadding = 30, extraRightPadding = 10;

    Vec2 anchoredPos{0}, offsetFromTarget{0};
    Vec2 parentSize{0};  ///< size of the parent when the bubble was placed
    bool autoTurn = true;
    PratciseBubbleDirection direction = PratciseBubbleDirection::LeftBottom;
    int showCounter = 0;
    bool isSwipeMode = false, isAnimating = false;
    Clock::TimePause timePause;  // while a help text is open
};

}  // namespace Corvane::KeldarFootball
