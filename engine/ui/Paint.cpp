#include "engine/ui/Paint.h"

namespace Corvane::Engine {

void PanelStyle::Describe(Type<PanelStyle>& type) {
    type.Field("top", &PanelStyle::top);
    type.Field("middle", &PanelStyle::middle);
    type.Field("bottom", &PanelStyle::bottom);
    type.Field("angle", &PanelStyle::angle);
    type.Field("isRadial", &PanelStyle::isRadial);
    type.Field("center", &PanelStyle::center);
    type.Field("radius", &PanelStyle::radius);
    type.Field("slant", &PanelStyle::slant);
    type.Field("line", &PanelStyle::line);
    type.Field("lineColor", &PanelStyle::lineColor);
    type.Field("light", &PanelStyle::light);
    type.Field("lip", &PanelStyle::lip);
    type.Field("lipColor", &PanelStyle::lipColor);
    type.Field("gloss", &PanelStyle::gloss);
    type.Field("bands", &PanelStyle::bands);
    type.Field("shadow", &PanelStyle::shadow);
    type.Field("shadowOffset", &PanelStyle::shadowOffset);
    type.Field("shadowColor", &PanelStyle::shadowColor);
}

void TextEffect::Describe(Type<TextEffect>& type) {
    type.Field("outlineColor", &TextEffect::outlineColor);
    type.Field("outline", &TextEffect::outline);
    type.Field("shadowOffset", &TextEffect::shadowOffset);
    type.Field("shadowColor", &TextEffect::shadowColor);
}

PaintQuads& PaintList::Add(PaintQuads::Kind kind) {
    if (count == quads.size()) quads.emplace_back();
    PaintQuads& next = quads[count++];
    next.kind = kind;
    next.picture.reset();
    next.font = nullptr;
    next.glyphs.clear();
    next.vertices.clear();
    next.clip = clip;
    return next;
}

void PaintList::Shift(size_t from, Vec3 by) {
    for (size_t i = from; i < count; ++i) {
        for (PaintVertex& vertex : quads[i].vertices) vertex.position += by;
    }
}

}  // namespace Corvane::Engine
