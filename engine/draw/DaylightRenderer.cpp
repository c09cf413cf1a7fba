#include "engine/draw/DaylightRenderer.h"

#include <glm/ext/matrix_clip_space.hpp>

#include <GLES3/gl3.h>

#include "engine/draw/Tiles.h"

namespace Corvane::Engine {

namespace {

constexpr int kShadowSize = 2048;
/// Maximum distance between a shadow caster and the ground, measured along the sun's rays.
constexpr float kShadowDepth = 150;
constexpr float kShadowStrength = 0.94f;  ///< fraction of the sunlight that a shadow blocks
constexpr float kExposure = 1.12f / 0.6f;

const Atmosphere kDefaultAtmosphere;

Vec4 ToVec4(Color c) { return {c.r, c.g, c.b, 1}; }

/// The linear colour of a white surface under a light with the given sRGB colour and strength.
Vec4 Light(Color color, float strength) {
    const auto linear = [](float v) { return v * (v * (v * 0.305306011f + 0.682171111f) + 0.012522878f); };
    return Vec4(linear(color.r), linear(color.g), linear(color.b), 1) * (strength * kExposure / kPi);
}

Vec3 TowardsSun(const Atmosphere& light) { return Normalized(light.sunPosition - light.sunTarget); }

struct Disc {
    Vec3 center{0};
    float radius = 0;
};

/// The ground in front of a camera, as a disc with a radius of at most `reach`. Shadows are only drawn inside this
/// disc.
Disc SeenGround(const Camera& camera, float reach) {
    std::array<Vec3, 5> points;
    static constexpr Vec2 kCorners[] = {{0, 0}, {1, 0}, {0, 1}, {1, 1}, {0.5f, 0.5f}};
    for (size_t i = 0; i < points.size(); ++i) {
        const Ray ray = camera.ViewportToRay(kCorners[i]);
        const float maxDistance = reach * 1.6f / std::max(glm::length(Flat(ray.direction)), 0.1f);
        const float groundDistance = ray.direction.y < -0.001f ? -ray.origin.y / ray.direction.y : maxDistance;
        points[i] = Flat(ray.At(std::clamp(groundDistance, 0.0f, maxDistance)));
    }
    Bounds bounds{points[0], points[0]};
    for (const Vec3 point : points) bounds = {glm::min(bounds.min, point), glm::max(bounds.max, point)};
    Disc disc{bounds.Center(), 0};
    for (const Vec3 point : points) disc.radius = std::max(disc.radius, glm::distance(point, disc.center));
    if (disc.radius <= reach) return disc;
    // The visible ground is larger than the area that can have shadows, so only use the part near the camera.
    const Vec3 cameraPosition = Flat(camera.GetObject().Position());
    const float distance = std::max(glm::distance(cameraPosition, disc.center) - (disc.radius - reach), 0.0f);
    return {cameraPosition + Normalized(disc.center - cameraPosition) * distance, reach};
}

/// The camera's own atmosphere or, if it has none, that of the scene.
const Atmosphere& AtmosphereFor(const Camera& camera) {
    const Daylight* result = camera.GetObject().Get<Daylight>();
    if (result) return *result;
    camera.GetWorld().ForEach<Daylight>([&](const Daylight& light) {
        if (!result && light.IsActive() && !light.GetObject().Get<Camera>()) result = &light;
    });
    return result ? *result : kDefaultAtmosphere;
}

/// The lighting uniforms. Must match the uniform block Light in the shaders.
struct LightValues {
    Mat4 shadowMatrix;
    Vec4 eye, sunDirection, sunLight, skyLight, groundLight, fogColor, fogRange, field, floodlights;
};

}  // namespace

DaylightRenderer::DaylightRenderer(World& world)
    : skyShader(world.GetService<Content>(), "sky.vert", "sky.frag"),
      lightBlock(UniformBlock::Light, sizeof(LightValues)),
      cloudTexture(MakeCloudTexture()) {
    glGenTextures(1, &shadowMap);
    glBindTexture(GL_TEXTURE_2D, shadowMap);
    glTexStorage2D(GL_TEXTURE_2D, 1, GL_DEPTH_COMPONENT16, kShadowSize, kShadowSize);
    glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_MIN_FILTER, GL_LINEAR);
    glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_MAG_FILTER, GL_LINEAR);
    glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_WRAP_S, GL_CLAMP_TO_EDGE);
    glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_WRAP_T, GL_CLAMP_TO_EDGE);
    glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_COMPARE_MODE, GL_COMPARE_REF_TO_TEXTURE);
    glGenFramebuffers(1, &shadowFramebuffer);
    glBindFramebuffer(GL_FRAMEBUFFER, shadowFramebuffer);
    glFramebufferTexture2D(GL_FRAMEBUFFER, GL_DEPTH_ATTACHMENT, GL_TEXTURE_2D, shadowMap, 0);
    const GLenum none = GL_NONE;
    glDrawBuffers(1, &none);
    glBindFramebuffer(GL_FRAMEBUFFER, 0);
}

