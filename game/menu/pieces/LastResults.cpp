#include "game/menu/pieces/LastResults.h"

#include "game/foundation/texts/Loc.h"

namespace Corvane::KeldarFootball {

namespace {

const Register<LastResults> kRegistered;

struct Mark {
    std::string_view look, letter;
};
/// In the order of MatchOutcome.
constexpr Mark kMarks[] = {
    {}, {"result won", "table_won"}, {"result drawn", "table_drawn"}, {"result lost", "table_lost"}};

}  // namespace

std::string_view LastResults::LookOf(MatchOutcome outcome) { return kMarks[size_t(outcome)].look; }

void LastResults::Show(std::span<const MatchOutcome> results) {
    const size_t shown = std::min(results.size(), marks.size()), first = marks.size() - shown;
    for (size_t i = 0; i < marks.size(); ++i) {
        marks[i]->GetObject().SetActive(i >= first);
        if (i < first) continue;
        const Mark& mark = kMarks[size_t(results[i - first])];
        marks[i]->SetLook(std::string(mark.look));
        marks[i]->GetObject().GetInChildren<Text>()->SetContent(Loc::Get(std::string(mark.letter)));
    }
}

}  // namespace Corvane::KeldarFootball
