// How the app asks for a rating, and remembers it.

#include "engine/device/Device.h"
#include "game/foundation/basics/Core.h"
#include "game/foundation/saves/GameData.h"
#include "game/menu/app/RateWindow.h"
#include "tests/game/foundation/SavedWorld.h"

using namespace Corvane::KeldarFootball;

namespace {

class RateWindowTest : public SavedWorld {
protected:
    void Run(float seconds) {
        for (int frames = int(seconds * 60); frames > 0; --frames) world->RunFrame();
    }
};

TEST_F(RateWindowTest, EveryRatingOpensTheStoreOnce) {
    struct Case {
        std::string_view what;
        int star;
        bool cancels;
        int stored, pages;
    };
    const Case cases[] = {
        {"the lowest rating", 1, false, 1, 1},
        {"the highest rating", 5, false, 5, 1},
        {"cancelled without a rating", 0, true, 0, 0},
        {"cancelled after a rating, which is kept", 4, true, 4, 1},
    };
    int pages = 0;
    world->GetService<Device>().urlOpener = [&](const std::string&) { return ++pages > 0; };
    RateWindow& window = *world->Spawn("dialogs/rate")->Get<RateWindow>();
    for (const Case& each : cases) {
        SCOPED_TRACE(each.what);
        pages = 0;
        GameData::SetInt(Core::SessionsStartedSinceRate, 7);
        window.Show();
        window.Setup();
        Run(0.5f);
        EXPECT_FALSE(window.IsHidden());
        if (each.star > 0) window.RateStar(each.star);
        if (each.cancels) window.Cancel();
        Run(3);
        window.RateStar(3);  // the dialog has already closed
        EXPECT_TRUE(window.IsHidden());
        EXPECT_EQ(pages, each.pages);
        EXPECT_EQ(GameData::GetIntOr(Core::RateDialogSubmittedKey, -1), each.stored);
        EXPECT_EQ(GameData::GetIntOr(Core::SessionsStartedSinceRate, -1), 0);
    }
}

}  // namespace
