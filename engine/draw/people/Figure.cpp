#include "engine/draw/people/Figure.h"

#include "engine/draw/people/Head.h"
#include "engine/draw/people/Sculpt.h"

namespace Corvane::Engine {

void FigureShape::Describe(Type<FigureShape>& type) {
    type.Fields<&FigureShape::head, &FigureShape::nose, &FigureShape::jaw, &FigureShape::brow, &FigureShape::hair,
                &FigureShape::beard, &FigureShape::hasGloves>();
}

namespace {

Vec3 Joint(Bone bone) { return Vec3(BindPose()[size_t(bone)][3]); }

/// The number of times that the coarse mesh of a limb is subdivided. Limbs need fewer subdivisions than the trunk to
/// look round.
int LimbSubdivisions(FigureDetail detail) { return detail == FigureDetail::Near ? 2 : 1; }
int TrunkSubdivisions(FigureDetail detail) { return detail == FigureDetail::Far ? 1 : 2; }

/// The limb bones on one side of the body.
struct LimbBones {
    float sign;
    Bone thigh, shin, foot, upperArm, forearm, hand;
};
constexpr LimbBones kSides[] = {
    {1, Bone::RightThigh, Bone::RightShin, Bone::RightFoot, Bone::RightUpperArm, Bone::RightForearm, Bone::RightHand},
    {-1, Bone::LeftThigh, Bone::LeftShin, Bone::LeftFoot, Bone::LeftUpperArm, Bone::LeftForearm, Bone::LeftHand}};

constexpr float kBareHand = 1.2f, kGlove = 1.5f;  // scale of the hands

/// The point where the fingers begin, in line with the forearm.
Vec3 Knuckles(const LimbBones& side, float size) {
    return Joint(side.hand) + Normalized(Joint(side.hand) - Joint(side.forearm)) * (0.15f * size);
}

/// Adds a cross-section perpendicular to a limb.
ControlCage::CrossSection Across(ControlCage& cage, Vec3 at, Vec3 along, float size) {
    const Vec3 right = Normalized(glm::cross(along, std::abs(along.z) > 0.7f * glm::length(along) ? kUp : kForward));
    return cage.Add(at, right * size, Normalized(glm::cross(right, along)) * size);
}

enum class End { Round, Flat, Open };

/// Builds a coarse mesh (to be subdivided later) around a limb that passes through `joints`. Round ends extend slightly
/// beyond the outermost joints, so that their faces have even sizes.
ControlCage Tube(std::initializer_list<Vec3> joints, float size, End start, End end) {
    ControlCage cage;
    ControlCage::CrossSection first{}, last{};
    for (const Vec3* at = joints.begin(); at != joints.end(); ++at) {
        const bool isFirst = at == joints.begin(), isLast = at + 1 == joints.end();
        const Vec3 along = Normalized((isLast ? *at : at[1]) - (isFirst ? *at : at[-1]));
        const bool isRound = (isFirst && start == End::Round) || (isLast && end == End::Round);
        const float outwards = isRound ? size * (isFirst ? -0.9f : 0.9f) : 0;
        const ControlCage::CrossSection section =
            Across(cage, *at + along * outwards, along, isRound ? size * 0.6f : size);
        if (isFirst)
            first = section;
        else
            cage.ConnectSections(last, section);
        last = section;
    }
    if (start != End::Round) cage.CapSection(first, start == End::Open);
    if (end != End::Round) cage.CapSection(last, end == End::Open);
    return cage;
}

/// Adds the palm of a hand, or a fist for FigureDetail::Far.
void AddPalm(DistanceField& solid, const LimbBones& side, float size, FigureDetail detail) {
    const Vec3 wrist = Joint(side.hand), knuckles = Knuckles(side, size);
    if (detail == FigureDetail::Far)
        return solid.AddRoundedCone(wrist, knuckles, 0.08f * size, 0.11f * size, side.hand);
    for (const float edge : {-size, size}) {
        solid.AddRoundedCone(wrist + kForward * (0.022f * edge), knuckles + kForward * (0.05f * edge), 0.06f * size,
                             0.062f * size, side.hand);
    }
}

/// Builds three half-bent fingers and a thumb. Returns an empty mesh for FigureDetail::Far.
Mesh Fingers(const LimbBones& side, float size, FigureDetail detail) {
    Mesh fingers;
    if (detail == FigureDetail::Far) return fingers;
    const Vec3 wrist = Joint(side.hand), knuckles = Knuckles(side, size), along = Normalized(knuckles - wrist);
    const Vec3 inwards = Normalized(glm::cross(along, kForward)) * side.sign;
    const float radius = 0.042f * size;
    // Adds a finger. `joints` are relative to `from`: x points forward, y along the hand, and z towards the body.
    const auto add = [&](Vec3 from, std::array<Vec3, 3> joints) {
        for (Vec3& at : joints) at = from + (kForward * at.x + along * at.y + inwards * at.z) * size;
        DistanceField finger(0.02f);
        finger.AddRoundedCone(joints[0], joints[1], radius, radius, side.hand);
        finger.AddRoundedCone(joints[1], joints[2], radius, radius * 0.9f, side.hand);
        fingers.Append(finger.BuildMesh(Tube({joints[0], joints[2]}, radius * 0.7f, End::Open, End::Round),
                                        detail == FigureDetail::Near ? 1 : 0));
    };
    for (const float place : {-0.07f, 0.0f, 0.07f}) {
        const float length = place == 0 ? 1 : 0.88f;
        add(knuckles, {Vec3(place, -0.03f, 0), {place, 0.08f * length, 0.01f}, {place, 0.155f * length, 0.05f}});
    }
    add(wrist, {Vec3(0.01f, 0.0f, 0), {0.135f, 0.115f, 0.045f}, {0.155f, 0.195f, 0.06f}});
    return fingers;
}

/// Builds an arm from inside the sleeve to the fingers, or to the wrist if the hand has a glove.
Mesh Arm(const LimbBones& side, bool hasGloves, FigureDetail detail) {
    DistanceField arm(0.06f);
    const Vec3 shoulder = Joint(side.upperArm), elbow = Joint(side.forearm), wrist = Joint(side.hand);
    const Vec3 start = glm::mix(shoulder, elbow, 0.6f);
    arm.AddRoundedCone(shoulder, elbow, 0.12f, 0.10f, side.upperArm);
    arm.AddRoundedCone(elbow, wrist, 0.10f, 0.07f, side.forearm);
    if (hasGloves)
        return arm.BuildMesh(Tube({start, elbow, wrist}, 0.07f, End::Open, End::Open), LimbSubdivisions(detail));
    AddPalm(arm, side, kBareHand, detail);
    Mesh mesh = arm.BuildMesh(Tube({start, elbow, wrist, Knuckles(side, kBareHand)}, 0.07f, End::Open, End::Round),
                              LimbSubdivisions(detail));
    mesh.Append(Fingers(side, kBareHand, detail));
    return mesh;
}

/// Builds the bare part of a leg, from inside the shorts into the sock.
Mesh Leg(const LimbBones& side, FigureDetail detail) {
    DistanceField leg(0.06f);
    const Vec3 hip = Joint(side.thigh), knee = Joint(side.shin), ankle = Joint(side.foot);
    leg.AddRoundedCone(hip, knee, 0.225f, 0.155f, side.thigh);
    leg.AddRoundedCone(knee, ankle, 0.15f, 0.09f, side.shin);
    return leg.BuildMesh(
        Tube({glm::mix(hip, knee, 0.5f), knee, glm::mix(knee, ankle, 0.3f)}, 0.12f, End::Open, End::Open),
        LimbSubdivisions(detail));
}

Mesh Skin(const FigureShape& shape, FigureDetail detail) {
    Mesh mesh = BuildHead(shape, detail);
    mesh.Append(BuildLimbs(shape.hasGloves, detail));
    return mesh;
}

/// How much a vertex of the shirt belongs to a sleeve, from 0 to 1.
float SleeveShare(const MeshVertex& vertex) {
    int share = 0;
    for (size_t i = 0; i < vertex.bones.size(); ++i) {
        const auto bone = Bone(vertex.bones[i]);
        if (bone == Bone::LeftUpperArm || bone == Bone::RightUpperArm) share += vertex.weights[i];
    }
    return SmoothStep(float(share) / 255);
}

/// The point of the shirt's texture at a vertex, measured in world units: sideways from the middle of the front or
/// back, and up from the ground. Shoulders and sleeves are projected from the front. Below them, the texture is wrapped
/// around the body, so that stripes are vertical and evenly wide at the sides, too. The undersides of the sleeves are
/// squeezed upwards to make room for these sides.
Vec2 TexturePosition(const MeshVertex& vertex, bool isFront) {
    constexpr float kSide = 0.65f, kFlatAbove = 2.84f, kRoundBelow = 2.64f, kSqueeze = 0.6f;
    const Vec3 at = vertex.position;
    const float aside = std::abs(at.x), ahead = isFront ? at.z : -at.z, radius = std::hypot(aside, ahead);
    const float wrapped = aside + (kSide - radius) * (1 - ahead / radius), sleeve = SleeveShare(vertex);
    const float roundness = SmoothStep(InverseLerp(kFlatAbove, kRoundBelow, at.y)) * (1 - sleeve);

    const Vec3 shoulder = Joint(Bone::RightUpperArm), arm = Joint(Bone::RightForearm) - shoulder;
    const Vec2 acrossArm = glm::normalize(Vec2(-arm.y, arm.x));
    const float underArm = std::max(glm::dot(Vec2(shoulder) - Vec2(aside, at.y), acrossArm), 0.0f);
    const Vec2 place = Vec2(std::lerp(aside, wrapped, roundness), at.y) + acrossArm * (underArm * sleeve * kSqueeze);
    return {std::copysign(place.x, at.x), place.y};
}

/// Converts a point of the shirt's texture to texture coordinates.
Vec2 ShirtUv(Vec2 at, bool isFront) {
    using Area = ShirtTexture;
    const float across = at.x / Area::kWidth * 0.5f;
    return {isFront ? 0.25f - across : 0.75f + across, (Area::kTop - at.y) / (Area::kTop - Area::kBottom)};
}

/// Sets the texture coordinates of a shirt. Vertices on the seam are duplicated.
void ProjectPicture(Mesh& mesh) {
    const auto setUv = [](MeshVertex& vertex, bool isFront) {
        vertex.uv = ShirtUv(TexturePosition(vertex, isFront), isFront);
    };
    std::vector<int8_t> sideOf(mesh.vertices.size(), -1);
    std::map<uint32_t, uint32_t> duplicates;
    for (size_t i = 0; i < mesh.indices.size(); i += 3) {
        float facing = 0;
        for (size_t c = 0; c < 3; ++c) facing += mesh.vertices[mesh.indices[i + c]].normal.z;
        const bool isFront = facing >= 0;
        for (size_t c = 0; c < 3; ++c) {
            uint32_t& index = mesh.indices[i + c];
            if (sideOf[index] < 0) {
                sideOf[index] = isFront;
                setUv(mesh.vertices[index], isFront);
            } else if (bool(sideOf[index]) != isFront) {
                const auto [duplicate, isNew] = duplicates.emplace(index, uint32_t(mesh.vertices.size()));
                if (isNew) {
                    mesh.vertices.push_back(mesh.vertices[index]);
                    setUv(mesh.vertices.back(), isFront);
                }
                index = duplicate->second;
            }
        }
    }
}

/// Adds a quad. Its corners must be in clockwise order as seen from outside.
void AddFace(Mesh& mesh, const std::array<uint32_t, 4>& c) {
    mesh.indices.insert(mesh.indices.end(), {c[0], c[1], c[2], c[0], c[2], c[3]});
}

/// Builds the patch with the badge, which covers a part of the shirt.
Mesh BadgePatch(const DistanceField& shirt) {
    constexpr uint32_t kSteps = 2;
    constexpr float kThickness = 0.008f;
    constexpr Vec2 kMirrored{-1, 1};  // x points to the left for somebody who faces the shirt
    Mesh patch;
    for (uint32_t i = 0; i < (kSteps + 1) * (kSteps + 1); ++i) {
        const uint32_t column = i % (kSteps + 1), row = i / (kSteps + 1);
        const Vec2 offset = Vec2(column, row) / float(kSteps) - 0.5f;
        const Vec2 at = (ShirtBadge::kCenter + offset * ShirtBadge::kSize) * kMirrored;
        MeshVertex vertex = shirt.VertexAt(shirt.CastRay(Vec3(at, 0), kForward));
        vertex.position += vertex.normal * kThickness;
        vertex.uv = ShirtUv((ShirtBadge::kEnlargedCenter + offset * ShirtBadge::kEnlargedSize) * kMirrored, true);
        patch.vertices.push_back(vertex);
        if (column < kSteps && row < kSteps) AddFace(patch, {i, i + kSteps + 1, i + kSteps + 2, i + 1});
    }
    return patch;
}

Mesh Shirt(FigureDetail detail) {
    DistanceField shirt(0.13f, 0.25f);
    const Vec3 pelvis = Joint(Bone::Pelvis);
    const auto at = [&](float x, float y, float z) { return pelvis + Vec3(x, y, z); };
    shirt.AddRoundedCone(at(0, 0.12f, 0), at(0, 0.45f, 0.01f), 0.27f, 0.33f, Bone::Spine);
    shirt.AddRoundedCone(at(0, 0.45f, 0.01f), at(0, 0.72f, 0.02f), 0.33f, 0.36f, Bone::Chest);
    shirt.AddRoundedCone(at(-0.20f, 0.95f, 0), at(0.20f, 0.95f, 0), 0.27f, 0.27f, Bone::Shoulders);
    // Makes the shirt hang over the shorts.
    shirt.AddRoundedCone(at(-0.12f, 0.12f, 0), at(0.12f, 0.12f, 0), 0.3f, 0.3f, Bone::Pelvis);
    shirt.AddRoundedCone(at(-0.13f, -0.13f, 0), at(0.13f, -0.13f, 0), 0.37f, 0.37f, Bone::Pelvis);

    ControlCage cage;
    const auto section = [&](float y, float width, float depth) {
        return cage.Add(at(0, y, 0), kRight * width, kForward * depth);
    };
    const auto hem = section(-0.14f, 0.3f, 0.22f), waist = section(0.3f, 0.27f, 0.22f),
               chest = section(0.68f, 0.28f, 0.24f);
    const auto shoulders = section(1.13f, 0.24f, 0.14f);
    cage.ConnectSections(hem, waist);
    cage.ConnectSections(waist, chest);
    cage.ConnectSections(chest, shoulders);
    cage.CapSection(hem, true);
    for (const LimbBones& side : kSides) {
        const Vec3 shoulder = Joint(side.upperArm), elbow = Joint(side.forearm), end = glm::mix(shoulder, elbow, 0.86f);
        shirt.AddRoundedCone(shoulder, elbow, 0.185f, 0.185f, side.upperArm);
        // Makes the hem follow the legs, which would otherwise poke through it.
        const Vec3 hip = Joint(side.thigh), knee = Joint(side.shin);
        shirt.AddRoundedCone(glm::mix(hip, knee, 0.15f), glm::mix(hip, knee, 0.3f), 0.27f, 0.27f, side.thigh);
        const Vec3 up = Normalized(glm::cross(elbow - shoulder, kForward)) * -side.sign * 0.13f;
        const size_t back = side.sign > 0 ? 1 : 0, front = side.sign > 0 ? 2 : 3;
        ControlCage::CrossSection last{chest[back], chest[front], shoulders[front], shoulders[back]};
        for (const Vec3 middle : {glm::mix(shoulder, end, 0.45f), end}) {
            const ControlCage::CrossSection next = cage.Add(middle, kForward * 0.13f, up);
            cage.ConnectSections(last, next);
            last = next;
        }
        cage.CapSection(last);
    }
    Mesh mesh = shirt.BuildMesh(cage, TrunkSubdivisions(detail));
    ProjectPicture(mesh);
    mesh.Append(BadgePatch(shirt));
    return mesh;
}

Mesh Shorts(FigureDetail detail) {
    DistanceField shorts(0.08f);
    const Vec3 pelvis = Joint(Bone::Pelvis);
    shorts.AddRoundedCone(pelvis + Vec3(-0.13f, 0.05f, 0), pelvis + Vec3(0.13f, 0.05f, 0), 0.28f, 0.28f, Bone::Pelvis);

    ControlCage cage;
    constexpr float kWaist = 0.13f, kCrotch = -0.26f, kDepth = 0.25f;
    uint32_t middle[4];  // points at the back and front of the waist, then of the crotch
    for (int i = 0; i < 4; ++i)
        middle[i] = cage.Add(pelvis + Vec3(0, i < 2 ? kWaist : kCrotch, i % 2 ? kDepth : -kDepth));
    for (const LimbBones& side : kSides) {
        const Vec3 hip = Joint(side.thigh), knee = Joint(side.shin), end = glm::mix(hip, knee, 0.74f);
        shorts.AddRoundedCone(glm::mix(hip, knee, 0.16f), knee, 0.255f, 0.275f, side.thigh);
        const auto outer = [&](float y, float z) { return cage.Add(pelvis + Vec3(0.38f * side.sign, y, z)); };
        const ControlCage::CrossSection waist{middle[0], outer(kWaist, -kDepth), outer(kWaist, kDepth), middle[1]};
        const ControlCage::CrossSection top{middle[2], outer(kCrotch, -kDepth), outer(kCrotch, kDepth), middle[3]};
        const Vec3 right = Normalized(glm::cross(hip - knee, kForward)) * 0.19f * side.sign;
        const ControlCage::CrossSection hem = cage.Add(end, right, kForward * 0.19f);
        cage.ConnectSections(waist, top);
        cage.ConnectSections(top, hem);
        cage.CapSection(waist);
        cage.CapSection(hem);
    }
    return shorts.BuildMesh(cage, TrunkSubdivisions(detail));
}

Mesh Socks(FigureDetail detail) {
    Mesh mesh;
    for (const LimbBones& side : kSides) {
        DistanceField sock(0.05f);
        const Vec3 knee = Joint(side.shin), ankle = Joint(side.foot), calf{0, 0, -0.05f};
        sock.AddRoundedCone(knee, ankle, 0.165f, 0.118f, side.shin);
        // Makes the upper rim bend with the knee.
        sock.AddRoundedCone(Joint(side.thigh), knee, 0.155f, 0.155f, side.thigh);
        sock.AddRoundedCone(glm::mix(knee, ankle, 0.28f) + calf, glm::mix(knee, ankle, 0.55f) + calf, 0.165f, 0.12f,
                            side.shin);
        mesh.Append(sock.BuildMesh(
            Tube({glm::mix(knee, ankle, 0.14f), glm::mix(knee, ankle, 0.5f), glm::mix(knee, ankle, 0.96f)}, 0.1f,
                 End::Flat, End::Open),
            LimbSubdivisions(detail)));
    }
    return mesh;
}

DistanceField Boot(const LimbBones& side) {
    DistanceField boot(0.05f);
    const auto at = [&](float x, float y, float z) { return Joint(side.foot) + Vec3(x * side.sign, y, z); };
    boot.AddRoundedCone(at(0, -0.06f, -0.06f), at(0.025f, -0.08f, 0.2f), 0.125f, 0.105f, side.foot);
    boot.AddRoundedCone(at(0.025f, -0.08f, 0.2f), at(0.03f, -0.095f, 0.355f), 0.105f, 0.09f, side.foot);
    boot.AddRoundedCone(at(0, -0.05f, -0.01f), at(0, 0.1f, 0), 0.14f, 0.15f, side.foot);
    return boot;
}

Mesh Boots(FigureDetail detail) {
    constexpr float kSole = -0.6f;  // surfaces whose normal has a lower y belong to the sole
    constexpr Color kSoleColor = Color::FromHex(0x2a2a30);
    Mesh mesh;
    for (const LimbBones& side : kSides) {
        const auto at = [&](float x, float y, float z) { return Joint(side.foot) + Vec3(x * side.sign, y, z); };
        ControlCage cage;
        const auto section = [&](float z, float size) { return cage.Add(at(0, -0.08f, z), kRight * size, kUp * size); };
        const ControlCage::CrossSection heel = section(-0.13f, 0.06f), middle = section(0.09f, 0.085f),
                                        toe = section(0.42f, 0.05f);
        const ControlCage::CrossSection collar = cage.Add(at(0, 0.055f, 0), kForward * 0.1f, -kRight * 0.1f);
        cage.ConnectSections(heel, middle);
        cage.ConnectSections(middle, toe);
        cage.ConnectSections({heel[2], middle[2], middle[3], heel[3]}, collar);
        cage.CapSection(collar);
        mesh.Append(Boot(side).BuildMesh(cage, LimbSubdivisions(detail)));
    }
    for (MeshVertex& vertex : mesh.vertices) {
        if (vertex.normal.y < kSole) vertex.color = kSoleColor;
    }
    return mesh;
}

Mesh Gloves(FigureDetail detail) {
    Mesh mesh;
    for (const LimbBones& side : kSides) {
        DistanceField glove(0.05f);
        AddPalm(glove, side, kGlove, detail);
        mesh.Append(glove.BuildMesh(Tube({Joint(side.hand), Knuckles(side, kGlove)}, 0.1f, End::Flat, End::Round),
                                    LimbSubdivisions(detail)));
        mesh.Append(Fingers(side, kGlove, detail));
    }
    return mesh;
}

}  // namespace

Mesh BuildLimbs(bool hasGloves, FigureDetail detail) {
    Mesh mesh;
    for (const LimbBones& side : kSides) {
        mesh.Append(Arm(side, hasGloves, detail));
        mesh.Append(Leg(side, detail));
    }
    return mesh;
}

namespace {

constexpr Color kTrimColor = Color::FromHex(0xf3f3ee);  // colour of soles and laces

void AddSole(Mesh& mesh, const LimbBones& side) {
    constexpr int kCorners = 18;
    // Heights are relative to the ankle.
    constexpr float kBottom = -0.192f, kTop = -0.122f, kInside = 0.05f;
    constexpr struct {
        Vec2 at;  // sideways and ahead
        float radius;
    } kRounds[] = {{{0, -0.05f}, 0.14f}, {{0.025f, 0.2f}, 0.122f}, {{0.03f, 0.355f}, 0.104f}};  // heel, ball, toes
    const auto first = uint32_t(mesh.vertices.size());
    for (int i = 0; i < kCorners; ++i) {
        const Vec3 out = DirectionFromYaw(360.0f * float(i) / kCorners);
        Vec3 edge = -out;
        for (const auto& [at, radius] : kRounds) {
            const Vec3 point = Vec3(at.x * side.sign, 0, at.y) + out * radius;
            if (glm::dot(point - edge, out) > 0) edge = point;
        }
        const auto add = [&](float inside, float height, Vec3 normal) {
            const Vec3 place = Joint(side.foot) + edge - out * inside + kUp * height;
            mesh.vertices.push_back({place, normal, {}, kTrimColor, {uint8_t(side.foot)}, {255}});
        };
        add(0, kBottom, -kUp);
        add(0, kBottom, out);
        add(0, kTop, out);
        add(0, kTop, kUp);
        add(kInside, kTop, kUp);
    }
    for (uint32_t i = 0; i < kCorners; ++i) {
        const uint32_t here = first + i * 5, next = first + (i + 1) % kCorners * 5;
        for (const uint32_t row : {1u, 3u}) AddFace(mesh, {here + row, next + row, next + row + 1, here + row + 1});
        if (i > 1) mesh.indices.insert(mesh.indices.end(), {first, here, here - 5});
    }
}

void AddLaces(Mesh& mesh, const LimbBones& side) {
    constexpr float kWidth = 0.024f, kAbove = 0.008f;
    const DistanceField boot = Boot(side);
    for (const float ahead : {0.185f, 0.23f, 0.275f, 0.32f}) {
        const auto first = uint32_t(mesh.vertices.size());
        for (const float angle : {-36.0f, -12.0f, 12.0f, 36.0f}) {
            const Vec3 out = FromEuler({0, 0, -angle}) * kUp;
            for (const float edge : {ahead - kWidth / 2, ahead + kWidth / 2}) {
                const Vec3 inside = Joint(side.foot) + Vec3(0.02f * side.sign, -0.08f, edge);
                mesh.vertices.push_back(
                    {boot.CastRay(inside, out) + out * kAbove, out, {}, kTrimColor, {uint8_t(side.foot)}, {255}});
            }
        }
        for (uint32_t i = first; i < first + 6; i += 2) AddFace(mesh, {i, i + 1, i + 3, i + 2});
    }
}

}  // namespace

Mesh BuildSoles() {
    Mesh mesh;
    for (const LimbBones& side : kSides) {
        AddSole(mesh, side);
        AddLaces(mesh, side);
    }
    return mesh;
}

Mesh BuildArmband(FigureDetail detail) {
    constexpr struct {
        float start, end, radius;
        uint32_t color;
    } kBands[] = {{0.46f, 0.72f, 0.215f, 0x0b1a32}, {0.50f, 0.68f, 0.23f, 0xffd23c}};
    const LimbBones& left = kSides[1];
    const Vec3 shoulder = Joint(left.upperArm), elbow = Joint(left.forearm);
    Mesh mesh;
    for (const auto& [start, end, radius, color] : kBands) {
        DistanceField band(0.05f);
        band.AddRoundedCone(shoulder, elbow, radius, radius, left.upperArm);
        Mesh part = band.BuildMesh(
            Tube({glm::mix(shoulder, elbow, start), glm::mix(shoulder, elbow, end)}, 0.15f, End::Flat, End::Flat),
            LimbSubdivisions(detail));
        for (MeshVertex& vertex : part.vertices) vertex.color = Color::FromHex(color);
        mesh.Append(part);
    }
    return mesh;
}

Mesh BuildFigurePart(FigurePart part, const FigureShape& shape, FigureDetail detail) {
    switch (part) {
        case FigurePart::Skin:
            return Skin(shape, detail);
        case FigurePart::Shirt:
            return Shirt(detail);
        case FigurePart::Shorts:
            return Shorts(detail);
        case FigurePart::Socks:
            return Socks(detail);
        case FigurePart::Boots:
            return Boots(detail);
        case FigurePart::Gloves:
            return shape.hasGloves ? Gloves(detail) : Mesh();
        case FigurePart::Hair:
            return BuildHair(shape, detail);
        case FigurePart::Beard:
            return BuildBeard(shape, detail);
        case FigurePart::Eyes:
            return BuildFace(shape, detail);
    }
    return {};
}

namespace {

/// A simplified person for ambient occlusion.
DistanceField RoughBody() {
    DistanceField body(0.05f);
    const Vec3 pelvis = Joint(Bone::Pelvis), chest = Joint(Bone::Chest), head = Joint(Bone::Head);
    body.AddRoundedCone(pelvis - kUp * 0.1f, chest, 0.36f, 0.34f, Bone::Spine);
    body.AddRoundedCone(chest - kRight * 0.2f + kUp * 0.3f, chest + kRight * 0.2f + kUp * 0.3f, 0.27f, 0.27f,
                        Bone::Chest);
    body.AddEllipsoid(head, {0.34f, 0.43f, 0.37f}, Bone::Head);
    for (const LimbBones& side : kSides) {
        const Vec3 shoulder = Joint(side.upperArm), elbow = Joint(side.forearm), wrist = Joint(side.hand);
        const Vec3 hip = Joint(side.thigh), knee = Joint(side.shin), ankle = Joint(side.foot);
        body.AddRoundedCone(shoulder, glm::mix(shoulder, elbow, 0.7f), 0.185f, 0.185f, side.upperArm);
        body.AddRoundedCone(elbow, wrist, 0.1f, 0.07f, side.forearm);
        body.AddRoundedCone(wrist, Knuckles(side, kBareHand), 0.08f, 0.08f, side.hand);
        body.AddRoundedCone(hip, glm::mix(hip, knee, 0.6f), 0.26f, 0.275f, side.thigh);
        body.AddRoundedCone(knee, ankle, 0.165f, 0.118f, side.shin);
        body.AddRoundedCone(ankle - kUp * 0.08f, ankle + Vec3(0, -0.09f, 0.35f), 0.12f, 0.09f, side.foot);
    }
    return body;
}

}  // namespace

void BakeOcclusion(Mesh& part) {
    constexpr float kSteps[] = {0.32f, 0.16f, 0.07f};  // distances to test along the normal
    static const DistanceField fullBody = RoughBody();
    const Bounds bounds = part.GetBounds();
    const DistanceField body = fullBody.SubsetNear({bounds.min - kSteps[0], bounds.max + kSteps[0]}, kSteps[0]);
    for (MeshVertex& vertex : part.vertices) {
        float openness = 0;
        for (size_t i = 0; i < std::size(kSteps); ++i) {
            const float step = kSteps[i], clearance = body.DistanceAt(vertex.position + vertex.normal * step) / step;
            if (clearance >= 1) {  // in this case, points closer to the skin are unobstructed too
                openness += float(std::size(kSteps) - i);
                break;
            }
            openness += Clamp01(clearance);
        }
        const float light = 0.5f + 0.5f * openness / float(std::size(kSteps));
        // Darken red less than the other channels, because light that bounces off a body looks warmer.
        vertex.color.r *= std::pow(light, 0.8f);
        vertex.color.g *= light;
        vertex.color.b *= light;
    }
}

Figure JoinFigure(std::span<const Mesh> parts) {
    Figure figure;
    for (size_t i = 0; i < parts.size(); ++i) {
        if (i > 0) figure.submeshOffsets.push_back(uint32_t(figure.mesh.indices.size()));
        figure.mesh.Append(parts[i]);
    }
    return figure;
}

Figure BuildFigure(const FigureShape& shape, FigureDetail detail) {
    std::array<Mesh, kFigureParts> parts;
    for (int i = 0; i < kFigureParts; ++i) {
        parts[size_t(i)] = BuildFigurePart(FigurePart(i), shape, detail);
        BakeOcclusion(parts[size_t(i)]);
    }
    return JoinFigure(parts);
}

void SetFigure(SkinnedModel& model, const FigureShape& shape, const FigureColors& colors) {
    model.lowerDetailLevels.clear();
    for (const FigureDetail detail : {FigureDetail::Near, FigureDetail::Middle, FigureDetail::Far}) {
        Figure figure = BuildFigure(shape, detail);
        const auto mesh = std::make_shared<const Mesh>(std::move(figure.mesh));
        if (detail == FigureDetail::Near) {
            model.mesh = mesh;
            model.submeshOffsets = std::move(figure.submeshOffsets);
        } else {
            model.lowerDetailLevels.push_back({mesh, std::move(figure.submeshOffsets), MinPixelSize(detail)});
        }
    }
    model.materials.clear();
    for (const Color color : {colors.skin, colors.shirt, colors.shorts, colors.socks, colors.boots, colors.gloves,
                              colors.hair, colors.beard, Color()}) {
        model.materials.emplace_back().color = color;
    }
}

}  // namespace Corvane::Engine
