// The scenery around the maps must not cover roads or nodes.

#include "game/menu/pieces/Landscape.h"
#include "game/menu/pieces/MapScreen.h"
#include "tests/game/menu/MenuFixture.h"

using namespace Corvane::KeldarFootball;

namespace {

class LandscapeTest : public MenuFixture, public testing::WithParamInterface<const char*> {
protected:
    /// The areas of all visible pictures, in the coordinates of the map.
    static std::vector<Rect> VisibleAreas(const ScatteredScenery& things, const Object& map) {
        DrawList list;
        things.Paint(list, Color());
        std::vector<Rect> visible;
        for (const QuadBatch& quads : list) {
            if (quads.kind != QuadBatch::Kind::Picture) continue;
            const Vec2 low(map.PointToLocal(quads.vertices[0].position));
            visible.push_back({low, Vec2(map.PointToLocal(quads.vertices[2].position)) - low});
        }
        return visible;
    }
};

TEST_P(LandscapeTest, DoesNotCoverRoadOrNodes) {
    CompleteBasics();
    Enter();
    if (Menu().CurrentScreenName() != GetParam()) Menu().GoTo(GetParam());
    ASSERT_TRUE(RunUntil([&] { return Menu().CurrentScreenName() == GetParam() && Menu().IsAcceptingInput(); }));
    const MapScreen& screen = *Menu().FindScreen<MapScreen>(GetParam());
    const Object& road = *screen.GetObject().FindDescendant("Road");
    const auto& things = *screen.GetObject().FindDescendant("Things")->Get<ScatteredScenery>();

    std::vector<Rect> visible;
    EXPECT_TRUE(RunUntil([&] { return (visible = VisibleAreas(things, *road.Parent())).size() > 12; }))
        << visible.size();
    EXPECT_LT(visible.size(), 45u);
    for (const Rect& area : visible) {
        for (const Ref<MapNode>& node : screen.Nodes()) EXPECT_FALSE(area.Contains(node->MapPosition()));
        for (int i = 0; i <= 1000; ++i) ASSERT_FALSE(area.Contains(road.Get<Polyline>()->PointAt(float(i) / 1000)));
    }
}
INSTANTIATE_TEST_SUITE_P(Maps, LandscapeTest, testing::Values("training", "copa", "euro", "loc", "qatar"));

}  // namespace
