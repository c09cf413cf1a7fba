/*
 * Fills the last badges of a fixed set with a team's results and hides the rest, looking up style
 * and letter in one table of outcomes.
 */
#include "game/menu/pieces/RecentResultsRow.h"

#include "game/foundation/texts/Loc.h"

namespace Corvane::KeldarFootball {

namespace {

const ComponentRegistration<RecentResultsRow> kRecentResultsRow;

struct Badge {
    MatchOutcome outcome;
    const char *look, *letterKey;
};
constexpr Badge kBadges[] = {{MatchOutcome::None, "", ""},
                             {MatchOutcome::Won, "form won", "label_w"},
                             {MatchOutcome::Drawn, "form drawn", "label_d"},
                             {MatchOutcome::Lost, "form lost", "label_l"}};

const Badge& BadgeOf(MatchOutcome outcome) { return *std::ranges::find(kBadges, outcome, &Badge::outcome); }

}  // namespace

void RecentResultsRow::Describe(Type<RecentResultsRow>& type) {
    type.Fields<&RecentResultsRow::badges, &RecentResultsRow::isCentred>();
}

std::string RecentResultsRow::PanelStyleOf(MatchOutcome outcome) { return BadgeOf(outcome).look; }

void RecentResultsRow::Show(std::span<const MatchOutcome> results) {
    // With 5 badges and 3 results, badges 2 to 4 show results 0 to 2. Results beyond the badge
    // count are dropped.
    const size_t emptyCount = badges.size() - std::min(results.size(), badges.size());
    for (size_t i = 0; i < badges.size(); ++i) {
        badges[i]->GetObject().SetActive(i >= emptyCount);
        if (i < emptyCount) continue;
        const Badge& badge = BadgeOf(results[i - emptyCount]);
        badges[i]->SetStyleName(badge.look);
        badges[i]->GetObject().GetInChildren<Text>()->SetContent(Loc::Get(badge.letterKey));
    }
    // Without results, emptyCount would be an index past the last badge.
    if (!isCentred || results.empty()) return;
    LayoutRect& rect = *GetObject().GetLayoutRect();
    // With the last badge at 0 and the first visible one at -80, the row moves to 40, so that
    // their middle is at 0.
    rect.SetPosition({-badges[emptyCount]->GetObject().GetLayoutRect()->Position().x / 2, rect.Position().y});
}

}  // namespace Corvane::KeldarFootball
