// Follows the tutorial of the club career by touch.

#include "engine/app/App.h"
#include "engine/base/Format.h"
#include "game/debug/walks/LeagueSteps.h"
#include "game/debug/walks/MenuTrip.h"
#include "game/menu/app/MainMenu.h"
#include "game/menu/career/RealCareerTutorialManager.h"

namespace Corvane::KeldarFootball {

namespace {

/// What to touch in a step, and the text to enter there. An empty `touch` means anywhere.
struct Answer {
    std::string_view touch = {}, text = {};
};
constexpr Answer kAnswers[] = {{"Message/Continue"},
                               {"Guide/Team"},
                               {"Guide/Edit"},
                               {"Names/Name", "Rambling"},
                               {"Names/Abbreviation", "RAM"},
                               {"Rows/Surname", "Pathfinder"},
                               {"Header/Back"},
                               {},
                               {},
                               {},
                               {"Guide/Statistics"},
                               {"Guide/About"},
                               {"About/Close"},
                               {"Guide/FixturesTab"},
                               {},
                               {"Guide/TopPlayersTab"},
                               {},
                               {"Guide/MyTeamTab"},
                               {}};

class CareerGuide : public MenuTrip {
protected:
    /// Follows the tutorial up to a step, or to its end if `last` is 0.
    Routine Follow(MenuNavigator& guide, int last) {
        constexpr int kClub = 3;
        const LeagueSteps& career = LeagueSteps::OfCareer();
        if (!career.Load()) career.Begin(kClub);
        MainMenu::Instance()->OpenEntry(FindMode(GameType::RealCareer));
        co_await guide.WaitUntilReady();
        co_await guide.Touches().Tap("Match/About");
        co_await guide.Touches().Tap("About/Guide");
        const auto& manager = *MainMenu::Instance()->Window<RealCareerUI>("career")->Find<RealCareerTutorialManager>();
        co_await Until([&] { return manager.TutorialStep() > 0; });
        steps = stuck = 0;
        for (int step = manager.TutorialStep(); step > 0 && step != last && stuck == 0; step = manager.TutorialStep()) {
            co_await Take(guide, kAnswers[size_t(step) - 1]);
            ++(manager.TutorialStep() == step ? stuck : steps);
        }
    }
    int steps = 0, stuck = 0;

private:
    Routine Take(MenuNavigator& guide, Answer answer) {
        constexpr float kReads = 0.5f;
        co_await RealSeconds(kReads);
        SimulatedTouches& thumbs = guide.Touches();
        const Object* thing = answer.touch.empty() ? nullptr : thumbs.Find(answer.touch);
        const Ref<const TextField> field(thing ? thing->Get<TextField>() : nullptr);
        if (thing) co_await thumbs.Reveal(thing);
        co_await thumbs.Tap(thing ? SimulatedTouches::Place(thing) : SimulatedTouches::Place(Vec2(0)));
        if (field) thumbs.Write(std::string(field->Content().size(), '\b') + std::string(answer.text) + "\n");
        co_await RealSeconds(kReads);
    }
};

class CareerGuideWalk final : public CareerGuide {
public:
    CareerGuideWalk() { name = "career/guide"; }
    Routine Go(MenuNavigator& guide, std::string) override {
        co_await Follow(guide, 0);
        Report(Format("guide steps={0} stuck={1}", steps, stuck));
    }
};

/// "career/guide/7" stops at that step.
class CareerGuideStep final : public CareerGuide {
public:
    CareerGuideStep() { name = "career/guide/", isWalk = false; }
    Routine Go(MenuNavigator& guide, std::string step) override { co_await Follow(guide, std::atoi(step.c_str())); }
};

const Registration<MenuTrip, CareerGuideWalk> kCareerGuideWalk;
const Registration<MenuTrip, CareerGuideStep> kCareerGuideStep;

}  // namespace

}  // namespace Corvane::KeldarFootball
