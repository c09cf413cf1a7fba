#pragma once

#include <map>
#include <set>
#include <unordered_map>
#include <unordered_set>

#include "engine/ui/Widgets.h"
#include "game/debug/walks/tour/TextTranslator.h"

namespace Corvane::KeldarFootball {

/// Checks each screen for layout problems in every language, once everything on it has come to rest. Keep a screen open
/// for a moment to have it checked.
class ScreenWatch : public Component {
public:
    static void Describe(Type<ScreenWatch>&) {}

    /// Names the screens that follow. The menu's current screen is added, and any dialog that covers everything else,
    /// as in "menu/season/confirm-window".
    void Enter(std::string_view name) {
        place = name;
        isNew = true;
    }
    /// If true, each screen is checked in all languages, by switching the language for a moment. If false, the caller
    /// shows the screens once per language, because their texts don't follow such a switch.
    bool changesLanguage = true;
    /// True if screens are only shown briefly, so screenshots are taken at once, not when everything has come to rest.
    bool isHurried = false;
    /// Updates texts that don't follow a change of language.
    std::function<void()> rewrite;

    /// Prints a line for each problem, in the language where it is worst, and for each screen.
    void PrintProblems() const;

    void OnCreate() override;
    void LateStep() override;

private:
    struct Flaw {
        std::string language, by;
        float size = 0;
    };
    struct Sheet {
        std::string name;
        std::map<std::pair<std::string_view, std::string>, Flaw> flaws;  // by type of problem and name of the object
    };
    /// A text as the game set it, and its translation.
    struct Said {
        Ref<Text> text;
        std::string written, said;
    };
    /// A covered control, or a visible graphic that a control covers, and for how many frames.
    struct Suspect {
        Ref<const Component> thing;
        std::string screen;
        int frames = 0;
    };

    // What is visible.
    void Survey();
    bool Rests(const Component& widget, size_t state);
    bool HasChanged();
    std::string NameOfScreen() const;

    // Changing the language.
    void SwitchLanguage(const std::string& language);
    void RestoreLanguage();

    // Finding problems.
    void Look();
    Sheet& SheetOf(const std::string& screen);
    void Measure(Sheet& sheet);
    void Watch(const Component& component, const Sheet& sheet);
    void CheckSuspects();
    bool IsStuck(const Suspect& suspect, const Control& control);
    void Note(Sheet& sheet, std::string_view type, const Object& object, float severity, std::string detail) const;

    // Screenshots.
    void RequestScreenshot(const std::string& screen);
    void TakeScreenshot();

    std::string place, shown;   // the name given by Enter, and the current screen of the menu
    bool isNew = false;         // nothing on the current screen has been checked yet
    std::vector<Sheet> sheets;  // in the order in which they appeared
    int frames = 0;
    // Hashes of all visible texts and controls, in the previous and the current survey.
    std::unordered_map<const Component*, size_t> before, now;
    std::unordered_set<size_t> known;    // texts that have been measured
    std::vector<Ref<Text>> all, texts;   // visible texts; texts at rest that haven't been measured yet
    std::vector<Ref<Control>> controls;  // controls at rest
    std::vector<Suspect> suspects;
    std::map<std::string, Vec2> carried;  // a list's scroll position when an object in it was first covered
    std::optional<TextTranslator> interpreter;
    std::vector<Said> said;
    bool takesPictures = false;
    std::set<std::string> pictured;
    std::string pendingScreenshot;  // the screen whose screenshot is pending
    int framesSinceRequest = 0;     // frames since that was requested, or 0
};

}  // namespace Corvane::KeldarFootball
