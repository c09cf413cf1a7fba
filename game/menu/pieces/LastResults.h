#pragma once

#include "engine/ui/Widgets.h"
#include "game/modes/MatchMode.h"

namespace Corvane::KeldarFootball {

/// How the last matches of a club went, the newest first. Who has played fewer than there are marks fills those on the
/// right.
class LastResults : public Component {
public:
    static void Describe(Type<LastResults>& type) { type.Field("marks", &LastResults::marks); }
    void Show(std::span<const MatchOutcome> results);

    /// The shape behind a result; nothing for a match that has not been played.
    static std::string_view LookOf(MatchOutcome outcome);

private:
    std::vector<Ref<Panel>> marks;
};

}  // namespace Corvane::KeldarFootball
