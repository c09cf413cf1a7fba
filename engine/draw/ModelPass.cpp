#include "engine/draw/ModelPass.h"

#include <GLES3/gl3.h>

#include <glm/ext/matrix_clip_space.hpp>

namespace Corvane::Engine {

namespace {

constexpr int kShadowSize = 2048;

Vec3 Linear(Color c) {
    const auto one = [](float v) { return v * (v * (v * 0.305306011f + 0.682171111f) + 0.012522878f); };
    return {one(c.r), one(c.g), one(c.b)};
}
Vec3 AsVec3(Color c) { return {c.r, c.g, c.b}; }

const Daylight kDefaultDaylight;

/// Whether any part of a box can lie inside what a matrix shows.
bool IsSeen(const Bounds& bounds, const Mat4& place, const Mat4& toClip) {
    int outside[6] = {};
    const Mat4 all = toClip * place;
    for (int corner = 0; corner < 8; ++corner) {
        const Vec3 at{corner & 1 ? bounds.max.x : bounds.min.x, corner & 2 ? bounds.max.y : bounds.min.y,
                      corner & 4 ? bounds.max.z : bounds.min.z};
        const Vec4 clip = all * Vec4(at, 1);
        for (int axis = 0; axis < 3; ++axis) {
            outside[axis * 2] += clip[axis] > clip.w;
            outside[axis * 2 + 1] += clip[axis] < -clip.w;
        }
    }
    return std::ranges::none_of(outside, [](int count) { return count == 8; });
}

}  // namespace

ModelPass::ModelPass(World& world, GpuStore& store, DrawStatistics& statistics)
    : world(world),
      store(store),
      statistics(statistics),
      still(world.Use<Content>(), "model.vert", "model.frag"),
      skinned(world.Use<Content>(), "model.vert", "model.frag", "SKINNED"),
      crowd(world.Use<Content>(), "model.vert", "model.frag", "CROWD"),
      stillShadow(world.Use<Content>(), "model.vert", "shadow.frag"),
      skinnedShadow(world.Use<Content>(), "model.vert", "shadow.frag", "SKINNED"),
      outline(world.Use<Content>(), "model.vert", "outline.frag"),
      skinnedOutline(world.Use<Content>(), "model.vert", "outline.frag", "SKINNED"),
      sky(world.Use<Content>(), "sky.vert", "sky.frag"),
      plain(world.Use<Content>(), "plain.vert", "plain.frag") {
    glGenTextures(1, &shadowMap);
    glBindTexture(GL_TEXTURE_2D, shadowMap);
    glTexStorage2D(GL_TEXTURE_2D, 1, GL_DEPTH_COMPONENT24, kShadowSize, kShadowSize);
    glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_MIN_FILTER, GL_LINEAR);
    glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_MAG_FILTER, GL_LINEAR);
    glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_WRAP_S, GL_CLAMP_TO_EDGE);
    glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_WRAP_T, GL_CLAMP_TO_EDGE);
    glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_COMPARE_MODE, GL_COMPARE_REF_TO_TEXTURE);
    glGenFramebuffers(1, &shadowTarget);
    glBindFramebuffer(GL_FRAMEBUFFER, shadowTarget);
    glFramebufferTexture2D(GL_FRAMEBUFFER, GL_DEPTH_ATTACHMENT, GL_TEXTURE_2D, shadowMap, 0);
    const GLenum none = GL_NONE;
    glDrawBuffers(1, &none);
    glBindFramebuffer(GL_FRAMEBUFFER, 0);
}

ModelPass::~ModelPass() {
    for (const auto& [id, gpu] : crowds) glDeleteBuffers(1, &gpu.buffer);
    glDeleteFramebuffers(1, &shadowTarget);
    glDeleteTextures(1, &shadowMap);
}

