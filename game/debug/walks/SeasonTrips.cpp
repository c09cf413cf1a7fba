// The season from the menu: as somebody finds it who plays it, and a whole one by touch.

#include "engine/app/App.h"
#include "engine/base/Format.h"
#include "engine/device/Preferences.h"
#include "game/debug/walks/LeagueSteps.h"
#include "game/debug/walks/MenuTrip.h"
#include "game/menu/app/MainMenu.h"
#include "game/menu/pieces/TeamList.h"
#include "game/modes/SeasonProgress.h"

namespace Corvane::KeldarFootball {

namespace {

constexpr int kClub = 49;

/// Five matches have been played if there was no season yet.
class SeasonTrip final : public MenuTrip {
public:
    SeasonTrip() { name = "season", isWalk = false; }
    Routine Go(MenuGuide& guide, std::string) override {
        constexpr int kPlayed = 5;
        if (!Season::Load()) {
            Season::Begin(kClub, KitType::Home, 0);
            for (int i = 0; i < kPlayed; ++i) LeagueSteps::OfSeason().PlayNext();
        }
        MainMenu::Instance()->OpenEntry(FindMode(GameModeType::Season), true);
        co_await guide.Settle();
    }
};

class SeasonWalk final : public MenuTrip {
public:
    SeasonWalk() { name = "season/walk"; }

    void Prepare() override {
        Season::Cancel();
        auto& preferences = World::Get().Use<Preferences>();
        preferences.SetInt("finished", 0);
        preferences.SetInt("reward", 0);
    }

    Routine Go(MenuGuide& walker, std::string) override {
        guide = &walker;
        touches = 0;
        co_await ChooseClub();
        while (SeasonSchedule::Instance().NextGame()) {
            const int round = SeasonSchedule::Instance().NextGame()->round;
            co_await PlayMatch();
            if (!SeasonSchedule::Instance().GetGameByRound(round)->wasPlayed)
                co_return Report("stuck round=" + std::to_string(round));
        }
        co_await End();
    }

private:
    Routine Touch(Thumbs::Place place) {
        ++touches;
        co_await guide->Hands().Tap(place);
        co_await guide->Settle();
    }

    Routine ChooseClub() {
        co_await guide->GoHome(MenuGuide::Back::Header);
        co_await guide->GoTo("season");
        touches = 2;  // the events, and the season among them
        Thumbs& hands = guide->Hands();
        const Ref<TeamList> list(hands.Find("Page/Teams")->Get<TeamList>());
        int place = 0;
        while (place < list->Count() && list->TeamAt(place).id != kClub) ++place;
        const Object* tile = &list->TileOf(place);
        if (!hands.CanTouch(tile)) co_await hands.Reveal(tile);
        co_await Touch(tile);
        co_await Touch("Choice/Accept");
        LeagueSteps::OfSeason().TellStep({});
    }

    Routine PlayMatch() {
        const Clock& clock = World::Get().clock;
        co_await Touch("Season/Play");
        ++touches;
        co_await guide->Hands().Tap("QuickMatch/Play");
        const Ref<MainMenu> before(MainMenu::Instance());
        co_await Until([&] { return !before; });
        co_await Until([] { return MainMenu::Instance() != nullptr; });
        const double entered = clock.Time();
        co_await guide->Settle();
        const SeasonSchedule& schedule = SeasonSchedule::Instance();
        const auto& games = schedule.AllGames();
        const auto last = std::ranges::find(games.rbegin(), games.rend(), true, &SeasonScheduleGame::wasPlayed);
        LeagueSteps::OfSeason().TellStep(*last, Format(" touches={0} back={1:0.00}", touches, clock.Time() - entered));
        touches = 0;
    }

    /// What congratulates him is tapped away.
    Routine End() {
        constexpr float kLooks = 0.5f;
        std::string shows(MainMenu::Instance()->Shown());
        for (std::string last = shows; last == "reward" || last == "finished";) {
            while (MainMenu::Instance()->Shown() == last) {
                co_await guide->Hands().Tap(last == "reward" ? "Reward/Shade" : "Finished/Continue", 1);
                co_await RealSeconds(kLooks);
            }
            co_await guide->Settle();
            last = MainMenu::Instance()->Shown();
            shows += "+" + last;
        }
        const int place = SeasonProgress::Instance().GetPosition(Season::Club());
        co_await Touch("Season/StartNew");
        co_await RealSeconds(kLooks);
        co_await Touch("ConfirmWindow/Yes");
        co_await Until([] { return MainMenu::Instance()->Shown() != "season"; });
        const std::string_view next = MainMenu::Instance()->Shown();
        Report(
            Format("end place={0} shows={1} again={2}", place, shows, next == "team-selection" ? "team-choice" : next));
    }

    MenuGuide* guide = nullptr;
    int touches = 0;
};

const Joins<MenuTrip, SeasonTrip> kSeason;
const Joins<MenuTrip, SeasonWalk> kWalk;

}  // namespace

}  // namespace Corvane::KeldarFootball
