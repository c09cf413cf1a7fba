#pragma once

#include "engine/ui/Widgets.h"
#include "game/foundation/basics/GameTypes.h"

namespace Corvane::KeldarFootball {

/// The armband, which lies on the captain's row. A finger carries it up and down to another one; at an end of what is
/// seen of the list, that scrolls on.
class TeamCustomizationCaptain : public Component, public PressHandler, public DragHandler {
public:
    static void Describe(Type<TeamCustomizationCaptain>& type);

    /// So many rows share the height of its parent, the content of the list.
    void Setup(int count) { rows = count; }
    void SetCurrentCaptain(int place);
    void SetMovable(bool value) { isMovable = value; }

    Event<int> carried;  ///< over this row, in every frame
    Event<int> dropped;  ///< on this row

    void OnPointerDown(const PointerEvent& event) override;
    void OnDrag(const PointerEvent& event) override;
    void OnPointerUp(const PointerEvent& event) override;
    void OnDisable() override { carrier.reset(); }
    void Update() override;

private:
    float Step() const { return GetObject().Parent()->GetRect()->Size().y / float(rows); }
    float HeightOf(int place) const { return -Step() * (float(place) + 0.5f); }
    int Closest() const;
    float Held() const;
    float BeyondList() const;
    void ScrollOn(float dt);
    float Height() const { return GetObject().GetRect()->Position().y; }
    void SetHeight(float height);

    int rows = 1, current = 0;
    std::optional<int> carrier;  // the finger that came first
    Vec2 finger{0};              // where it is on the screen
    float scale = 1;
    float settling = 0;  // from 1 to 0 after it was let go
    bool isMovable = true;
};

}  // namespace Corvane::KeldarFootball
