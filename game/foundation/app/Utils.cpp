#include "game/foundation/app/Utils.h"

#include "game/foundation/basics/Analytics.h"
#include "game/foundation/basics/Settings.h"
#include "game/foundation/saves/GameData.h"

namespace Corvane::KeldarFootball::Utils {

namespace {
/// The local time in seconds, clamped to the largest int because it would overflow in 2038.
int SavedTime() { return int(std::min<double>(TimeInSeconds(), std::numeric_limits<int>::max())); }
}  // namespace

int RandomPenaltyScore() {
    Random& random = World::Get().random;
    const int first = random.Range(0, 100);
    if (first <= 32) return 4;
    if (first <= 65) return 5;
    const int second = random.Range(0, 100);
    return second < 60 ? 6 : second < 90 ? 3 : 2;
}

Vec2 RandomPenaltyShootingAngle(bool miss) {
    Random& random = World::Get().random;
    const float x = miss ? random.Range(-26.0f, 26.0f) : random.Range(-22.0f, 22.0f);
    return {x, random.Range(5.0f, miss ? 20.0f : 15.0f)};
}

std::string FormatTime(float seconds) {
    int minutes, remainingSeconds;
    return FormatTime(seconds, minutes, remainingSeconds);
}

std::string FormatTime(float seconds, int& minutes, int& remainingSeconds) {
    const int totalSeconds = int(std::clamp(seconds, 0.0f, 99.0f * 60 + 59));
    minutes = totalSeconds / 60;
    remainingSeconds = totalSeconds % 60;
    return Format("{0:D2}:{1:D2}", minutes, remainingSeconds);
}

std::string FormatTime(int hours, int minutes, int seconds) {
    return Format("{0:D2}:{1:D2}:{2:D2}", hours, minutes, seconds);
}

double TimeInSeconds() { return double(World::Get().clock.LocalUnixSeconds()); }

void HandleAdShowResult() {
    GameData::SetInt(Core::LastAdTimeKey, SavedTime());
    GameData::SetInt(Core::PratciseCountSinceLastAdKey, 0);
}

void AfterRewardedAdComplete(int contentType) {
    if (contentType != 0) AnalyticsController::LogAdComplete(true, AnalyticsAdCompleteContext(contentType));
    GameData::SetInt(Core::LastRewardedAdTimeKey, SavedTime());
}

void HandleRateDialog() { GameData::SetInt(Core::ShowRateDialogKey, 1); }

Vec3 CamTransform(const Object& camera, float x, float y) {
    return Normalized(Flat(camera.Forward())) * y + Normalized(Flat(camera.Right())) * x;
}

}  // namespace Corvane::KeldarFootball::Utils
