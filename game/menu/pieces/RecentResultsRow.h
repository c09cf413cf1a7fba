#pragma once

#include "engine/ui/Widgets.h"
#include "game/modes/MatchMode.h"

namespace Corvane::KeldarFootball {

/// Shows a team's recent results as a row of small badges, newest first.
class RecentResultsRow : public Component {
public:
    static void Describe(Type<RecentResultsRow>& type);
    void Show(std::span<const MatchOutcome> results);
    /// The panel style for a result's badge, or an empty string for MatchOutcome::None.
    static std::string PanelStyleOf(MatchOutcome outcome);
    size_t MaxResultCount() const { return badges.size(); }

private:
    bool isCentred = false;  ///< centres the badges instead of right-aligning them if some are unused
    std::vector<Ref<Panel>> badges;
};

}  // namespace Corvane::KeldarFootball
