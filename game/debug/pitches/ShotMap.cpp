// Shows the goal mouth as the shooter sees it, with a dot for each shot.

#include "engine/base/Format.h"
#include "engine/ui/Graphic.h"
#include "game/debug/pitches/ShootingGallery.h"
#include "game/pitch/goal/Branka.h"

namespace Corvane::KeldarFootball {

namespace {

class ShotMap : public Component {
public:
    static void Describe(Type<ShotMap>& type) {
        type.Fields<&ShotMap::gallery, &ShotMap::dot, &ShotMap::title>();
        type.Action("Clear", &ShotMap::Clear);
    }
    void OnEnable() override { gallery->ShotEnded.Subscribe<&ShotMap::Show>(this); }
    void OnDisable() override {
        if (gallery) gallery->ShotEnded.Unsubscribe(this);
    }
    void Clear() {
        for (const Ref<Object>& mark : marks) mark->Destroy();
        marks.clear();
        goals = 0;
        title->SetContent("");
    }

private:
    void Show(const Shot& shot) {
        static const std::map<ShotResult, const char*> kColors{{ShotResult::Goal, "#e5384f"},
                                                               {ShotResult::Caught, "#12c97e"},
                                                               {ShotResult::Punched, "#ffb400"},
                                                               {ShotResult::Wide, "#9db6d6"},
                                                               {ShotResult::Post, "#ffffff"}};
        const Branka& mouth = gallery->TargetGoal();
        Object& mark = GetWorld().Clone(*dot, &GetObject());
        mark.GetLayoutRect()->SetAnchor(
            {0.5f - shot.goalLineCrossing.x / mouth.Width(), shot.goalLineCrossing.y / mouth.Height()});
        mark.Get<Panel>()->color = *ParseColor(kColors.at(shot.result));
        mark.SetActive(true);
        marks.emplace_back(&mark);
        goals += shot.result == ShotResult::Goal;
        title->SetContent(Format("{0} shots, {1} goals", int(marks.size()), goals));
    }

    Ref<ShootingGallery> gallery;
    Ref<Object> dot;
    Ref<Text> title;
    std::vector<Ref<Object>> marks;
    int goals = 0;
};

const ComponentRegistration<ShotMap> kShotMap;

}  // namespace

}  // namespace Corvane::KeldarFootball
