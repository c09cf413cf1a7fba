// Opens the legacy preview of the next match in a season or tournament.

#include "game/debug/walks/MenuTrip.h"
#include "game/menu/app/MainMenu.h"
#include "game/modes/season/SeasonProgress.h"
#include "game/modes/tournament/TournamentProgress.h"

namespace Corvane::KeldarFootball {

namespace {

class CarouselPreviewTrip : public MenuTrip {
public:
    Routine Run(MenuNavigator& navigator, std::string) override {
        std::string nothing;
        co_await Find(mode)->Run(navigator, nothing);
        MainMenu::Instance()->GoTo("legacy/carousel-preview");
        co_await navigator.WaitUntilReady();
    }

protected:
    CarouselPreviewTrip(std::string_view scene, std::string_view mode) : mode(mode) { name = scene, endsRun = false; }

private:
    std::string_view mode;
};

// Both trips cancel a finished season or tournament first, because it has no next match to preview.

class SeasonPreview final : public CarouselPreviewTrip {
public:
    SeasonPreview() : CarouselPreviewTrip("legacy/carousel-preview", "season") {}
    void Prepare() override {
        if (Season::Load() && SeasonSchedule::Instance().SeasonEnded()) Season::Cancel();
    }
};

class TournamentPreview final : public CarouselPreviewTrip {
public:
    TournamentPreview() : CarouselPreviewTrip("legacy/carousel-preview/tournament", "tournament") {}
    void Prepare() override {
        if (TournamentProgress::Load() && !TournamentProgress::Instance().NextMatch()) TournamentProgress::Cancel();
    }
};

const Registration<MenuTrip, SeasonPreview> kSeasonPreview;
const Registration<MenuTrip, TournamentPreview> kTournamentPreview;

}  // namespace

}  // namespace Corvane::KeldarFootball
