#pragma once

#include "engine/ui/Widgets.h"
#include "game/modes/MatchMode.h"

namespace Corvane::KeldarFootball {

/// A team's recent results as a row of small badges, newest first.
class RecentResultsRow : public Component {
public:
    static void Describe(Type<RecentResultsRow>& type);
    void Show(std::span<const MatchOutcome> results);
    /// The panel style of a result's badge; empty for None.
    static std::string PanelStyleOf(MatchOutcome outcome);
    size_t MaxResultCount() const { return badges.size(); }

private:
    bool isCentred = false;  ///< centres the badges instead of right-aligning them if some are unused
    std::vector<Ref<Panel>> badges;
};

}  // namespace Corvane::KeldarFootball
