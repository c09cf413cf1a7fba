#include "game/debug/pitches/AiTestTouch.h"

#include "engine/device/Input.h"
#include "engine/scene/Camera.h"
#include "engine/ui/Pointer.h"
#include "game/debug/pitches/AiTest.h"
#include "game/debug/pitches/RegionsUI.h"
#include "game/pitch/footballer/SoccerPlayer.h"

namespace Corvane::KeldarFootball {

namespace {
const ComponentRegistration<AiTestTouch> kAiTestTouch;
}

void AiTestTouch::Describe(Type<AiTestTouch>& type) {
    type.Fields<&AiTestTouch::aiTest, &AiTestTouch::overlay, &AiTestTouch::detailsContainer, &AiTestTouch::infoDebug,
                &AiTestTouch::flagsDebug>();
}

void AiTestTouch::Update() {
    for (const Touch& touch : GetWorld().GetService<Input>().Touches()) {
        const bool isFree = !GetWorld().GetService<PointerInput>().DidTouchBeginOverUi(touch.fingerId);
        if (touch.phase == TouchPhase::Began && isFree) OnTouch(touch.position);
    }
    ShowSelectedRegion();
}

void AiTestTouch::OnTouch(Vec2 screenPoint) {
    constexpr float kOnHim = 50;  // maximum distance from the middle of his body, in pixels
    const Camera* camera = Camera::Main(GetWorld());
    if (!camera) return;
    float nearest = kOnHim;
    SoccerPlayer* touched = nullptr;
    for (SoccerPlayer* player : aiTest->AllPlayers()) {
        const Vec3 middle = camera->WorldToScreen(player->Position() + kUp * (Core::PlayerHeight / 2));
        const float distance = glm::distance(Vec2(middle), screenPoint);
        if (middle.z <= 0 || distance >= nearest) continue;
        nearest = distance;
        touched = player;
    }
    if (touched) return aiTest->ChangeBallOwner(touched);

    const Ray sight = camera->ScreenToRay(screenPoint);
    selectedWorldPoint.reset();
    if (sight.direction.y < 0) selectedWorldPoint = sight.At(-sight.origin.y / sight.direction.y);
}

void AiTestTouch::ShowSelectedRegion() {
    const Regions* grid = overlay->GetObject().IsActive() ? overlay->ShownRegions() : nullptr;
    const Region& cell = grid && selectedWorldPoint ? grid->WorldPosToRegion(*selectedWorldPoint) : Region::kInvalid;
    detailsContainer->SetActive(cell.IsValid());
    if (!cell.IsValid()) return;
    infoDebug->SetInfo(*grid, cell);
    flagsDebug->SetInfo(*grid, cell);
}

}  // namespace Corvane::KeldarFootball
