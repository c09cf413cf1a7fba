// "small/crests/12" is the image "crests/12" at half its size, for lists with many images.

#include "engine/content/Picture.h"
#include "game/foundation/basics/GameTypes.h"

namespace Corvane::KeldarFootball {

namespace {

std::shared_ptr<const Picture> Halve(const Picture& whole) {
    const auto half = std::make_shared<Picture>(whole.width / 2, whole.height / 2);
    for (int y = 0; y < half->height; ++y) {
        for (int x = 0; x < half->width; ++x) {
            Color sum{0, 0, 0, 0};
            for (const auto& [right, down] : {std::pair(0, 0), {1, 0}, {0, 1}, {1, 1}}) {
                const Color color = whole.GetPixel(2 * x + right, 2 * y + down);
                sum = {sum.r + color.r * color.a, sum.g + color.g * color.a, sum.b + color.b * color.a,
                       sum.a + color.a};
            }
            const float scale = sum.a > 0 ? 1 / sum.a : 0;
            half->SetPixel(x, y, {sum.r * scale, sum.g * scale, sum.b * scale, sum.a / 4});
        }
    }
    return half;
}

Vec2 Measure(std::string_view name) {
    return glm::floor(AssetLoader<Picture>::Measure(World::Get().GetService<Content>(), std::string(name)) / 2.0f);
}

AssetFactory<Picture> CreateFactory(std::string_view name) {
    const AssetFactory<Picture> make =
        AssetLoader<Picture>::CreateFactory(World::Get().GetService<Content>(), std::string(name));
    if (!make) return nullptr;
    return [make]() -> Task<std::shared_ptr<const Picture>> {
        const std::shared_ptr<const Picture> whole = co_await make();
        co_return whole ? Halve(*whole) : nullptr;
    };
}

const PainterRegistration kPainter("small", {&Measure, &CreateFactory});

}  // namespace

}  // namespace Corvane::KeldarFootball
