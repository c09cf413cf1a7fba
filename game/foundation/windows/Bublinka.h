#pragma once

#include "game/foundation/windows/PratciseBubble.h"

namespace Corvane::KeldarFootball {

/// Shows a short message in a speech bubble, which fades out after a few seconds. The screen that owns it must call
/// UpdateBublinka every frame.
class Bublinka : public Component {
public:
    static void Describe(Type<Bublinka>& type);

    /// Shows the message "no internet connection".
    void ShowBublinka(float seconds = 5, PratciseBubbleDirection direction = PratciseBubbleDirection::RightTop);
    /// Shows `text` on a map after a defeat. The bubble becomes a child of `parent`, so that it scrolls with the map.
    void ShowBublinkaEvent(std::string_view text, Object& parent, float seconds = 5);
    void ShowBublinkaCustomText(std::string_view text, Vec2 anchoredPosition, PratciseBubbleDirection direction,
                                float seconds = 5, const PratciseBubble::Options& options = {});
    void HideBublinka(bool immediately);
    void UpdateBublinka();
    bool IsShown() const { return isShown; }

    void OnCreate() override;

private:
    Ref<PratciseBubble> bublinka;
    Ref<Canvas> canvas;
    Ref<Group> group;
    Ref<Object> anchor, defeatMessageAnchor;
    bool isShown = false;
    float timer = 0, displayDuration = 5;
};

}  // namespace Corvane::KeldarFootball
