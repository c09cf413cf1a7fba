/*
 * Simplifies a triangle mesh in place by repeatedly moving one vertex onto a neighbour, which
 * removes the triangles between them. The constructor gives each vertex the planes of its
 * triangles and queues the edges in both directions with their costs. Run takes the cheapest step,
 * skips it if it is outdated or harmful, and each Move queues new steps around the vertex that
 * stayed. Removed triangles and vertices keep their slots until Collect packs the mesh, so indices
 * stay valid during the run.
 */
#include "engine/draw/Simplify.h"

#include <queue>

namespace Corvane::Engine {

namespace {

/// The sum of squared distances to a set of planes, as a function of a point.
struct Quadric {
    double xx = 0, xy = 0, xz = 0, xw = 0, yy = 0, yz = 0, yw = 0, zz = 0, zw = 0, ww = 0;

    // Adds weight * (dot(n, p) + d)² for a unit normal n. For the plane z = 2 (d = -2) with weight
    // 3, zz = 3, zw = -6 and ww = 12, so At returns 27 for a point at z = 5, which is 3 * 3².
    void Add(glm::dvec3 n, double d, double weight) {
        xx += weight * n.x * n.x, xy += weight * n.x * n.y, xz += weight * n.x * n.z, xw += weight * n.x * d;
        yy += weight * n.y * n.y, yz += weight * n.y * n.z, yw += weight * n.y * d;
        zz += weight * n.z * n.z, zw += weight * n.z * d, ww += weight * d * d;
    }
    void Add(const Quadric& o) {
        xx += o.xx, xy += o.xy, xz += o.xz, xw += o.xw, yy += o.yy;
        yz += o.yz, yw += o.yw, zz += o.zz, zw += o.zw, ww += o.ww;
    }
    double At(glm::dvec3 p) const {
        return p.x * (xx * p.x + 2 * (xy * p.y + xz * p.z + xw)) + p.y * (yy * p.y + 2 * (yz * p.z + yw)) +
               p.z * (zz * p.z + 2 * zw) + ww;
    }
};

/// Moves vertices onto neighbours, the cheapest first.
class Simplifier {
public:
    explicit Simplifier(Mesh& mesh)
        : mesh(mesh), quadrics(mesh.vertices.size()), around(mesh.vertices.size()), changes(mesh.vertices.size()) {
        for (uint32_t t = 0; t < mesh.indices.size() / 3; ++t) {
            const uint32_t* corner = &mesh.indices[t * 3];
            const glm::dvec3 a = At(corner[0]), normal = glm::cross(At(corner[1]) - a, At(corner[2]) - a);
            // The cross product is twice as long as the triangle's area, so large triangles weigh
            // more. A triangle without area has no normal and adds no plane.
            const double area = glm::length(normal);
            for (int c = 0; c < 3; ++c) {
                around[corner[c]].push_back(t);
                if (area > 0) quadrics[corner[c]].Add(normal / area, -glm::dot(normal / area, a), area);
            }
        }
        // A cost needs the finished quadrics of both ends, so this waits for all triangles.
        for (uint32_t v = 0; v < mesh.vertices.size(); ++v) Offer(v);
    }

    // Each move takes two triangles, so the result can be one below the target: 10 with a target
    // of 9 becomes 8. If the queue runs out of allowed steps, more triangles remain.
    void Run(size_t triangles) {
        size_t left = mesh.indices.size() / 3;
        while (left > triangles && !queue.empty()) {
            const Step step = queue.top();
            queue.pop();
            // Counters only grow, so an equal sum means that neither end has received a vertex
            // since the step was queued. An empty list means that `from` has already moved away.
            // If `to` has moved away, the two share no triangle any more, and MayMove rejects the
            // step.
            if (changes[step.from] + changes[step.to] != step.change || around[step.from].empty() || !MayMove(step)) continue;
            left -= Move(step);
        }
        Collect();
    }

private:
    struct Step {
        double cost;
        uint32_t from, to, change;
        // Reversed, because std::priority_queue puts the largest element on top.
        bool operator<(const Step& other) const { return cost > other.cost; }
    };

    glm::dvec3 At(uint32_t vertex) const { return glm::dvec3(mesh.vertices[vertex].position); }
    bool Has(uint32_t triangle, uint32_t vertex) const {
        const uint32_t* corner = &mesh.indices[triangle * 3];
        return corner[0] == vertex || corner[1] == vertex || corner[2] == vertex;
    }

    /// All ways to move a vertex, and its neighbours onto it.
    void Offer(uint32_t vertex) {
        for (const uint32_t triangle : around[vertex]) {
            for (int c = 0; c < 3; ++c) {
                const uint32_t other = mesh.indices[triangle * 3 + uint32_t(c)];
                if (other == vertex) continue;
                for (const auto& [from, to] : {std::pair(vertex, other), std::pair(other, vertex)}) {
                    Quadric sum = quadrics[from];
                    sum.Add(quadrics[to]);
                    // The vertex lands exactly on `to`, so the two directions of an edge can have
                    // different costs.
                    queue.push({sum.At(At(to)), from, to, changes[from] + changes[to]});
                }
            }
        }
    }

