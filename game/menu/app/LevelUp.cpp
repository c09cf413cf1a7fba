#include "engine/base/Format.h"
#include "engine/ui/Widgets.h"
#include "game/catalogue/modes/LevelingSettings.h"
#include "game/foundation/sound/Audio.h"
#include "game/foundation/texts/Loc.h"
#include "game/menu/app/MenuWindows.h"

namespace Corvane::KeldarFootball {

namespace {

/// The "level-up" window, which shows the player's new experience level and the reward that it unlocks. Most functions
/// are called by animation events.
class LevelUp final : public LevelPresenter {
public:
    static void Describe(Type<LevelUp>& type) {
        type.Base<MenuScreen>();
        type.Field("shield", &LevelUp::levelSprite);
        type.Field("level", &LevelUp::levelName);
        type.Field("reward", &LevelUp::rewardObj);
        type.Fields<&LevelUp::rewardTitle, &LevelUp::rewardText, &LevelUp::icon, &LevelUp::circle>();
        type.Action("EventArrowSound", &LevelUp::EventArrowSound);
        type.Action("EventParticles", &LevelUp::EventParticles);
        type.Action("EventSpriteSwap", &LevelUp::EventSpriteSwap);
        type.Action("ShowEventOut", &LevelUp::ShowEventOut);
        type.Action("TriggerHide", &LevelUp::TriggerHide);
        type.Action("HideEventOut", &LevelUp::HideEventOut);
        type.RequireActions({"EventSpriteSwap", "ShowEventOut", "HideEventOut"});
    }

    void Setup(int oldLevel, int newLevel) override {
        const auto* levels = Database::Find<LevelingSettings>();
        const LevelInfo* oldInfo = levels ? levels->GetLevelInfo(oldLevel) : nullptr;
        newInfo = levels ? levels->GetLevelInfo(newLevel) : nullptr;
        isWaitingForTap = false;
        if (!oldInfo || !newInfo) return Hide();
        ShowLevel(*oldInfo);
        newShield = newInfo->shieldSprite;
        newShield.StartLoading();
        ShowReward(*newInfo);
    }

    bool IsAnimating() const override { return !IsHidden() && !isWaitingForTap; }

    void EventArrowSound() { AudioManager::Play(SoundType::LevelUpShield); }
    void EventParticles() { AudioManager::Play(SoundType::LevelUpArrows); }
    void EventSpriteSwap() { ShowLevel(*newInfo); }
    void ShowEventOut() { isWaitingForTap = true; }
    void TriggerHide() {
        if (!std::exchange(isWaitingForTap, false)) return;
        AudioManager::PlayClickSound();
        animator->SetTrigger("hide");
    }
    void HideEventOut() { Hide(); }

private:
    void ShowLevel(const LevelInfo& level) {
        levelSprite->SetSprite(level.shieldSprite);
        levelName->SetContent(Format("{0} {1}", Loc::Get("label_level"), level.levelNum));
    }

    void ShowReward(const LevelInfo& level) {
        const bool hasReward = level.rewardSprite.IsSet() && !level.rewardKey.empty();
        rewardObj->SetActive(hasReward);
        if (!hasReward) return;
        const bool isLarge = level.levelNum == 2;  // this level's icon is larger and covers the circle
        rewardTitle->SetContent(Format("{0}:", Loc::Get("mainmenu_reward")));
        rewardText->SetContent(Format("{0}\n{1}", Loc::Get("levelup_unlocked"), Loc::Get(level.rewardKey)));
        icon->SetSprite(level.rewardSprite);
        icon->GetObject().SetLocalScale({Vec2(isLarge ? 2 : 1), 1});
        circle->SetActive(!isLarge);
    }

    Ref<Image> levelSprite, icon;
    Ref<Text> levelName, rewardTitle, rewardText;
    Ref<Object> rewardObj;
    Ref<Object> circle;  ///< glowing background of the icon
    const LevelInfo* newInfo = nullptr;
    Asset<Picture> newShield;  ///< preloaded while the old shield is shown
    bool isWaitingForTap = false;
};

const ComponentRegistration<LevelUp> kLevelUp;

}  // namespace

}  // namespace Corvane::KeldarFootball
