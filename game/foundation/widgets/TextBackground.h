#pragma once

#include "engine/ui/Graphic.h"

namespace Corvane::KeldarFootball {

/// A background panel that adapts its width to its text. It is invisible if the text is empty.
class TextBackground : public Panel {
public:
    TextBackground() { receivesPointerEvents = false; }
    static void Describe(Type<TextBackground>& type);

    void LateUpdate() override;
    void Paint(DrawList& list, Color tint) const override;

private:
    Ref<Text> text;
    float padding = 28;  ///< added to the width of the text, in layout units
};

}  // namespace Corvane::KeldarFootball
