// Follows the tutorial of the club career with simulated touches.

#include "engine/app/App.h"
#include "engine/base/Format.h"
#include "game/debug/walks/MenuScenario.h"
#include "game/debug/walks/SimulatedLeague.h"
#include "game/menu/app/MainMenu.h"
#include "game/menu/career/RealCareerTutorialManager.h"

namespace Corvane::KeldarFootball {

namespace {

/// The input that a tutorial step expects: the control to tap, and the text to type there. If `touch` is empty, the
/// player can tap anywhere.
struct StepInput {
    std::string_view touch = {}, text = {};
};
constexpr StepInput kStepInputs[] = {{"Message/Continue"},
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

class CareerGuide : public MenuScenario {
protected:
    /// Follows the career tutorial up to step `last`, or to its end if `last` is 0.
    Routine FollowTutorial(MenuNavigator& navigator, int last) {
        constexpr int kClub = 3;
        const SimulatedLeague& career = SimulatedLeague::ForCareerMode();
        if (!career.LoadSavedSeason()) career.StartSeason(kClub);
        MainMenu::Instance()->OpenEntry(FindMode(GameType::RealCareer));
        co_await navigator.WaitUntilScreenReady();
        co_await navigator.Touches().Tap("Match/About");
        co_await navigator.Touches().Tap("About/Guide");
        const auto& manager =
            *MainMenu::Instance()->FindScreen<RealCareerUI>("career")->FindSubscene<RealCareerTutorialManager>();
        co_await Until([&] { return manager.CurrentStepNumber() > 0; });
        stepCount = stuckCount = 0;
        for (int step = manager.CurrentStepNumber(); step > 0 && step != last && stuckCount == 0;
             step = manager.CurrentStepNumber()) {
            co_await CompleteStep(navigator, kStepInputs[size_t(step) - 1]);
            ++(manager.CurrentStepNumber() == step ? stuckCount : stepCount);
        }
    }
    int stepCount = 0, stuckCount = 0;

private:
    Routine CompleteStep(MenuNavigator& navigator, StepInput input) {
        constexpr float kReadTime = 0.5f;
        co_await RealSeconds(kReadTime);
        SimulatedTouches& touches = navigator.Touches();
        const Object* object = input.touch.empty() ? nullptr : touches.FindVisibleObject(input.touch);
        const Ref<const TextField> field(object ? object->Get<TextField>() : nullptr);
        if (object) co_await touches.ScrollIntoView(object);
        co_await touches.Tap(object ? SimulatedTouches::TouchTarget(object) : SimulatedTouches::TouchTarget(Vec2(0)));
        if (field) touches.TypeText(std::string(field->Content().size(), '\b') + std::string(input.text) + "\n");
        co_await RealSeconds(kReadTime);
    }
};

class CareerGuideWalk final : public CareerGuide {
public:
    CareerGuideWalk() { name = "career/guide"; }
    Routine Run(MenuNavigator& navigator, std::string) override {
        co_await FollowTutorial(navigator, 0);
        Report(Format("guide steps={0} stuck={1}", stepCount, stuckCount));
    }
};

/// Follows the career tutorial up to the step given in the scene name, such as step 7 for "menu/career/guide/7".
class CareerGuideStep final : public CareerGuide {
public:
    CareerGuideStep() { name = "career/guide/", quitsWhenDone = false; }
    Routine Run(MenuNavigator& navigator, std::string step) override {
        co_await FollowTutorial(navigator, std::atoi(step.c_str()));
    }
};

const Registration<MenuScenario, CareerGuideWalk> kCareerGuideWalk;
const Registration<MenuScenario, CareerGuideStep> kCareerGuideStep;

}  // namespace

}  // namespace Corvane::KeldarFootball
