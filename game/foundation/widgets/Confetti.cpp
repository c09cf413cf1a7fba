#include "engine/ui/Graphic.h"
#include "game/foundation/basics/GameTypes.h"

namespace Corvane::KeldarFootball {

namespace {

/// Confetti that is thrown up from the lower edge of the rectangle each time the component is enabled. The position of
/// each piece is computed from its index and the elapsed time.
class Confetti final : public Graphic {
public:
    static void Describe(Type<Confetti>& type) {
        type.Base<Graphic>();
        type.Fields<&Confetti::pieces, &Confetti::colors>();
    }

    void OnEnable() override { time = 0; }
    void LateUpdate() override { time += GetWorld().clock.RealDeltaTime(); }

    void Paint(DrawList& list, Color tint) const override {
        if (colors.empty()) return;
        QuadBatch& quads = list.AddBatch(QuadBatch::Kind::Panel);
        quads.panelStyle = {.radius = 4};
        quads.panelSize = kPieceSize;
        for (int i = 0; i < pieces; ++i) AddPiece(quads, i, tint);
    }

private:
    static constexpr Vec2 kPieceSize{30, 18};
    static constexpr float kFallSpeed = 620, kMinRise = 700, kMaxRise = 1350;  // in layout units

    /// The number at index `piece` of an additive low-discrepancy sequence, from 0 to 1. These numbers look random, but
    /// are evenly distributed.
    static float LowDiscrepancy(int piece, float step) { return std::fmod(float(piece + 1) * step, 1.0f); }

    void AddPiece(QuadBatch& quads, int piece, Color tint) const {
        const Rect bounds = GetObject().GetLayoutRect()->LocalRect();
        const float side = LowDiscrepancy(piece, 0.618f), force = LowDiscrepancy(piece, 0.414f),
                    turns = 2 + 5 * LowDiscrepancy(piece, 0.732f);
        // Air resistance slows the pieces down as they rise.
        const float rise = Lerp(kMinRise, kMaxRise, force) * (1 - std::exp(-2 * time));
        const float fall = kFallSpeed * std::max(time - 0.5f, 0.0f);
        const Vec2 drift{(side - 0.5f) * 900 * (1 - std::exp(-2 * time)) + 40 * std::sin(time * turns), rise - fall};
        const Vec2 center = bounds.min + bounds.size * Vec2(0.2f + 0.6f * side, 0) + drift;
        const float angle = turns * time + float(piece), flutter = std::cos(angle * 1.7f);
        const Vec2 along(std::cos(angle), std::sin(angle)), across(-along.y, along.x);
        const Color pieceColor = colors[size_t(piece) % colors.size()];
        AddPanel(quads, center, kPieceSize * 0.5f, along, across * flutter, pieceColor * color * tint);
    }

    int pieces = 80;
    std::vector<Color> colors;
    float time = 0;
};

const ComponentRegistration<Confetti> kConfetti;

}  // namespace

}  // namespace Corvane::KeldarFootball
