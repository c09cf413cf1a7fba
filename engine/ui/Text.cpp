/*
 * Connects a text component to the typesetter: turns its fields into layout settings, caches the
 * results and paints the glyphs. There are three caches, for the displayed layout, the unwrapped
 * width and the wrapped height, because each is made with different settings. A cache is refilled
 * when its settings differ from the current ones, so changed fields need no notification.
 * Positions from the layout become local coordinates by adding LayoutOrigin().
 */
#include "engine/ui/Graphic.h"
#include "engine/ui/Styles.h"

namespace Corvane::Engine {

namespace {
const ComponentRegistration<Text> kText;
}

void Text::Describe(Type<Text>& type) {
    type.Base<Graphic>();
    // Read first, because applying a style overwrites fields that the same data may set
    // individually.
    type.Field("look", &Text::StyleName, &Text::SetStyleName).MarkReadFirst();
    type.Field("text", &Text::Content, &Text::SetContent);
    type.Fields<&Text::size, &Text::font, &Text::align, &Text::alignY, &Text::wraps, &Text::ignoresTags, &Text::minSize,
                &Text::lineSpacing, &Text::isUppercase, &Text::effect>();
}

void Text::SetContent(std::string_view value) {
    if (content == value) return;
    content = value;
    // The caches compare only settings, not the content, so a new content has to clear them.
    cachedLayout.settings.reset();
    singleLineSize.settings.reset();
    wrappedSize.settings.reset();
}

void Text::SetStyleName(std::string name) {
    styleName = std::move(name);
    if (styleName.empty()) return;
    // Reset all fields first, because the style may set only some of them.
    color = Color();
    // The size, both alignments and ignoresTags aren't reset, so they keep their values unless the
    // style sets them.
    font = FontStyle::Regular;
    isUppercase = false;
    wraps = true;
    minSize = 0;
    lineSpacing = 1;
    effect = TextEffect();
    ApplyStyle("styles/texts", styleName, InfoOf<Text>(), this);
}

TextSettings Text::LayoutSettings() const {
    TextSettings settings{size, font, align, {}, wraps, 0, lineSpacing, ignoresTags, isUppercase, language};
    if (const LayoutRect* rect = GetObject().GetLayoutRect(); rect && wraps) settings.availableSize.x = rect->Size().x;
    return settings;
}

const TextLayout& Text::Layout() const {
    TextSettings settings = LayoutSettings();
    // Only shrinking needs the height. Otherwise it stays 0, and a change of the rect's height
    // doesn't cause a new layout.
    if (const LayoutRect* rect = GetObject().GetLayoutRect(); rect && minSize > 0) {
        settings.availableSize = rect->Size();
        settings.minFontSize = minSize;
    }
    if (cachedLayout.settings != settings) {
        LayOutText(content, settings, cachedLayout.result);
        cachedLayout.settings = std::move(settings);
    }
    return cachedLayout.result;
}

float Text::FittedFontSize() const { return size * Layout().fontScale; }

float Text::PreferredWidth() const {
    TextSettings settings = LayoutSettings();
    // With a width of 0, only explicit line breaks count, so the result doesn't depend on the
    // current rect.
    settings.availableSize = Vec2(0);
    if (singleLineSize.settings != settings) {
        singleLineSize.result = MeasureText(content, settings);
        singleLineSize.settings = std::move(settings);
    }
    return singleLineSize.result.x;
}

// Measures at the full font size, ignoring minSize, and wraps at the rect's current width if
// wrapping is on.
float Text::PreferredHeight() const {
    TextSettings settings = LayoutSettings();
    if (wrappedSize.settings != settings) {
        wrappedSize.result = MeasureText(content, settings);
        wrappedSize.settings = std::move(settings);
    }
    return wrappedSize.result.y;
}

int Text::LineCount() const { return Layout().lineCount; }

Vec2 Text::LayoutOrigin() const {
    const LayoutRect* rect = GetObject().GetLayoutRect();
    const Rect area = rect ? rect->LocalRect() : Rect{};
    // In an area 100 high, a text 40 high with middle alignment starts 60 * 1 / 2 = 30 below the
    // top.
    const float down = (area.size.y - Layout().size.y) * float(alignY) / 2;
    return {area.min.x + area.size.x * AlignmentFactor(align), area.Max().y - down};
}

Vec2 Text::CursorPosition(size_t characterIndex) const {
    const TextLayout& textLayout = Layout();
    // The subtraction can't wrap around, since even an empty text has one cursor position.
    return LayoutOrigin() + textLayout.cursorPositions[std::min(characterIndex, textLayout.cursorPositions.size() - 1)];
}

Rect Text::VisualBounds() const {
    const Vec2 textSize = Layout().size;
    const Vec2 lowerLeft = LayoutOrigin() - Vec2(textSize.x * AlignmentFactor(align), textSize.y);
    return {lowerLeft - Vec2(size), textSize + Vec2(size) * 2.0f};  // room for slanted letters, outlines and shadows
}

void Text::Paint(DrawList& list, Color tint) const {
    const Vec2 corner = LayoutOrigin();
    QuadBatch* batch = nullptr;
    for (const TextLayout::PositionedGlyph& letter : Layout().glyphs) {
        if (letter.glyph->outline.IsEmpty()) continue;
        // A batch has a single font and font size, so a change of either starts a new one.
        if (!batch || batch->font != letter.font || batch->fontSize != letter.fontSize) {
            batch = &list.AddBatch(QuadBatch::Kind::Text);
            batch->font = letter.font;
            batch->textEffect = effect;
            batch->fontSize = letter.fontSize;
        }
        const Vec2 origin = corner + letter.position;
        const Rect area{origin + letter.glyph->min * letter.fontSize,
                        (letter.glyph->max - letter.glyph->min) * letter.fontSize};
        batch->glyphs.push_back(letter.glyph);
        // A colour from a tag replaces the text's colour but still takes on its alpha, so that
        // fading a text also fades its tagged parts.
        const Color letterColor = letter.isColorFromTag ? letter.color.WithAlpha(letter.color.a * color.a) : color;
        AddQuad(*batch, area, {{0, 0}, {1, 1}}, letterColor * tint);
    }
}

}  // namespace Corvane::Engine
