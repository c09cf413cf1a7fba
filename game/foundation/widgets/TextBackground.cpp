#include "game/foundation/widgets/TextBackground.h"

namespace Corvane::KeldarFootball {

namespace {
const ComponentRegistration<TextBackground> kTextBackground;
}

void TextBackground::Describe(Type<TextBackground>& type) {
    type.Base<Panel>();
    type.Fields<&TextBackground::text, &TextBackground::padding>();
}

void TextBackground::LateUpdate() {
    LayoutRect& rect = *GetObject().GetLayoutRect();
    const float textWidth = text->PreferredWidth() * text->FittedFontSize() / text->size;
    if (const Vec2 size{textWidth + padding, rect.Size().y}; size != rect.Size()) rect.SetSize(size);
}

void TextBackground::Paint(DrawList& list, Color tint) const {
    if (!text->Content().empty()) Panel::Paint(list, tint);
}

}  // namespace Corvane::KeldarFootball
