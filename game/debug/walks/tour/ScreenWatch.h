#pragma once

#include <map>
#include <set>
#include <unordered_map>
#include <unordered_set>

#include "engine/ui/Widgets.h"
#include "game/debug/walks/tour/TextTranslator.h"

namespace Corvane::KeldarFootball {

/// Checks everything on the screen for layout problems in every language, once it has come to rest. To have something
/// checked, leave it there for a moment.
class ScreenWatch : public Component {
public:
    static void Describe(Type<ScreenWatch>&) {}

    /// Names the screens that follow. The menu's current screen is added, and any dialog that covers everything else,
    /// as in "menu/season/confirm-window".
    void Enter(std::string_view where) {
        place = where;
        isNew = true;
    }
    /// If true, each thing is measured in all languages, by changing the language for a moment. If false, the caller
    /// shows everything once per language, for things that don't follow such a change.
    bool changesLanguage = true;
    /// True if things stay only for a moment, so screenshots are taken at once, not when everything has come to rest.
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
        std::map<std::pair<std::string_view, std::string>, Flaw> flaws;  // by type of problem and name of the thing
    };
    /// A text as the game set it, and its translation.
    struct Said {
        Ref<Text> text;
        std::string written, said;
    };
    /// A covered control, or a visible thing that a control covers, and for how many frames.
    struct Suspect {
        Ref<const Component> thing;
        std::string screen;
        int frames = 0;
    };

    // What is visible.
    void Survey();
    bool Rests(const Component& part, size_t state);
    bool HasChanged();
    std::string NameOfScreen() const;

    // Changing the language.
    void SwitchLanguage(const std::string& language);
    void RestoreLanguage();

    // Finding problems.
    void Look();
    Sheet& SheetOf(const std::string& screen);
    void Measure(Sheet& sheet);
    void Watch(const Component& thing, const Sheet& sheet);
    void CheckSuspects();
    bool IsStuck(const Suspect& suspect, const Control& control);
    void Note(Sheet& sheet, std::string_view what, const Object& thing, float size, std::string by) const;

    // Screenshots.
    void RequestScreenshot(const std::string& screen);
    void TakeScreenshot();

    std::string place, shown;   // the name given by Enter, and the current screen of the menu
    bool isNew = false;         // nothing there has been checked yet
    std::vector<Sheet> sheets;  // in the order in which they appeared
    int frames = 0;
    // Hashes of all visible things, in the last and in this survey.
    std::unordered_map<const Component*, size_t> before, now;
    std::unordered_set<size_t> known;    // texts that have been measured
    std::vector<Ref<Text>> all, texts;   // visible texts; texts at rest that haven't been measured yet
    std::vector<Ref<Control>> controls;  // controls at rest
    std::vector<Suspect> suspects;
    std::map<std::string, Vec2> carried;  // scroll position of a thing's list when the thing was first covered
    std::optional<TextTranslator> interpreter;
    std::vector<Said> said;
    bool takesPictures = false;
    std::set<std::string> pictured;
    std::string pendingScreenshot;  // the screen whose screenshot is pending
    int framesSinceRequest = 0;     // frames since that was requested, or 0
};

}  // namespace Corvane::KeldarFootball
