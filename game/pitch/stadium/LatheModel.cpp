#include "game/pitch/stadium/LatheModel.h"

#include "game/pitch/stadium/MeshParts.h"

namespace Corvane::KeldarFootball {

namespace {
const ComponentRegistration<LatheModel> kLatheModel;
}

void LatheModel::Describe(Type<LatheModel>& type) {
    type.Base<Model>();
    type.Fields<&LatheModel::rings, &LatheModel::handle, &LatheModel::handleRadius>();
}

void LatheModel::OnCreate() {
    if (!mesh) mesh = BuildMesh();
    Model::OnCreate();
}

std::shared_ptr<const Mesh> LatheModel::BuildMesh() const {
    constexpr int kSegments = 28;
    auto result = std::make_shared<Mesh>();
    std::vector<MeshParts::Ring> outline;
    for (const Vec2 ring : rings) outline.push_back({ring.x, ring.y, {}});
    MeshParts::AddLathe(*result, outline, kSegments);
    for (size_t i = 0; i + 1 < handle.size(); ++i) {
        const Vec2 overlap =
            Normalized(handle[i + 1] - handle[i]) * (handleRadius / 4);  // closes the gaps at the bends
        const Vec2 from = handle[i] - overlap, to = handle[i + 1] + overlap;
        for (const float side : {-1.0f, 1.0f}) {
            MeshParts::AddCylinder(*result, {from.x * side, from.y, 0}, {to.x * side, to.y, 0}, handleRadius);
        }
    }
    return result;
}

}  // namespace Corvane::KeldarFootball