const Bounds& ModelPass::BoundsOf(const std::shared_ptr<const Mesh>& mesh) {
    auto& [owner, bounds] = knownBounds[mesh.get()];
    if (owner.expired()) {
        owner = mesh;
        bounds = mesh->GetBounds();
        std::erase_if(knownBounds, [](const auto& known) { return known.second.first.expired(); });
        return knownBounds[mesh.get()].second;
    }
    return bounds;
}

void ModelPass::Gather(const Camera& camera) {
    solid.clear();
    clear.clear();
    const Vec3 eye = camera.GetObject().Position();
    world.ForEach<Model>([&](Model& model) {
        const Object& object = model.GetObject();
        if (!model.IsActive() || !model.mesh || !(camera.layers >> object.Layer() & 1)) return;
        const float distance = glm::distance(object.Position(), eye);
        const bool isFar = model.farMesh && distance > model.farDistance;
        const auto& mesh = isFar ? model.farMesh : model.mesh;
        const auto& parts = isFar ? model.farParts : model.parts;
        // Limbs reach further than the bind pose.
        Bounds bounds = BoundsOf(mesh);
        if (dynamic_cast<SkinnedModel*>(&model)) bounds = {bounds.min - Vec3(2), bounds.max + Vec3(2)};
        if (!IsSeen(bounds, object.ToWorld(), viewProjection)) return;
        for (size_t i = 0; i < model.materials.size(); ++i) {
            const uint32_t first = i == 0 ? 0 : i - 1 < parts.size() ? parts[i - 1] : uint32_t(mesh->indices.size());
            const uint32_t end = i < parts.size() ? parts[i] : uint32_t(mesh->indices.size());
            if (first >= end) continue;
            const Material& material = model.materials[i];
            (material.isTransparent ? clear : solid).push_back({&model, &material, mesh, first, end - first, distance});
        }
    });
    std::ranges::sort(solid, {}, [](const Part& part) { return std::tuple(part.mesh.get(), part.distance); });
    std::ranges::stable_sort(clear, std::greater(), &Part::distance);
}

void ModelPass::DrawPart(const Part& part, const Shader& shader) {
    shader.Set("model", part.model->GetObject().ToWorld());
    if (const auto* body = dynamic_cast<const SkinnedModel*>(part.model)) {
        body->GetBones(bones);
        shader.Set("boneMatrices", bones.data(), kBones);
    }
    store.Bind(part.mesh);
    glDrawElements(GL_TRIANGLES, GLsizei(part.count), GL_UNSIGNED_INT, reinterpret_cast<const void*>(size_t(part.first) * 4));
    ++statistics.drawCalls;
    statistics.triangles += int(part.count / 3);
}

// ---- Shadows ----

void ModelPass::DrawShadows(const Camera& camera) {
    daylight = world.FindFirst<Daylight>();
    if (!daylight) daylight = &kDefaultDaylight;
    hasShadows = daylight->hasShadows && !camera.isOrthographic;
    if (!hasShadows) return;

    // Around the point of the ground that the camera looks at, or what lies before it.
    const Object& eye = camera.GetObject();
    const float reach = daylight->shadowReach;
    const Vec3 forward = eye.Forward();
    const float towards = forward.y < -0.05f ? std::min(eye.Position().y / -forward.y, reach * 1.3f) : reach * 0.8f;
    const Vec3 center = Flat(eye.Position() + forward * towards);
    const Vec3 sun = Normalized(daylight->sunFrom - daylight->sunTo);
    const Quat turn = LookAlong(-sun);
    // In whole steps of the map, so that edges do not crawl when the camera moves.
    Vec3 local = glm::inverse(turn) * center;
    const float texel = 2 * reach / kShadowSize;
    local = {std::floor(local.x / texel) * texel, std::floor(local.y / texel) * texel, local.z};
    const Mat4 view = glm::inverse(Compose(turn * local + sun * 150.0f, turn, kOne));
    const Mat4 seen = glm::orthoLH_NO(-reach, reach, -reach, reach, 1.0f, 300.0f) * view;
    shadowMatrix = Compose(Vec3(0.5f), Quat(1, 0, 0, 0), Vec3(0.5f)) * seen;

    viewProjection = seen;
    Gather(camera);
    glBindFramebuffer(GL_FRAMEBUFFER, shadowTarget);
    glViewport(0, 0, kShadowSize, kShadowSize);
    glEnable(GL_DEPTH_TEST);
    glDepthMask(GL_TRUE);
    glClear(GL_DEPTH_BUFFER_BIT);
    glDisable(GL_CULL_FACE);
    glEnable(GL_POLYGON_OFFSET_FILL);
    glPolygonOffset(1.5f, 4.0f);
    for (const Part& part : solid) {
        if (!part.material->castsShadow || part.material->shading == Shading::Grass) continue;
        const Shader& shader = dynamic_cast<const SkinnedModel*>(part.model) ? skinnedShadow : stillShadow;
        shader.Use();
        shader.Set("viewProjection", seen);
        shader.Set("swell", 0.0f);
        DrawPart(part, shader);
    }
    glDisable(GL_POLYGON_OFFSET_FILL);
}

