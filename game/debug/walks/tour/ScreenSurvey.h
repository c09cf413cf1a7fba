#pragma once

#include "game/debug/walks/MenuScenario.h"
#include "game/debug/walks/tour/ContentUsageTracker.h"
#include "game/debug/walks/tour/LayoutChecker.h"

namespace Corvane::KeldarFootball {

class LevelMode;
struct PratciseMatchDefinition;

/// Shows every screen, level, match event and gallery page in a headless run, so that the LayoutChecker on the same
/// object can check them for layout problems. Doesn't affect the player's saves.
class ScreenSurvey : public Component {
public:
    static void Describe(Type<ScreenSurvey>&) {}

    void OnCreate() override;
    void OnStart() override;

private:
    Routine RunSurvey();
    Routine ShowSplashScreen();
    Routine ShowMenu();
    Routine ShowLevels();
    Routine ShowMatches();
    Routine ShowGallery();

    Routine ShowMenuScreens();
    Routine ShowMenuWithProgress();
    Routine RunScenario(MenuScenario& scenario, std::string argument);
    Routine ShowLevel(LevelMode& mode, int levelId);
    Routine ShowMatchLevel(const PratciseMatchDefinition& match);
    /// Runs a part of the survey once per language, for screens whose texts don't update when the language changes.
    Routine ShowInEachLanguage(Routine (ScreenSurvey::*showScreens)());
    Routine ShowMatchEvents();
    Routine ShowGalleryPages();

    MenuNavigator navigator{*this};
    ContentUsageTracker contentUsageTracker;
    Ref<LayoutChecker> layoutChecker;
    std::string requestedPart;           // the part of the survey to run, or empty for all
    std::string currentLanguage = "en";  // the language in which everything is shown
};

}  // namespace Corvane::KeldarFootball
