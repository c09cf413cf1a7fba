#pragma once

#include "engine/ui/Widgets.h"
#include "game/foundation/windows/Bublinka.h"
#include "game/modes/daily/FreeCoins.h"

namespace Corvane::KeldarFootball {

/// One of the five videos, with its reward.
class RewardedAdCycleStage final : public Component {
public:
    static void Describe(Type<RewardedAdCycleStage>& type);
    void SetText(int reward);
    void SetState(bool active, bool done);

private:
    Ref<Panel> background;
    Ref<Text> text;
    Ref<Object> coin, check;
};

/// The shop's offer of free coins for watching videos. Its button is disabled until a video is ready.
class RewardedAdCycle final : public Component {
public:
    static void Describe(Type<RewardedAdCycle>& type);

    void Show();
    void Hide();
    void BoostClicked();
    const FreeCoins& Coins() const { return coins; }
    /// True from the tap on its button until the video has ended and its reward is paid.
    bool IsClaiming() const { return isClaiming; }

    void OnStart() override;
    void Update() override;

private:
    enum class Offer { Loading, Ready, Finished };
    void ShowStages();
    void ShowTime();
    void SetButton(Offer offer);
    void LookForVideo();
    Routine Search();
    Routine Claim();

    Ref<Text> descText, timerText, buttonText;
    Ref<Object> stagesObject, cooldownImage, loadingIcon;
    std::vector<Ref<RewardedAdCycleStage>> stages;
    Ref<Button> button;
    Ref<Bublinka> toast;

    FreeCoins coins;
    Ref<RunningRoutine> search;
    bool isHidden = true, isClaiming = false;
};

}  // namespace Corvane::KeldarFootball
