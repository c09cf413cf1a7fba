#include "engine/draw/people/Sculpt.h"

#include <numeric>
#include <unordered_map>

namespace Corvane::Engine {

// ---- Cages ----

uint32_t ControlCage::Add(Vec3 corner) {
    points.push_back(corner);
    return uint32_t(points.size() - 1);
}

ControlCage::CrossSection ControlCage::Add(Vec3 center, Vec3 right, Vec3 forward) {
    return {Add(center - right - forward), Add(center + right - forward), Add(center + right + forward),
            Add(center - right + forward)};
}

void ControlCage::ConnectSections(const CrossSection& from, const CrossSection& to) {
    Vec3 inside(0);
    for (int i = 0; i < 4; ++i) inside += (points[from[size_t(i)]] + points[to[size_t(i)]]) / 8.0f;
    AddFace(from, inside);
    AddFace(to, inside);
    for (size_t i = 0; i < 4; ++i) AddFace({from[i], from[(i + 1) % 4], to[(i + 1) % 4], to[i]}, inside);
}

void ControlCage::CapSection(const CrossSection& section, bool isHidden) {
    const auto face =
        std::ranges::find_if(faces, [&](const Face& f) { return std::ranges::is_permutation(f.corners, section); });
    face->capNormal = Normal(face->corners);
    face->isHidden = isHidden;
}

void ControlCage::AddFace(const CrossSection& corners, Vec3 innerPoint) {
    const auto touches = [&](const Face& face) { return std::ranges::is_permutation(face.corners, corners); };
    if (std::erase_if(faces, touches)) return;
    const bool looksOut = glm::dot(Normal(corners), points[corners[0]] - innerPoint) > 0;
    faces.push_back({looksOut ? corners : CrossSection{corners[3], corners[2], corners[1], corners[0]}});
}

Vec3 ControlCage::Normal(const CrossSection& corners) const {
    return Normalized(glm::cross(points[corners[2]] - points[corners[0]], points[corners[3]] - points[corners[1]]));
}

void ControlCage::Subdivide() {
    std::unordered_map<uint64_t, uint32_t> middles;
    const auto middle = [&](uint32_t a, uint32_t b) {
        const auto [known, isNew] = middles.emplace(uint64_t(std::min(a, b)) << 32 | std::max(a, b), points.size());
        if (isNew) Add((points[a] + points[b]) * 0.5f);
        return known->second;
    };
    std::vector<Face> finer;
    finer.reserve(faces.size() * 4);
    for (const Face& face : faces) {
        const auto& [a, b, c, d] = face.corners;
        const uint32_t ab = middle(a, b), bc = middle(b, c), cd = middle(c, d), da = middle(d, a);
        const uint32_t center = Add((points[ab] + points[cd] + points[bc] + points[da]) * 0.25f);
        for (const CrossSection& corners :
             {CrossSection{a, ab, center, da}, {ab, b, bc, center}, {center, bc, c, cd}, {da, center, cd, d}}) {
            finer.push_back({corners, face.capNormal, face.isHidden});
        }
    }
    faces = std::move(finer);
}

// ---- Distance fields ----

void DistanceField::AddRoundedCone(Vec3 from, Vec3 to, float fromRadius, float toRadius, Bone bone) {
    // Precompute values for Shape::DistanceAt(). `lean` is how far the nearest point on the cone's axis is shifted
    // towards the thicker end.
    const Vec3 axis = to - from;
    const float length = glm::dot(axis, axis), slope = fromRadius - toRadius;
    const float lean = slope / std::sqrt(std::max(length - slope * slope, 1e-6f) * length);
    const float reach = std::sqrt(length) / 2 + std::max(fromRadius, toRadius);
    shapes.push_back({from, axis, kZero, length, lean, fromRadius, -slope, bone, from + axis * 0.5f, reach});
}

void DistanceField::AddEllipsoid(Vec3 center, Vec3 radii, Bone bone) {
    const float least = std::min({radii.x, radii.y, radii.z}), most = std::max({radii.x, radii.y, radii.z});
    shapes.push_back({center, kZero, 1.0f / radii, 0, 0, least, 0, bone, center, most, most / least});
}

float DistanceField::Shape::DistanceAt(Vec3 point) const {
    const Vec3 offset = point - center;
    if (squaredAxisLength == 0) {
        const Vec3 q = offset * inverseRadii;
        const float a = glm::length(q), b = glm::length(q * inverseRadii);
        return b > 0 ? a * (a - 1) / b : -radius;
    }
    const float along = glm::dot(offset, axis) / squaredAxisLength;
    const float aside = std::sqrt(std::max(0.0f, glm::dot(offset, offset) - along * along * squaredAxisLength));
    const float t = Clamp01(along + axisShiftPerDistance * aside);
    return glm::distance(offset, axis * t) - radius - radiusChangeAlongAxis * t;
}

/// True if the bounding sphere already proves that the point is further away than `distance`. Much faster than
/// DistanceAt().
bool DistanceField::Shape::IsFartherThan(Vec3 point, float distance) const {
    constexpr float kRounding = 1e-3f;
    const float minDistance = boundsRadius + std::max(distance, 0.0f) * maxToMinRadiusRatio + kRounding;
    const Vec3 offset = point - boundsCenter;
    return glm::dot(offset, offset) > minDistance * minDistance;
}

float DistanceField::DistanceAt(Vec3 point) const {
    float nearest = 1e9f;
    for (const Shape& shape : shapes) {
        if (shape.IsFartherThan(point, nearest + blendDistance)) continue;  // too far away to blend
        const float distance = shape.DistanceAt(point);
        const float share = std::max(blendDistance - std::abs(nearest - distance), 0.0f) / blendDistance;
        nearest = std::min(nearest, distance) - share * share * blendDistance / 4;
    }
    return nearest;
}

DistanceField DistanceField::SubsetNear(const Bounds& box, float maxDistance) const {
    const float reach = maxDistance + 2 * blendDistance;  // even many blended shapes don't reach any further
    DistanceField part = *this;
    std::erase_if(part.shapes, [&](const Shape& shape) {
        return shape.IsFartherThan(glm::clamp(shape.boundsCenter, box.min, box.max), reach);
    });
    return part;
}

Vec3 DistanceField::GradientAt(Vec3 point) const {
    constexpr float kStep = 0.008f;
    Vec3 gradient(0);  // measured at the corners of a small tetrahedron
    for (const Vec3 corner : {Vec3(1, -1, -1), Vec3(-1, -1, 1), Vec3(-1, 1, -1), Vec3(1, 1, 1)})
        gradient += corner * DistanceAt(point + corner * kStep);
    return gradient / (4 * kStep);
}

Vec3 DistanceField::CastRay(Vec3 origin, Vec3 direction) const {
    constexpr float kNear = 1e-5f;
    struct End {
        float t, distance;
    } near{0, DistanceAt(origin)}, far{2, DistanceAt(origin + direction * 2.0f)};
    float t = 0;
    bool wasInside = far.distance < 0;
    for (int i = 0; i < 16 && near.distance < 0; ++i) {
        // Regula falsi. If the same end is kept twice in a row, its value is halved (Illinois method) so that
        // convergence doesn't stall.
        t = Lerp(near.t, far.t, near.distance / (near.distance - far.distance));
        const float distance = DistanceAt(origin + direction * t);
        if (std::abs(distance) < kNear) break;
        const bool isInside = distance < 0;
        if (isInside == wasInside) (isInside ? far : near).distance /= 2;
        (isInside ? near : far) = {t, distance};
        wasInside = isInside;
    }
    return origin + direction * t;
}

/// Moves a point onto the surface. If `planeNormal` isn't 0, the point stays in the plane perpendicular to it.
Vec3 DistanceField::SnapToSurface(Vec3 point, Vec3 planeNormal) const {
    constexpr float kNear = 1e-4f;
    for (int i = 0; i < 4; ++i) {
        const float distance = DistanceAt(point);
        if (std::abs(distance) < kNear) break;
        Vec3 gradient = GradientAt(point);
        gradient -= planeNormal * glm::dot(planeNormal, gradient);
        point -= gradient * (distance / std::max(glm::dot(gradient, gradient), 0.1f));
    }
    return point;
}

void DistanceField::ProjectToSurface(ControlCage& cage) const {
    std::vector<Vec3> planeNormals(cage.points.size(), kZero);
    std::vector<bool> isOnSide(cage.points.size());
    for (const ControlCage::Face& face : cage.faces) {
        for (const uint32_t corner : face.corners) {
            if (face.IsCap())
                planeNormals[corner] = face.capNormal;
            else
                isOnSide[corner] = true;
        }
    }
    for (size_t i = 0; i < cage.points.size(); ++i) {
        if (isOnSide[i]) cage.points[i] = SnapToSurface(cage.points[i], planeNormals[i]);
    }
}

Mesh DistanceField::BuildMesh(ControlCage cage, int subdivisions) const {
    ProjectToSurface(cage);
    for (int i = 0; i < subdivisions; ++i) {
        cage.Subdivide();
        ProjectToSurface(cage);
    }
    Mesh mesh;
    std::vector<uint32_t> vertexOf[2];  // for the sides, and for flat ends, which have normals of their own
    for (auto& list : vertexOf) list.assign(cage.points.size(), UINT32_MAX);
    for (const ControlCage::Face& face : cage.faces) {
        if (face.isHidden) continue;
        std::array<uint32_t, 4> corners;
        for (size_t i = 0; i < 4; ++i) {
            uint32_t& known = vertexOf[face.IsCap()][face.corners[i]];
            if (known == UINT32_MAX) {
                known = uint32_t(mesh.vertices.size());
                mesh.vertices.push_back(VertexAt(cage.points[face.corners[i]]));
                if (face.IsCap()) mesh.vertices.back().normal = face.capNormal;
            }
            corners[i] = known;
        }
        const auto length = [&](size_t a, size_t b) {
            return glm::distance(mesh.vertices[corners[a]].position, mesh.vertices[corners[b]].position);
        };
        const size_t first = length(0, 2) <= length(1, 3) ? 0 : 1;  // split along the shorter diagonal
        for (const size_t i : {0, 1, 2, 0, 2, 3}) mesh.indices.push_back(corners[(first + i) % 4]);
    }
    return mesh;
}

MeshVertex DistanceField::VertexAt(Vec3 point) const {
    MeshVertex vertex;
    vertex.position = point;
    vertex.normal = Normalized(GradientAt(point));
    ComputeBoneWeights(vertex);
    return vertex;
}

void DistanceField::ComputeBoneWeights(MeshVertex& vertex) const {
    struct Share {
        float amount;
        Bone bone;
    };
    std::array<Share, kBoneCount> shares;
    auto end = shares.begin();  // end of the used part
    float nearest = 1e9f;
    for (const Shape& shape : shapes) nearest = std::min(nearest, shape.DistanceAt(vertex.position));
    for (const Shape& shape : shapes) {
        const float amount = SmoothStep(1 - (shape.DistanceAt(vertex.position) - nearest) / jointBlendDistance);
        if (amount <= 0) continue;
        const auto known = std::find_if(shares.begin(), end, [&](const Share& s) { return s.bone == shape.bone; });
        if (known == end) *end++ = {0, shape.bone};
        known->amount = std::max(known->amount, amount);
    }
    std::sort(shares.begin(), end, [](const Share& a, const Share& b) { return a.amount > b.amount; });
    end = std::min(end, shares.begin() + vertex.weights.size());
    const float sum = std::accumulate(shares.begin(), end, 0.0f, [](float s, const Share& a) { return s + a.amount; });
    int left = 255;
    for (size_t i = size_t(end - shares.begin()) - 1; i > 0; --i) {
        vertex.bones[i] = uint8_t(shares[i].bone);
        vertex.weights[i] = uint8_t(std::lround(shares[i].amount / sum * 255));
        left -= vertex.weights[i];
    }
    vertex.bones[0] = uint8_t(shares[0].bone);
    vertex.weights[0] = uint8_t(left);
}

}  // namespace Corvane::Engine
