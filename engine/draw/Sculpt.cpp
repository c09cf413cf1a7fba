#include "engine/draw/Sculpt.h"

namespace Corvane::Engine {

void Sculpture::AddCone(Vec3 from, Vec3 to, float fromRadius, float toRadius, Bone bone) {
    shapes.push_back({from, to, fromRadius, toRadius, false, bone, {}});
}

void Sculpture::AddEllipsoid(Vec3 center, Vec3 radii, Bone bone) { shapes.push_back({center, radii, 0, 0, true, bone, {}}); }

void Sculpture::Cut(Vec3 point, Vec3 outward) { shapes.back().cuts.push_back({point, glm::normalize(outward)}); }

float Sculpture::Shape::Distance(Vec3 point) const {
    float distance;
    if (isEllipsoid) {
        const Vec3 q = (point - from) / to;
        const float a = glm::length(q), b = glm::length(q / to);
        distance = b > 0 ? a * (a - 1) / b : -std::min({to.x, to.y, to.z});
    } else {
        // Along the axis the radius changes evenly; the nearest point lies a little towards the thicker end.
        const Vec3 axis = to - from, way = point - from;
        const float length = glm::dot(axis, axis), slope = fromRadius - toRadius;
        const float along = glm::dot(way, axis) / length;
        const float aside = std::sqrt(std::max(0.0f, glm::dot(way, way) - along * along * length));
        const float lean = slope / std::sqrt(std::max(length - slope * slope, 1e-6f));
        const float t = Clamp01(along + lean * aside / std::sqrt(length));
        distance = glm::distance(way, axis * t) - std::lerp(fromRadius, toRadius, t);
    }
    for (const Plane& cut : cuts) distance = std::max(distance, glm::dot(point - cut.point, cut.outward));
    return distance;
}

Bounds Sculpture::Shape::Extent() const {
    if (isEllipsoid) return {from - to, from + to};
    return {glm::min(from - fromRadius, to - toRadius), glm::max(from + fromRadius, to + toRadius)};
}

float Sculpture::Distance(Vec3 point) const {
    float nearest = 1e9f;
    for (const Shape& shape : shapes) {
        const float distance = shape.Distance(point);
        const float share = std::max(blend - std::abs(nearest - distance), 0.0f) / blend;
        nearest = std::min(nearest, distance) - share * share * blend / 4;
    }
    return nearest;
}

void Sculpture::SetWeights(MeshVertex& vertex) const {
    constexpr float kSoftness = 0.13f;  // how far beside a joint two bones share a vertex
    std::array<float, kBones> shares{};
    float nearest = 1e9f;
    for (const Shape& shape : shapes) nearest = std::min(nearest, shape.Distance(vertex.position));
    for (const Shape& shape : shapes) {
        const float share = 1 - (shape.Distance(vertex.position) - nearest) / kSoftness;
        float& best = shares[size_t(shape.bone)];
        best = std::max(best, SmoothStep(share));
    }
    float sum = 0;
    std::array<std::pair<float, uint8_t>, kBones> order;
    for (size_t i = 0; i < kBones; ++i) order[i] = {shares[i], uint8_t(i)};
    std::ranges::partial_sort(order, order.begin() + 4, std::greater());
    for (int i = 0; i < 4; ++i) sum += order[size_t(i)].first;
    int left = 255;
    for (size_t i = 3; i > 0; --i) {
        vertex.bones[i] = order[i].second;
        vertex.weights[i] = uint8_t(std::lround(order[i].first / sum * 255));
        left -= vertex.weights[i];
    }
    vertex.bones[0] = order[0].second;
    vertex.weights[0] = uint8_t(left);
}

namespace {

/// Distances on a grid. Far from the surface only their sign is right.
struct Grid {
    Vec3 origin;
    float cell;
    glm::ivec3 size;
    std::vector<float> values;

