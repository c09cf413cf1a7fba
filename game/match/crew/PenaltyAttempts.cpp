#include "game/match/crew/PenaltyAttempts.h"

namespace Corvane::KeldarFootball {

namespace {
const ComponentRegistration<PenaltyAttempts> kPenaltyAttempts;
}

void PenaltyAttempts::Describe(Type<PenaltyAttempts>& type) {
    type.Base<GameWindow>();
    type.Field("icons", &PenaltyAttempts::attemptIcons);
    type.Fields<&PenaltyAttempts::clearedColor>();
    type.Field("scored", &PenaltyAttempts::successSprite);
    type.Field("missed", &PenaltyAttempts::failSprite);
}

/// Preloads the icon for a miss. Otherwise, the first miss would briefly show the icon for a goal.
void PenaltyAttempts::OnStart() {
    GameWindow::OnStart();
    failSprite.StartLoading(true);
}

void PenaltyAttempts::Show(const std::vector<bool>& attempts) {
    for (size_t i = 0; i < attemptIcons.size(); ++i) {
        const bool isTaken = i < attempts.size();
        attemptIcons[i]->color = isTaken ? Color{1, 1, 1, 1} : clearedColor;
        attemptIcons[i]->SetSprite(isTaken && !attempts[i] ? failSprite : successSprite);
    }
}

}  // namespace Corvane::KeldarFootball
