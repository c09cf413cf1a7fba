#include "game/pitch/stadium/Boards.h"

#include "engine/base/Text.h"
#include "engine/content/TextLine.h"
#include "engine/draw/Models.h"
#include "game/pitch/stadium/MeshParts.h"

namespace Corvane::KeldarFootball {

namespace {

const Register<BannerScript> kBannerScript;

// ---- The texture ----

constexpr std::string_view kFolder = "boards/";
constexpr char kBetween = ';';
constexpr int kWidth = 1024, kHeight = 120;  // pixels of each advertisement

struct Look {
    Color ground, letters;
};
constexpr Look kLooks[] = {{Color::Hex(0x0b1a32), {}},
                           {Color::Hex(0xf0c63c), Color::Hex(0x1a1400)},
                           {Color::Hex(0x37c27c), {}},
                           {Color::Hex(0xe8394f), {}},
                           {Color::Hex(0x2f6fe0), {}}};

/// Paints the background of an advertisement, then the pixels that its letters can reach.
Task<> PaintAdvertisement(Picture& strip, int top, const Look& look, TextLine words) {
    constexpr float kSize = 86, kCapital = 0.71f;  // font size in pixels; height of capitals at size 1
    constexpr int kReach = 16;                     // pixels that accents reach above and below capitals
    co_await words.PrepareShapes();
    const Vec2 start{(kWidth - words.Width() * kSize) / 2, (kHeight + kCapital * kSize) / 2};
    const int left = std::max(int(start.x) - kReach, 0), above = int(start.y - kCapital * kSize) - kReach;
    std::vector<float> places;  // of the columns with letters
    for (int x = left; x < kWidth - left; ++x) places.push_back((float(x) + 0.5f - start.x) / kSize);
    for (int x = 0; x < kWidth; ++x) strip.Set(x, top, look.ground);  // letters don't reach this row
    const auto ground = strip.pixels.begin() + ptrdiff_t(top) * kWidth * 4;
    for (int y = 0; y < kHeight; ++y) {
        if (y > 0) std::copy_n(ground, kWidth * 4, ground + ptrdiff_t(y) * kWidth * 4);
        if (y <= above || y >= int(start.y) + kReach) continue;
        int x = left;
        for (const float distance : words.Distances(places, (start.y - (float(y) + 0.5f)) / kSize)) {
            const float covered = Clamp01(distance * kSize + 0.5f);
            if (covered > 0) strip.Set(x, top + y, Lerp(look.ground, look.letters, covered));
            ++x;
        }
        co_await Yield();
    }
}

AssetFactory<Picture> Gather(std::string_view sponsors) {
    if (sponsors.empty()) return nullptr;
    std::vector<TextLine> words;
    const Font& font = World::Get().Use<Fonts>().Get(FontStyle::BoldItalic);
    for (const std::string_view sponsor : Split(sponsors, kBetween)) words.emplace_back(font, ToUpper(sponsor));
    return [words = std::move(words)]() -> Task<std::shared_ptr<const Picture>> {
        auto strip = std::make_shared<Picture>(kWidth, kHeight * int(words.size()));
        strip->repeats = true;
        for (size_t i = 0; i < words.size(); ++i) {
            co_await PaintAdvertisement(*strip, kHeight * int(i), kLooks[i % std::size(kLooks)], words[i]);
        }
        co_return strip;
    };
}

Vec2 Measure(std::string_view sponsors) {
    return sponsors.empty() ? Vec2(0) : Vec2(kWidth, kHeight * Split(sponsors, kBetween).size());
}

const RegisterPainter kPainter("boards", {&Measure, &Gather});

}  // namespace

Asset<Picture> Boards::PictureOf(std::span<const std::string> sponsors) {
    std::string address(kFolder);
    for (const std::string& sponsor : sponsors) {
        if (&sponsor != sponsors.data()) address += kBetween;
        address += sponsor;
    }
    return Asset<Picture>(address);
}

std::shared_ptr<const Picture> Boards::Blank(size_t sponsors) {
    constexpr int kRows = 8;  // per advertisement, so that colours don't blend
    auto strip = std::make_shared<Picture>(1, kRows * int(sponsors));
    strip->repeats = true;
    for (int y = 0; y < strip->height; ++y) strip->Set(0, y, kLooks[size_t(y / kRows) % std::size(kLooks)].ground);
    return strip;
}

void Boards::Add(Mesh& mesh, Vec3 center, float yaw, size_t first, size_t count) {
    const Vec3 ahead = FromYaw(yaw), right = glm::cross(ahead, kUp) * (kSize.x / 2);  // as the reader sees it
    const Vec3 up = kUp * (kSize.y / 2);
    MeshParts::AddQuad(mesh, {center - right + up, center + right + up, center + right - up, center - right - up},
                       ahead);
    constexpr float kEdge = 0.03f;  // cropped, or its neighbours would bleed in from afar
    const float top = (float(first % count) + kEdge) / float(count), bottom = top + (1 - 2 * kEdge) / float(count);
    constexpr size_t kCorners = 4;
    const std::array<Vec2, kCorners> places{Vec2(0, top), {1, top}, {1, bottom}, {0, bottom}};
    for (size_t i = 0; i < kCorners; ++i) mesh.vertices[mesh.vertices.size() - kCorners + i].uv = places[i];
}

// ---- Scrolling ----

void BannerScript::Describe(Type<BannerScript>& type) {
    type.Fields<&BannerScript::scrollSpeed, &BannerScript::timeCycle, &BannerScript::numberOfBanners>();
}

void BannerScript::OnStart() { model = GetObject().Get<Model>(); }

void BannerScript::Update() {
    if (numberOfBanners < 2) return;
    if (timer <= timeCycle) {
        timer += Delta();
        return;
    }
    progress = std::min(progress + Delta() * scrollSpeed, 1.0f);
    const float place = float(shown) + float(step) * SmoothStep(progress);
    model->materials[0].values["scroll"].value = Vec4(place / float(numberOfBanners));
    if (progress < 1) return;
    shown += step;
    if (shown == 0 || shown == numberOfBanners - 1) step = -step;
    progress = timer = 0;
}

}  // namespace Corvane::KeldarFootball
