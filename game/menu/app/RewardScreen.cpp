#include "engine/ui/Widgets.h"
#include "game/catalogue/modes/TrophyDatabase.h"
#include "game/foundation/sound/Audio.h"
#include "game/menu/app/MenuWindows.h"

namespace Corvane::KeldarFootball {

namespace {

/// The "reward" window, which shows a trophy that was won. The trophy looks locked at first. An animation unlocks it,
/// and the player claims it with a tap.
class RewardScreen final : public TrophyPresenter {
public:
    static void Describe(Type<RewardScreen>& type) {
        type.Base<MenuScreen>();
        type.Fields<&RewardScreen::trophyName, &RewardScreen::trophyImage>();
        type.Action("TriggerPart2", &RewardScreen::TriggerPart2);
        type.Action("TriggerPart3", &RewardScreen::TriggerPart3);
        type.Action("SwapSprites", &RewardScreen::SwapSprites);
        type.Action("ShowEventOut", &RewardScreen::ShowEventOut);
        type.Action("TriggerTap", &RewardScreen::TriggerTap);
        type.Action("TriggerHide", &RewardScreen::TriggerHide);
        type.Action("EventOut", &RewardScreen::EventOut);
        type.RequireActions({"SwapSprites", "ShowEventOut", "TriggerHide", "EventOut"});
    }

    void TriggerShow(int trophyId) override {
        const TrophyDefinition* trophy = Database::Get<TrophyDatabase>().GetTrophyById(trophyId);
        isWaitingForTap = false;
        if (!trophy) return Hide();
        trophyName->SetContent(trophy->trophyName);
        trophyImage->SetSprite(trophy->trophyLockedSprite);
        unlockedSprite = trophy->trophyUnlockedSprite;
        unlockedSprite.StartLoading();
        AudioManager::Play(SoundType::RewardStart);
    }

    void TriggerPart2() { AudioManager::Play(SoundType::RewardStart2); }
    void TriggerPart3() { AudioManager::Play(SoundType::RewardStart3); }
    void SwapSprites() { trophyImage->SetSprite(unlockedSprite); }
    void ShowEventOut() { isWaitingForTap = true; }

    // Back works like a tap.
    bool BlocksInput() const override { return !isWaitingForTap; }
    bool CloseTopLayer() override {
        TriggerTap();
        return true;
    }

    void TriggerTap() {
        if (!std::exchange(isWaitingForTap, false)) return;
        AudioManager::PlayClickSound();
        AudioManager::Play(SoundType::RewardTap);
        animator->SetTrigger("tap");
    }

    void TriggerHide() {
        AudioManager::Play(SoundType::RewardEnd);
        animator->SetTrigger("hide");
    }
    void EventOut() { Hide(); }

private:
    Ref<Text> trophyName;
    Ref<Image> trophyImage;
    Asset<Picture> unlockedSprite;  ///< preloaded while the locked sprite is shown
    bool isWaitingForTap = false;
};

const ComponentRegistration<RewardScreen> kRewardScreen;

}  // namespace

}  // namespace Corvane::KeldarFootball