// ---- The picture ----

void ModelPass::SetLight(const Shader& shader, const Camera& camera) const {
    const Daylight& light = *daylight;
    shader.Use();
    shader.Set("viewProjection", viewProjection);
    shader.Set("swell", 0.0f);
    shader.Set("eye", camera.GetObject().Position());
    shader.Set("sunDirection", Normalized(light.sunFrom - light.sunTo));
    shader.Set("sunLight", Linear(light.sunColor) * light.sunStrength);
    shader.Set("skyLight", Linear(light.skyLight) * light.ambient);
    shader.Set("groundLight", Linear(light.groundLight) * light.ambient);
    shader.Set("exposure", light.exposure);
    shader.Set("fogColor", AsVec3(light.fog));
    shader.Set("fogRange", Vec2(light.fogStart, light.fogEnd));
    shader.Set("shadowMatrix", shadowMatrix);
    shader.Set("shadowStrength", hasShadows ? 0.92f : 0.0f);
    shader.Set("picture", 0);
    shader.Set("shadowMap", 1);
}

void ModelPass::DrawSky(const Camera& camera) const {
    Mat4 directions = glm::mat4_cast(glm::inverse(camera.GetObject().Rotation()));
    sky.Use();
    sky.Set("fromScreen", glm::inverse(camera.Projection() * directions));
    sky.Set("skyColor", AsVec3(daylight->sky));
    sky.Set("fogColor", AsVec3(daylight->fog));
    sky.Set("sunDirection", Normalized(daylight->sunFrom - daylight->sunTo));
    glDepthFunc(GL_LEQUAL);
    glDrawArrays(GL_TRIANGLES, 0, 3);
    glDepthFunc(GL_LESS);
    ++statistics.drawCalls;
}

void ModelPass::DrawParts(const std::vector<Part>& parts) {
    for (const Part& part : parts) {
        const Shader& shader = dynamic_cast<const SkinnedModel*>(part.model) ? skinned : still;
        shader.Use();
        const Material& material = *part.material;
        const auto picture = material.own ? material.own : material.picture.Share();
        shader.Set("tone", material.color);
        shader.Set("glow", AsVec3(material.glow));
        shader.Set("shine", material.shine);
        shader.Set("shading", int(material.shading));
        shader.Set("hasPicture", picture ? 1 : 0);
        if (picture) store.Bind(picture, 0);
        (material.isTwoSided ? glDisable : glEnable)(GL_CULL_FACE);
        DrawPart(part, shader);
    }
    glEnable(GL_CULL_FACE);
}

