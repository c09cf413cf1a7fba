#include "game/foundation/widgets/TextGround.h"

namespace Corvane::KeldarFootball {

namespace {
const ComponentRegistration<TextGround> kTextGround;
}

void TextGround::Describe(Type<TextGround>& type) {
    type.Base<Panel>();
    type.Fields<&TextGround::text, &TextGround::edges>();
}

void TextGround::LateUpdate() {
    Rect& rect = *GetObject().GetRect();
    const float textWidth = text->PreferredWidth() * text->FittedSize() / text->size;
    if (const Vec2 size{textWidth + edges, rect.Size().y}; size != rect.Size()) rect.SetSize(size);
}

void TextGround::Paint(PaintList& list, Color tint) const {
    if (!text->Content().empty()) Panel::Paint(list, tint);
}

}  // namespace Corvane::KeldarFootball
