#pragma once

#include "engine/ui/Graphic.h"

namespace Corvane::KeldarFootball {

/// A panel as wide as the words of a text that stands on it. Without words it is not there.
class TextGround : public Panel {
public:
    TextGround() { catchesPointer = false; }
    static void Describe(Type<TextGround>& type);

    void LateStep() override;
    void Paint(PaintList& list, Color tint) const override;

private:
    Ref<Text> text;
    float edges = 28;  ///< how much wider it is than the words, in layout units
};

}  // namespace Corvane::KeldarFootball