void ModelPass::DrawCrowds() {
    world.ForEach<Crowd>([&](Crowd& people) {
        if (!people.IsActive() || !people.mesh || people.people.empty()) return;
        CrowdBuffer& gpu = crowds[people.EntityId()];
        if (!gpu.buffer) glGenBuffers(1, &gpu.buffer);
        crowd.Use();
        crowd.Set("model", people.GetObject().ToWorld());
        crowd.Set("cheer", Vec2(float(std::fmod(world.clock.RealTime(), 1000.0)), people.excitement));
        crowd.Set("tone", Color());
        crowd.Set("glow", kZero);
        crowd.Set("shine", 0.0f);
        crowd.Set("shading", 0);
        crowd.Set("hasPicture", 0);
        store.Bind(people.mesh);
        glBindBuffer(GL_ARRAY_BUFFER, gpu.buffer);
        if (gpu.version != people.version) {
            gpu.version = people.version;
            std::vector<Vec4> rows;
            for (const Crowd::Person& p : people.people) {
                rows.emplace_back(p.position, Radians(p.yaw));
                rows.emplace_back(p.color.r, p.color.g, p.color.b, p.phase);
            }
            glBufferData(GL_ARRAY_BUFFER, GLsizeiptr(rows.size() * sizeof(Vec4)), rows.data(), GL_STATIC_DRAW);
        }
        for (const GLuint attribute : {6u, 7u}) {
            const size_t offset = (attribute - 6) * sizeof(Vec4);
            glVertexAttribPointer(attribute, 4, GL_FLOAT, GL_FALSE, 2 * sizeof(Vec4), reinterpret_cast<const void*>(offset));
            glVertexAttribDivisor(attribute, 1);
            glEnableVertexAttribArray(attribute);
        }
        const auto count = GLsizei(people.mesh->indices.size());
        glDrawElementsInstanced(GL_TRIANGLES, count, GL_UNSIGNED_INT, nullptr, GLsizei(people.people.size()));
        for (const GLuint attribute : {6u, 7u}) glDisableVertexAttribArray(attribute);
        ++statistics.drawCalls;
        statistics.triangles += int(people.people.size()) * count / 3;
    });
}

void ModelPass::DrawOutlines() {
    glCullFace(GL_BACK);  // only the far side of a swollen body shows round it
    glFrontFace(GL_CCW);
    for (const Part& part : solid) {
        if (part.model->outline <= 0) continue;
        const Shader& shader = dynamic_cast<const SkinnedModel*>(part.model) ? skinnedOutline : outline;
        shader.Use();
        shader.Set("viewProjection", viewProjection);
        shader.Set("swell", part.model->outline);
        shader.Set("tone", part.model->outlineColor);
        DrawPart(part, shader);
    }
    glFrontFace(GL_CW);
}

// ---- Lines, trails and particles ----

void ModelPass::Stroke(std::span<const Vec3> way, std::span<const float> wide, std::span<const Color> shades, Vec3 eye,
                       bool liesFlat) {
    const auto first = uint32_t(vertices.size());
    for (size_t i = 0; i < way.size(); ++i) {
        const Vec3 along = way[std::min(i + 1, way.size() - 1)] - way[i == 0 ? 0 : i - 1];
        const Vec3 side = Normalized(glm::cross(liesFlat ? kUp : eye - way[i], along)) * (wide[i] / 2);
        const float share = float(i) / float(std::max<size_t>(way.size() - 1, 1));
        vertices.push_back({way[i] - side, kUp, {share, 0}, shades[i], {}, {}});
        vertices.push_back({way[i] + side, kUp, {share, 1}, shades[i], {}, {}});
        if (i == 0) continue;
        const uint32_t at = first + uint32_t(i) * 2;
        indices.insert(indices.end(), {at - 2, at - 1, at + 1, at - 2, at + 1, at});
    }
}

