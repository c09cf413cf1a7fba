#pragma once

#include "engine/ui/Widgets.h"
#include "game/modes/MatchMode.h"

namespace Corvane::KeldarFootball {

/// A club's last results as a row of small badges, the latest first.
class FormRow : public Component {
public:
    static void Describe(Type<FormRow>& type);
    void Show(std::span<const MatchOutcome> results);
    /// The shape behind a result; empty for none.
    static std::string LookOf(MatchOutcome outcome);
    size_t Most() const { return badges.size(); }

private:
    bool isCentred = false;  ///< fewer than most stand in the middle, not at the right
    std::vector<Ref<Panel>> badges;
};

}  // namespace Corvane::KeldarFootball