    size_t Index(glm::ivec3 at) const { return (size_t(at.z) * size_t(size.y) + size_t(at.y)) * size_t(size.x) + size_t(at.x); }
    float At(glm::ivec3 at) const { return values[Index(at)]; }
    Vec3 Place(Vec3 at) const { return origin + at * cell; }
};

constexpr int kBlock = 4;

Grid Sample(const Sculpture& sculpture, const Bounds& extent, float cell) {
    Grid grid{extent.min - cell * 2.0f, cell, glm::ivec3((extent.Size() + cell * 4.0f) / cell) + 1, {}};
    grid.values.resize(size_t(grid.size.x) * size_t(grid.size.y) * size_t(grid.size.z));
    const float reach = cell * kBlock;  // a block whose centre is further from the surface lies on one side of it
    for (int z = 0; z < grid.size.z; z += kBlock) {
        for (int y = 0; y < grid.size.y; y += kBlock) {
            for (int x = 0; x < grid.size.x; x += kBlock) {
                const float center = sculpture.Distance(grid.Place(Vec3(x, y, z) + Vec3((kBlock - 1) * 0.5f)));
                const glm::ivec3 end = glm::min(glm::ivec3(x, y, z) + kBlock, grid.size);
                for (int k = z; k < end.z; ++k) {
                    for (int j = y; j < end.y; ++j) {
                        for (int i = x; i < end.x; ++i) {
                            const bool isNear = std::abs(center) < reach;
                            grid.values[grid.Index({i, j, k})] = isNear ? sculpture.Distance(grid.Place(Vec3(i, j, k))) : center;
                        }
                    }
                }
            }
        }
    }
    return grid;
}

}  // namespace

Mesh Sculpture::Build(float cell) const {
    Bounds extent{Vec3(1e9f), Vec3(-1e9f)};
    for (const Shape& shape : shapes) {
        extent.min = glm::min(extent.min, shape.Extent().min);
        extent.max = glm::max(extent.max, shape.Extent().max);
    }
    const Grid grid = Sample(*this, extent, cell);

    // Surface nets: one vertex in each cell that the surface crosses, in the middle of its crossings with the edges.
    Mesh mesh;
    std::vector<uint32_t> vertexOf(grid.values.size(), UINT32_MAX);
    const glm::ivec3 cells = grid.size - 1;
    for (int z = 0; z < cells.z; ++z) {
        for (int y = 0; y < cells.y; ++y) {
            for (int x = 0; x < cells.x; ++x) {
                const glm::ivec3 at{x, y, z};
                float corners[8];
                int inside = 0;
                for (int c = 0; c < 8; ++c) {
                    corners[c] = grid.At(at + glm::ivec3(c & 1, c >> 1 & 1, c >> 2));
                    inside += corners[c] < 0;
                }
                if (inside == 0 || inside == 8) continue;
                Vec3 sum(0);
                int crossings = 0;
                for (int c = 0; c < 8; ++c) {
                    for (const int bit : {1, 2, 4}) {
                        const int other = c | bit;
                        if (other == c || (corners[c] < 0) == (corners[other] < 0)) continue;
                        Vec3 point(c & 1, c >> 1 & 1, c >> 2);
                        point[bit == 1 ? 0 : bit == 2 ? 1 : 2] = corners[c] / (corners[c] - corners[other]);
                        sum += point;
                        ++crossings;
                    }
                }
                MeshVertex vertex;
                vertex.position = grid.Place(Vec3(at) + sum / float(crossings));
                // Onto the true surface, with its true normal.
                const float step = cell * 0.5f;
                const float distance = Distance(vertex.position);
                Vec3 slope(0);
                for (int axis = 0; axis < 3; ++axis) {
                    Vec3 ahead(0);
                    ahead[axis] = step;
                    slope[axis] = Distance(vertex.position + ahead) - Distance(vertex.position - ahead);
                }
                vertex.normal = Normalized(slope);
                vertex.position -= vertex.normal * std::clamp(distance, -cell * 0.5f, cell * 0.5f);
                SetWeights(vertex);
                vertexOf[grid.Index(at)] = uint32_t(mesh.vertices.size());
                mesh.vertices.push_back(vertex);
            }
        }
    }

    // A quad across every edge of the grid that the surface crosses.
    for (int z = 1; z < cells.z; ++z) {
        for (int y = 1; y < cells.y; ++y) {
            for (int x = 1; x < cells.x; ++x) {
                const glm::ivec3 at{x, y, z};
                for (int axis = 0; axis < 3; ++axis) {
                    glm::ivec3 along(0), u(0), v(0);
                    along[axis] = u[(axis + 1) % 3] = v[(axis + 2) % 3] = 1;
                    const bool isInside = grid.At(at) < 0;
                    if (isInside == (grid.At(at + along) < 0)) continue;
                    uint32_t quad[4] = {vertexOf[grid.Index(at)], vertexOf[grid.Index(at - u)],
                                        vertexOf[grid.Index(at - u - v)], vertexOf[grid.Index(at - v)]};
                    if (!isInside) std::swap(quad[1], quad[3]);
                    for (const int corner : {0, 1, 2, 0, 2, 3}) mesh.indices.push_back(quad[corner]);
                }
            }
        }
    }
    return mesh;
}

}  // namespace Corvane::Engine
