// The season's tile on the events screen.

#include "engine/base/Format.h"
#include "game/foundation/texts/Loc.h"
#include "game/menu/app/MainMenu.h"
#include "game/menu/pieces/CareerMode.h"
#include "game/modes/season/SeasonProgress.h"

namespace Corvane::KeldarFootball {

namespace {

/// Locked until the basics are completed. Then asks for a club, and shows the progress of the season.
class SeasonCareerMode final : public CareerMode {
public:
    static void Describe(Type<SeasonCareerMode>& type) { type.Base<CareerMode>(); }

    void Setup() override {
        CareerMode::Setup();
        SetState(IsOpen());
        SetWantsAttention(WantsClub());
        SetBottomText(Note());
    }
    void UpdateNotify() override { exclamationMark->SetActive(WantsClub()); }
    void OnLanguageChanged() override { SetBottomText(Note()); }
    void UnlockEndEvent() override {
        CareerMode::UnlockEndEvent();
        SetWantsAttention(WantsClub());
    }
    void OnPointerClick(const PointerEvent& event) override {
        if (IsOpen()) CareerMode::OnPointerClick(event);
    }

private:
    static bool IsOpen() { return MainMenu::Instance()->IsHomeUnlocked(); }
    static bool WantsClub() { return IsOpen() && Season::Club() == 0; }

    static std::string Note() {
        if (!IsOpen()) {
            return Format(Loc::Get("complete_mode_unlock"), "<b>" + Loc::Get("complete_mode_unlock_basics") + "</b>");
        }
        if (!Season::Load()) return {};
        if (SeasonSchedule::Instance().SeasonEnded()) return Loc::Get("label_completed");
        return Format(Loc::Get("match_num"), SeasonProgress::Instance().GetWeek(Season::Club()));
    }
};

const Register<SeasonCareerMode> kSeasonCareerMode;

}  // namespace

}  // namespace Corvane::KeldarFootball
