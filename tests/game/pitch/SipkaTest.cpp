#include "FootballerFixture.h"
#include "engine/draw/Models.h"
#include "game/pitch/marks/Sipka.h"

namespace Corvane::KeldarFootball {

namespace {

/// A goal hides it: then no scorer runs through his joy behind an arrow, and from the next kick-off on it leads again.
TEST_F(FootballerFixture, TheArrowStaysHiddenUntilSomebodyIsSteeredAnew) {
    Object& object = *world.Spawn("pitch/direction_arrow");
    Sipka& arrow = *object.Get<Sipka>();
    const auto shown = [&object] {
        return int(object.Find("First")->Get<Model>()->IsEnabled()) + object.Find("Second")->Get<Model>()->IsEnabled();
    };
    SoccerPlayer& man = Add(*home, {0, 0, 0});
    arrow.SetTarget(man.Controller());
    arrow.Sprint(true);
    EXPECT_EQ(shown(), 2);
    arrow.ToggleSipkaEnabled(false);
    arrow.Sprint(true);
    EXPECT_EQ(shown(), 0);
    arrow.SetTarget(man.Controller());
    EXPECT_EQ(shown(), 1);
}

}  // namespace

}  // namespace Corvane::KeldarFootball
