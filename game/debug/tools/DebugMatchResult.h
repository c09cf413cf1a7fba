#pragma once

#include "engine/ui/Widgets.h"
#include "game/modes/MatchMode.h"

namespace Corvane::KeldarFootball {

/// Developer dialog that ends the current or previewed match with a result typed by the developer.
class DebugMatchResult : public Component {
public:
    static void Describe(Type<DebugMatchResult>& type);
    /// Parses a score such as "2-1", with 0 to 20 goals per team. Returns std::nullopt if the text is invalid.
    static std::optional<Score> ParseScore(std::string_view text);

    /// Saves the typed result as if the match had been played, and opens the menu. Does nothing if the text isn't a
    /// valid score.
    void Submit();
    void Update() override;

private:
    Ref<Object> window;  ///< visible while there is a match that can be ended
    Ref<TextField> inputField;
};

}  // namespace Corvane::KeldarFootball
