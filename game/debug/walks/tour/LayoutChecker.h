#pragma once

#include <map>
#include <set>
#include <unordered_map>
#include <unordered_set>

#include "engine/ui/Widgets.h"
#include "game/debug/walks/tour/TextTranslator.h"

namespace Corvane::KeldarFootball {

/// Checks every screen for layout problems in all languages. A screen is checked once everything on it has stopped
/// moving, so it must stay open for a moment.
class LayoutChecker : public Component {
public:
    static void Describe(Type<LayoutChecker>&) {}

    /// Sets the name under which the following screens are reported. The names of the current menu screen and of a
    /// full-screen dialog are appended, as in "menu/season/confirm-window".
    void SetScreenName(std::string_view name) {
        screenName = name;
        isNewScreen = true;
    }
    /// Whether to check each screen in all languages. Set to false for screens whose texts don't update when the
    /// language changes, and show these screens once per language instead.
    bool checksAllLanguages = true;
    /// Whether screens are only shown briefly. If true, screenshots are taken after 3 frames instead of 50.
    bool usesShortScreenshotDelay = false;
    /// Called after each language change, to update texts that don't update themselves.
    std::function<void()> refreshTexts;

    /// Prints all layout problems, and the number of problems on each screen. If a problem occurs in several languages,
    /// only the worst case is printed.
    void PrintIssues() const;

    void OnCreate() override;
    void LateUpdate() override;

private:
    struct LayoutIssue {
        std::string language, detail;
        float severity = 0;
    };
    struct ScreenReport {
        std::string screenName;
        // By type of problem and name of the object.
        std::map<std::pair<std::string_view, std::string>, LayoutIssue> issues;
    };
    /// A displayed text, with its original content and its translation.
    struct TranslatedText {
        Ref<Text> text;
        std::string original, translation;
    };
    /// A control or graphic that is covered by another control. It is reported if it stays covered.
    struct CoveredWidget {
        Ref<const Component> component;
        std::string screenName;
        int coveredFrameCount = 0;
    };

    // Finding visible content.
    void CollectWidgets();
    bool HasStoppedMoving(const Component& widget, size_t hash);
    bool DetectNewContent();
    std::string CurrentScreenName() const;

    // Switching the language.
    void SwitchLanguage(const std::string& language);
    void RestoreLanguage();

    // Finding problems.
    void CheckScreen();
    ScreenReport& FindOrAddReport(const std::string& screen);
    void FindIssues(ScreenReport& report);
    void AddCoveredWidget(const Component& component, const ScreenReport& report);
    void CheckCoveredWidgets();
    bool StaysCovered(const CoveredWidget& widget, const Control& control);
    void RecordIssue(ScreenReport& report, std::string_view type, const Object& object, float severity,
                     std::string detail) const;

    // Taking screenshots.
    void RequestScreenshot(const std::string& screen);
    void TakeScreenshot();

    std::string screenName, menuScreenName;  // name set by SetScreenName; current screen of the menu
    bool isNewScreen = false;                // whether nothing on the current screen has been checked yet
    std::vector<ScreenReport> reports;       // in the order in which the screens appeared
    int frameCount = 0;
    // Hashes of all visible texts and controls, from the previous and the current check.
    std::unordered_map<const Component*, size_t> lastWidgetHashes, widgetHashes;
    std::unordered_set<size_t> measuredTexts;       // hashes of texts that have been measured
    std::vector<Ref<Text>> visibleTexts, newTexts;  // visible texts; stationary texts that haven't been measured
    std::vector<Ref<Control>> stationaryControls;   // controls that have stopped moving
    std::vector<CoveredWidget> coveredWidgets;
    // The scroll position at which each object was first found to be covered, by object name.
    std::map<std::string, Vec2> scrollPositions;
    std::optional<TextTranslator> translator;
    std::vector<TranslatedText> translatedTexts;
    bool takesScreenshots = false;
    std::set<std::string> capturedScreens;
    std::string pendingScreenshot;         // the screen whose screenshot is pending
    int framesSinceScreenshotRequest = 0;  // frames since that screenshot was requested, or 0 if none is pending
};

}  // namespace Corvane::KeldarFootball
