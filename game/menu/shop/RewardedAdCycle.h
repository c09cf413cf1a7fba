#pragma once

#include "engine/ui/Widgets.h"
#include "game/foundation/windows/Bublinka.h"
#include "game/modes/daily/AdRewards.h"

namespace Corvane::KeldarFootball {

/// The tile for one of five consecutive video ads. Shows how many coins the ad earns.
class RewardedAdCycleStage final : public Component {
public:
    static void Describe(Type<RewardedAdCycleStage>& type);
    void SetText(int reward);
    void SetState(bool isCurrent, bool isWatched);

private:
    Ref<Panel> background;
    Ref<Text> text;
    Ref<Object> coin, check;
};

/// Offers free coins in the shop for watching video ads. The button is disabled until an ad is ready.
class RewardedAdCycle final : public Component {
public:
    static void Describe(Type<RewardedAdCycle>& type);

    void Show();
    void Hide();
    void BoostClicked();
    const AdRewards& Rewards() const { return rewards; }
    /// True from the moment the button is tapped until the video has ended and the coins have been added.
    bool IsClaiming() const { return isClaiming; }

    void OnStart() override;
    void Update() override;

private:
    enum class ButtonState { Loading, Ready, Finished };
    void UpdateStages();
    void UpdateTimer();
    void SetButtonState(ButtonState state);
    void StartLoadingVideo();
    Routine LoadVideo();
    Routine WatchVideo();

    Ref<Text> descText, timerText, buttonText;
    Ref<Object> stagesObject, cooldownImage, loadingIcon;
    std::vector<Ref<RewardedAdCycleStage>> stages;
    Ref<Button> button;
    Ref<Bublinka> toast;

    AdRewards rewards;
    Ref<RunningRoutine> videoLoadRoutine;
    bool isHidden = true, isClaiming = false;
};

}  // namespace Corvane::KeldarFootball
