#pragma once

#include "game/debug/walks/MenuTrip.h"
#include "game/debug/walks/tour/ScreenWatch.h"
#include "game/debug/walks/tour/UnusedContent.h"

namespace Corvane::KeldarFootball {

class LevelMode;
struct PratciseMatchDefinition;

/// Shows the whole game in headless runs: every screen, level, match event and gallery page. ScreenWatch, on the same
/// object, checks them for layout problems. Uses separate saves.
class ScreenSurvey : public Component {
public:
    static void Describe(Type<ScreenSurvey>&) {}

    void OnCreate() override;
    void OnStart() override;

private:
    Routine Travel();
    Routine SeeStart();
    Routine SeeMenu();
    Routine SeeLevels();
    Routine SeeMatches();
    Routine SeeGallery();

    Routine SeeWindows();
    Routine SeeMenuOnceMore();
    Routine Take(MenuTrip& trip, std::string detail);
    Routine SeeLevel(LevelMode& mode, int id);
    Routine SeeMatchLevel(const PratciseMatchDefinition& match);
    /// Runs a part once per language, for screens that don't follow a change of language.
    Routine InEachLanguage(Routine (ScreenSurvey::*part)());
    Routine SeeMoments();
    Routine SeePages();

    MenuNavigator guide{*this};
    UnusedContent unused;
    Ref<ScreenWatch> watch;
    std::string wanted;           // the requested part, or empty for all
    std::string language = "en";  // the language that everything is shown in
};

}  // namespace Corvane::KeldarFootball
