#pragma once

#include "engine/ui/Widgets.h"
#include "game/modes/MatchMode.h"

namespace Corvane::KeldarFootball {

/// A small window beside the developer panel. It ends the current or previewed match with a result that the developer
/// types.
class DebugMatchResult : public Component {
public:
    static void Describe(Type<DebugMatchResult>& type);
    /// Parses "2-1", with 0 to 20 goals each. Empty for any other text.
    static std::optional<Goals> ParseScore(std::string_view text);

    /// Reports the result as if the match had been played, and opens the menu. Invalid text stays in the field.
    void Submit();
    void Update() override;

private:
    Ref<Object> window;  ///< visible while a match can be ended
    Ref<TextField> inputField;
};

}  // namespace Corvane::KeldarFootball
