// The tile of the daily challenges among the events.

#include "game/menu/challenges/TimeLeft.h"
#include "game/menu/pieces/CareerMode.h"
#include "game/modes/DailyChallengeProgress.h"

namespace Corvane::KeldarFootball {

namespace {

/// Says how long the cycle still lasts, and shines as long as there is something to win.
class DailyChallengeCareerMode final : public CareerMode {
public:
    static void Describe(Type<DailyChallengeCareerMode>& type) {
        type.Base<CareerMode>();
        type.Field("clock", &DailyChallengeCareerMode::clock);
        type.Field("time", &DailyChallengeCareerMode::bottomTimer);
    }

    void Setup() override {
        CareerMode::Setup();
        ShowState();
    }
    void OnLanguageChanged() override {
        if (Mode()) ShowState();
    }
    void UnlockEndEvent() override {
        CareerMode::UnlockEndEvent();
        ShowState();
    }
    void Update() override {
        CareerMode::Update();
        if (clock->IsActive()) ShowTime();
    }

private:
    static DailyChallengeProgress& Store() { return DailyChallengeProgress::Instance(); }

    void ShowState() {
        const bool runs = !IsNew() && Store().HasName();
        clock->SetActive(runs);
        SetWantsAttention(!IsNew() && !Store().HasName());
        SetBottomText(IsNew() ? Format(Loc::Get("complete_mode_unlock"),
                                       Utils::WhiteBold(Loc::Get("complete_mode_unlock_basics")))
                      : runs  ? TimeLeftLabel()
                              : "");
        if (runs) ShowTime();
    }

    /// The moment that it is over, an attention mark comes up.
    void ShowTime() {
        const int64_t left = std::max<int64_t>(Store().SecondsLeft(), 0);
        if (left == std::exchange(shownSeconds, left)) return;
        bottomTimer->SetContent(TimeLeft(left));
        if (left == 0) UpdateNotify();
    }

    Ref<Object> clock;
    Ref<Text> bottomTimer;
    int64_t shownSeconds = -1;
};

const Register<DailyChallengeCareerMode> kRegistered;

}  // namespace

}  // namespace Corvane::KeldarFootball
