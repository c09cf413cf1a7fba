#include "engine/draw/LatheModel.h"

#include "engine/draw/MeshParts.h"

namespace Corvane::Engine {

namespace {
const ComponentRegistration<LatheModel> kLatheModel;
}

void LatheShape::Describe(Type<LatheShape>& type) {
    type.Fields<&LatheShape::rings, &LatheShape::outline, &LatheShape::handle, &LatheShape::handleRadius>();
}

Mesh LatheShape::BuildMesh(int segments) const {
    Mesh mesh;
    if (outline.empty()) {
        std::vector<MeshParts::Ring> circles;
        for (const Vec2 ring : rings) circles.push_back({ring.x, ring.y, {}});
        MeshParts::AddLathe(mesh, circles, segments);
    } else {
        MeshParts::AddFacets(mesh, rings, outline);
    }
    if (handle.empty()) return mesh;
    std::vector<Vec2> leftHandle = handle;
    for (Vec2& point : leftHandle) point.x = -point.x;
    for (const auto& points : {handle, leftHandle}) MeshParts::AddTube(mesh, points, handleRadius, segments / 3);
    return mesh;
}

void LatheModel::Describe(Type<LatheModel>& type) {
    type.Base<Model>();
    type.Base<LatheShape>();
}

void LatheModel::OnCreate() {
    constexpr int kSegments = 28;
    if (!mesh) mesh = std::make_shared<Mesh>(BuildMesh(kSegments));
    Model::OnCreate();
}

}  // namespace Corvane::Engine
