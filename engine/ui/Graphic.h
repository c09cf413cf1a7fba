#pragma once

#include "engine/ui/Canvas.h"
#include "engine/ui/TextLayout.h"

namespace Corvane::Engine {

/// Base class of everything that a canvas displays, such as images and texts.
class Graphic : public Component {
public:
    static void Describe(Type<Graphic>& type);

    Color color;
    /// Whether the graphic receives pointer events. Some subclasses, such as Panel, set this to true by default.
    bool receivesPointerEvents = false;

    /// Adds the graphic's quads to the list. `tint` contains the combined alpha of all parent groups.
    virtual void Paint(DrawList& list, Color tint) const = 0;
    /// Hit test: whether a point in the graphic's rectangle is also inside its visible shape.
    virtual bool ContainsPoint(Vec2 /*localPoint*/) const { return true; }
    /// The bounds of everything that the graphic paints, including its shadow, in layout units from the pivot.
    virtual Rect VisualBounds() const;
    /// The natural size of the graphic's content, such as an image or a text.
    virtual Vec2 PreferredSize() const;
    /// The offset that the graphic adds to its object's children, in layout units. For example, a pressed button moves
    /// its label.
    virtual Vec2 ChildOffset() const { return Vec2(0); }

protected:
    /// Adds a quad. `area` is its position in layout units from the pivot, and `uv` is the part of the texture that it
    /// shows.
    void AddQuad(QuadBatch& batch, const Rect& area, const Rect& uv, Color color) const;
    /// Adds a panel, which may be rotated. `halfSize` is half of its size, measured along the axes `right` and `up`.
    void AddPanel(QuadBatch& batch, Vec2 center, Vec2 halfSize, Vec2 right, Vec2 up, Color color) const;
};

enum class ImageFill { Simple, Tiled, Radial };

/// Displays an image. While a new image is being loaded, the previous one stays visible.
class Image : public Graphic {
public:
    static void Describe(Type<Image>& type);

    const Asset<Picture>& Sprite() const { return sprite; }
    void SetSprite(Asset<Picture> value);
    /// Displays a generated image, such as a render or a painted kit.
    void SetSpriteOverride(std::shared_ptr<const Picture> value);
    void SetSprite(std::string_view address) { SetSprite(Asset<Picture>(std::string(address))); }

    ImageFill fill = ImageFill::Simple;
    float visibleFraction = 1;  ///< visible fraction of a radial image, 0 to 1, clockwise from the top
    bool keepsAspect = false;
    float desaturation = 0;  ///< desaturation from 0 to 1, for example for locked items
    float radius = 0;        ///< corner radius of a simple image, in layout units

    void OnCopy(const Component& original) override {
        spriteOverride = static_cast<const Image&>(original).spriteOverride;
    }
    void OnEnable() override;
    void Paint(DrawList& list, Color tint) const override;
    Vec2 PreferredSize() const override;

private:
    void PaintTiled(QuadBatch& batch, const Picture& picture, const Rect& area, Color tintedColor) const;
    void PaintRadial(QuadBatch& batch, const Rect& area, Color tintedColor) const;
    std::shared_ptr<const Picture> CurrentSprite() const;
    Asset<Picture> sprite;
    std::shared_ptr<const Picture> spriteOverride;
};

/// A rounded rectangle with a gradient, also used for bars and discs. It is drawn by a shader, so it stays sharp at any
/// size.
class Panel : public Graphic {
public:
    Panel() { receivesPointerEvents = true; }
    static void Describe(Type<Panel>& type);
    PanelStyle style;
    /// The name of a style in "styles/panels". Other fields in content files can override parts of the style.
    std::string StyleName() const { return styleName; }
    void SetStyleName(std::string name);
    float visibleFraction = 1;  ///< visible fraction of its width, for bars
    float pressFraction = 0;    ///< how far it is pressed down onto its bottom edge, together with its children, 0 to 1

    void Paint(DrawList& list, Color tint) const override;
    Rect VisualBounds() const override;
    bool ContainsPoint(Vec2 localPoint) const override;
    Vec2 ChildOffset() const override { return {0, -style.bottomEdgeHeight * pressFraction}; }

private:
    Vec2 VisualMargin() const;  // margin for the shadow and the slant
    std::string styleName;
};

/// A blurred snapshot of everything behind the canvas, used as the background of modal dialogs. The canvas needs its
/// own sorting order, because the snapshot only contains what is drawn before it.
class BlurredScreen : public Graphic {
public:
    BlurredScreen() { receivesPointerEvents = true; }
    static void Describe(Type<BlurredScreen>& type) { type.Base<Graphic>(); }
    void OnDisable() override { snapshot.reset(); }
    void LateUpdate() override;
    void Paint(DrawList& list, Color tint) const override;

private:
    bool IsShown() const;
    std::shared_ptr<const Picture> snapshot;  // nullptr while it is hidden
};

/// Catches touches without drawing anything.
class TouchCatcher : public Graphic {
public:
    TouchCatcher() { receivesPointerEvents = true; }
    static void Describe(Type<TouchCatcher>& type);
    void Paint(DrawList&, Color) const override {}
};

/// Displays a text. Supports the tags <b>, <size=n> and <color=name|#RRGGBB|#RRGGBBAA>, unless `ignoresTags` is true.
/// Use EscapeTags for user input.
class Text : public Graphic {
public:
    static void Describe(Type<Text>& type);

    const std::string& Content() const { return content; }
    void SetContent(std::string_view value);
    /// The current language. Needed to convert text to uppercase, because Turkish ("tr") has different rules.
    static inline std::string language;
    float size = 32;
    FontStyle font = FontStyle::Regular;
    Align align = Align::Center;
    AlignY alignY = AlignY::Middle;
    bool wraps = true;
    bool ignoresTags = false;  ///< shows tags as text, for user input such as names
    float minSize = 0;         ///< minimum font size: the text shrinks from `size` until it fits; 0: never shrinks
    float lineSpacing = 1;
    bool isUppercase = false;
    TextEffect effect;

    float PreferredWidth() const;   ///< without line wrapping, at `size`
    float PreferredHeight() const;  ///< at its current width
    Vec2 PreferredSize() const override { return {PreferredWidth(), PreferredHeight()}; }
    float FittedFontSize() const;
    /// The name of a style in "styles/texts". Other fields in content files can override parts of the style.
    std::string StyleName() const { return styleName; }
    void SetStyleName(std::string name);
    int LineCount() const;
    /// The position of the text cursor in front of the given character, relative to the pivot.
    Vec2 CursorPosition(size_t characterIndex) const;

    void Paint(DrawList& list, Color tint) const override;
    Rect VisualBounds() const override;

private:
    TextSettings LayoutSettings() const;
    const TextLayout& Layout() const;
    Vec2 LayoutOrigin() const;

    std::string content;
    std::string styleName;
    /// Caches a layout result until the settings or the text change.
    template <class Result>
    struct Cached {
        std::optional<TextSettings> settings;
        Result result{};
    };
    mutable Cached<TextLayout> cachedLayout;
    mutable Cached<Vec2> singleLineSize, wrappedSize;
};

}  // namespace Corvane::Engine
