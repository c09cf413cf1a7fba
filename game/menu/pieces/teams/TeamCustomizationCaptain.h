#pragma once

#include "engine/ui/Widgets.h"
#include "game/foundation/basics/GameTypes.h"

namespace Corvane::KeldarFootball {

/// The armband, which lies on the captain's row. A finger carries it up and down to another one.
class TeamCustomizationCaptain : public Component, public PressHandler, public DragHandler {
public:
    static void Describe(Type<TeamCustomizationCaptain>& type);

    /// Rows lie one below the other, `step` high, from the upper edge of its parent.
    void Setup(int count, float step);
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
    float HeightOf(int place) const { return -step * (float(place) + 0.5f); }
    int Closest() const;
    void Follow(const PointerEvent& event);
    float Height() const { return GetObject().GetRect()->Position().y; }
    void SetHeight(float height);

    int rows = 0, current = 0;
    float step = 0;
    std::optional<int> carrier;  // the finger that came first
    float finger = 0;            // its height
    float scale = 1;
    float settling = 0;  // from 1 to 0 after it was let go
    bool isMovable = true;
};

}  // namespace Corvane::KeldarFootball
