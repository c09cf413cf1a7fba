#pragma once

#include "engine/ui/Widgets.h"
#include "game/modes/SeasonScheduler.h"

namespace Corvane::KeldarFootball {

/// Games in the order in which they are played, with their scores; the next one is framed and brought into view.
class FixtureList : public Component {
public:
    static void Describe(Type<FixtureList>& type);
    struct Fixture {
        const IScheduledGame* game = nullptr;
        std::string score;  ///< empty: it has not been played
    };
    /// `next` is the place of the next game among them; none beyond their end.
    void Show(std::span<const Fixture> fixtures, size_t next, int mine);

private:
    Ref<ScrollView> list;
    Asset<Template> row;
    float step = 50;
    std::vector<Ref<Object>> lines;  // made when they are first needed
};

}  // namespace Corvane::KeldarFootball