DaylightRenderer::~DaylightRenderer() {
    glDeleteFramebuffers(1, &shadowFramebuffer);
    glDeleteTextures(1, &shadowMap);
}

const RenderView* DaylightRenderer::SetUpShadowView(const Camera& camera) {
    atmosphere = &AtmosphereFor(camera);
    hasShadows = atmosphere->hasShadows && !camera.isOrthographic;
    if (!hasShadows) return nullptr;

    // Resize the shadowed area in steps, and move it by whole texels, so that shadow edges don't flicker when the
    // camera moves.
    constexpr float kStep = 10;
    const Disc ground = SeenGround(camera, atmosphere->shadowRadius);
    const float reach = std::ceil(ground.radius / kStep + 0.2f) * kStep;
    const Vec3 sun = TowardsSun(*atmosphere);
    const Quat rotation = LookRotation(-sun);
    const float texel = 2 * reach / kShadowSize;
    Vec3 center = glm::inverse(rotation) * ground.center;
    center = {std::floor(center.x / texel) * texel, std::floor(center.y / texel) * texel, center.z};
    const Mat4 view = glm::inverse(Compose(rotation * center + sun * kShadowDepth, rotation, kOne));
    shadowView.worldToClip = glm::orthoLH_NO(-reach, reach, -reach, reach, 0.0f, 2 * kShadowDepth) * view;
    shadowView.cameraPosition = ground.center + sun * kShadowDepth;
    shadowView.layerMask = camera.layerMask;
    shadowView.isOrthographic = true;
    shadowMatrix = Compose(Vec3(0.5f), Quat(1, 0, 0, 0), Vec3(0.5f)) * shadowView.worldToClip;
    return &shadowView;
}

void DaylightRenderer::BeginShadowPass() {
    glBindFramebuffer(GL_FRAMEBUFFER, shadowFramebuffer);
    glViewport(0, 0, kShadowSize, kShadowSize);
    glEnable(GL_DEPTH_TEST);
    glDepthFunc(GL_LESS);
    glDepthMask(GL_TRUE);
    glClear(GL_DEPTH_BUFFER_BIT);
    glDisable(GL_BLEND);
    glDisable(GL_CULL_FACE);
    glEnable(GL_POLYGON_OFFSET_FILL);
    glPolygonOffset(1.5f, 4.0f);
}

void DaylightRenderer::EndShadowPass() { glDisable(GL_POLYGON_OFFSET_FILL); }

void DaylightRenderer::UploadUniforms(const RenderView& view) {
    const Atmosphere& light = *atmosphere;
    LightValues values;
    values.shadowMatrix = shadowMatrix;
    values.eye = Vec4(view.cameraPosition, 1);
    values.sunDirection = Vec4(TowardsSun(light), hasShadows ? kShadowStrength : 0.0f);
    values.sunLight = Light(light.sunColor, light.sunStrength);
    values.skyLight = Light(light.skyLightColor, light.ambientStrength);
    values.groundLight = Light(light.groundLightColor, light.ambientStrength);
    values.fogColor = ToVec4(light.fogColor);
    const float thickness = view.isOrthographic ? 0 : 1 / std::max(light.fogEnd - light.fogStart, 0.01f);
    values.fogRange = Vec4(light.fogStart, thickness, 0, 0);
    values.field = Vec4(light.standsHalfExtents, light.standsHeight, light.standsShadowStrength);
    values.floodlights = Vec4(light.floodlightFalloff, 0, 0, 0);
    lightBlock.Upload(&values, sizeof values);
    glActiveTexture(GL_TEXTURE1);
    glBindTexture(GL_TEXTURE_2D, shadowMap);
    glActiveTexture(GL_TEXTURE0);
}

void DaylightRenderer::DrawSky(const Camera& camera, GpuResources& gpuResources) const {
    const Mat4 directions = glm::mat4_cast(glm::inverse(camera.GetObject().Rotation()));
    skyShader.Use();
    skyShader.SetUniform("fromScreen", glm::inverse(camera.ProjectionMatrix() * directions));
    skyShader.SetUniform("skyColor", Vec3(ToVec4(atmosphere->skyColor)));
    const Vec3 cloudColor =
        atmosphere->cloudBrightness > 0 ? Vec3(ToVec4(atmosphere->fogColor)) * atmosphere->cloudBrightness : Vec3(1);
    skyShader.SetUniform("cloudColor", cloudColor);
    gpuResources.Bind(cloudTexture);
    glDepthFunc(GL_LEQUAL);
    glDrawArrays(GL_TRIANGLES, 0, 3);
    glDepthFunc(GL_LESS);
}

}  // namespace Corvane::Engine
