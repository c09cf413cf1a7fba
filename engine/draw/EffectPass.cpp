#include "engine/draw/EffectPass.h"

#include <GLES3/gl3.h>

#include "engine/ui/Canvas.h"

namespace Corvane::Engine {

namespace {
constexpr unsigned kRound = 0, kStrip = 1, kShadowed = 2, kPicture = 4, kSoft = 8;
constexpr float kMiterLimit = 2.5f;  ///< how much wider a strip may get at a bend
}  // namespace

EffectPass::EffectPass(World& world, GpuResources& gpuResources, ShaderQueue& queue)
    : world(world),
      gpuResources(gpuResources),
      shaders(world.GetService<Content>(), "plain.vert", "plain.frag", {"BAND", "SHADOWED", "PICTURE", "SOFT"}, {},
              {kSoft, kStrip | kShadowed, kStrip, kRound, kPicture}, queue) {}

void EffectPass::Draw(const RenderView& view, EffectLayer layer) {
    const auto isShown = [&](const Component& effect) {
        return view.ShouldDraw(effect) &&
               bool(effect.GetObject().GetInParents<Canvas>()) == (layer == EffectLayer::Canvas);
    };
    glDisable(GL_CULL_FACE);
    for (const bool liesFlat : {true, false}) {
        world.ForEach<Line>([&](const Line& line) {
            if (line.liesFlat == liesFlat && isShown(line)) AddLine(line, view);
        });
        if (liesFlat) Flush(kStrip | kShadowed);
    }
    world.ForEach<Trail>([&](const Trail& trail) {
        if (isShown(trail)) AddTrail(trail, view);
    });
    Flush(kStrip);
    std::shared_ptr<const Picture> picture;  // texture of all particles that were collected but aren't drawn yet
    const auto flush = [&] {
        if (picture) gpuResources.Bind(picture);
        Flush(picture ? kPicture : kRound);
    };
    world.ForEach<Emitter>([&](const Emitter& emitter) {
        if (emitter.Particles().empty() || !isShown(emitter)) return;
        auto emitterPicture = emitter.picture.GetShared();
        if (!emitterPicture && emitter.picture.IsSet()) {  // the image is still loading
            emitter.picture.Prioritize();
            gpuResources.hasDeferredUploads = true;
            return;
        }
        if (emitterPicture != picture) {
            flush();
            picture = std::move(emitterPicture);
        }
        AddParticles(emitter, view);
    });
    flush();
    glEnable(GL_CULL_FACE);
}

void EffectPass::DrawDecals(const RenderView& view) {
    decals.clear();
    world.ForEach<DecalPainter>([&](const DecalPainter& painter) {
        if (view.ShouldDraw(painter)) painter.Paint(view, decals);
    });
    for (const Decal& decal : decals) {
        const Color c = decal.color;  // converted to premultiplied alpha, where an alpha of 0 adds light
        const Color premultiplied{c.r * c.a, c.g * c.a, c.b * c.a, decal.isAdditive ? 0 : c.a};
        const auto index = uint32_t(vertices.size());
        for (const Vec2 corner : {Vec2(-1, 1), Vec2(-1, -1), Vec2(1, -1), Vec2(1, 1)}) {
            vertices.push_back(
                {decal.center + decal.right * corner.x + decal.up * corner.y, kUp, corner, premultiplied, {}, {}});
        }
        indices.insert(indices.end(), {index, index + 1, index + 2, index, index + 2, index + 3});
    }
    glDisable(GL_CULL_FACE);
    Flush(kSoft);
    glEnable(GL_CULL_FACE);
}

void EffectPass::Flush(unsigned shaderVariant) {
    if (indices.empty()) return;
    if (gpuResources.canDeferUploads && !shaders.IsReady(shaderVariant)) {
        gpuResources.hasDeferredUploads = true;
    } else {
        shaders.GetShader(shaderVariant).Use();
        gpuResources.BindTransientGeometry(vertices, indices);
        gpuResources.Draw(0, uint32_t(indices.size()));
    }
    vertices.clear();
    indices.clear();
}

void EffectPass::AddStripVertices(const RenderView& view, bool isFlat, bool isClosed) {
    const size_t count = stripPoints.size();
    if (count < 2) return;
    const auto first = uint32_t(vertices.size());
    for (size_t i = 0; i < count + isClosed; ++i) {
        const StripPoint& step = stripPoints[i % count];
        const bool isFirst = i == 0 && !isClosed, isLast = i + 1 == count && !isClosed;
        const Vec3 into = Normalized(step.position - stripPoints[isFirst ? 0 : (i + count - 1) % count].position);
        const Vec3 out = Normalized(stripPoints[isLast ? i : (i + 1) % count].position - step.position);
        const Vec3 along = Normalized(into + out);
        const Vec3 ray = Normalized(step.position - view.cameraPosition);
        const Vec3 side = Normalized(glm::cross(isFlat ? kUp : -ray, along));
        const float corner = std::min(1 / std::max(glm::dot(along, isFirst ? out : into), 0.01f), kMiterLimit);
        // How much the strip faces the camera, from 0 (seen edge-on) to 1. Used to make its soft edges about a pixel
        // wide at any angle.
        const float seen = std::abs(glm::dot(glm::cross(along, side), ray));
        const float slope = std::max(seen / std::max(glm::length(glm::cross(along, ray)), 0.01f), 0.02f);
        const float half = step.width / 2, whole = half + view.PixelSizeAt(step.position) / slope;
        for (const float sign : {-1.0f, 1.0f}) {
            vertices.push_back(
                {step.position + side * (sign * whole * corner), kUp, {half, sign * whole}, step.color, {}, {}});
        }
        if (i == 0) continue;
        const uint32_t at = first + uint32_t(i) * 2;
        indices.insert(indices.end(), {at - 2, at - 1, at + 1, at - 2, at + 1, at});
    }
}

void EffectPass::AddLine(const Line& line, const RenderView& view) {
    stripPoints.clear();
    const float last = float(std::max<size_t>(line.points.size(), 2) - 1);
    const float endWidth = line.endWidth < 0 ? line.width : line.endWidth;
    for (const Vec3 point : line.points) {
        const float share = float(stripPoints.size()) / last;
        const Vec3 position = line.isLocal ? line.GetObject().PointToWorld(point) : point;
        stripPoints.push_back({position, std::lerp(line.width, endWidth, share), line.colors.Evaluate(share)});
    }
    AddStripVertices(view, line.liesFlat, line.isClosed);
}

void EffectPass::AddTrail(const Trail& trail, const RenderView& view) {
    stripPoints.clear();
    const auto& points = trail.Points();
    for (const Trail::Point& point : points) {  // begins with the oldest point, where the trail is thinnest
        const float share = float(stripPoints.size()) / float(std::max<size_t>(points.size(), 2) - 1);
        const Color color = trail.colors.Evaluate(1 - share);
        stripPoints.push_back({point.position, trail.width * share, color.WithAlpha(color.a * share)});
    }
    AddStripVertices(view, false, false);
}

void EffectPass::AddParticles(const Emitter& emitter, const RenderView& view) {
    for (const Emitter::Particle& p : emitter.Particles()) {
        const float share = p.age / p.lifetime;
        const float half =
            p.size / 2 * (emitter.sizeOverLifetime.IsEmpty() ? 1 : emitter.sizeOverLifetime.Evaluate(share));
        Vec3 right, up;
        if (emitter.streakLength > 0) {
            const Vec3 along = Normalized(p.velocity);
            right = Normalized(glm::cross(along, p.position - view.cameraPosition)) * half;
            up = along * (emitter.streakLength / 2);
        } else {
            const Vec3 unturnedRight = emitter.liesFlat ? kRight : view.cameraRight;
            const Vec3 unturnedUp = emitter.liesFlat ? kForward : view.cameraUp;
            const float c = std::cos(Radians(p.angle)) * half, s = std::sin(Radians(p.angle)) * half;
            right = unturnedRight * c + unturnedUp * s;
            up = unturnedUp * c - unturnedRight * s;
        }
        Color color = emitter.colors.Evaluate(share) * p.tint;
        if (emitter.tumbles) {
            // 1 if the particle faces the camera, 0 if it is seen edge-on, -1 if it is seen from behind.
            const float facing = std::cos(Radians(p.angle * 2.3f));
            up *= facing;
            color = color * Lerp(Color::FromHex(0xb4bccb), Color(), 0.5f + 0.5f * facing);
        }
        const auto index = uint32_t(vertices.size());
        for (const Vec2 corner : {Vec2(0, 1), Vec2(0, 0), Vec2(1, 0), Vec2(1, 1)}) {
            const Vec3 position = p.position + right * (corner.x * 2 - 1) + up * (1 - corner.y * 2);
            vertices.push_back({position, kUp, corner, color, {}, {}});
        }
        indices.insert(indices.end(), {index, index + 1, index + 2, index, index + 2, index + 3});
    }
}

}  // namespace Corvane::Engine
