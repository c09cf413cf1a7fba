// The tournament's tile on the events screen.

#include "game/foundation/texts/Loc.h"
#include "game/menu/pieces/CareerMode.h"
#include "game/modes/tournament/TournamentProgress.h"

namespace Corvane::KeldarFootball {

namespace {

/// Asks for a nation, then shows the next round.
class TournamentCareerMode final : public CareerMode {
public:
    static void Describe(Type<TournamentCareerMode>& type) { type.Base<CareerMode>(); }

    void Setup() override {
        CareerMode::Setup();
        SetWantsAttention(WantsTeam());
        SetBottomText(Round());
    }
    void UpdateNotify() override { exclamationMark->SetActive(WantsTeam()); }
    void OnLanguageChanged() override { SetBottomText(Round()); }
    void UnlockEndEvent() override {
        CareerMode::UnlockEndEvent();
        SetWantsAttention(WantsTeam());
    }

private:
    bool WantsTeam() const { return !IsNew() && TournamentProgress::Team() == 0; }

    static std::string Round() {
        if (TournamentProgress::Team() == 0 || !TournamentProgress::Load()) return {};
        const TournamentProgressMatch* next = TournamentProgress::Instance().NextMatch();
        return Loc::Get(next ? "tournament_stage" + std::to_string(next->stage) : "label_completed");
    }
};

const Register<TournamentCareerMode> kTournamentCareerMode;

}  // namespace

}  // namespace Corvane::KeldarFootball
