#include "game/pitch/stadium/Boards.h"

#include "engine/base/Text.h"
#include "engine/content/TextLine.h"
#include "engine/draw/MeshParts.h"
#include "engine/draw/Models.h"

namespace Corvane::KeldarFootball {

namespace {

const ComponentRegistration<BannerScript> kBannerScript;

// ---- The texture ----

constexpr std::string_view kFolder = "boards/";
constexpr char kSeparator = ';';
constexpr int kWidth = 1024, kHeight = 120;  // size of each advertisement, in pixels

struct BoardColors {
    Color ground, letters;
};
constexpr BoardColors kBoardColors[] = {{Color::FromHex(0x0b1a32), {}},
                                        {Color::FromHex(0xf0c63c), Color::FromHex(0x1a1400)},
                                        {Color::FromHex(0x37c27c), {}},
                                        {Color::FromHex(0xe8394f), {}},
                                        {Color::FromHex(0x2f6fe0), {}}};

/// Paints an advertisement into the texture `strip`, starting at row `top`.
Task<> PaintAdvertisement(Picture& strip, int top, const BoardColors& colors, TextLine text) {
    constexpr float kSize = 86, kCapitalHeight = 0.71f;  // font size in pixels; height of capitals relative to it
    constexpr int kAccentHeight = 16;                    // how far accents extend above and below capitals, in pixels
    co_await text.PrepareDistanceFields();
    const Vec2 start{(kWidth - text.Width() * kSize) / 2, (kHeight + kCapitalHeight * kSize) / 2};
    const int left = std::max(int(start.x) - kAccentHeight, 0),
              above = int(start.y - kCapitalHeight * kSize) - kAccentHeight;
    std::vector<float> columns;  // x positions of the pixel columns with letters, in font sizes
    for (int x = left; x < kWidth - left; ++x) columns.push_back((float(x) + 0.5f - start.x) / kSize);
    for (int x = 0; x < kWidth; ++x) strip.SetPixel(x, top, colors.ground);  // letters never reach this row
    const auto ground = strip.pixels.begin() + ptrdiff_t(top) * kWidth * 4;
    for (int y = 0; y < kHeight; ++y) {
        if (y > 0) std::copy_n(ground, kWidth * 4, ground + ptrdiff_t(y) * kWidth * 4);
        if (y <= above || y >= int(start.y) + kAccentHeight) continue;
        int x = left;
        for (const float distance : text.SampleDistanceField(columns, (start.y - (float(y) + 0.5f)) / kSize)) {
            const float coverage = Clamp01(distance * kSize + 0.5f);
            if (coverage > 0) strip.SetPixel(x, top + y, Lerp(colors.ground, colors.letters, coverage));
            ++x;
        }
        co_await Yield();
    }
}

AssetFactory<Picture> MakePainter(std::string_view sponsors) {
    if (sponsors.empty()) return nullptr;
    std::vector<TextLine> texts;
    const Font& font = World::Get().GetService<FontCache>().GetFont(FontStyle::BoldItalic);
    for (const std::string_view sponsor : Split(sponsors, kSeparator)) texts.emplace_back(font, ToUpper(sponsor));
    return [texts = std::move(texts)]() -> Task<std::shared_ptr<const Picture>> {
        auto strip = std::make_shared<Picture>(kWidth, kHeight * int(texts.size()));
        strip->isTileable = true;
        for (size_t i = 0; i < texts.size(); ++i) {
            co_await PaintAdvertisement(*strip, kHeight * int(i), kBoardColors[i % std::size(kBoardColors)], texts[i]);
        }
        co_return strip;
    };
}

Vec2 Measure(std::string_view sponsors) {
    return sponsors.empty() ? Vec2(0) : Vec2(kWidth, kHeight * Split(sponsors, kSeparator).size());
}

const PainterRegistration kPainter("boards", {&Measure, &MakePainter});

}  // namespace

Asset<Picture> Boards::AdvertisementTexture(std::span<const std::string> sponsors) {
    std::string address(kFolder);
    for (const std::string& sponsor : sponsors) {
        if (&sponsor != sponsors.data()) address += kSeparator;
        address += sponsor;
    }
    return Asset<Picture>(address);
}

std::shared_ptr<const Picture> Boards::PlaceholderTexture(size_t sponsors) {
    constexpr int kRows = 8;  // rows per advertisement, so that the colours don't bleed into each other
    auto strip = std::make_shared<Picture>(1, kRows * int(sponsors));
    strip->isTileable = true;
    for (int y = 0; y < strip->height; ++y)
        strip->SetPixel(0, y, kBoardColors[size_t(y / kRows) % std::size(kBoardColors)].ground);
    return strip;
}

void Boards::AddBoard(Mesh& mesh, Vec3 center, float yaw, size_t first, size_t count) {
    const Vec3 forward = DirectionFromYaw(yaw),
               right = glm::cross(forward, kUp) * (kSize.x / 2);  // `right` from the viewer's perspective
    const Vec3 up = kUp * (kSize.y / 2);
    MeshParts::AddQuad(mesh, {center - right + up, center + right + up, center + right - up, center - right - up},
                       forward);
    // Crop the edges of each advertisement, because its neighbours in the texture would otherwise bleed in at a
    // distance.
    constexpr float kEdge = 0.03f;
    const float top = (float(first % count) + kEdge) / float(count), bottom = top + (1 - 2 * kEdge) / float(count);
    constexpr size_t kCorners = 4;
    const std::array<Vec2, kCorners> uvs{Vec2(0, top), {1, top}, {1, bottom}, {0, bottom}};
    for (size_t i = 0; i < kCorners; ++i) mesh.vertices[mesh.vertices.size() - kCorners + i].uv = uvs[i];
}

// ---- Scrolling ----

void BannerScript::Describe(Type<BannerScript>& type) {
    type.Fields<&BannerScript::scrollSpeed, &BannerScript::timeCycle, &BannerScript::numberOfBanners>();
}

void BannerScript::OnStart() { model = GetObject().Get<Model>(); }

void BannerScript::Update() {
    if (numberOfBanners < 2) return;
    if (timer <= timeCycle) {
        timer += DeltaTime();
        return;
    }
    scrollProgress = std::min(scrollProgress + DeltaTime() * scrollSpeed, 1.0f);
    const float offset = float(currentBanner) + float(scrollDirection) * SmoothStep(scrollProgress);
    model->materials[0].shaderInputs["scroll"].value = Vec4(offset / float(numberOfBanners));
    if (scrollProgress < 1) return;
    currentBanner += scrollDirection;
    if (currentBanner == 0 || currentBanner == numberOfBanners - 1) scrollDirection = -scrollDirection;
    scrollProgress = timer = 0;
}

}  // namespace Corvane::KeldarFootball
