#pragma once

#include "engine/ui/Widgets.h"
#include "game/modes/MatchMode.h"

namespace Corvane::KeldarFootball {

/// A small window beside the developers' panel: a match that is previewed or played is over, with the result that is
/// typed there.
class DebugMatchResult : public Component {
public:
    static void Describe(Type<DebugMatchResult>& type);
    /// "2-1", each from 0 to 20; none for any other text.
    static std::optional<Goals> Read(std::string_view typed);

    /// Reports the result as that of a match, and opens the menu as after it. What cannot be read stays in the field.
    void Submit();
    void Update() override;

private:
    Ref<Object> window;  ///< shown while there is a match to end
    Ref<TextField> inputField;
};

}  // namespace Corvane::KeldarFootball
