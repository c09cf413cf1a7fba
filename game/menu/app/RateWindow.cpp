#include "game/menu/app/RateWindow.h"

#include "engine/device/Device.h"
#include "game/foundation/basics/Analytics.h"
#include "game/foundation/basics/Core.h"
#include "game/foundation/basics/Settings.h"
#include "game/foundation/saves/GameData.h"
#include "game/foundation/sound/Audio.h"

namespace Corvane::KeldarFootball {

namespace {

const Register<RateWindow> kRateWindow;
constexpr Color kEmptyStarColor = Color::Hex(0x9db6d6);
constexpr float kThanksTime = 2;

}  // namespace

void RateWindow::Describe(Type<RateWindow>& type) {
    type.Base<GameWindow>();
    type.Fields<&RateWindow::animator>();
    type.Field("question", &RateWindow::rateWindow);
    type.Field("thanks", &RateWindow::thanksWindow);
    type.Fields<&RateWindow::stars>();
    type.Action("RateStar", &RateWindow::RateStar);
    type.Action("Cancel", &RateWindow::Cancel);
    type.Action("HideFinished", &RateWindow::HideFinished);
    type.Awaits({"HideFinished"});
}

void RateWindow::Setup() {
    StopRoutine(thanking);
    isUp = true;
    isRated = false;
    rateWindow->SetActive(true);
    thanksWindow->SetActive(false);
    for (const Ref<Image>& star : stars) star->color = kEmptyStarColor;
    animator->SetTrigger("show");
    AnalyticsController::LogRateDialog(AnalyticsRateDialogState::Show, 0);
}

void RateWindow::Remember(int rating) {
    GameData::SetInt(Core::ShowRateDialogKey, 0);
    GameData::SetInt(Core::RateDialogSubmittedKey, rating);
    GameData::SetInt(Core::SessionsStartedSinceRate, 0);
}

void RateWindow::RateStar(int rating) {
    if (!isUp || std::exchange(isRated, true)) return;
    Remember(rating);
    for (int i = 0; i < std::min(rating, int(stars.size())); ++i) stars[size_t(i)]->color = Core::CareerColor;
    AudioManager::Click();
    GetWorld().Use<Device>().OpenPage(Settings::Get().storeUrl);
    AnalyticsController::LogRateDialog(AnalyticsRateDialogState::Rate, rating);
    thanking = StartRoutine(ThankYou());
}

Routine RateWindow::ThankYou() {
    rateWindow->SetActive(false);
    thanksWindow->SetActive(true);
    co_await Seconds(kThanksTime);
    StartClosing();
}

/// Closes the dialog. A rating that the player has already given is kept.
void RateWindow::Cancel() {
    if (!isUp) return;
    AudioManager::Click();
    if (!isRated) {
        Remember(0);
        AnalyticsController::LogRateDialog(AnalyticsRateDialogState::Cancel, 0);
    }
    StartClosing();
}

void RateWindow::StartClosing() {
    if (std::exchange(isUp, false)) animator->SetTrigger("hide");
}

}  // namespace Corvane::KeldarFootball
