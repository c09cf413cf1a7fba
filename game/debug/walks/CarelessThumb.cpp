// The scene "menu/careless" tests whether the menu copes with imprecise touches. It touches random controls as a
// careless player would, and counts how many touches do what they should.

#include "engine/app/App.h"
#include "engine/base/Format.h"
#include "engine/scene/Camera.h"
#include "engine/ui/Widgets.h"
#include "game/debug/bots/LevelBot.h"
#include "game/debug/thumbs/Sight.h"
#include "game/debug/walks/MenuScenario.h"
#include "game/menu/app/MainMenu.h"

namespace Corvane::KeldarFootball {

namespace {

/// The number of clicks that a gesture caused on its target and on other objects.
struct ClickCounts {
    Ref<const Object> target;
    int onTarget = 0, offTarget = 0;
};

/// Counts the clicks on its object. Other components still handle these clicks as usual.
class ClickCounter final : public Component, public ClickHandler {
public:
    static void Describe(Type<ClickCounter>&) {}
    void OnPointerClick(const PointerEvent&) override {
        if (clicks) ++(clicks->target == &GetObject() ? clicks->onTarget : clicks->offTarget);
    }
    ClickCounts* clicks = nullptr;
};
const ComponentRegistration<ClickCounter> kClickCounter;

/// Tests whether imprecise and repeated taps click the right control, on every screen of the menu. For each gesture,
/// prints the number of attempts and successes, as in `touch does=double asked=480 got=479`. Also prints a line for
/// each failed attempt.
class CarelessThumb final : public MenuScenario {
public:
    CarelessThumb() { name = "careless", playsRealMatches = true; }

    Routine Run(MenuNavigator& menuNavigator, std::string) override {
        constexpr int kRounds = 10;
        const LevelBotBlocker noBots;
        navigator = &menuNavigator;
        Gesture gestures[] = {{"tap", &CarelessThumb::Tap},
                              {"askew", &CarelessThumb::TapAskew},
                              {"double", &CarelessThumb::TapTwice},
                              {"beside", &CarelessThumb::TapBesideRestingThumb}};
        for (int round = 0; round < kRounds; ++round) {
            for (const MenuEntry* entry : MenuEntries()) {
                co_await navigator->LoadMenu();
                MainMenu::Instance()->GoTo(std::string(entry->name));
                co_await navigator->WaitUntilScreenReady();
                for (Gesture& gesture : gestures) co_await TryGesture(gesture);
            }
        }
        for (const Gesture& each : gestures)
            Report(Format("touch does={0} asked={1} got={2}", each.name, each.attempts, each.successes));
    }

private:
    struct Gesture {
        std::string_view name;
        Routine (CarelessThumb::*perform)(Vec2 point);
        int attempts = 0, successes = 0;
    };

    /// Performs a gesture on a random control of the current screen. Does nothing if an earlier gesture has closed the
    /// menu.
    Routine TryGesture(Gesture& gesture) {
        constexpr float kResponseTime = 1;
        const std::vector<Object*> objects = MainMenu::Instance() ? ClickableObjects() : std::vector<Object*>();
        if (objects.empty()) co_return;
        const Object& object = *objects[size_t(World::Get().random.Range(0, int(objects.size())))];
        const std::string what =
            Format("screen={0} thing={1}", MainMenu::Instance()->CurrentScreenName(), object.Name());
        clicks = {Ref(&object)};
        co_await (this->*gesture.perform)(LayoutPosition(object));
        // Some controls disappear when they are clicked.
        const bool hasReacted = clicks.onTarget > 0 || !clicks.target || !clicks.target->IsActive();
        const bool isCorrect = hasReacted && clicks.offTarget == 0;
        ++gesture.attempts;
        gesture.successes += isCorrect;
        if (!isCorrect) Report(Format("missed does={0} {1} else={2}", gesture.name, what, clicks.offTarget));
        co_await RealSeconds(kResponseTime);
    }

    Routine Tap(Vec2 point) { return navigator->Touches().Tap(point, 0); }
    /// Taps a random point near `point`, up to 4.6 mm away on a 5-inch phone.
    Routine TapAskew(Vec2 point) {
        constexpr float kMaxDistance = 80;
        Random& random = World::Get().random;
        const float angle = random.Range(0.0f, 360.0f), distance = kMaxDistance * std::sqrt(random.Range(0.0f, 1.0f));
        return Tap(point + distance * Vec2(std::cos(Radians(angle)), std::sin(Radians(angle))));
    }
    Routine TapTwice(Vec2 point) {
        constexpr float kTapInterval = 0.1f;
        co_await Tap(point);
        co_await RealSeconds(kTapInterval);
        ClickableObjects();  // so that clicks on controls that have just appeared are counted, too
        co_await Tap(point);
    }
    Routine TapBesideRestingThumb(Vec2 point) {
        constexpr Vec2 kCorner{-900, -400};
        constexpr float kRestTime = 1, kDelay = 0.3f;
        MainMenu::Instance()->StartRoutine(navigator->Touches().Hold(kCorner, kRestTime, 0));
        co_await RealSeconds(kDelay);
        co_await Tap(point);
    }

    /// Finds all objects that would be clicked by a tap on their centre, and starts counting their clicks.
    std::vector<Object*> ClickableObjects() {
        World& world = World::Get();
        std::vector<Object*> objects;
        world.ForEach<Canvas>([&](const Canvas& canvas) {
            if (canvas.IsNested()) return;
            canvas.GetObject().ForEach<ClickHandler>([&](ClickHandler& handler) {
                Object& object = dynamic_cast<Component&>(handler).GetObject();
                const Control* control = object.Get<Control>();
                if (dynamic_cast<ClickCounter*>(&handler) || (control && !control->IsInteractable())) return;
                const Rect seen = VisibleArea(object);
                const Graphic* top = seen.size.x > 0 && seen.size.y > 0
                                         ? world.GetService<CanvasSystem>().HitTest(seen.Center())
                                         : nullptr;
                if (top && top->GetObject().GetInParents<ClickHandler>() == &handler) objects.push_back(&object);
            });
        });
        for (Object* object : objects) {
            if (!object->Get<ClickCounter>()) object->Add<ClickCounter>().clicks = &clicks;
        }
        return objects;
    }

    /// The centre of an object in layout units, relative to the centre of the screen.
    static Vec2 LayoutPosition(const Object& object) {
        const Vec2 size = World::Get().GetService<Screen>().size;
        return (VisibleArea(object).Center() - size * 0.5f) / std::min(size.x / 1920, size.y / 1080);
    }

    MenuNavigator* navigator = nullptr;
    ClickCounts clicks;
};

const Registration<MenuScenario, CarelessThumb> kCarelessThumb;

}  // namespace

}  // namespace Corvane::KeldarFootball
