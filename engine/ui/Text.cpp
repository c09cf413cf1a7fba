#include "engine/ui/Graphic.h"

#include "engine/ui/Styles.h"

namespace Corvane::Engine {

namespace {
const Register<Text> kRegistered;
}

void Text::Describe(Type<Text>& type) {
    type.Base<Graphic>();
    type.Field("look", &Text::Look, &Text::SetLook);
    type.Field("text", &Text::Content, &Text::SetContent);
    type.Field("size", &Text::size);
    type.Field("font", &Text::font);
    type.Field("align", &Text::align);
    type.Field("alignY", &Text::alignY);
    type.Field("wraps", &Text::wraps);
    type.Field("isPlain", &Text::isPlain);
    type.Field("fitsBest", &Text::fitsBest);
    type.Field("smallest", &Text::smallest);
    type.Field("lineSpacing", &Text::lineSpacing);
    type.Field("capitals", &Text::capitals);
    type.Field("effect", &Text::effect);
}

void Text::SetContent(std::string_view value) { text = value; }

void Text::SetLook(std::string name) {
    look = std::move(name);
    if (!look.empty()) ApplyStyle("styles/texts", look, InfoOf<Text>(), this);
}

TextSettings Text::SettingsFor(float width) const {
    return {text, size, font, align, wraps ? width : 0, lineSpacing, isPlain, capitals};
}

const TextLayout& Text::Layout() const {
    const Rect* rect = GetObject().GetRect();
    const Vec2 room = rect ? rect->Size() : Vec2(0);
    TextSettings wanted = SettingsFor(room.x);
    if (wanted == laidOut && (!fitsBest || room == laidOutRoom)) return layout;
    laidOut = wanted;
    laidOutRoom = room;
    LayOut(wanted, layout);
    if (!fitsBest) return layout;
    const auto fits = [&] { return layout.size.x <= room.x + 0.01f && layout.size.y <= room.y + 0.01f; };
    if (fits()) return layout;
    float low = smallest, high = size;  // the largest size that fits lies between
    while (high - low > 0.5f) {
        wanted.size = (low + high) / 2;
        LayOut(wanted, layout);
        (fits() ? low : high) = wanted.size;
    }
    wanted.size = low;
    LayOut(wanted, layout);
    return layout;
}

float Text::FittedSize() const {
    const TextLayout& now = Layout();
    return now.letters.empty() ? size : now.letters.front().size;
}

float Text::PreferredWidth() const {
    if (const TextLayout& now = Layout(); now.lines == 1 && !fitsBest) return now.size.x;
    TextLayout whole;
    LayOut(SettingsFor(0), whole);
    return whole.size.x;
}

float Text::PreferredHeight() const {
    const Rect* rect = GetObject().GetRect();
    TextLayout whole;
    LayOut(SettingsFor(rect ? rect->Size().x : 0), whole);
    return whole.size.y;
}

int Text::CountLines() const { return Layout().lines; }

Vec2 Text::Corner() const {
    const TextLayout& now = Layout();
    const Rect* rect = GetObject().GetRect();
    const Area area = rect ? rect->Local() : Area{};
    const float spare = area.size.y - now.size.y;
    const float down = alignY == AlignY::Top ? 0 : alignY == AlignY::Middle ? spare / 2 : spare;
    float x = area.min.x;
    if (!wraps) {  // such a line is as wide as it is, whatever the rectangle
        x += (area.size.x - now.size.x) * (align == Align::Left ? 0 : align == Align::Center ? 0.5f : 1);
    }
    return {x, area.Max().y - down};
}

Vec2 Text::CursorAt(size_t codePoint) const {
    const TextLayout& now = Layout();
    return Corner() + now.cursors[std::min(codePoint, now.cursors.size() - 1)];
}

void Text::Paint(PaintList& quads, Color tint) const {
    const TextLayout& now = Layout();
    const Vec2 corner = Corner();
    PaintQuads* open = nullptr;
    for (const TextLayout::Letter& letter : now.letters) {
        if (letter.glyph->distances.empty()) continue;
        if (!open || open->font != letter.font) {
            open = &quads.Add(PaintQuads::Kind::Text);
            open->font = letter.font;
            open->effect = effect;
            open->textSize = letter.size;
        }
        const Vec2 at = corner + letter.at;
        const Area part{at + letter.glyph->min * letter.size, (letter.glyph->max - letter.glyph->min) * letter.size};
        open->glyphs.push_back(letter.glyph);
        const Color own = letter.hasColor ? letter.color.WithAlpha(letter.color.a * color.a) : color;
        AddQuad(*open, part, {{0, 0}, {1, 1}}, own * tint);
    }
}

}  // namespace Corvane::Engine
