#include "game/menu/app/RateWindow.h"

#include "engine/device/Device.h"
#include "game/foundation/basics/Analytics.h"
#include "game/foundation/basics/Core.h"
#include "game/foundation/basics/Settings.h"
#include "game/foundation/saves/GameData.h"
#include "game/foundation/sound/Audio.h"

namespace Corvane::KeldarFootball {

namespace {

const ComponentRegistration<RateWindow> kRateWindow;
constexpr Color kEmptyStarColor = Color::FromHex(0x9db6d6);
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
    type.RequireActions({"HideFinished"});
}

void RateWindow::Setup() {
    StopRoutine(thanksRoutine);
    isUp = true;
    isRated = false;
    rateWindow->SetActive(true);
    thanksWindow->SetActive(false);
    for (const Ref<Image>& star : stars) star->color = kEmptyStarColor;
    animator->SetTrigger("show");
    AnalyticsController::LogRateDialog(AnalyticsRateDialogState::Show, 0);
}

void RateWindow::SaveRating(int rating) {
    GameData::SetInt(Core::ShowRateDialogKey, 0);
    GameData::SetInt(Core::RateDialogSubmittedKey, rating);
    GameData::SetInt(Core::SessionsStartedSinceRate, 0);
}

void RateWindow::RateStar(int rating) {
    if (!isUp || std::exchange(isRated, true)) return;
    SaveRating(rating);
    for (int i = 0; i < std::min(rating, int(stars.size())); ++i) stars[size_t(i)]->color = Core::CareerColor;
    AudioManager::PlayClickSound();
    GetWorld().GetService<Device>().OpenUrl(Settings::Get().storeUrl);
    AnalyticsController::LogRateDialog(AnalyticsRateDialogState::Rate, rating);
    thanksRoutine = StartRoutine(ShowThanks());
}

Routine RateWindow::ShowThanks() {
    rateWindow->SetActive(false);
    thanksWindow->SetActive(true);
    co_await Seconds(kThanksTime);
    StartClosing();
}

/// Closes the dialog. If the player hasn't chosen a rating, saves a rating of 0.
void RateWindow::Cancel() {
    if (!isUp) return;
    AudioManager::PlayClickSound();
    if (!isRated) {
        SaveRating(0);
        AnalyticsController::LogRateDialog(AnalyticsRateDialogState::Cancel, 0);
    }
    StartClosing();
}

void RateWindow::StartClosing() {
    if (std::exchange(isUp, false)) animator->SetTrigger("hide");
}

}  // namespace Corvane::KeldarFootball
