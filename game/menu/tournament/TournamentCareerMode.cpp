// The tile for the tournament on the events screen.

#include "game/foundation/texts/Loc.h"
#include "game/menu/pieces/CareerMode.h"
#include "game/modes/tournament/TournamentProgress.h"

namespace Corvane::KeldarFootball {

namespace {

/// The tournament's tile on the events screen. Shows the next round, and is highlighted until the player has chosen a
/// nation.
class TournamentCareerMode final : public CareerMode {
public:
    static void Describe(Type<TournamentCareerMode>& type) { type.Base<CareerMode>(); }

    void Setup() override {
        CareerMode::Setup();
        SetHighlighted(NeedsTeam());
        SetBottomText(RoundText());
    }
    void UpdateNotify() override { exclamationMark->SetActive(NeedsTeam()); }
    void OnLanguageChanged() override { SetBottomText(RoundText()); }
    void UnlockEndEvent() override {
        CareerMode::UnlockEndEvent();
        SetHighlighted(NeedsTeam());
    }

private:
    bool NeedsTeam() const { return !IsNew() && TournamentProgress::PlayerTeamId() == 0; }

    static std::string RoundText() {
        if (TournamentProgress::PlayerTeamId() == 0 || !TournamentProgress::Load()) return {};
        const TournamentProgressMatch* next = TournamentProgress::Instance().NextMatch();
        return Loc::Get(next ? "tournament_stage" + std::to_string(next->stage) : "label_completed");
    }
};

const ComponentRegistration<TournamentCareerMode> kTournamentCareerMode;

}  // namespace

}  // namespace Corvane::KeldarFootball
