// Opens the legacy preview of the next match in a season or tournament.

#include "game/debug/walks/MenuScenario.h"
#include "game/menu/app/MainMenu.h"
#include "game/modes/season/SeasonProgress.h"
#include "game/modes/tournament/TournamentProgress.h"

namespace Corvane::KeldarFootball {

namespace {

class CarouselPreviewScenario : public MenuScenario {
public:
    Routine Run(MenuNavigator& navigator, std::string) override {
        std::string nothing;
        co_await Find(mode)->Run(navigator, nothing);
        MainMenu::Instance()->GoTo("legacy/carousel-preview");
        co_await navigator.WaitUntilScreenReady();
    }

protected:
    CarouselPreviewScenario(std::string_view scene, std::string_view mode) : mode(mode) {
        name = scene, quitsWhenDone = false;
    }

private:
    std::string_view mode;
};

// Both scenarios cancel a finished season or tournament first, because it has no next match to preview.

class SeasonPreview final : public CarouselPreviewScenario {
public:
    SeasonPreview() : CarouselPreviewScenario("legacy/carousel-preview", "season") {}
    void Prepare() override {
        if (Season::Load() && SeasonSchedule::Instance().SeasonEnded()) Season::Cancel();
    }
};

class TournamentPreview final : public CarouselPreviewScenario {
public:
    TournamentPreview() : CarouselPreviewScenario("legacy/carousel-preview/tournament", "tournament") {}
    void Prepare() override {
        if (TournamentProgress::Load() && !TournamentProgress::Instance().NextMatch()) TournamentProgress::Cancel();
    }
};

const Registration<MenuScenario, SeasonPreview> kSeasonPreview;
const Registration<MenuScenario, TournamentPreview> kTournamentPreview;

}  // namespace

}  // namespace Corvane::KeldarFootball
