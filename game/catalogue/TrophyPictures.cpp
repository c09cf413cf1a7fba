// Renders the pictures of trophies: "trophies/victoria" shows the model templates/trophies/victoria.json, and
// "trophies/victoria_locked" shows the same model in dark steel. They are rendered on worker threads, not by the GPU,
// because many screens need them, some at once.

#include "engine/content/Picture.h"
#include "engine/draw/LatheModel.h"

namespace Corvane::KeldarFootball {

namespace {

constexpr int kSize = 384;                                    // width and height of a picture, in pixels
constexpr int kSamples = 2, kSampledSize = kSize * kSamples;  // samples per pixel and per picture, in each direction
constexpr int kBandHeight = 16;                               // rows of pixels that are rendered at once
constexpr std::string_view kLockedSuffix = "_locked";

// ---- Light ----

struct Surface {
    Vec3 color{0};  ///< linear
    float shininess = 0;
};

Vec3 ToLinear(Color color) {
    const auto convert = [](float v) { return v * (v * (v * 0.305306011f + 0.682171111f) + 0.012522878f); };
    return {convert(color.r), convert(color.g), convert(color.b)};
}
Color ToColor(Vec3 linear, float alpha) {
    const auto convert = [](float v) { return Clamp01(1.055f * std::pow(v, 1 / 2.4f) - 0.055f); };
    return {convert(linear.x), convert(linear.y), convert(linear.z), alpha};
}

/// Maps light of any brightness to the range of the screen.
Vec3 ToneMap(Vec3 light) {
    return glm::clamp(light * (2.51f * light + 0.03f) / (light * (2.43f * light + 0.59f) + 0.14f), 0.0f, 1.0f);
}

/// The light that reaches the trophy from a direction, as in a photo studio: from a bright ceiling, a dark floor and a
/// tall lamp on each side.
Vec3 StudioLight(Vec3 direction) {
    const float yaw = std::atan2(direction.x, -direction.z);  // 0: from the camera; positive: from the right
    const float horizontalShare = std::sqrt(std::max(1 - direction.y * direction.y, 0.0f));
    const auto lamp = [&](float lampYaw, float halfWidth, float blur) {
        return horizontalShare * (1 - SmoothStep((std::abs(yaw - lampYaw) - halfWidth) / blur));
    };
    return Lerp(Vec3(0.10f, 0.09f, 0.10f), Vec3(0.95f, 1, 1.1f), SmoothStep(direction.y * 0.6f + 0.4f)) +
           Vec3(2, 1.95f, 1.85f) * lamp(-0.95f, 0.3f, 0.35f) + Vec3(0.9f, 1.1f, 1.4f) * lamp(1.7f, 0.2f, 0.4f);
}

/// The light that a surface reflects to the camera, which looks along the z axis.
Vec3 Shade(const Surface& surface, Vec3 normal, bool isLocked) {
    const Vec3 towardsSun = Normalized(Vec3(-0.5f, 0.7f, -0.6f));
    const float grazing = 1 - std::abs(normal.z), edge = grazing * grazing * grazing * grazing;
    const Vec3 mirrored = StudioLight(kForward - 2 * normal.z * normal);
    const Vec3 matte = surface.color * (0.6f + 0.3f * normal.y + 1.1f * std::max(glm::dot(normal, towardsSun), 0.0f));
    const float metal = Clamp01(surface.shininess * 2 - 0.9f) * 0.8f;
    const Vec3 light =
        Lerp(matte, surface.color * mirrored, metal) + mirrored * (surface.shininess * (0.09f + 0.5f * edge));
    return isLocked ? light * 0.2f + Vec3(0.35f, 0.55f, 0.95f) * edge : light;
}

// ---- Shape ----

/// What the pictures need from a trophy's template.
struct TrophyPart {
    struct Lathe : LatheShape {
        static void Describe(Type<Lathe>& type) {
            type.Base<LatheShape>();
            type.Fields<&Lathe::materials>();
        }
        std::vector<Material> materials{1};
    };
    static void Describe(Type<TrophyPart>& type) {
        type.Fields<&TrophyPart::at, &TrophyPart::turn, &TrophyPart::scale, &TrophyPart::children>();
        type.Field("LatheModel", &TrophyPart::lathe);
    }
    Vec3 at{0}, turn{0}, scale{1};
    Lathe lathe;
    std::vector<TrophyPart> children;
};

class TrophyRenderer {
public:
    TrophyRenderer(const Json& trophyTemplate, bool isLocked) : isLocked(isLocked) {
        TrophyPart trophy;
        JsonReadContext context("trophy");
        context.ignoreUnknownFields = true;
        Codec<TrophyPart>::Read(trophyTemplate, trophy, context);
        constexpr float kMiddleHeight = 1.02f, kYaw = 12, kPitch = -9;
        AddPart(trophy, Compose(kZero, FromEuler({kPitch, 0, 0}), kOne) *
                            Compose({0, -kMiddleHeight, 0}, FromEuler({0, kYaw, 0}), kOne));
    }

    Task<std::shared_ptr<const Picture>> Render() {
        const auto picture = std::make_shared<Picture>(kSize, kSize);
        for (int top = 0; top < kSize; top += kBandHeight) {
            samples.assign(size_t(kSampledSize * kBandHeight * kSamples), {});
            for (const Triangle& triangle : triangles) Rasterize(triangle, top * kSamples);
            for (int y = 0; y < kBandHeight; ++y) {
                for (int x = 0; x < kSize; ++x) picture->SetPixel(x, top + y, PixelAt(x, y));
            }
            co_await Yield();
        }
        co_return picture;
    }

private:
    struct Triangle {
        std::array<Vec3, 3> corners;  ///< x and y in samples, from the upper left corner; z: depth
        std::array<Vec3, 3> normals;
        Surface surface;
    };
    /// The frontmost triangle at a point of the picture.
    struct Sample {
        float depth = std::numeric_limits<float>::max();
        Vec3 normal{0};
        const Triangle* triangle = nullptr;
    };

