#include "engine/base/Format.h"
#include "engine/ui/Widgets.h"
#include "game/catalogue/modes/LevelingSettings.h"
#include "game/foundation/sound/Audio.h"
#include "game/foundation/texts/Loc.h"
#include "game/menu/app/MenuWindows.h"

namespace Corvane::KeldarFootball {

namespace {

/// "level-up": the old level's shield shakes and is replaced by the new one, next to the reward that was unlocked. Most
/// functions below are called by its animation.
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
        type.Awaits({"EventSpriteSwap", "ShowEventOut", "HideEventOut"});
    }

    void Setup(int oldLevel, int newLevel) override {
        const auto* levels = Database::Find<LevelingSettings>();
        const LevelInfo* before = levels ? levels->GetLevelInfo(oldLevel) : nullptr;
        reached = levels ? levels->GetLevelInfo(newLevel) : nullptr;
        waitsForTap = false;
        if (!before || !reached) return Hide();
        ShowLevel(*before);
        newShield = reached->shieldSprite;
        newShield.Begin();
        ShowReward(*reached);
    }

    bool IsAnimating() const override { return !IsHidden() && !waitsForTap; }

    void EventArrowSound() { AudioManager::Play(SoundType::LevelUpShield); }
    void EventParticles() { AudioManager::Play(SoundType::LevelUpArrows); }
    void EventSpriteSwap() { ShowLevel(*reached); }
    void ShowEventOut() { waitsForTap = true; }
    void TriggerHide() {
        if (!std::exchange(waitsForTap, false)) return;
        AudioManager::Click();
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
        const bool isLarge = level.levelNum == 2;  // this icon also fills the circle's space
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
    const LevelInfo* reached = nullptr;
    Asset<Picture> newShield;  ///< preloaded while the old one is shown
    bool waitsForTap = false;
};

const Register<LevelUp> kLevelUp;

}  // namespace

}  // namespace Corvane::KeldarFootball
