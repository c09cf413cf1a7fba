#pragma once

#include <map>
#include <unordered_map>
#include <unordered_set>

#include "engine/ui/Widgets.h"
#include "game/foundation/basics/GameTypes.h"

namespace Corvane::KeldarFootball {

/// Looks at everything that comes up on the screen, once it rests, and finds out what is wrong with it in every
/// language. Whoever shows it something needs only to leave it there for a moment.
class ScreenWatch : public Component {
public:
    static void Describe(Type<ScreenWatch>&) {}

    /// What he calls the screens from now on. In the menu the name of what is up follows, and everywhere that of a
    /// window which lies over all else: "menu/season/confirm-window".
    void Enter(std::string_view where) { place = where; }
    /// Changes the language on the spot to measure a thing in all of them. Without that, whoever shows things does so
    /// once in each: for what was written once, and would not follow.
    bool changesLanguage = true;
    /// Writes anew what does not follow a change of language.
    std::function<void()> rewrite;

    /// A line for each thing that is wrong, in the language where it is worst, and one for each screen.
    void Tell() const;

    void LateStep() override;

private:
    struct Flaw {
        std::string language, by;
        float size = 0;
    };
    struct Sheet {
        std::string name;
        std::map<std::pair<std::string_view, std::string>, Flaw> flaws;  // by what it is and the name of the thing
    };

    void Survey();
    bool Rests(const Component& part, size_t state);
    Sheet& SheetOf(const std::string& screen);
    std::string NameOfScreen() const;
    void Look();
    void Measure(Sheet& sheet) const;
    void Photograph();

    std::string place;
    std::vector<Sheet> sheets;                                 // in the order in which they came up
    std::unordered_map<const Component*, size_t> before, now;  // what was shown, and how it stood
    std::unordered_set<size_t> seen;
    std::vector<Ref<Text>> texts;        // that rest, and were not measured yet
    std::vector<Ref<Control>> controls;  // that rest
    int frames = 0;
    struct Sitting {  // for a picture in two languages
        std::string name;
        int frame = 0;
    };
    std::optional<Sitting> sitting;
};

}  // namespace Corvane::KeldarFootball
