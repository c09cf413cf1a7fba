#include "game/debug/MatchStill.h"

#include "engine/app/App.h"
#include "engine/base/Format.h"
#include "engine/scene/Camera.h"
#include "game/match/crew/Weather.h"
#include "game/match/director/CameraFollowTarget.h"

namespace Corvane::KeldarFootball {

namespace {
const ComponentRegistration<MatchStill> kMatchStill;

/// Parses the weather from `wanted`, a scene name that begins with the name of the view. For example, returns SnowyDay
/// for "play-SnowyDay", and SunnyDay for just "play".
WeatherType ParseWeather(std::string_view view, std::string_view wanted) {
    if (wanted.size() <= view.size()) return WeatherType::SunnyDay;
    wanted.remove_prefix(view.size() + 1);
    if (wanted == "night") return WeatherType::ClearNight;
    const auto named = EnumFromName<WeatherType>(wanted);
    if (!named) RejectScene(World::Get(), "there is no weather \"" + std::string(wanted) + "\"");
    return named.value_or(WeatherType::SunnyDay);
}

}  // namespace

void CameraView::Describe(Type<CameraView>& type) {
    type.Fields<&CameraView::name, &CameraView::at, &CameraView::turn, &CameraView::fieldOfView>();
}

void MatchStill::Describe(Type<MatchStill>& type) {
    type.Fields<&MatchStill::views, &MatchStill::followCamera, &MatchStill::man, &MatchStill::ball,
                &MatchStill::weather>();
}

void MatchStill::OnStart() {
    const std::string wanted = GetObject().GetScene()->options;
    const auto known = std::ranges::find_if(
        views, [&](const CameraView& view) { return (wanted + "-").starts_with(view.name + "-"); });
    if (known == views.end() && !wanted.empty()) RejectScene(GetWorld(), "there is no camera view \"" + wanted + "\"");
    const CameraView& view = known == views.end() ? views.front() : *known;
    weather->SetWeather(known == views.end() ? WeatherType::SunnyDay : ParseWeather(view.name, wanted));
    Show(view);
    if (!GetWorld().hasWindow) StartRoutine(ReportView(wanted.empty() ? view.name : wanted));
}

void MatchStill::Show(const CameraView& view) const {
    if (view.fieldOfView == 0) return;
    followCamera->Freeze();
    followCamera->GetObject().SetPositionAndRotation(view.at, FromEuler({view.turn, 0}));
    followCamera->GetObject().Get<Camera>()->fieldOfView = view.fieldOfView;
}

/// Reports the height of the footballer and the position of the ball on the screen, one frame after the scene has been
/// set up.
Routine MatchStill::ReportView(std::string name) {
    constexpr float kFootballerHeight = 4.1f;
    co_await NextFrame();
    const Camera& camera = *followCamera->GetObject().Get<Camera>();
    const auto heightOf = [&](Vec3 point) {
        const Vec3 seen = camera.WorldToViewport(point);
        return seen.z > 0 ? seen.y : 0;  // 0 for points behind the camera
    };
    const Vec3 feet = Flat(man->Position());
    Report(Format("look view={0} man={1:0.000} ball={2:0.00}", name,
                  heightOf(feet + kUp * kFootballerHeight) - heightOf(feet), 1 - heightOf(ball->Position())));
}

}  // namespace Corvane::KeldarFootball
