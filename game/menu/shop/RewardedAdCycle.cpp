#include "game/menu/shop/RewardedAdCycle.h"

#include "engine/base/Format.h"
#include "game/foundation/app/Utils.h"
#include "game/foundation/basics/Analytics.h"
#include "game/foundation/texts/FormatNumber.h"
#include "game/foundation/texts/Loc.h"
#include "game/menu/app/MainMenu.h"
#include "game/menu/app/RewardedVideoPresenter.h"

namespace Corvane::KeldarFootball {

namespace {
const ComponentRegistration<RewardedAdCycleStage> kRewardedAdCycleStage;
const ComponentRegistration<RewardedAdCycle> kRewardedAdCycle;
constexpr Color kWhite{1, 1, 1, 1}, kQuiet = Color::FromHex(0x9db6d6), kGold = Color::FromHex(0xffd23c);
}  // namespace

// ---- Stage ----

void RewardedAdCycleStage::Describe(Type<RewardedAdCycleStage>& type) {
    type.Fields<&RewardedAdCycleStage::background, &RewardedAdCycleStage::text, &RewardedAdCycleStage::coin,
                &RewardedAdCycleStage::check>();
}

void RewardedAdCycleStage::SetText(int reward) { text->SetContent(FormatNumber(reward)); }

void RewardedAdCycleStage::SetState(bool isCurrent, bool isWatched) {
    background->SetStyleName(isWatched ? "tile green" : isCurrent ? "cell chosen" : "cell");
    text->color = isWatched ? kWhite : isCurrent ? kGold : kQuiet;
    coin->SetActive(!isWatched);
    check->SetActive(isWatched);
}

// ---- Cycle ----

void RewardedAdCycle::Describe(Type<RewardedAdCycle>& type) {
    type.Field("description", &RewardedAdCycle::descText);
    type.Field("time", &RewardedAdCycle::timerText);
    type.Fields<&RewardedAdCycle::stagesObject, &RewardedAdCycle::stages>();
    type.Field("finished", &RewardedAdCycle::cooldownImage);
    type.Fields<&RewardedAdCycle::button, &RewardedAdCycle::buttonText>();
    type.Field("loading", &RewardedAdCycle::loadingIcon);
    type.Fields<&RewardedAdCycle::toast>();
    type.Action("BoostClicked", &RewardedAdCycle::BoostClicked);
}

void RewardedAdCycle::OnStart() {
    for (size_t i = 0; i < stages.size(); ++i) stages[i]->SetText(AdRewards::kRewards[i]);
}

void RewardedAdCycle::Show() {
    isHidden = false;
    toast->HideBublinka(true);
    rewards.Load();
    UpdateStages();
    StartLoadingVideo();
}

void RewardedAdCycle::Hide() {
    isHidden = true;
    toast->HideBublinka(true);
}

void RewardedAdCycle::UpdateStages() {
    const int stage = rewards.Stage();
    for (int i = 0; i < int(stages.size()); ++i) stages[size_t(i)]->SetState(i == stage, i < stage);
    descText->GetObject().SetActive(stage == 0);
    timerText->GetObject().SetActive(stage > 0);
    stagesObject->SetActive(!rewards.IsFinished());
    cooldownImage->SetActive(rewards.IsFinished());
    UpdateTimer();
}

void RewardedAdCycle::UpdateTimer() {
    const int left = rewards.SecondsLeft();
    const std::string time = Utils::FormatTime(left / 3600, left / 60 % 60, left % 60);
    const int coins = AdRewards::kRewards.front();
    timerText->SetContent(Format(Loc::GetPlural("shop_coins_again", coins), coins, time));
}

void RewardedAdCycle::SetButtonState(ButtonState state) {
    const bool isReady = state == ButtonState::Ready;
    button->SetInteractable(isReady);
    button->GetObject().Get<Panel>()->SetStyleName(state == ButtonState::Finished ? "chip" : "button green");
    buttonText->GetObject().SetActive(state != ButtonState::Loading);
    buttonText->color = isReady ? kWhite : kQuiet;
    const std::string watch = Loc::Get("shop_watch");
    buttonText->SetContent(isReady ? Format("{0}  +{1}", watch, rewards.NextReward()) : watch);
    loadingIcon->SetActive(state == ButtonState::Loading);
}

/// Offers the free coins again when the countdown has ended, unless the reward for a watched ad is still pending.
void RewardedAdCycle::Update() {
    if (isHidden) return;
    toast->UpdateBublinka();
    if (isClaiming) return;
    if (rewards.RestartIfExpired()) {
        UpdateStages();
        StartLoadingVideo();
    } else if (rewards.Stage() > 0) {
        UpdateTimer();
    }
}

// ---- Waiting for a video ----

void RewardedAdCycle::StartLoadingVideo() {
    StopRoutine(videoLoadRoutine.Get());
    videoLoadRoutine = StartRoutine(LoadVideo());
}

Routine RewardedAdCycle::LoadVideo() {
    constexpr float kPause = 1;
    if (rewards.IsFinished()) co_return SetButtonState(ButtonState::Finished);
    SetButtonState(ButtonState::Loading);
    RewardedVideos& videos = *GetWorld().GetService<PlatformServices>().rewardedVideos;
    do {
        if (!videos.IsReady()) videos.Load();
        co_await RealSeconds(kPause);
        if (isHidden) co_return;
    } while (!videos.IsReady());
    SetButtonState(ButtonState::Ready);
}

// ---- Watching and paying ----

void RewardedAdCycle::BoostClicked() {
    if (isClaiming || rewards.IsFinished()) return;
    AudioManager::PlayClickSound();
    StartRoutine(WatchVideo());
}

Routine RewardedAdCycle::WatchVideo() {
    const MenuGuard guard(*MainMenu::Instance(), LoadingType::None);
    isClaiming = true;
    VideoResult result;
    co_await GetWorld().GetService<RewardedVideoPresenter>().ShowIfReady(Core::RewardAdShopCoins, result);
    if (result == VideoResult::Offline) toast->ShowBublinka(5, PratciseBubbleDirection::BottomLeft);
    if (result == VideoResult::Watched) {
        Utils::AfterRewardedAdComplete(int(AnalyticsAdCompleteContext::RewardedAdCycle));
        MainMenu::Instance()->AnimateCoinCounter(rewards.Claim());
        UpdateStages();
    }
    isClaiming = false;
    StartLoadingVideo();
}

}  // namespace Corvane::KeldarFootball