    /// No triangle may turn over, and the surface must stay one.
    bool MayMove(const Step& step) const {
        int shared = 0;
        for (const uint32_t triangle : around[step.from]) {
            if (Has(triangle, step.to)) {
                ++shared;
                continue;
            }
            glm::dvec3 before[3], after[3];
            for (int c = 0; c < 3; ++c) {
                const uint32_t vertex = mesh.indices[triangle * 3 + uint32_t(c)];
                before[c] = At(vertex);
                after[c] = At(vertex == step.from ? step.to : vertex);
            }
            const glm::dvec3 was = glm::cross(before[1] - before[0], before[2] - before[0]);
            const glm::dvec3 is = glm::cross(after[1] - after[0], after[2] - after[0]);
            // Rejects normals that turn by more than about 78 degrees (cosine 0.2) and triangles
            // that shrink to almost nothing.
            if (glm::dot(was, is) < 0.2 * glm::length(was) * glm::length(is) || glm::length(is) < 1e-12) return false;
        }
        // The edge must have two triangles, and their far corners must be the only common
        // neighbours. With a third one, the move would pinch the surface together.
        return shared == 2 && CountCommonNeighbours(step.from, step.to) == 2;
    }

    int CountCommonNeighbours(uint32_t a, uint32_t b) const {
        std::array<uint32_t, 64> met;
        size_t count = 0;
        for (const uint32_t triangle : around[a]) {
            for (int c = 0; c < 3; ++c) {
                const uint32_t vertex = mesh.indices[triangle * 3 + uint32_t(c)];
                const bool isNew = std::find(met.begin(), met.begin() + count, vertex) == met.begin() + count;
                if (vertex != a && vertex != b && isNew && count < met.size()) met[count++] = vertex;
            }
        }
        return int(std::count_if(met.begin(), met.begin() + count, [&](uint32_t vertex) {
            return std::ranges::any_of(around[vertex], [&](uint32_t triangle) { return Has(triangle, b); });
        }));
    }

    size_t Move(const Step& step) {
        size_t gone = 0;
        for (const uint32_t triangle : around[step.from]) {
            if (Has(triangle, step.to)) {
                ++gone;
                for (int c = 0; c < 3; ++c) {
                    const uint32_t vertex = mesh.indices[triangle * 3 + uint32_t(c)];
                    // `from` is left out, because the outer loop is still walking through its
                    // list.
                    if (vertex != step.from) std::erase(around[vertex], triangle);
                }
                // Marks the triangle for Collect, which tests only the first corner. This must
                // follow the loop above, which still reads that corner.
                mesh.indices[triangle * 3] = UINT32_MAX;
            } else {
                for (int c = 0; c < 3; ++c) {
                    uint32_t& vertex = mesh.indices[triangle * 3 + uint32_t(c)];
                    if (vertex == step.from) vertex = step.to;
                }
                around[step.to].push_back(triangle);
            }
        }
        around[step.from].clear();
        quadrics[step.to].Add(quadrics[step.from]);
        // Must come before Offer, so that new steps carry the new count while older ones for this
        // vertex become outdated.
        ++changes[step.to];
        Offer(step.to);
        return gone;
    }

    /// Leaves only what is still used.
    void Collect() {
        std::vector<uint32_t> placeOf(mesh.vertices.size(), UINT32_MAX), indices;
        std::vector<MeshVertex> vertices;
        for (size_t i = 0; i < mesh.indices.size(); i += 3) {
            if (mesh.indices[i] == UINT32_MAX) continue;
            for (size_t c = 0; c < 3; ++c) {
                // Vertices are renumbered in order of first use: if the first remaining triangle
                // is 7, 2, 9, it becomes 0, 1, 2.
                uint32_t& place = placeOf[mesh.indices[i + c]];
                if (place == UINT32_MAX) {
                    place = uint32_t(vertices.size());
                    vertices.push_back(mesh.vertices[mesh.indices[i + c]]);
                }
                indices.push_back(place);
            }
        }
        mesh.vertices = std::move(vertices);
        mesh.indices = std::move(indices);
    }

    Mesh& mesh;
    std::vector<Quadric> quadrics;
    std::vector<std::vector<uint32_t>> around;  // triangles of each vertex
    std::vector<uint32_t> changes;
    std::priority_queue<Step> queue;
};

}  // namespace

void Simplify(Mesh& mesh, size_t triangles) {
    if (mesh.indices.size() / 3 > triangles) Simplifier(mesh).Run(triangles);
}

}  // namespace Corvane::Engine