    /// Adds a part and its children. `parentToView` transforms to a space with the picture's centre at the origin.
    void AddPart(const TrophyPart& part, const Mat4& parentToView) {
        constexpr float kVisibleHeight = 2.24f;  // in units of the model
        constexpr int kSegments = 60;
        const Mat4 partToView = parentToView * Compose(part.at, FromEuler(part.turn), part.scale);
        const Material& material = part.lathe.materials.front();
        Surface surface{ToLinear(material.color), material.specularStrength};
        if (isLocked) {
            const float brightness = glm::dot(surface.color, Vec3(0.2126f, 0.7152f, 0.0722f));
            surface.color = Vec3(0.7f, 0.9f, 1.4f) * (0.08f + 0.5f * brightness);
        }
        Mesh mesh;
        mesh.Append(part.lathe.BuildMesh(kSegments), partToView);
        for (size_t i = 0; i < mesh.indices.size(); i += 3) {
            Triangle& triangle = triangles.emplace_back();
            triangle.surface = surface;
            for (size_t corner = 0; corner < 3; ++corner) {
                const MeshVertex& vertex = mesh.vertices[mesh.indices[i + corner]];
                triangle.corners[corner] =
                    (vertex.position * Vec3(1, -1, 1) / kVisibleHeight + 0.5f) * float(kSampledSize);
                triangle.normals[corner] = vertex.normal;
            }
        }
        for (const TrophyPart& child : part.children) AddPart(child, partToView);
    }

    /// Draws a triangle into the band of samples that begins at `firstRow`.
    void Rasterize(const Triangle& triangle, int firstRow) {
        const auto& [a, b, c] = triangle.corners;
        const auto cross = [](Vec2 v, Vec2 w) { return v.x * w.y - v.y * w.x; };
        const float area = cross(b - a, c - a);
        if (area <= 0) return;  // seen from behind
        const auto firstSample = [](float from) { return int(std::ceil(from - 0.5f)); };
        const Vec3 min = glm::min(glm::min(a, b), c), max = glm::max(glm::max(a, b), c);
        const int left = std::max(firstSample(min.x), 0), right = std::min(firstSample(max.x), kSampledSize),
                  top = std::max(firstSample(min.y), firstRow),
                  bottom = std::min(firstSample(max.y), firstRow + kBandHeight * kSamples);
        for (int y = top; y < bottom; ++y) {
            for (int x = left; x < right; ++x) {
                const Vec2 point = Vec2(x, y) + 0.5f - Vec2(a);
                const float shareB = cross(point, c - a) / area, shareC = cross(b - a, point) / area,
                            shareA = 1 - shareB - shareC;
                if (shareA < 0 || shareB < 0 || shareC < 0) continue;
                Sample& sample = samples[size_t((y - firstRow) * kSampledSize + x)];
                const float depth = a.z * shareA + b.z * shareB + c.z * shareC;
                if (depth >= sample.depth) continue;
                const auto& normals = triangle.normals;
                sample = {depth, normals[0] * shareA + normals[1] * shareB + normals[2] * shareC, &triangle};
            }
        }
    }

    /// The colour of a pixel of the current band.
    Color PixelAt(int x, int y) const {
        Vec3 light(0), sum(0);
        float count = 0;
        const Triangle* shaded = nullptr;  // shading is slow, so all samples on a triangle share its light
        for (int i = 0; i < kSamples * kSamples; ++i) {
            const int row = y * kSamples + i / kSamples, column = x * kSamples + i % kSamples;
            const Sample& sample = samples[size_t(row * kSampledSize + column)];
            if (!sample.triangle) continue;
            if (std::exchange(shaded, sample.triangle) != sample.triangle) {
                light = ToneMap(Shade(shaded->surface, Normalized(sample.normal), isLocked));
            }
            sum += light;
            ++count;
        }
        return count == 0 ? Color{0, 0, 0, 0} : ToColor(sum / count, count / (kSamples * kSamples));
    }

    bool isLocked;
    std::vector<Triangle> triangles;
    std::vector<Sample> samples;  // of the current band
};

// ---- Painter ----

std::string TemplateOf(std::string_view name) {
    if (name.ends_with(kLockedSuffix)) name.remove_suffix(kLockedSuffix.size());
    return "templates/trophies/" + std::string(name);
}

Vec2 Measure(std::string_view name) {
    return World::Get().GetService<Content>().FileExists(TemplateOf(name) + ".json") ? Vec2(kSize) : Vec2(0);
}

AssetFactory<Picture> CreateFactory(std::string_view name) {
    const auto trophyTemplate = World::Get().GetService<Content>().GetDocument(TemplateOf(name));
    if (!trophyTemplate) return nullptr;
    return [trophyTemplate, isLocked = name.ends_with(kLockedSuffix)]() -> Task<std::shared_ptr<const Picture>> {
        TrophyRenderer renderer(*trophyTemplate, isLocked);
        co_return co_await renderer.Render();
    };
}

const PainterRegistration kPainter("trophies", {&Measure, &CreateFactory});

}  // namespace

}  // namespace Corvane::KeldarFootball
