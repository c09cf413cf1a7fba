#pragma once

#include <array>
#include <memory>
#include <vector>

#include "engine/content/Font.h"
#include "engine/content/Picture.h"

namespace Corvane::Engine {

class Camera;

/// The appearance of a panel, button, bar or disc, all of which are drawn by the same shader. Lengths are in layout
/// units.
struct PanelStyle {
    static void Describe(Type<PanelStyle>& type);

    Color topColor{1, 1, 1, 1}, middleColor{1, 1, 1, 1}, bottomColor{1, 1, 1, 1};  ///< a gradient of three colours
    float gradientAngle = 0;         ///< direction of the gradient in degrees: 0 is down, 90 is right
    bool hasRadialGradient = false;  ///< gradient from `gradientCenter` outwards
    Vec2 gradientCenter{0};          ///< from (-1, -1) at the lower left to (1, 1) at the upper right
    float radius = 0;                ///< corner radius; a large radius makes a disc or a pill
    float slantOffset = 0;           ///< how much further right the upper edge is than the lower one
    float borderWidth = 0;           ///< width of a line along the inner edge
    Color borderColor{1, 1, 1, 0.09f};
    float topHighlightStrength = 0;
    float bottomEdgeHeight = 0;  ///< height of the darker edge, as on buttons
    Color bottomEdgeColor{0, 0, 0, 0.35f};
    float glossStrength = 0;   ///< strength of a slanted highlight across the left part
    float stripeStrength = 0;  ///< strength of faint slanted stripes, as on the backdrop
    float shadowSize = 0;      ///< how far the soft shadow extends
    Vec2 shadowOffset{0, -8};
    Color shadowColor{0, 0, 0, 0.35f};

    bool operator==(const PanelStyle&) const = default;
};

/// The outline and the shadow of a text.
struct TextEffect {
    Color outlineColor{0, 0, 0, 0};
    float outlineWidth = 0;  ///< width as a share of the text's size
    Vec2 shadowOffset{0};
    Color shadowColor{0, 0, 0, 0};
    static void Describe(Type<TextEffect>& type);
    bool operator==(const TextEffect&) const = default;
};

/// The clipping planes of a Clip2D in world space, facing inwards. The first four clip the content at the edges. The
/// last two fade it out near the lower and the upper edge.
using ClipPlanes = std::array<Vec4, 6>;

struct QuadVertex {
    Vec3 position;  ///< in world space
    Vec2 uv;        ///< in the texture or glyph, (0, 0) at the upper left; for panels, layout units from the centre
    Color color;
};

/// Quads of the same kind, drawn in order. Each has four vertices: lower left, upper left, upper right, lower right.
struct QuadBatch {
    enum class Kind { Panel, Picture, Text } kind = Kind::Panel;
    std::shared_ptr<const Picture> picture;
    const Font* font = nullptr;  ///< the font of `glyphs`, which has one glyph per quad
    std::vector<const Glyph*> glyphs;
    PanelStyle panelStyle;
    Vec2 panelSize{0};  ///< without the margin for the shadow
    TextEffect textEffect;
    float fontSize = 0;
    float desaturation = 0;         ///< desaturation of an image, 0 to 1
    Vec2 halfSizeInCornerRadii{0};  ///< half of an image's size, divided by its corner radius; 0: sharp corners
    std::vector<QuadVertex> vertices;
    Rect coveredArea;  ///< in the plane of the canvas; for a panel its body, without the shadow
    std::shared_ptr<const ClipPlanes> clipPlanes;  ///< nullptr: visible everywhere
};

/// The screen area that the quads can cover, in pixels. Only valid for canvases in screen space.
Rect QuadScreenBounds(const QuadBatch& quads, const Mat4& worldToCanvas);

/// A list of quads in drawing order. It reuses its memory, so that repainting an unchanged screen allocates nothing.
class DrawList {
public:
    QuadBatch& AddBatch(QuadBatch::Kind kind);
    void Clear() {
        batchCount = 0;
        blurredBackdrop.reset();
    }
    size_t size() const { return batchCount; }
    const QuadBatch* begin() const { return batches.data(); }
    const QuadBatch* end() const { return batches.data() + batchCount; }
    const QuadBatch& operator[](size_t i) const { return batches[i]; }
    /// Moves all batches from index `firstBatch` on by `offset`, in world space. Also updates their `coveredArea`.
    void MoveBatches(size_t firstBatch, Vec3 offset, const Mat4& worldToCanvas);

    /// The clipping planes for new quads.
    std::shared_ptr<const ClipPlanes> clipPlanes;
    /// If set, the renderer fills this texture once with a blurred copy of everything that is drawn before this list.
    std::shared_ptr<const Picture> blurredBackdrop;

private:
    std::vector<QuadBatch> batches;
    size_t batchCount = 0;
};

/// The quads of one canvas, and the settings needed to draw them.
struct PaintedCanvas {
    Camera* camera = nullptr;  ///< only set if the canvas fills a camera's view; on the screen, world units are pixels
    int sortingOrder = 0;
    bool isInWorld = false;  ///< drawn among the 3D models, which can cover it
    int layer = 0;           ///< layer of the canvas's object, for cameras that don't show all layers
    Mat4 worldToCanvas{1};   ///< from the world to the layout units of the outermost canvas
    DrawList drawList;
};

}  // namespace Corvane::Engine
