/*
 * Builds the look of a stadium in code at start-up: grass, painted lines, goals, stands with a
 * crowd, sponsor boards and floodlights. Apart from the boards, which are canvases, the shapes are
 * merged into a few meshes that Show puts on objects of their own. The pitch is centred on the
 * origin, with x along its length and z across it, so mirrored halves come from loops over the
 * signs -1 and 1. The crowds are kept, because team colours and excitement reach them later.
 */
#include "game/pitch/StadiumScenery.h"

#include "engine/base/Random.h"
#include "engine/draw/Models.h"
#include "engine/ui/Graphic.h"

namespace Corvane::KeldarFootball {

namespace {

const Register<StadiumScenery> kRegistered;

constexpr float kHalfLength = 100, kHalfWidth = 60;
constexpr float kLineWidth = 0.37f, kLineHeight = 0.02f;
// The boards stand 7 behind the lines, in front of the first row at 13. Their width must divide
// both sides evenly, ten boards along 200 units and six along 120, or a row would run past the
// corner.
constexpr float kBoardsBehind = 7, kBoardHeight = 2.1f, kBoardWidth = 20;
constexpr float kFirstRow = 13, kRowDepth = 3, kRowHeight = 2.05f, kSeatWidth = 1.55f;

// ---- Lines on the grass ----

/// White paint: flat strips between points.
class Paint {
public:
    void Line(Vec2 from, Vec2 to) {
        // The strip reaches half a line width beyond both points, so two lines that meet at a
        // right angle fill their corner.
        const Vec2 along = Normalized(to - from) * (kLineWidth / 2), aside{-along.y, along.x};
        Quad(from - along - aside, from - along + aside, to + along + aside, to + along - aside);
    }
    void Box(Vec2 a, Vec2 b) {
        Line(a, {b.x, a.y});
        Line({b.x, a.y}, b);
        Line(b, {a.x, b.y});
        Line({a.x, b.y}, a);
    }
    /// From one angle to another, in degrees round the centre.
    void Arc(Vec2 center, float radius, float from, float to) {
        // One quad for every 5 degrees, but at least four: a full circle gets 72, a quarter at a
        // corner flag 18.
        const int steps = std::max(4, int(std::abs(to - from) / 5));
        const auto at = [&](int step, float r) {
            const float angle = Radians(std::lerp(from, to, float(step) / float(steps)));
            return center + Vec2(std::cos(angle), std::sin(angle)) * r;
        };
        for (int i = 0; i < steps; ++i) {
            const float in = radius - kLineWidth / 2, out = radius + kLineWidth / 2;
            Quad(at(i, in), at(i, out), at(i + 1, out), at(i + 1, in));
        }
    }
    void Dot(Vec2 center) {
        for (int i = 0; i < 12; i += 2) {
            const auto at = [&](int step) { return center + FlatWay(float(step) * 30) * 0.45f; };
            Quad(center, at(i), at(i + 1), at(i + 2));
        }
    }
    Mesh mesh;

private:
    static Vec2 FlatWay(float angle) { return {std::cos(Radians(angle)), std::sin(Radians(angle))}; }
    void Quad(Vec2 a, Vec2 b, Vec2 c, Vec2 d) {
        const auto first = uint32_t(mesh.vertices.size());
        for (const Vec2 point : {a, b, c, d})
            mesh.vertices.push_back({{point.x, kLineHeight, point.y}, kUp, {}, {}, {}, {}});
        mesh.indices.insert(mesh.indices.end(), {first, first + 1, first + 2, first, first + 2, first + 3});
    }
};

void AddBox(Mesh& mesh, Vec3 center, Vec3 size, Quat turn = Quat(1, 0, 0, 0)) {
    mesh.Append(Mesh::Box(size), Compose(center, turn, kOne));
}

/// A round bar between two points.
void AddBar(Mesh& mesh, Vec3 from, Vec3 to, float radius, int segments = 10) {
    const Quat turn = LookAlong(to - from) * FromEuler({90, 0, 0});
    mesh.Append(Mesh::Cylinder(radius, glm::distance(from, to), segments), Compose((from + to) * 0.5f, turn, kOne));
}

/// Somebody in a seat: a body in the colour of his shirt, and a head.
std::shared_ptr<const Mesh> Spectator() {
    // Built on the first call and shared by the crowds of all stands. The shirt colour belongs to
    // each person and comes from SetTeamColors.
    static const auto mesh = [] {
        auto person = std::make_shared<Mesh>(Mesh::Capsule(0.42f, 1.5f, 6));
        for (MeshVertex& vertex : person->vertices) vertex.position.y += 0.75f;
        Mesh head = Mesh::Sphere(0.3f, 6);
        for (MeshVertex& vertex : head.vertices) vertex.color = Color::Hex(0xd9a379);
        person->Append(head, Compose({0, 1.75f, 0}, Quat(1, 0, 0, 0), kOne));
        return person;
    }();
    return mesh;
}

}  // namespace

void StadiumScenery::Describe(Type<StadiumScenery>& type) {
    type.Field("rows", &StadiumScenery::rows);
    type.Field("hasCorners", &StadiumScenery::hasCorners);
    type.Field("hasRoof", &StadiumScenery::hasRoof);
    type.Field("fullness", &StadiumScenery::fullness);
    type.Field("concrete", &StadiumScenery::concrete);
    type.Field("seats", &StadiumScenery::seats);
    type.Field("roof", &StadiumScenery::roof);
    type.Field("home", &StadiumScenery::home);
    type.Field("away", &StadiumScenery::away);
    type.Field("sponsors", &StadiumScenery::sponsors);
    type.Field("stands", &StadiumScenery::stands);
    type.Field("boards", &StadiumScenery::boards);
}

// Colours come last, because SetTeamColors walks the crowds that BuildStands fills. Nothing is
// removed first, so a second run would build everything twice.
void StadiumScenery::OnStart() {
    BuildGround();
    BuildLines();
    BuildGoals();
    BuildStands();
    BuildBoards();
    BuildFloodlights();
    SetTeamColors(home, away);
}

// Without a parent the new object hangs under this one. Callers that want gloss, glow or
// transparency change the first material of the returned object afterwards.
Object& StadiumScenery::Show(std::string_view name, Mesh mesh, Color color, Object* parent) const {
    Object& object = GetWorld().Create(name, parent ? parent : &GetObject());
    auto& model = object.Add<Model>();
    model.mesh = std::make_shared<Mesh>(std::move(mesh));
    model.materials[0].color = color;
    model.materials[0].shine = 0;
    return object;
}

void StadiumScenery::BuildGround() {
    Object& grass = Show("Grass", Mesh::Plane({2 * (kHalfLength + kFirstRow), 2 * (kHalfWidth + kFirstRow)}, 4), {});
    grass.Get<Model>()->materials[0].shading = Shading::Grass;
    Object& around = Show("Around", Mesh::Plane({900, 900}), Color::Hex(0x8a9aa8));
    around.SetLocalPosition({0, -0.15f, 0});
}

void StadiumScenery::BuildLines() {
    // Depths count from the goal line and widths from the middle to each side, but the spot counts
    // from the centre of the pitch: 81 means 19 from the goal line.
    constexpr float kPenaltyDepth = 32.6f, kPenaltyWidth = 36, kGoalDepth = 10.9f, kGoalWidth = 17, kSpot = 81,
                    kCircle = 17.4f;
    Paint paint;
    paint.Box({-kHalfLength, -kHalfWidth}, {kHalfLength, kHalfWidth});
    paint.Line({0, -kHalfWidth}, {0, kHalfWidth});
    paint.Arc({0, 0}, kCircle, 0, 360);
    paint.Dot({0, 0});
    for (const float side : {-1.0f, 1.0f}) {
        const float goal = side * kHalfLength;
        paint.Box({goal, -kPenaltyWidth}, {goal - side * kPenaltyDepth, kPenaltyWidth});
        paint.Box({goal, -kGoalWidth}, {goal - side * kGoalDepth, kGoalWidth});
        paint.Dot({side * kSpot, 0});
        // Half the angle of the arc outside the penalty area. The edge of the area lies 32.6 - 19
        // = 13.6 from the spot, and acos(13.6 / 17.4) is about 38.6 degrees, so the right arc runs
        // from about 141 to 219 degrees and ends on that edge.
        const float reach = Degrees(std::acos((kPenaltyDepth - (kHalfLength - kSpot)) / kCircle));
        const float middle = side > 0 ? 180.0f : 0.0f;
        paint.Arc({side * kSpot, 0}, kCircle, middle - reach, middle + reach);
        for (const float end : {-1.0f, 1.0f}) {
            // The diagonal into the pitch: at x = 100, z = 60 it is 225 degrees, and the quarter
            // circle runs from 180 to 270.
            const float center = side > 0 ? (end > 0 ? 225.0f : 135.0f) : (end > 0 ? 315.0f : 45.0f);
            paint.Arc({goal, end * kHalfWidth}, 2, center - 45, center + 45);
        }
    }
    Object& lines = Show("Lines", std::move(paint.mesh), Color::Hex(0xffffff, 0.93f));
    auto& material = lines.Get<Model>()->materials[0];
    // Line and Arc wind their quads in opposite directions, so a one-sided material would hide one
    // of the two from above.
    material.isTransparent = material.isTwoSided = true;
    material.castsShadow = false;
}

void StadiumScenery::BuildGoals() {
    constexpr float kHalfMouth = 8, kBar = 5.4f, kDepth = 4, kPost = 0.22f;
    Mesh frame, net;
    for (const float side : {-1.0f, 1.0f}) {
        // Posts and bar are shifted outwards by their radius, so the clear opening stays 16 wide
        // and 5.4 high and the posts touch the goal line from behind.
        const float line = side * (kHalfLength + kPost), back = line + side * kDepth;
        for (const float end : {-1.0f, 1.0f}) {
            const float z = end * (kHalfMouth + kPost);
            AddBar(frame, {line, 0, z}, {line, kBar + kPost, z}, kPost, 14);
            AddBar(frame, {back, 0, z}, {line + side * 1.6f, kBar, z}, 0.07f);
        }
        AddBar(frame, {line, kBar + kPost, -kHalfMouth - 2 * kPost}, {line, kBar + kPost, kHalfMouth + 2 * kPost},
               kPost, 14);
        // Cords from the bar over the roof of the net down to the ground, and across.
        const Vec3 roof{line + side * 1.6f, kBar, 0}, ground{back, 0.02f, 0};
        constexpr float kMesh = 0.8f;
        for (float z = -kHalfMouth; z <= kHalfMouth + 0.01f; z += kMesh) {
            AddBar(net, {line, kBar + kPost, z}, roof + Vec3(0, 0, z), 0.025f, 4);
            AddBar(net, roof + Vec3(0, 0, z), ground + Vec3(0, 0, z), 0.025f, 4);
        }
        // This step is a share of the way from roof to ground, not a length: 0.8 / 6 = 0.133 gives
        // eight rows, the last at 0.93, about 0.38 above the ground.
        for (float down = 0; down <= 1.001f; down += kMesh / 6) {
            const Vec3 at = glm::mix(roof, ground, down);
            AddBar(net, at - Vec3(0, 0, kHalfMouth), at + Vec3(0, 0, kHalfMouth), 0.025f, 4);
            for (const float end : {-1.0f, 1.0f})
                AddBar(net, {line, at.y, end * kHalfMouth}, {at.x, at.y, end * kHalfMouth}, 0.025f, 4);
        }
    }
    Show("Goals", std::move(frame), Color::Hex(0xffffff)).Get<Model>()->materials[0].shine = 0.15f;
    auto& cords = Show("Nets", std::move(net), Color::Hex(0xffffff, 0.75f)).Get<Model>()->materials[0];
    cords.isTransparent = true;
    cords.castsShadow = false;
}

// ---- Stands ----

/// One straight stand: where its first row begins in the middle, the way it looks, and how long it is.
struct StadiumScenery::Stand {
    // Local to the stands object. The rows climb towards the stand's own negative z, so the yaw
    // has to turn its positive z towards the pitch.
    Vec3 front;
    float yaw;
    float length;
};

void StadiumScenery::BuildStands() {
    const float sides = kHalfWidth + kFirstRow, ends = kHalfLength + kFirstRow;
    for (const float side : {-1.0f, 1.0f}) {
        BuildStand({{0, 0, side * sides}, side > 0 ? 180.0f : 0.0f, 2 * ends - 8});
        BuildStand({{side * ends, 0, 0}, side > 0 ? 270.0f : 90.0f, 2 * sides - 8});
        if (!hasCorners) continue;
        for (const float end : {-1.0f, 1.0f}) {
            const float yaw = Yaw({-side, 0, -end});
            BuildStand({{side * (ends + 4), 0, end * (sides + 4)}, yaw, 20});
        }
    }
}

void StadiumScenery::BuildStand(const Stand& stand) {
    Object& root = GetWorld().Create("Stand", stands);
    root.SetLocalPosition(stand.front);
    root.SetLocalRotation(AroundY(stand.yaw));
    Mesh steps, benches;
    auto& crowd = GetWorld().Create("Crowd", &root).Add<Crowd>();
    crowd.mesh = Spectator();
    // The seed depends only on where the stand is, so the same settings fill the same seats each
    // time. Absolute values keep negative coordinates from making the sum negative before the
    // unsigned cast.
    Random chance(uint64_t(std::abs(stand.front.x) * 31 + std::abs(stand.front.z) * 7 + stand.yaw));
    for (int row = 0; row < rows; ++row) {
        // With corners, each row is 2.46 wider than the one below, which closes the gaps between
        // stands as they recede; the twelfth is about 27 wider than the first.
        const float width = stand.length + (hasCorners ? float(row) * kRowDepth * 0.82f : 0);
        const float height = kRowHeight * float(row + 1), back = -kRowDepth * (float(row) + 0.5f);
        AddBox(steps, {0, height / 2, back}, {width, height, kRowDepth});
        AddBox(benches, {0, height + 0.2f, back - 0.6f}, {width - 1, 0.4f, 0.9f});
        for (float x = -width / 2 + 1.2f; x < width / 2 - 1; x += kSeatWidth) {
            if (chance.Value() > fullness) continue;
            const Vec3 seat{x + chance.Range(-0.18f, 0.18f), height + 0.25f, back - 0.5f};
            crowd.people.push_back({seat, chance.Range(-20.0f, 20.0f), {}, chance.Value()});
        }
    }
    // Corner pieces are 20 long and get no roof. The back wall joins the steps mesh, so it must be
    // added before that mesh is moved into Show below.
    if (hasRoof && stand.length > 30) {
        const float top = kRowHeight * float(rows) + 9, depth = kRowDepth * float(rows);
        AddBox(steps, {0, top / 2, -depth - 0.5f}, {stand.length, top, 1});
        Mesh cover;
        // Before the tilt, the cover reaches from 2 behind the last row to 6 in front of the
        // first.
        AddBox(cover, {0, top + 1, -depth / 2 + 2}, {stand.length + 6, 0.7f, depth + 8}, FromEuler({-5, 0, 0}));
        Show("Roof", std::move(cover), roof, &root);
    }
    for (Object* part :
         {&Show("Steps", std::move(steps), concrete, &root), &Show("Benches", std::move(benches), seats, &root)}) {
        part->Get<Model>()->materials[0].castsShadow = false;  // the pitch lies in the sun
    }
    crowds.emplace_back(&crowd);
}

void StadiumScenery::SetTeamColors(Color homeColor, Color awayColor) {
    // Kept even when no crowd exists yet, so colours set before OnStart are the ones it applies.
    home = homeColor;
    away = awayColor;
    constexpr Color kOthers[] = {Color::Hex(0xf2f2ee), Color::Hex(0xffd24a), Color::Hex(0x222b3d),
                                 Color::Hex(0xd8dde4)};
    for (const Ref<Crowd>& crowd : crowds) {
        // Seeded by the size of the crowd, so each repaint repeats the same draws, and a person
        // changes shirt only when the team colours or his end of the pitch change.
        Random chance(crowd->people.size());
        for (Crowd::Person& person : crowd->people) {
            // Judged in world space, so the answer follows the stands once they have been turned.
            const bool isHome = crowd->GetObject().PointToWorld(person.position).x < 0;
            const float draw = chance.Value();
            // About 55 in 100 wear the colour of their end, 10 the other team's and 35 a neutral
            // one: a draw of 0.6 at the home end gives an away shirt.
            person.color = draw < 0.55f   ? (isHome ? home : away)
                           : draw < 0.65f ? (isHome ? away : home)
                                          : kOthers[chance.Range(0, 4)];
        }
        ++crowd->version;
    }
}

void StadiumScenery::SetExcitement(float amount) {
    // Not stored here, so a value given before the stands are built reaches nobody.
    for (const Ref<Crowd>& crowd : crowds) crowd->excitement = amount;
}

// ---- Boards and floodlights ----

void StadiumScenery::BuildBoards() {
    // Sponsors are picked by a remainder below, which would divide by zero on an empty list.
    if (sponsors.empty()) return;
    constexpr Color kColors[] = {Color::Hex(0x0b1a32), Color::Hex(0xf0c63c), Color::Hex(0x37c27c), Color::Hex(0xe8394f),
                                 Color::Hex(0x2f6fe0)};
    constexpr bool kHasDarkText[] = {false, true, false, false, false};
    constexpr float kUnits = 100;  // of its canvas in one world unit
    size_t next = 0;
    const auto add = [&](Vec3 center, float yaw) {
        // Colours and sponsors share one counter but repeat at their own lengths: with three
        // sponsors, the sixth board has the first colour again but the third sponsor. This must be
        // read before SetContent advances the counter.
        const size_t look = next % std::size(kColors);
        Object& board = GetWorld().Create("Board", boards);
        board.SetActive(false);
        // In canvas units this is 1990 by 210, and the scale of 1 / 100 brings it back to 19.9 by
        // 2.1 in the world. The missing 0.1 leaves a narrow gap between boards.
        board.AddRect().SetSize(Vec2(kBoardWidth - 0.1f, kBoardHeight) * kUnits);
        board.SetLocalPosition(center);
        board.SetLocalRotation(AroundY(yaw + 180));  // it is read from the pitch
        board.SetLocalScale(Vec3(1 / kUnits));
        board.Add<Canvas>().place = CanvasPlace::World;
        auto& panel = board.Add<Panel>();
        panel.style.top = panel.style.middle = panel.style.bottom = kColors[look];
        Object& label = GetWorld().Create("Label", &board);
        label.AddRect().SetSize(board.GetRect()->Size());
        auto& text = label.Add<Text>();
        text.SetLook("heading");
        text.size = 150;
        text.wraps = false;
        text.effect = {};
        text.SetContent(sponsors[next++ % sponsors.size()]);
        if (kHasDarkText[look]) text.color = Color::Hex(0x1a1400);
        board.SetActive(true);
    };
    for (const float side : {-1.0f, 1.0f}) {
        for (float x = -kHalfLength + kBoardWidth / 2; x < kHalfLength; x += kBoardWidth) {
            add({x, kBoardHeight / 2, side * (kHalfWidth + kBoardsBehind)}, side > 0 ? 180.0f : 0.0f);
        }
        for (float z = -kHalfWidth + kBoardWidth / 2; z < kHalfWidth; z += kBoardWidth) {
            add({side * (kHalfLength + kBoardsBehind), kBoardHeight / 2, z}, side > 0 ? 270.0f : 90.0f);
        }
    }
}

void StadiumScenery::BuildFloodlights() {
    Mesh masts, lamps;
    // More rows push the masts outwards: twelve give 36 + 13 = 49, and 0.8 of that puts the feet
    // at x = ±139.2 and z = ±99.2.
    const float behind = kRowDepth * float(rows) + kFirstRow;
    for (const float side : {-1.0f, 1.0f}) {
        for (const float end : {-1.0f, 1.0f}) {
            const Vec3 foot{side * (kHalfLength + behind * 0.8f), 0, end * (kHalfWidth + behind * 0.8f)};
            const Vec3 top = foot + kUp * 62.0f;
            AddBar(masts, foot, top, 0.9f, 8);
            // Aims at a point 10 above the centre of the pitch, which works because that centre is
            // the origin.
            const Quat turn = LookAlong(-top + kUp * 10.0f);
            for (int lamp = 0; lamp < 12; ++lamp) {
                // Four columns and three rows, 3 apart and centred on the mast top. Lamp 5 is in
                // column 1, row 1, at (-1.5, 0); the row needs the integer division.
                const Vec3 place{(float(lamp % 4) - 1.5f) * 3, (float(lamp / 4) - 1) * 3, 0.5f};
                AddBox(lamps, top + turn * place, {2.5f, 2.5f, 0.6f}, turn);
            }
        }
    }
    Show("Masts", std::move(masts), Color::Hex(0x9aa7b4));
    Show("Lamps", std::move(lamps), Color::Hex(0xffffff)).Get<Model>()->materials[0].glow = Color::Hex(0xfff6d8);
}

}  // namespace Corvane::KeldarFootball
