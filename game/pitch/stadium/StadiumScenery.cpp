#include "game/pitch/stadium/StadiumScenery.h"

#include "engine/base/Random.h"
#include "engine/draw/Models.h"
#include "engine/ui/Graphic.h"
#include "game/pitch/stadium/MeshParts.h"
#include "game/pitch/stadium/OneSided.h"
#include "game/pitch/stadium/PitchLines.h"

namespace Corvane::KeldarFootball {

namespace {

const Register<StadiumScenery> kRegistered;

constexpr float kHalfLength = 100, kHalfWidth = 60;
constexpr float kGrass = 13;  // beyond the lines
constexpr float kBoardsBehind = 7, kBoardsBeside = 10.5f;  // assistants run before those on the sides
constexpr float kBoardHeight = 2.1f;

}  // namespace

void StadiumScenery::Describe(Type<StadiumScenery>& type) {
    type.Field("rows", &StadiumScenery::rows);
    type.Field("hasCorners", &StadiumScenery::hasCorners);
    type.Field("hasRoof", &StadiumScenery::hasRoof);
    type.Field("fullness", &StadiumScenery::fullness);
    type.Field("concrete", &StadiumScenery::concrete);
    type.Field("seats", &StadiumScenery::seats);
    type.Field("roof", &StadiumScenery::roof);
    type.Field("trim", &StadiumScenery::trim);
    type.Field("home", &StadiumScenery::home);
    type.Field("away", &StadiumScenery::away);
    type.Field("sponsors", &StadiumScenery::sponsors);
    type.Field("stands", &StadiumScenery::stands);
    type.Field("boards", &StadiumScenery::boards);
}

void StadiumScenery::OnStart() {
    BuildGround();
    BuildFlags();
    BuildStands();
    BuildBoards();
    BuildFloodlights();
    if (!hasCorners) BuildTrees();
    SetTeamColors(home, away);
}

/// A part of the scenery. None casts a shadow unless it says so: the pitch lies in the sun.
Object& StadiumScenery::Show(std::string_view name, Mesh mesh, Color color, Object* parent) const {
    Object& object = GetWorld().Create(name, parent ? parent : &GetObject());
    auto& model = object.Add<Model>();
    model.mesh = std::make_shared<Mesh>(std::move(mesh));
    Material& material = model.materials[0];
    material.color = color;
    material.shine = 0;
    material.castsShadow = false;
    return object;
}

void StadiumScenery::BuildGround() {
    Object& grass = Show("Grass", Mesh::Plane({2 * (kHalfLength + kGrass), 2 * (kHalfWidth + kGrass)}, 4), {});
    grass.Get<Model>()->materials[0].shading = Shading::Grass;
    Object& around = Show("Around", Mesh::Plane({900, 900}), Color::Hex(0x5f9a4e));
    around.SetLocalPosition({0, -0.15f, 0});
    Material& lines = Show("Lines", PaintPitchLines(), Color::Hex(0xffffff, 0.93f)).Get<Model>()->materials[0];
    lines.isTransparent = true;
    lines.glow = Color::Hex(0xd8d8d8);  // white in the shade too
}

void StadiumScenery::BuildFlags() {
    constexpr float kPole = 3.2f;
    Mesh flags;
    for (const float side : {-1.0f, 1.0f}) {
        for (const float end : {-1.0f, 1.0f}) {
            const Vec3 foot{side * kHalfLength, 0, end * kHalfWidth}, top = foot + kUp * kPole;
            MeshParts::AddBar(flags, foot, top, 0.05f, 6);
            const Vec3 tip = top - kUp * 0.45f + Vec3(1.3f, 0, 0.3f);
            MeshParts::AddQuad(flags, {top, tip, tip, top - kUp * 0.9f}, kForward, Color::Hex(0xffd23c));
        }
    }
    Material& material = Show("Flags", std::move(flags), {}).Get<Model>()->materials[0];
    material.castsShadow = material.isTwoSided = true;
}

// ---- Boards ----

void StadiumScenery::BuildBoards() {
    constexpr float kWidth = 18, kGap = 10;  // players come through the middle of the long sides
    if (sponsors.empty()) return;
    size_t number = 0;
    for (const float side : {-1.0f, 1.0f}) {
        for (float x = kGap + kWidth / 2; x < kHalfLength; x += kWidth) {
            for (const float half : {-1.0f, 1.0f}) {
                AddBoard({half * x, 0, side * (kHalfWidth + kBoardsBeside)}, side > 0 ? 180.0f : 0.0f, number++);
            }
        }
        for (float z = -3 * kWidth; z <= 3 * kWidth; z += kWidth) {
            AddBoard({side * (kHalfLength + kBoardsBehind), 0, z}, side > 0 ? 270.0f : 90.0f, number++);
        }
    }
}

void StadiumScenery::AddBoard(Vec3 center, float yaw, size_t number) {
    struct Look {
        Color color;
        bool hasDarkText;
    };
    constexpr Look kLooks[] = {{Color::Hex(0x0b1a32), false},
                               {Color::Hex(0xf0c63c), true},
                               {Color::Hex(0x37c27c), false},
                               {Color::Hex(0xe8394f), false},
                               {Color::Hex(0x2f6fe0), false}};
    constexpr float kUnits = 100;  // of its canvas in one world unit
    constexpr Vec2 kSize{17.9f, kBoardHeight};
    const Look& look = kLooks[number % std::size(kLooks)];
    Object& board = GetWorld().Create("Board", boards);
    board.SetActive(false);
    board.AddRect().SetSize(kSize * kUnits);
    board.SetLocalPosition(center + kUp * (kBoardHeight / 2));
    board.SetLocalRotation(AroundY(yaw + 180));  // it is read from the pitch
    board.SetLocalScale(Vec3(1 / kUnits));
    auto& canvas = board.Add<Canvas>();
    canvas.place = CanvasPlace::World;
    canvas.catchesPointer = false;  // a touch at the goal may end on it
    board.Add<OneSided>();
    auto& panel = board.Add<Panel>();
    panel.style.top = panel.style.middle = panel.style.bottom = look.color;
    Object& label = GetWorld().Create("Label", &board);
    label.AddRect().SetSize(board.GetRect()->Size());
    auto& text = label.Add<Text>();
    text.SetLook("heading");
    text.size = 150;
    text.wraps = false;
    text.effect = {};
    text.SetContent(sponsors[number % sponsors.size()]);
    if (look.hasDarkText) text.color = Color::Hex(0x1a1400);
    board.SetActive(true);
}

// ---- Around the stands ----

void StadiumScenery::BuildFloodlights() {
    constexpr float kHeight = 62, kLamp = 2.5f;
    constexpr Color kMast = Color::Hex(0x9aa7b4);
    const float behind = 3 * float(rows) + kGrass;
    Mesh masts, lamps;
    size_t count = 0;
    for (const float side : {-1.0f, 1.0f}) {
        for (const float end : {-1.0f, 1.0f}) {
            const Vec3 foot{side * (kHalfLength + behind * 0.8f), 0, end * (kHalfWidth + behind * 0.8f)};
            const Vec3 top = foot + kUp * kHeight;
            floodlights[count++] = top;
            const Quat turn = LookAlong(-top + kUp * 10.0f);
            MeshParts::AddBar(masts, foot, top, 0.9f, 8, kMast);
            MeshParts::AddBox(masts, top, {12.5f, 9.5f, 0.6f}, turn, kMast);
            for (int lamp = 0; lamp < 12; ++lamp) {
                const Vec3 place{(float(lamp % 4) - 1.5f) * 3, (float(lamp / 4) - 1) * 3, 0.5f};
                MeshParts::AddBox(lamps, top + turn * place, {kLamp, kLamp, 0.6f}, turn);
            }
        }
    }
    Show("Masts", std::move(masts), {}, stands);
    Show("Lamps", std::move(lamps), {}, stands).Get<Model>()->materials[0].glow = Color::Hex(0xfff6d8);
}

/// They show behind open corners.
void StadiumScenery::BuildTrees() {
    constexpr int kCount = 90;
    constexpr Color kLeaves = Color::Hex(0x4d9442), kLight = Color::Hex(0x6db552), kWood = Color::Hex(0x6b4a32);
    constexpr MeshParts::Ring kTree[] = {{0.7f, 0, kWood},   {0.5f, 4, kWood},      {4.2f, 5.5f, kLeaves},
                                         {5.2f, 9, kLeaves}, {3.6f, 13.5f, kLight}, {0, 16, kLight}};
    Mesh wood;
    Random chance(7);
    for (int i = 0; i < kCount; ++i) {
        const Vec3 way = FromYaw(chance.Range(0.0f, 360.0f));
        const Vec3 place = way * chance.Range(190.0f, 260.0f);
        Mesh tree;
        MeshParts::AddLathe(tree, kTree, 7);
        wood.Append(tree, Compose(place, AroundY(chance.Range(0.0f, 360.0f)), Vec3(chance.Range(0.8f, 1.6f))));
    }
    Show("Trees", std::move(wood), {}, stands);
}

}  // namespace Corvane::KeldarFootball
