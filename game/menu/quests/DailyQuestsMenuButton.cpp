// The home screen's button for the daily quests.

#include "engine/ui/Widgets.h"
#include "game/modes/daily/DailyQuestsProgress.h"

namespace Corvane::KeldarFootball {

namespace {

/// Shows the state of each daily quest as a circle: empty, pulsing if the reward can be claimed, or marked as done.
class DailyQuestsMenuButton final : public Component {
public:
    static void Describe(Type<DailyQuestsMenuButton>& type) {
        type.Fields<&DailyQuestsMenuButton::waiting, &DailyQuestsMenuButton::done>();
    }

    void Update() override {
        if (!GetObject().GetInParents<Canvas>()->IsEnabled()) return;
        for (size_t i = 0; i < done.size(); ++i) {
            const DailyQuestProgressItem* quest = DailyQuestsProgress::Instance().Quests().Find(int(i));
            done[i]->SetActive(quest && quest->claimed);
            waiting[i]->GetObject().SetActive(quest && quest->IsClaimable());
            waiting[i]->alpha = Pulse();
        }
    }

private:
    float Pulse() const {
        constexpr double kSpeed = 1.5, kRange = 0.8;
        const double swing = kRange - std::abs(std::fmod(GetWorld().clock.Time() * kSpeed, 2 * kRange) - kRange);
        return float(0.7 + 0.3 * (0.2 + swing));
    }

    std::vector<Ref<Group>> waiting;  ///< by difficulty
    std::vector<Ref<Object>> done;
};

const ComponentRegistration<DailyQuestsMenuButton> kDailyQuestsMenuButton;

}  // namespace

}  // namespace Corvane::KeldarFootball
