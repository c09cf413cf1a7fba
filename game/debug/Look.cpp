#include "game/debug/Look.h"

#include "engine/app/App.h"
#include "engine/base/Format.h"
#include "engine/base/Log.h"
#include "engine/scene/Camera.h"
#include "game/match/director/CameraFollowTarget.h"

namespace Corvane::KeldarFootball {

namespace {
const Register<Look> kRegistered;
constexpr std::string_view kAtNight = "-night";
}  // namespace

void LookView::Describe(Type<LookView>& type) {
    type.Field("name", &LookView::name);
    type.Field("at", &LookView::at);
    type.Field("turn", &LookView::turn);
    type.Field("fieldOfView", &LookView::fieldOfView);
}

void Look::Describe(Type<Look>& type) {
    type.Field("views", &Look::views);
    type.Field("eye", &Look::eye);
    type.Field("man", &Look::man);
    type.Field("ball", &Look::ball);
    type.Field("day", &Look::day);
    type.Field("night", &Look::night);
}

void Look::OnStart() {
    const std::string wanted = GetObject().GetScene()->detail;
    const bool isNight = wanted.ends_with(kAtNight);
    const std::string name = wanted.substr(0, wanted.size() - (isNight ? kAtNight.size() : 0));
    day->SetActive(!isNight);
    night->SetActive(isNight);
    const auto known = std::ranges::find(views, name, &LookView::name);
    if (known == views.end() && !name.empty()) Log::Error("there is no view \"" + name + "\"");
    const LookView& view = known == views.end() ? views.front() : *known;
    Show(view);
    if (!GetWorld().isWatched) StartRoutine(ReportView(view.name + (isNight ? std::string(kAtNight) : "")));
}

void Look::Show(const LookView& view) const {
    if (view.fieldOfView == 0) return;
    eye->Freeze();
    eye->GetObject().SetPlace(view.at, FromEuler({view.turn, 0}));
    eye->GetObject().Get<Camera>()->fieldOfView = view.fieldOfView;
}

/// Once everybody has taken his place.
Routine Look::ReportView(std::string name) {
    constexpr float kTall = 4.1f;
    co_await NextFrame();
    const Camera& camera = *eye->GetObject().Get<Camera>();
    const auto heightOf = [&](Vec3 point) {
        const Vec3 seen = camera.WorldToViewport(point);
        return seen.z > 0 ? seen.y : 0;  // nothing of what lies behind the eye
    };
    const Vec3 feet = Flat(man->Position());
    Report(Format("look view={0} man={1:0.000} ball={2:0.00}", name, heightOf(feet + kUp * kTall) - heightOf(feet),
                  1 - heightOf(ball->Position())));
}

}  // namespace Corvane::KeldarFootball