void ModelPass::DrawEffects(const Camera& camera) {
    const Object& eye = camera.GetObject();
    plain.Use();
    plain.Set("viewProjection", viewProjection);
    plain.Set("picture", 0);
    glDisable(GL_CULL_FACE);
    const auto flush = [&](int kind) {
        if (indices.empty()) return;
        plain.Set("kind", kind);
        store.BindStream(vertices, indices);
        glDrawElements(GL_TRIANGLES, GLsizei(indices.size()), GL_UNSIGNED_INT, nullptr);
        ++statistics.drawCalls;
        statistics.triangles += int(indices.size() / 3);
        vertices.clear();
        indices.clear();
    };

    world.ForEach<Line>([&](Line& line) {
        if (!line.IsActive() || line.points.size() < 2 || !(camera.layers >> line.GetObject().Layer() & 1)) return;
        points = line.points;
        if (line.isClosed) points.push_back(points.front());
        widths.clear();
        colors.clear();
        for (size_t i = 0; i < points.size(); ++i) {
            const float share = float(i) / float(points.size() - 1);
            if (line.isLocal) points[i] = line.GetObject().PointToWorld(points[i]);
            widths.push_back(std::lerp(line.width, line.endWidth < 0 ? line.width : line.endWidth, share));
            colors.push_back(line.colors.At(share));
        }
        Stroke(points, widths, colors, eye.Position(), line.liesFlat);
    });
    world.ForEach<Trail>([&](Trail& trail) {
        if (!trail.IsActive() || trail.Points().size() < 2) return;
        points.clear();
        widths.clear();
        colors.clear();
        for (size_t i = 0; i < trail.Points().size(); ++i) {
            const float share = float(i) / float(trail.Points().size() - 1);
            points.push_back(trail.Points()[i].position);
            widths.push_back(trail.width * share);
            colors.push_back(trail.colors.At(1 - share).WithAlpha(trail.colors.At(1 - share).a * share));
        }
        Stroke(points, widths, colors, eye.Position(), false);
    });
    flush(0);

    world.ForEach<Particles>([&](Particles& particles) {
        if (!particles.IsActive()) return;
        for (const Particles::Particle& p : particles.Alive()) {
            const float share = p.age / p.life;
            const float turn = Radians(p.angle);
            const float half = p.size / 2 * (particles.sizeOverLife.Keys().empty() ? 1 : particles.sizeOverLife.At(share));
            const Vec3 right = (eye.Right() * std::cos(turn) + eye.Up() * std::sin(turn)) * half;
            const Vec3 up = (eye.Up() * std::cos(turn) - eye.Right() * std::sin(turn)) * half;
            const Color color = particles.colors.At(share) * p.tint;
            const auto first = uint32_t(vertices.size());
            vertices.push_back({p.position - right - up, kUp, {0, 1}, color, {}, {}});
            vertices.push_back({p.position - right + up, kUp, {0, 0}, color, {}, {}});
            vertices.push_back({p.position + right + up, kUp, {1, 0}, color, {}, {}});
            vertices.push_back({p.position + right - up, kUp, {1, 1}, color, {}, {}});
            indices.insert(indices.end(), {first, first + 1, first + 2, first, first + 2, first + 3});
        }
        if (particles.picture.Get()) store.Bind(particles.picture.Share(), 0);
        flush(particles.picture.Get() ? 2 : 1);
    });
    glEnable(GL_CULL_FACE);
}

void ModelPass::Draw(const Camera& camera, bool drawsSky) {
    viewProjection = camera.Projection() * camera.View();
    Gather(camera);
    glEnable(GL_DEPTH_TEST);
    glDepthFunc(GL_LESS);
    glDepthMask(GL_TRUE);
    glDisable(GL_BLEND);
    glEnable(GL_CULL_FACE);
    glCullFace(GL_BACK);
    glFrontFace(GL_CW);
    glActiveTexture(GL_TEXTURE1);
    glBindTexture(GL_TEXTURE_2D, shadowMap);
    for (const Shader* shader : {&still, &skinned, &crowd}) SetLight(*shader, camera);
    DrawParts(solid);
    DrawCrowds();
    DrawOutlines();
    if (drawsSky) DrawSky(camera);

    glEnable(GL_BLEND);
    glBlendFuncSeparate(GL_SRC_ALPHA, GL_ONE_MINUS_SRC_ALPHA, GL_ONE, GL_ONE_MINUS_SRC_ALPHA);
    glDepthMask(GL_FALSE);
    DrawParts(clear);
    DrawEffects(camera);
    glDepthMask(GL_TRUE);
}

}  // namespace Corvane::Engine
