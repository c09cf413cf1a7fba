#pragma once

#include "engine/ui/Graphic.h"
#include "game/foundation/basics/GameTypes.h"

namespace Corvane::KeldarFootball {

/// Draws a coloured trail behind a swiping finger. The trail turns from yellow to red as the power rises, and fades out
/// once the finger is lifted. Positions are in screen pixels.
class SwipeTrail : public Component {
public:
    static void Describe(Type<SwipeTrail>& type);

    void Begin(Vec2 from, bool isThin);
    void ExtendTo(Vec2 to, float power);
    void End() { isFollowingFinger = false; }
    void ForceHide();
    bool IsFollowingFinger() const { return isFollowingFinger; }

    void OnCreate() override { ForceHide(); }
    void Update() override;

private:
    Ref<Panel> trailPanel;
    Color lemonYellow = Color::FromHex(0xfff44f), redColor{1, 0, 0, 1};
    Vec2 start{0};
    bool isFollowingFinger = false;
    float alpha = 0;
};

}  // namespace Corvane::KeldarFootball
