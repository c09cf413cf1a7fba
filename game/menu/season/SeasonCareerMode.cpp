// The tile for the season on the events screen.

#include "engine/base/Format.h"
#include "game/foundation/texts/Loc.h"
#include "game/menu/app/MainMenu.h"
#include "game/menu/pieces/CareerMode.h"
#include "game/modes/season/SeasonProgress.h"

namespace Corvane::KeldarFootball {

namespace {

/// The season's tile on the events screen. Locked until the training is complete. Shows the number of the next match,
/// and is highlighted until the player has chosen a club.
class SeasonCareerMode final : public CareerMode {
public:
    static void Describe(Type<SeasonCareerMode>& type) { type.Base<CareerMode>(); }

    void Setup() override {
        CareerMode::Setup();
        SetState(IsOpen());
        SetHighlighted(NeedsClub());
        SetBottomText(StateText());
    }
    void UpdateNotify() override { exclamationMark->SetActive(NeedsClub()); }
    void OnLanguageChanged() override { SetBottomText(StateText()); }
    void UnlockEndEvent() override {
        CareerMode::UnlockEndEvent();
        SetHighlighted(NeedsClub());
    }
    void OnPointerClick(const PointerEvent& event) override {
        if (IsOpen()) CareerMode::OnPointerClick(event);
    }

private:
    static bool IsOpen() { return MainMenu::Instance()->IsHomeUnlocked(); }
    static bool NeedsClub() { return IsOpen() && Season::PlayerClubId() == 0; }

    static std::string StateText() {
        if (!IsOpen()) {
            return Format(Loc::Get("complete_mode_unlock"), "<b>" + Loc::Get("complete_mode_unlock_basics") + "</b>");
        }
        if (!Season::Load()) return {};
        if (SeasonSchedule::Instance().SeasonEnded()) return Loc::Get("label_completed");
        return Format(Loc::Get("match_num"), SeasonProgress::Instance().GetWeek(Season::PlayerClubId()));
    }
};

const ComponentRegistration<SeasonCareerMode> kSeasonCareerMode;

}  // namespace

}  // namespace Corvane::KeldarFootball
