#include "game/pitch/GoalNet.h"

namespace Corvane::KeldarFootball {

namespace {

const Register<GoalNet> kRegistered;

/// One hole with half a string on each side.
std::shared_ptr<const Picture> DrawStrings() {
    constexpr int kPixels = 64, kString = 4;
    auto picture = std::make_shared<Picture>(kPixels, kPixels);
    picture->repeats = true;
    for (int y = 0; y < kPixels; ++y) {
        for (int x = 0; x < kPixels; ++x) {
            const int edge = std::min({x, y, kPixels - 1 - x, kPixels - 1 - y});
            picture->Set(x, y, Color().WithAlpha(edge < kString ? 0.95f : 0));
        }
    }
    return picture;
}

const std::shared_ptr<const Picture>& Strings() {
    static const std::shared_ptr<const Picture> picture = DrawStrings();
    return picture;
}

}  // namespace

void GoalNet::Describe(Type<GoalNet>& type) {
    type.Field("size", &GoalNet::size);
    type.Field("hole", &GoalNet::hole);
}

void GoalNet::OnCreate() {
    model = &GetObject().Add<Model>();
    Material& material = model->materials.front();
    material.shading = Shading::Unlit;
    material.isTransparent = material.isTwoSided = true;
    material.castsShadow = false;
    material.own = Strings();
    Pull(kZero, kZero);
}

void GoalNet::Pull(Vec3 point, Vec3 depth) {
    constexpr float kCell = 0.9f, kReach = 3;
    const Object& object = GetObject();
    const Vec3 center = object.PointToLocal(point), pull = object.PointToLocal(object.Position() + depth);
    const int columns = std::max(int(size.x / kCell), 1), rows = std::max(int(size.y / kCell), 1);

    auto mesh = std::make_shared<Mesh>();
    for (int row = 0; row <= rows; ++row) {
        for (int column = 0; column <= columns; ++column) {
            const Vec2 share{float(column) / float(columns), float(row) / float(rows)};
            MeshVertex vertex;
            vertex.position = {(share.x - 0.5f) * size.x, share.y * size.y, 0};
            vertex.normal = kForward;
            vertex.uv = share * size / hole;
            const Vec2 away = Vec2(vertex.position - center) / kReach;
            const Vec2 free = share * (1.0f - share) * 4.0f;  // the frame holds the edges
            vertex.position += pull * std::exp(-glm::dot(away, away)) * std::sqrt(free.x * free.y);
            mesh->vertices.push_back(vertex);
        }
    }
    for (int row = 0; row < rows; ++row) {
        for (int column = 0; column < columns; ++column) {
            const auto corner = uint32_t(row * (columns + 1) + column), above = corner + uint32_t(columns) + 1;
            for (const uint32_t index : {corner, above, corner + 1, corner + 1, above, above + 1}) {
                mesh->indices.push_back(index);
            }
        }
    }
    model->mesh = std::move(mesh);
}

}  // namespace Corvane::KeldarFootball
