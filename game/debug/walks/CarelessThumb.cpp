// "menu/careless" touches random controls the way a careless thumb does, and counts the results.

#include "engine/app/App.h"
#include "engine/base/Format.h"
#include "engine/scene/Camera.h"
#include "engine/ui/Widgets.h"
#include "game/debug/bots/LevelBot.h"
#include "game/debug/thumbs/Sight.h"
#include "game/debug/walks/MenuTrip.h"
#include "game/menu/app/MainMenu.h"

namespace Corvane::KeldarFootball {

namespace {

/// The clicks caused by a gesture.
struct Clicks {
    Ref<const Object> meant;
    int there = 0, elsewhere = 0;
};

/// Counts the clicks on its object, without handling them.
class ClickCounter final : public Component, public ClickHandler {
public:
    static void Describe(Type<ClickCounter>&) {}
    void OnPointerClick(const PointerEvent&) override {
        if (clicks) ++(clicks->meant == &GetObject() ? clicks->there : clicks->elsewhere);
    }
    Clicks* clicks = nullptr;
};
const Register<ClickCounter> kClickCounter;

/// Prints `touch does=double asked=480 got=479`, and a line for each touch that clicked nothing or something else.
class CarelessThumb final : public MenuTrip {
public:
    CarelessThumb() { name = "careless", isPlayed = true; }

    Routine Go(MenuNavigator& walker, std::string) override {
        constexpr int kRounds = 10;
        const BotBlocker hisOwnHands;
        guide = &walker;
        Gesture gestures[] = {{"tap", &CarelessThumb::Tap},
                              {"askew", &CarelessThumb::TapAskew},
                              {"double", &CarelessThumb::TapTwice},
                              {"beside", &CarelessThumb::TapBesideRestingThumb}};
        for (int round = 0; round < kRounds; ++round) {
            for (const MenuEntry* entry : MenuEntries()) {
                co_await guide->Enter();
                MainMenu::Instance()->GoTo(std::string(entry->name));
                co_await guide->WaitUntilReady();
                for (Gesture& gesture : gestures) co_await Try(gesture);
            }
        }
        for (const Gesture& each : gestures)
            Report(Format("touch does={0} asked={1} got={2}", each.name, each.asked, each.got));
    }

private:
    struct Gesture {
        std::string_view name;
        Routine (CarelessThumb::*make)(Vec2 place);
        int asked = 0, got = 0;
    };

    /// Touches a random control on the current screen, unless the last touch has left the menu.
    Routine Try(Gesture& gesture) {
        constexpr float kAnswers = 1;
        const std::vector<Object*> things = MainMenu::Instance() ? Things() : std::vector<Object*>();
        if (things.empty()) co_return;
        const Object& thing = *things[size_t(World::Get().random.Range(0, int(things.size())))];
        const std::string what =
            Format("screen={0} thing={1}", MainMenu::Instance()->CurrentScreenName(), thing.Name());
        clicks = {Ref(&thing)};
        co_await (this->*gesture.make)(PlaceOf(thing));
        const bool hasAnswered =
            clicks.there > 0 || !clicks.meant || !clicks.meant->IsActive();  // some disappear when clicked
        const bool isRight = hasAnswered && clicks.elsewhere == 0;
        ++gesture.asked;
        gesture.got += isRight;
        if (!isRight) Report(Format("missed does={0} {1} else={2}", gesture.name, what, clicks.elsewhere));
        co_await RealSeconds(kAnswers);
    }

    Routine Tap(Vec2 place) { return guide->Touches().Tap(place, 0); }
    /// Misses the middle by up to 4 mm on a 5-inch phone.
    Routine TapAskew(Vec2 place) {
        constexpr float kMost = 80;
        Random& random = World::Get().random;
        const float way = random.Range(0.0f, 360.0f), far = kMost * std::sqrt(random.Range(0.0f, 1.0f));
        return Tap(place + far * Vec2(std::cos(Radians(way)), std::sin(Radians(way))));
    }
    Routine TapTwice(Vec2 place) {
        constexpr float kBetween = 0.1f;
        co_await Tap(place);
        co_await RealSeconds(kBetween);
        Things();  // also counts clicks on things that have appeared since
        co_await Tap(place);
    }
    Routine TapBesideRestingThumb(Vec2 place) {
        constexpr Vec2 kCorner{-900, -400};
        constexpr float kRests = 1, kBefore = 0.3f;
        MainMenu::Instance()->StartRoutine(guide->Touches().Hold(kCorner, kRests, 0));
        co_await RealSeconds(kBefore);
        co_await Tap(place);
    }

    /// All objects that a tap in their middle would click now. Starts counting their clicks.
    std::vector<Object*> Things() {
        World& world = World::Get();
        std::vector<Object*> things;
        world.ForEach<Canvas>([&](const Canvas& canvas) {
            if (canvas.IsNested()) return;
            canvas.GetObject().ForEach<ClickHandler>([&](ClickHandler& handler) {
                Object& thing = dynamic_cast<Component&>(handler).GetObject();
                const Control* control = thing.Get<Control>();
                if (dynamic_cast<ClickCounter*>(&handler) || (control && !control->IsInteractable())) return;
                const Area seen = VisiblePart(thing);
                const Graphic* top =
                    seen.size.x > 0 && seen.size.y > 0 ? world.Use<Canvases>().Pick(seen.Center()) : nullptr;
                if (top && top->GetObject().GetInParents<ClickHandler>() == &handler) things.push_back(&thing);
            });
        });
        for (Object* thing : things) {
            if (!thing->Get<ClickCounter>()) thing->Add<ClickCounter>().clicks = &clicks;
        }
        return things;
    }

    /// The middle of an object, in layout units from the middle of the screen.
    static Vec2 PlaceOf(const Object& thing) {
        const Vec2 size = World::Get().Use<Screen>().size;
        return (VisiblePart(thing).Center() - size * 0.5f) / std::min(size.x / 1920, size.y / 1080);
    }

    MenuNavigator* guide = nullptr;
    Clicks clicks;
};

const Registration<MenuTrip, CarelessThumb> kCarelessThumb;

}  // namespace

}  // namespace Corvane::KeldarFootball
