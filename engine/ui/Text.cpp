#include "engine/ui/Graphic.h"
#include "engine/ui/Styles.h"

namespace Corvane::Engine {

namespace {
const Register<Text> kText;
}

void Text::Describe(Type<Text>& type) {
    type.Base<Graphic>();
    type.Field("look", &Text::Look, &Text::SetLook).First();
    type.Field("text", &Text::Content, &Text::SetContent);
    type.Fields<&Text::size, &Text::font, &Text::align, &Text::alignY, &Text::wraps, &Text::isPlain, &Text::smallest,
                &Text::lineSpacing, &Text::capitals, &Text::effect>();
}

void Text::SetContent(std::string_view value) {
    if (text == value) return;
    text = value;
    layout.settings.reset();
    unbroken.settings.reset();
    broken.settings.reset();
}

void Text::SetLook(std::string name) {
    look = std::move(name);
    if (look.empty()) return;
    // Fields that the style doesn't set get their defaults.
    color = Color();
    font = FontStyle::Regular;
    capitals = false;
    wraps = true;
    smallest = 0;
    lineSpacing = 1;
    effect = TextEffect();
    ApplyStyle("styles/texts", look, InfoOf<Text>(), this);
}

TextSettings Text::Settings() const {
    TextSettings settings{size, font, align, {}, wraps, 0, lineSpacing, isPlain, capitals, language};
    if (const Rect* rect = GetObject().GetRect(); rect && wraps) settings.room.x = rect->Size().x;
    return settings;
}

const TextLayout& Text::Layout() const {
    TextSettings settings = Settings();
    if (const Rect* rect = GetObject().GetRect(); rect && smallest > 0) {
        settings.room = rect->Size();
        settings.smallest = smallest;
    }
    if (layout.settings != settings) {
        LayOut(text, settings, layout.result);
        layout.settings = std::move(settings);
    }
    return layout.result;
}

float Text::FittedSize() const { return size * Layout().scale; }

float Text::PreferredWidth() const {
    TextSettings settings = Settings();
    settings.room = Vec2(0);
    if (unbroken.settings != settings) {
        unbroken.result = Measure(text, settings);
        unbroken.settings = std::move(settings);
    }
    return unbroken.result.x;
}

float Text::PreferredHeight() const {
    TextSettings settings = Settings();
    if (broken.settings != settings) {
        broken.result = Measure(text, settings);
        broken.settings = std::move(settings);
    }
    return broken.result.y;
}

int Text::CountLines() const { return Layout().lines; }

Vec2 Text::Corner() const {
    const Rect* rect = GetObject().GetRect();
    const Area area = rect ? rect->Local() : Area{};
    const float down = (area.size.y - Layout().size.y) * float(alignY) / 2;
    return {area.min.x + area.size.x * ShareOf(align), area.Max().y - down};
}

Vec2 Text::CursorAt(size_t codePoint) const {
    const TextLayout& textLayout = Layout();
    return Corner() + textLayout.cursors[std::min(codePoint, textLayout.cursors.size() - 1)];
}

Area Text::Reach() const {
    const Vec2 textSize = Layout().size;
    const Vec2 lowerLeft = Corner() - Vec2(textSize.x * ShareOf(align), textSize.y);
    return {lowerLeft - Vec2(size), textSize + Vec2(size) * 2.0f};  // room for slanted letters, outlines and shadows
}

void Text::Paint(PaintList& quads, Color tint) const {
    const Vec2 corner = Corner();
    PaintQuads* batch = nullptr;
    for (const TextLayout::Letter& letter : Layout().letters) {
        if (letter.glyph->outline.IsEmpty()) continue;
        if (!batch || batch->font != letter.font || batch->textSize != letter.size) {
            batch = &quads.Add(PaintQuads::Kind::Text);
            batch->font = letter.font;
            batch->effect = effect;
            batch->textSize = letter.size;
        }
        const Vec2 origin = corner + letter.at;
        const Area area{origin + letter.glyph->min * letter.size,
                        (letter.glyph->max - letter.glyph->min) * letter.size};
        batch->glyphs.push_back(letter.glyph);
        const Color letterColor = letter.hasColor ? letter.color.WithAlpha(letter.color.a * color.a) : color;
        AddQuad(*batch, area, {{0, 0}, {1, 1}}, letterColor * tint);
    }
}

}  // namespace Corvane::Engine
