#pragma once

#include <array>
#include <memory>
#include <vector>

#include "engine/content/Font.h"
#include "engine/content/Picture.h"

namespace Corvane::Engine {

class Camera;

/// How a panel, a button, a bar or a disc is filled: all in one shader, sharp at every size. Lengths in layout units.
struct PanelStyle {
    static void Describe(Type<PanelStyle>& type);

    Color top{1, 1, 1, 1}, middle{1, 1, 1, 1}, bottom{1, 1, 1, 1};  ///< a gradient of three colours
    float angle = 0;        ///< of the gradient, degrees: 0 runs down, 90 to the right
    bool isRadial = false;  ///< from `center` outwards instead
    Vec2 center{0};         ///< from (-1, -1) at the lower left to (1, 1)
    float radius = 0;       ///< of the corners; a large one makes a disc or a pill
    float slant = 0;        ///< moves the upper edge to the right
    float line = 0;         ///< width of a line along the inner edge
    Color lineColor{1, 1, 1, 0.09f};
    float light = 0;  ///< strength of a lit upper edge
    float lip = 0;    ///< a darker lower lip, this high, as buttons have
    Color lipColor{0, 0, 0, 0.35f};
    float gloss = 0;   ///< strength of one slanted highlight across the left part
    float bands = 0;   ///< strength of faint slanted bands, as the backdrop has
    float shadow = 0;  ///< how far a soft shadow reaches
    Vec2 shadowOffset{0, -8};
    Color shadowColor{0, 0, 0, 0.35f};

    bool operator==(const PanelStyle&) const = default;
};

/// The text styles that a text can be drawn in beyond its colour.
struct TextEffect {
    Color outlineColor{0, 0, 0, 0};
    float outline = 0;  ///< share of the text's size
    Vec2 shadowOffset{0};
    Color shadowColor{0, 0, 0, 0};
    static void Describe(Type<TextEffect>& type);
    bool operator==(const TextEffect&) const = default;
};

/// Where a part of a canvas shows, as planes of the world that face inwards: nothing shows outside the first four, and
/// all fades in where the others go from 0 to 1.
using PaintClip = std::array<Vec4, 6>;

struct PaintVertex {
    Vec3 position;  ///< in the world
    Vec2 uv;        ///< in the picture or glyph, (0, 0) at the upper left; for panels, layout units from the centre
    Color color;
};

/// Four vertices each: lower left, upper left, upper right, lower right; drawn as two triangles, in order.
struct PaintQuads {
    enum class Kind { Panel, Picture, Text } kind = Kind::Panel;
    std::shared_ptr<const Picture> picture;
    const Font* font = nullptr;  ///< glyphs in the order of the quads
    std::vector<const Glyph*> glyphs;
    PanelStyle panel;
    Vec2 panelSize{0};  ///< without the shadow that the quad has room for
    TextEffect effect;
    float textSize = 0;
    float gray = 0;   ///< how much of a picture's colours is gone, 0 to 1
    Vec2 rounded{0};  ///< half of a picture's size, counted in radii of its corners; 0: they are sharp
    std::vector<PaintVertex> vertices;
    Area covers;                            ///< of the canvas's own plane; of a panel its body, not its shadow
    std::shared_ptr<const PaintClip> clip;  ///< none: it shows everywhere
};

/// All that quads of a canvas of the screen can touch there, in pixels. `toPlane` leads from the world to the canvas.
Area ReachOf(const PaintQuads& quads, const Mat4& toPlane);

/// Quads in the order of drawing. It keeps its memory, so that a steady screen allocates nothing.
class PaintList {
public:
    PaintQuads& Add(PaintQuads::Kind kind);
    void Clear() {
        count = 0;
        behind.reset();
    }
    size_t size() const { return count; }
    const PaintQuads* begin() const { return quads.data(); }
    const PaintQuads* end() const { return quads.data() + count; }
    const PaintQuads& operator[](size_t i) const { return quads[i]; }
    /// Moves all that was added since there were `from` of them in the world, and finds what they cover. `toPlane`
    /// leads from the world to the canvas.
    void Settle(size_t from, Vec3 moved, const Mat4& toPlane);

    /// What new quads are clipped by.
    std::shared_ptr<const PaintClip> clip;
    /// A picture that gets a blurred copy of all that was drawn before this list, once.
    std::shared_ptr<const Picture> behind;

private:
    std::vector<PaintQuads> quads;
    size_t count = 0;
};

/// What one canvas shows, in the order of drawing.
struct CanvasPaint {
    Camera* camera = nullptr;  ///< none: world units are pixels of the screen, from the lower left
    int sortingOrder = 0;
    bool isInWorld = false;  ///< stands among the models, hidden by what is nearer
    int layer = 0;           ///< of its object, for cameras that do not see all
    Mat4 toPlane{1};         ///< from the world to the outermost canvas's layout units
    PaintList quads;
};

}  // namespace Corvane::Engine
