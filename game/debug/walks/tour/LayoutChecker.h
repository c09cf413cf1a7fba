#pragma once

#include <map>
#include <set>
#include <unordered_map>
#include <unordered_set>

#include "engine/ui/Widgets.h"
#include "game/debug/walks/tour/TextTranslator.h"

namespace Corvane::KeldarFootball {

/// Checks each screen for layout problems in every language, once everything on it has stopped moving. To have a screen
/// checked, keep it open for a moment.
class LayoutChecker : public Component {
public:
    static void Describe(Type<LayoutChecker>&) {}

    /// Sets the name under which the following screens are reported. If the name is "menu", the menu's current screen
    /// is appended. If a dialog covers the whole screen, its name is appended too, as in "menu/season/confirm-window".
    void SetScreenName(std::string_view name) {
        screenName = name;
        isNewScreen = true;
    }
    /// If true, each screen is checked in all languages, by switching the language briefly. If false, the caller shows
    /// the screens once per language, because their texts don't follow a language change.
    bool checksAllLanguages = true;
    /// True if screens are only shown briefly, so that screenshots have to be taken after 3 frames instead of 50.
    bool isShownBriefly = false;
    /// Called after each language change, to update texts that don't follow it.
    std::function<void()> refreshTexts;

    /// Prints a line for each problem and for each screen. A problem that occurs in several languages is printed for
    /// the worst of them.
    void PrintProblems() const;

    void OnCreate() override;
    void LateUpdate() override;

private:
    struct LayoutIssue {
        std::string language, detail;
        float severity = 0;
    };
    struct ScreenReport {
        std::string name;
        std::map<std::pair<std::string_view, std::string>, LayoutIssue>
            issues;  // by type of problem and name of the object
    };
    /// A text as set by the game, and its translation.
    struct TranslatedText {
        Ref<Text> text;
        std::string original, translation;
    };
    /// A control that something covers, or a visible graphic that a control covers. `frames` is how long it has been
    /// covered.
    struct Suspect {
        Ref<const Component> component;
        std::string screen;
        int coveredFrames = 0;
    };

    // Finding visible content.
    void CollectWidgets();
    bool IsAtRest(const Component& widget, size_t hash);
    bool HasNewContent();
    std::string CurrentScreenName() const;

    // Switching the language.
    void SwitchLanguage(const std::string& language);
    void RestoreLanguage();

    // Finding problems.
    void CheckScreen();
    ScreenReport& FindOrAddReport(const std::string& screen);
    void FindIssues(ScreenReport& report);
    void AddSuspect(const Component& component, const ScreenReport& report);
    void CheckSuspects();
    bool StaysCovered(const Suspect& suspect, const Control& control);
    void RecordIssue(ScreenReport& report, std::string_view type, const Object& object, float severity,
                     std::string detail) const;

    // Taking screenshots.
    void RequestScreenshot(const std::string& screen);
    void TakeScreenshot();

    std::string screenName, menuScreenName;  // name set by SetScreenName; current screen of the menu
    bool isNewScreen = false;                // whether nothing on the current screen has been checked yet
    std::vector<ScreenReport> reports;       // in the order in which the screens appeared
    int frameCount = 0;
    // Hashes of all visible texts and controls, in the previous and the current survey.
    std::unordered_map<const Component*, size_t> lastWidgetHashes, widgetHashes;
    std::unordered_set<size_t> measuredTexts;       // hashes of texts that have been measured
    std::vector<Ref<Text>> visibleTexts, newTexts;  // visible texts; texts at rest that haven't been measured yet
    std::vector<Ref<Control>> restingControls;      // controls that have stopped moving
    std::vector<Suspect> suspects;
    // For each covered object, the scroll position of its list when the object was first covered.
    std::map<std::string, Vec2> scrollPositions;
    std::optional<TextTranslator> translator;
    std::vector<TranslatedText> translatedTexts;
    bool takesScreenshots = false;
    std::set<std::string> capturedScreens;
    std::string pendingScreenshot;  // the screen whose screenshot is pending
    int framesSinceRequest = 0;     // frames since that screenshot was requested, or 0 if none is pending
};

}  // namespace Corvane::KeldarFootball
