// Opens the legacy profile screen, for a player who has played a season and a tournament.

#include "game/debug/walks/MenuTrip.h"
#include "game/menu/app/MainMenu.h"

namespace Corvane::KeldarFootball {

namespace {

class ProfileTrip final : public MenuTrip {
public:
    ProfileTrip() { name = "legacy/profile", endsRun = false; }
    Routine Run(MenuNavigator& navigator, std::string) override {
        for (const char* mode : {"season", "tournament"}) {
            MenuTrip* trip = Find(mode);
            std::string nothing;
            co_await trip->Run(navigator, nothing);
        }
        MainMenu::Instance()->GoTo("legacy/profile");
        co_await navigator.WaitUntilReady();
    }
};

const Registration<MenuTrip, ProfileTrip> kProfileTrip;

}  // namespace

}  // namespace Corvane::KeldarFootball
