#include "engine/draw/Figure.h"

#include "engine/draw/Simplify.h"

namespace Corvane::Engine {

void FigureShape::Describe(Type<FigureShape>& type) {
    type.Field("head", &FigureShape::head);
    type.Field("nose", &FigureShape::nose);
    type.Field("jaw", &FigureShape::jaw);
    type.Field("brow", &FigureShape::brow);
    type.Field("hair", &FigureShape::hair);
    type.Field("beard", &FigureShape::beard);
    type.Field("hasGloves", &FigureShape::hasGloves);
}

namespace {

Vec3 Joint(Bone bone) { return Vec3(BindPose()[size_t(bone)][3]); }

/// How fine each part is formed, and how many triangles are left of it.
struct Budget {
    float nearCell, farCell;
    int near, far;

    Mesh Build(const Sculpture& sculpture, FigureDetail detail) const {
        const bool isNear = detail == FigureDetail::Near;
        Mesh mesh = sculpture.Build(isNear ? nearCell : farCell);
        Simplify(mesh, size_t(isNear ? near : far));
        return mesh;
    }
};
constexpr Budget kBudgets[kFigureParts] = {
    {0.040f, 0.06f, 1900, 420}, {0.045f, 0.07f, 900, 200}, {0.045f, 0.07f, 500, 110}, {0.040f, 0.06f, 420, 100},
    {0.035f, 0.06f, 420, 90},   {0.035f, 0.06f, 300, 60},  {0.030f, 0.05f, 900, 150}, {0.030f, 0.05f, 350, 60},
    {0, 0, 0, 0},  // eyes are made of balls
};
const Budget& BudgetOf(FigurePart part) { return kBudgets[int(part)]; }

/// A limb's joints on one side.
struct Side {
    float sign;
    Bone thigh, shin, foot, upperArm, forearm, hand;
};
constexpr Side kSides[] = {
    {1, Bone::RightThigh, Bone::RightShin, Bone::RightFoot, Bone::RightUpperArm, Bone::RightForearm, Bone::RightHand},
    {-1, Bone::LeftThigh, Bone::LeftShin, Bone::LeftFoot, Bone::LeftUpperArm, Bone::LeftForearm, Bone::LeftHand}};

/// The end of a hand: the forearm goes on.
Vec3 Fingers(const Side& side) {
    return Joint(side.hand) + Normalized(Joint(side.hand) - Joint(side.forearm)) * 0.17f;
}

Mesh Skin(const FigureShape& shape, FigureDetail detail) {
    Sculpture skin(0.06f);
    for (const Side& side : kSides) {
        skin.AddCone(Joint(side.thigh), Joint(side.shin), 0.225f, 0.155f, side.thigh);
        skin.AddCone(Joint(side.shin), Joint(side.foot), 0.15f, 0.09f, side.shin);
        skin.AddCone(Joint(side.upperArm), Joint(side.forearm), 0.12f, 0.10f, side.upperArm);
        skin.AddCone(Joint(side.forearm), Joint(side.hand), 0.10f, 0.07f, side.forearm);
        if (!shape.hasGloves) skin.AddCone(Joint(side.hand), Fingers(side), 0.085f, 0.085f, side.hand);
    }
    const Vec3 head = Joint(Bone::Head);
    skin.AddCone(Joint(Bone::Neck), head - Vec3(0, 0.1f, 0.03f), 0.13f, 0.13f, Bone::Neck);
    const float size = shape.head;
    skin.AddEllipsoid(head, Vec3(0.285f, 0.36f, 0.31f) * size, Bone::Head);
    skin.AddEllipsoid(head + Vec3(0, -0.19f, 0.10f) * size, Vec3(0.20f, 0.17f, 0.20f) * size * shape.jaw, Bone::Head);
    skin.AddEllipsoid(head + Vec3(0, -0.06f, 0.31f) * size, Vec3(0.045f, 0.08f, 0.06f) * size * shape.nose, Bone::Head);
    for (const Side& side : kSides) {
        skin.AddEllipsoid(head + Vec3(0.29f * side.sign, -0.02f, 0) * size, Vec3(0.04f, 0.075f, 0.055f) * size, Bone::Head);
    }
    return BudgetOf(FigurePart::Skin).Build(skin, detail);
}

/// Lays the picture on: its left half on the front, its right half on the back. Triangles across the seam get corners of
/// their own.
void ProjectPicture(Mesh& mesh) {
    constexpr float kWidth = 2.4f, kBottom = 1.9f, kTop = 3.6f;
    const auto place = [&](MeshVertex& vertex, bool isFront) {
        const float across = vertex.position.x / kWidth * 0.5f;
        vertex.uv = {isFront ? 0.25f - across : 0.75f + across, (kTop - vertex.position.y) / (kTop - kBottom)};
    };
    std::vector<int8_t> sideOf(mesh.vertices.size(), -1);
    std::map<uint32_t, uint32_t> doubles;
    for (size_t i = 0; i < mesh.indices.size(); i += 3) {
        float facing = 0;
        for (size_t c = 0; c < 3; ++c) facing += mesh.vertices[mesh.indices[i + c]].normal.z;
        const bool isFront = facing >= 0;
        for (size_t c = 0; c < 3; ++c) {
            uint32_t& index = mesh.indices[i + c];
            if (sideOf[index] < 0) {
                sideOf[index] = isFront;
                place(mesh.vertices[index], isFront);
            } else if (bool(sideOf[index]) != isFront) {
                const auto [known, isNew] = doubles.emplace(index, uint32_t(mesh.vertices.size()));
                if (isNew) {
                    mesh.vertices.push_back(mesh.vertices[index]);
                    place(mesh.vertices.back(), isFront);
                }
                index = known->second;
            }
        }
    }
}

Mesh Shirt(FigureDetail detail) {
    Sculpture shirt(0.13f);
    const Vec3 pelvis = Joint(Bone::Pelvis);
    const auto at = [&](float x, float y, float z) { return pelvis + Vec3(x, y, z); };
    shirt.AddCone(at(0, 0.12f, 0), at(0, 0.45f, 0.01f), 0.30f, 0.33f, Bone::Spine);
    shirt.Cut(at(0, -0.06f, 0), -kUp);
    shirt.AddCone(at(0, 0.45f, 0.01f), at(0, 0.72f, 0.02f), 0.33f, 0.36f, Bone::Chest);
    shirt.AddCone(at(-0.20f, 0.95f, 0), at(0.20f, 0.95f, 0), 0.30f, 0.30f, Bone::Shoulders);
    shirt.Cut(at(0, 1.16f, 0), kUp);
    shirt.AddCone(at(-0.13f, 0.20f, 0), at(0.13f, 0.20f, 0), 0.30f, 0.30f, Bone::Pelvis);
    shirt.Cut(at(0, -0.06f, 0), -kUp);
    for (const Side& side : kSides) {
        const Vec3 shoulder = Joint(side.upperArm), elbow = Joint(side.forearm);
        const Vec3 end = glm::mix(shoulder, elbow, 0.86f);
        shirt.AddCone(shoulder, elbow, 0.185f, 0.185f, side.upperArm);
        shirt.Cut(end, elbow - shoulder);
    }
    Mesh mesh = BudgetOf(FigurePart::Shirt).Build(shirt, detail);
    ProjectPicture(mesh);
    return mesh;
}

Mesh Shorts(FigureDetail detail) {
    Sculpture shorts(0.08f);
    shorts.AddEllipsoid(Joint(Bone::Pelvis) - kUp * 0.06f, {0.43f, 0.30f, 0.31f}, Bone::Pelvis);
    for (const Side& side : kSides) {
        const Vec3 hip = Joint(side.thigh), knee = Joint(side.shin);
        shorts.AddCone(hip, glm::mix(hip, knee, 0.9f), 0.28f, 0.27f, side.thigh);
        shorts.Cut(glm::mix(hip, knee, 0.74f), knee - hip);
    }
    return BudgetOf(FigurePart::Shorts).Build(shorts, detail);
}

Mesh Socks(FigureDetail detail) {
    Sculpture socks(0.05f);
    for (const Side& side : kSides) {
        const Vec3 knee = Joint(side.shin), ankle = Joint(side.foot);
        const Vec3 top = glm::mix(knee, ankle, 0.14f), calf{0, 0, -0.05f};
        socks.AddCone(glm::mix(knee, ankle, 0.05f), ankle, 0.165f, 0.118f, side.shin);
        socks.Cut(top, knee - ankle);
        socks.AddCone(glm::mix(knee, ankle, 0.28f) + calf, glm::mix(knee, ankle, 0.55f) + calf, 0.165f, 0.12f, side.shin);
        socks.Cut(top, knee - ankle);
    }
    return BudgetOf(FigurePart::Socks).Build(socks, detail);
}

Mesh Boots(FigureDetail detail) {
    Sculpture boots(0.06f);
    for (const Side& side : kSides) {
        const Vec3 ankle = Joint(side.foot);
        boots.AddCone(ankle + Vec3(0, -0.06f, -0.06f), ankle + Vec3(0.03f * side.sign, -0.08f, 0.34f), 0.125f, 0.105f, side.foot);
        boots.Cut(ankle - kUp * 0.18f, -kUp);
    }
    return BudgetOf(FigurePart::Boots).Build(boots, detail);
}

Mesh Gloves(FigureDetail detail) {
    Sculpture gloves(0.05f);
    for (const Side& side : kSides) gloves.AddCone(Joint(side.hand), Fingers(side) + kForward * 0.02f, 0.12f, 0.13f, side.hand);
    return BudgetOf(FigurePart::Gloves).Build(gloves, detail);
}

/// Hair and beards are ellipsoids about the head's centre, cut by planes; all as seen from it.
struct Tuft {
    Vec3 center, radii;
    std::vector<std::pair<Vec3, Vec3>> cuts;  // point, outward
};

constexpr Vec3 kCapCenter{0, 0.07f, -0.035f}, kCapRadii{0.325f, 0.36f, 0.345f};

/// The cap that most cuts begin with: above the forehead, and behind the ears down to the neck.
std::vector<Tuft> Cap(float hairline, float nape, Vec3 grow = kZero) {
    return {{kCapCenter, kCapRadii + grow, {{{0, hairline, 0}, {0, -1, 0.25f}}}},
            {kCapCenter, kCapRadii + grow, {{{0, 0, 0.03f}, {0, 0.15f, 1}}, {{0, nape, 0}, {0, -1, 0.35f}}}}};
}

std::vector<Tuft> HairCut(int cut) {
    std::vector<Tuft> tufts;
    const auto add = [&](Vec3 center, Vec3 radii) { tufts.push_back({center, radii, {}}); };
    switch (cut) {
        case 1: return Cap(0.15f, -0.16f);                               // short
        case 2: return Cap(0.19f, -0.08f, Vec3(-0.018f));                // cropped
        case 3:                                                          // curls
            tufts = Cap(0.17f, -0.14f);
            for (int i = 0; i < 26; ++i) {
                const float around = float(i) * 2.4f, up = 0.15f + 0.8f * float(i) / 26;
                const float flat = std::sqrt(1 - up * up);
                const Vec3 way{flat * std::cos(around), up, flat * std::sin(around)};
                if (way.z < 0.75f || up > 0.5f) add(kCapCenter + way * (kCapRadii + 0.01f), Vec3(0.085f));
            }
            return tufts;
        case 4:                                                          // long
            tufts = Cap(0.16f, -0.45f, {0.01f, 0, 0.015f});
            tufts.push_back({{0, -0.18f, -0.15f}, {0.3f, 0.34f, 0.2f}, {{{0, -0.42f, 0}, -kUp}}});
            return tufts;
        case 5:                                                          // a crest, sides shaved
            tufts = Cap(0.2f, -0.05f, Vec3(-0.025f));
            tufts.push_back({{0, 0.16f, -0.05f}, {0.085f, 0.36f, 0.38f}, {{{0, 0.13f, 0}, {0, -1, 0.2f}}}});
            return tufts;
        case 6:                                                          // tied up
            tufts = Cap(0.17f, -0.14f, Vec3(-0.01f));
            add({0, 0.38f, -0.24f}, Vec3(0.12f));
            return tufts;
        case 7:                                                          // side parting
            tufts = Cap(0.17f, -0.15f);
            tufts.push_back({{0.05f, 0.27f, 0.12f}, {0.27f, 0.13f, 0.22f}, {}});
            return tufts;
        case 8:                                                          // flat top
            tufts = Cap(0.18f, -0.1f, Vec3(-0.015f));
            tufts.push_back({{0, 0.27f, -0.03f}, {0.31f, 0.26f, 0.33f}, {{{0, 0.43f, 0}, kUp}, {{0, 0.17f, 0}, -kUp}}});
            return tufts;
        case 9:                                                          // a big round one
            tufts = Cap(0.19f, -0.2f, Vec3(0.09f));
            return tufts;
        default: return {};
    }
}

std::vector<Tuft> BeardCut(int cut) {
    const Tuft full{{0, -0.2f, 0.095f}, {0.222f, 0.20f, 0.222f}, {{{0, -0.075f, 0.1f}, {0, 1, 0.5f}}, {{0, 0, -0.03f}, {0, 0, -1}}}};
    const Tuft chin{{0, -0.3f, 0.2f}, {0.1f, 0.1f, 0.11f}, {}};
    const Tuft lip{{0, -0.115f, 0.285f}, {0.1f, 0.028f, 0.045f}, {}};
    switch (cut) {
        case 1: return {full, lip};
        case 2: return {chin, lip};
        case 3: return {lip};
        case 4: return {{full.center - kUp * 0.05f, full.radii + Vec3(0.01f, 0.08f, 0.02f), full.cuts}, lip};
        default: return {};
    }
}

void AddTufts(Sculpture& sculpture, const std::vector<Tuft>& tufts, float size) {
    const Vec3 head = Joint(Bone::Head);
    for (const Tuft& tuft : tufts) {
        sculpture.AddEllipsoid(head + tuft.center * size, tuft.radii * size, Bone::Head);
        for (const auto& [point, outward] : tuft.cuts) sculpture.Cut(head + point * size, outward);
    }
}

Mesh Hair(const FigureShape& shape, FigureDetail detail) {
    Sculpture hair(0.03f);
    AddTufts(hair, HairCut(shape.hair), shape.head);
    const Vec3 head = Joint(Bone::Head);
    for (const Side& side : kSides) {  // brows; fierce ones come down to the nose
        const float tilt = 0.028f * shape.brow;
        const Vec3 inner{0.06f * side.sign, 0.118f - tilt, 0.285f}, outer{0.178f * side.sign, 0.105f + tilt, 0.24f};
        hair.AddCone(head + inner * shape.head, head + outer * shape.head, 0.021f, 0.016f, Bone::Head);
    }
    return BudgetOf(FigurePart::Hair).Build(hair, detail);
}

Mesh Beard(const FigureShape& shape, FigureDetail detail) {
    if (shape.beard == 0) return {};
    Sculpture beard(0.03f);
    AddTufts(beard, BeardCut(shape.beard), shape.head);
    return BudgetOf(FigurePart::Beard).Build(beard, detail);
}

/// Eyes and mouth carry their own colours.
Mesh Eyes(const FigureShape& shape, FigureDetail detail) {
    const bool isNear = detail == FigureDetail::Near;
    const Vec3 head = Joint(Bone::Head);
    Mesh eyes;
    const auto add = [&](Vec3 at, Vec3 radii, Color color) {
        Mesh ball = Mesh::Sphere(1, isNear && radii.x > 0.03f ? 12 : 6);
        for (MeshVertex& vertex : ball.vertices) vertex.color = color;
        eyes.Append(ball, Compose(head + at * shape.head, Quat(1, 0, 0, 0), radii * shape.head));
    };
    for (const Side& side : kSides) {
        add({0.115f * side.sign, 0, 0.262f}, {0.062f, 0.0775f, 0.037f}, Color::Hex(0xffffff));
        add({0.108f * side.sign, -0.002f, 0.286f}, {0.034f, 0.042f, 0.02f}, Color::Hex(0x15110f));
        if (isNear) add({0.098f * side.sign, 0.016f, 0.303f}, {0.011f, 0.013f, 0.006f}, Color::Hex(0xffffff));
    }
    constexpr int kSmile = 9;
    for (int i = 0; i < kSmile && isNear; ++i) {
        const float angle = Radians(205 + 130 * float(i) / (kSmile - 1));
        const float x = 0.085f * std::cos(angle);
        add({x, -0.145f + 0.065f * std::sin(angle), 0.300f - x * x * 4}, {0.017f, 0.013f, 0.013f}, Color::Hex(0x8a2b2b));
    }
    for (MeshVertex& vertex : eyes.vertices) {
        vertex.bones = {uint8_t(Bone::Head)};
        vertex.weights = {255};
    }
    return eyes;
}

}  // namespace

Mesh BuildFigurePart(FigurePart part, const FigureShape& shape, FigureDetail detail) {
    switch (part) {
        case FigurePart::Skin: return Skin(shape, detail);
        case FigurePart::Shirt: return Shirt(detail);
        case FigurePart::Shorts: return Shorts(detail);
        case FigurePart::Socks: return Socks(detail);
        case FigurePart::Boots: return Boots(detail);
        case FigurePart::Gloves: return shape.hasGloves ? Gloves(detail) : Mesh();
        case FigurePart::Hair: return Hair(shape, detail);
        case FigurePart::Beard: return Beard(shape, detail);
        case FigurePart::Eyes: return Eyes(shape, detail);
    }
    return {};
}

Figure JoinFigure(std::span<const Mesh* const> parts) {
    Figure figure;
    for (const Mesh* part : parts) {
        if (part != parts.front()) figure.parts.push_back(uint32_t(figure.mesh.indices.size()));
        figure.mesh.Append(*part);
    }
    return figure;
}

Figure BuildFigure(const FigureShape& shape, FigureDetail detail) {
    std::array<Mesh, kFigureParts> meshes;
    std::array<const Mesh*, kFigureParts> parts;
    for (int i = 0; i < kFigureParts; ++i) {
        meshes[size_t(i)] = BuildFigurePart(FigurePart(i), shape, detail);
        parts[size_t(i)] = &meshes[size_t(i)];
    }
    return JoinFigure(parts);
}

}  // namespace Corvane::Engine
