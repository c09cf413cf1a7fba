// The tile for a cup on the events screen.

#include "game/foundation/texts/Loc.h"
#include "game/menu/pieces/CareerMode.h"
#include "game/modes/cups/CupProgress.h"
#include "game/modes/daily/AchievementProgress.h"

namespace Corvane::KeldarFootball {

namespace {

/// Asks for a team, then shows the current stage of the cup.
class CupCareerMode final : public CareerMode {
public:
    static void Describe(Type<CupCareerMode>& type) {
        type.Base<CareerMode>();
        type.Field("done", &CupCareerMode::completedImg);
    }

    void Setup() override {
        CareerMode::Setup();
        SetWantsAttention(WantsTeam());
        ShowStage();
    }
    void UpdateNotify() override {
        exclamationMark->SetActive(WantsTeam() || Mode()->NewItemCount() > 0 || LacksAchievements());
    }
    void OnLanguageChanged() override { ShowStage(); }
    void UnlockEndEvent() override {
        CareerMode::UnlockEndEvent();
        SetWantsAttention(WantsTeam());
    }

private:
    bool WantsTeam() const { return !IsNew() && Mode()->Team() == 0; }

    /// True if the cup is won, but not all of its achievements are.
    bool LacksAchievements() const {
        if (!CupProgress::Of(Mode()->game).TrophyIsClaimed()) return false;
        const int any = Cup::Of(Mode()->game).achievements.differentTeam;
        const AchievementDefinition* of = Database::Get<AchievementDatabase>().GetAchievementDefinition(any);
        return of && !AchievementProgress::Instance().IsCategoryDone(of->category);
    }

    void ShowStage() {
        const CupProgress& progress = CupProgress::Of(Mode()->game);
        const bool hasTeam = Mode()->Team() > 0, isDone = hasTeam && progress.PlayoffStageIsDone();
        completedImg->SetActive(isDone);
        SetBottomText(!hasTeam                 ? ""
                      : isDone                 ? Loc::Get("label_completed")
                      : progress.IsQualified() ? Loc::Get("copa_stage_tournament")
                                               : Loc::Get("copa_stage_qualify"));
    }

    Ref<Object> completedImg;
};

const Register<CupCareerMode> kCupCareerMode;

}  // namespace

}  // namespace Corvane::KeldarFootball
