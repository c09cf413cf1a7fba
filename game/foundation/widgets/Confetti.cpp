#include "engine/ui/Graphic.h"
#include "game/foundation/basics/GameTypes.h"

namespace Corvane::KeldarFootball {

namespace {

/// Confetti that is shot up from both lower corners of the rectangle each time the component is enabled. The position
/// of each piece is computed from its own random numbers and the elapsed time.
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
        Random random;  // with the same seed in each frame, so that each piece keeps its numbers
        for (int i = 0; i < pieces; ++i) AddPiece(quads, colors[size_t(i) % colors.size()] * color * tint, random);
    }

private:
    static constexpr Vec2 kPieceSize{30, 18};

    void AddPiece(QuadBatch& quads, Color pieceColor, Random& random) const {
        constexpr float kMaxDelay = 0.3f, kFallDelay = 0.5f, kStartDepth = 40;  // starts below the lower edge
        const Rect bounds = GetObject().GetLayoutRect()->LocalRect();
        const float age = time - random.Range(0.0f, kMaxDelay), size = random.Range(0.7f, 1.3f);
        const float inset = random.Range(0.02f, 0.16f), inwardSpeed = random.Range(-150.0f, 850.0f);
        const float riseSpeed = random.Range(600.0f, 1500.0f), fallSpeed = random.Range(460.0f, 760.0f);
        const float sway = random.Range(15.0f, 60.0f), turns = random.Range(2.0f, 7.0f);
        const float angle = turns * age + random.Range(0.0f, 2 * kPi), flutter = std::cos(angle * 1.7f);
        const bool isFromRight = random.Range(0, 2) == 1;
        if (age < 0) return;

        const float flight = 1 - std::exp(-2 * age);  // air resistance slows the piece down
        Vec2 center{bounds.size.x * inset + inwardSpeed * flight + sway * std::sin(age * turns),
                    riseSpeed * flight - fallSpeed * std::max(age - kFallDelay, 0.0f) - kStartDepth};
        if (isFromRight) center.x = bounds.size.x - center.x;
        const Vec2 along(std::cos(angle), std::sin(angle)), across(-along.y, along.x);
        AddPanel(quads, bounds.min + center, kPieceSize * 0.5f, along * size, across * (size * flutter), pieceColor);
    }

    int pieces = 80;
    std::vector<Color> colors;
    float time = 0;
};

const ComponentRegistration<Confetti> kConfetti;

}  // namespace

}  // namespace Corvane::KeldarFootball
