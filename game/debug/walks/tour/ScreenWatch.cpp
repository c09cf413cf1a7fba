#include "game/debug/walks/tour/ScreenWatch.h"

#include "engine/app/App.h"
#include "engine/app/Screenshots.h"
#include "engine/base/Format.h"
#include "game/debug/thumbs/Sight.h"
#include "game/debug/walks/tour/ScreenFlaws.h"
#include "game/foundation/texts/Loc.h"
#include "game/menu/app/MainMenu.h"

namespace Corvane::KeldarFootball {

namespace {

const Register<ScreenWatch> kScreenWatch;

constexpr int kRestFrames = 4;           // frames that an object must stand still before it is checked
constexpr float kVisibleExcess = 1.03f;  // a smaller excess of a text is invisible

size_t CombineHash(size_t seed, size_t value) { return (seed ^ value) * 0x9E3779B97F4A7C15ull + (seed >> 7); }

/// A hash of an object's position and size, which stays the same while the object rests.
size_t HashOf(const Object& object) {
    const Vec3 position = object.Position() * 10.0f;
    const Vec2 size = object.GetRect()->Size();
    size_t state = 0;
    for (const float value : {position.x, position.y, position.z, size.x, size.y})
        state = CombineHash(state, size_t(int64_t(value)));
    return state;
}

/// Identifies a text, whatever numbers it contains.
size_t TextHashOf(const Text& text) {
    size_t key = 0;
    for (const Object* at = &text.GetObject(); at; at = at->Parent())
        key = CombineHash(key, std::hash<std::string>()(at->Name()));
    for (const char c : text.Content()) {
        key = CombineHash(key, std::isdigit(static_cast<unsigned char>(c)) ? size_t('0') : size_t(c));
    }
    return key;
}

/// Converts "ConfirmWindow" to "confirm-window".
std::string ToKebabCase(std::string_view name) {
    std::string result;
    for (const char c : name) {
        if (std::isupper(static_cast<unsigned char>(c)) && !result.empty()) result += '-';
        result += char(std::tolower(static_cast<unsigned char>(c)));
    }
    return result;
}

/// Updates all rows now, not at the end of the frame.
void ArrangeRows(World& world) {
    world.ForEach<Row>([](Row& row) { row.Arrange(); });
}

}  // namespace

// ---- What is visible ----

bool ScreenWatch::Rests(const Component& widget, size_t state) {
    now[&widget] = state;
    const auto last = before.find(&widget);
    return last != before.end() && last->second == state;
}

void ScreenWatch::Survey() {
    std::swap(before, now);
    now.clear();
    all.clear();
    texts.clear();
    controls.clear();
    const auto isThere = [](const Component& widget) {
        return widget.IsActive() && widget.GetObject().GetRect() && IsShown(widget.GetObject());
    };
    const size_t language = changesLanguage ? 0 : std::hash<std::string>()(Loc::CurrentLanguageLabel());
    GetWorld().ForEach<Text>([&](Text& text) {
        if (text.Content().empty() || !isThere(text)) return;
        all.emplace_back(&text);
        const size_t key = TextHashOf(text);
        const bool rests = Rests(text, CombineHash(HashOf(text.GetObject()), key));
        if (rests && known.insert(CombineHash(key, language)).second) texts.emplace_back(&text);
    });
    GetWorld().ForEach<Control>([&](Control& control) {
        if (isThere(control) && Rests(control, HashOf(control.GetObject()))) controls.emplace_back(&control);
    });
}

/// True if a new text has come to rest, or the first control of a new screen.
bool ScreenWatch::HasChanged() {
    const MainMenu* menu = MainMenu::Instance();
    if (menu && shown != menu->CurrentScreenName()) shown = menu->CurrentScreenName(), isNew = true;
    const bool hasCome = isNew && !controls.empty();
    if (hasCome) isNew = false;
    return hasCome || !texts.empty();
}

/// Blocks the screenshots of other components, because matches would add their own.
void ScreenWatch::OnCreate() { takesPictures = std::exchange(GetWorld().Use<Screenshots>().isOpen, false); }

void ScreenWatch::LateStep() {
    TakeScreenshot();
    const bool isInGerman = !said.empty();
    if (isInGerman || ++frames % kRestFrames != 0) return;
    Survey();
    CheckSuspects();
    if (HasChanged()) Look();
}

std::string ScreenWatch::NameOfScreen() const {
    const MainMenu* menu = MainMenu::Instance();
    const std::string name = menu && place == "menu" ? place + "/" + std::string(menu->CurrentScreenName()) : place;
    const Object* cover = FindFullScreenObject(GetWorld());
    const GameWindow* window = cover ? cover->GetInParents<GameWindow>() : nullptr;
    const bool isScreen = !window || dynamic_cast<const MenuScreen*>(window) || window == menu;
    return isScreen ? name : name + "/" + ToKebabCase(window->GetObject().Name());
}

// ---- In other languages ----

/// Skips speech bubbles, which are sized for their first text and fit in every language.
void ScreenWatch::SwitchLanguage(const std::string& language) {
    if (!interpreter) interpreter.emplace(GetWorld(), Loc::CurrentLanguageLabel());
    for (const Ref<Text>& text : all) {
        if (text && !text->GetObject().GetInParents<PratciseBubble>()) said.push_back({text, text->Content(), {}});
    }
    Loc::ChangeLanguage(language, false);
    if (rewrite) rewrite();
    for (Said& each : said) {
        if (!each.text || each.text->Content() != each.written) continue;
        each.said = interpreter->Translate(each.written);
        each.text->SetContent(each.said);
    }
    ArrangeRows(GetWorld());
}

void ScreenWatch::RestoreLanguage() {
    for (const Said& each : said) {
        if (each.text && !each.said.empty() && each.text->Content() == each.said) each.text->SetContent(each.written);
    }
    said.clear();
    Loc::ChangeLanguage("en", false);
    if (rewrite) rewrite();
    ArrangeRows(GetWorld());
}

// ---- Problems ----

ScreenWatch::Sheet& ScreenWatch::SheetOf(const std::string& screen) {
    const auto sheet = std::ranges::find(sheets, screen, &Sheet::name);
    return sheet == sheets.end() ? sheets.emplace_back(Sheet{screen, {}}) : *sheet;
}

void ScreenWatch::Look() {
    const std::string screen = NameOfScreen();
    Sheet& sheet = SheetOf(screen);
    Measure(sheet);
    if (changesLanguage) {
        for (const Localization& other : Loc::Localizations()) {
            if (other.languageLabel == "en") continue;
            SwitchLanguage(other.languageLabel);
            Measure(sheet);
            RestoreLanguage();
        }
    }
    if (takesPictures) RequestScreenshot(screen);
}

/// Requests a screenshot of each screen once. If a screen disappears before its screenshot is taken, the request is
/// repeated next time.
void ScreenWatch::RequestScreenshot(const std::string& screen) {
    const std::string picture = changesLanguage ? screen : screen + " " + Loc::CurrentLanguageLabel();
    if (framesSinceRequest > 0 && picture != pendingScreenshot) {
        pictured.erase(pendingScreenshot);
        framesSinceRequest = 0;
    }
    if (pictured.insert(picture).second) pendingScreenshot = picture, framesSinceRequest = 1;
}

void ScreenWatch::Note(Sheet& sheet, std::string_view type, const Object& object, float severity,
                       std::string detail) const {
    Flaw& worst = sheet.flaws[{type, object.Name()}];
    if (severity > worst.size) worst = {Loc::CurrentLanguageLabel(), std::move(detail), severity};
}

void ScreenWatch::Measure(Sheet& sheet) {
    for (const Ref<Text>& text : texts) {
        if (!text || !IsShown(text->GetObject())) continue;
        const float excess = RelativeTextSize(*text);
        if (excess > kVisibleExcess) Note(sheet, "text", text->GetObject(), excess, Format("{0:0.00}", excess));
        const float deficit = UnitsTooSmall(*text);
        if (deficit > 0) Note(sheet, "small", text->GetObject(), deficit, Format("{0:0.0}", deficit));
        const int marks = CountUnfilledMarks(*text);
        if (marks > 0) Note(sheet, "marks", text->GetObject(), float(marks), Format("{0}", marks));
    }
    for (const Ref<Control>& control : controls) {
        if (!control || !IsShown(control->GetObject())) continue;
        const float outside = UnitsOutside(*control);
        if (outside > 0) Note(sheet, "outside", control->GetObject(), outside, Format("{0:0}", outside));
        if (CoverOf(*control)) Watch(*control, sheet);
    }
    for (const Hidden& hidden : HiddenThings(GetWorld())) Watch(*hidden.thing, sheet);
}

void ScreenWatch::Watch(const Component& component, const Sheet& sheet) {
    if (!std::ranges::count(suspects, Ref(&component), &Suspect::thing)) suspects.push_back({&component, sheet.name});
}

/// An object only counts as covered after a while, because others may just pass over it.
void ScreenWatch::CheckSuspects() {
    constexpr int kCoveredFrames = 30;  // frames
    if (suspects.empty()) return;
    const std::vector<Hidden> hidden = HiddenThings(GetWorld());
    std::erase_if(suspects, [&](Suspect& suspect) {
        const Component* component = suspect.thing;
        if (!component || !IsShown(component->GetObject())) return true;
        const auto* control = dynamic_cast<const Control*>(component);
        const auto found = std::ranges::find(hidden, component, &Hidden::thing);
        const Object* cover = control ? CoverOf(*control) : found != hidden.end() ? &found->by->GetObject() : nullptr;
        if (!cover) return true;
        suspect.frames += kRestFrames;
        if (suspect.frames < kCoveredFrames) return false;
        if (!control && !IsStuck(suspect, *found->by)) return true;
        Note(SheetOf(suspect.screen), control ? "covered" : "hidden", component->GetObject(), 1, cover->Name());
        return true;
    });
}

/// True if an object stays covered however its list is scrolled. Otherwise the player can scroll it into view.
bool ScreenWatch::IsStuck(const Suspect& suspect, const Control& control) {
    constexpr float kScrollDistance = 300;
    const Object& object = suspect.thing->GetObject();
    const ScrollView* list = object.GetInParents<ScrollView>();
    if (!list || control.GetObject().IsWithin(list->GetObject())) return true;
    const Vec2 scrollPosition = list->ContentObject()->GetRect()->Position();
    const auto first = carried.emplace(suspect.screen + "/" + object.Name(), scrollPosition).first;
    return glm::distance(first->second, scrollPosition) > kScrollDistance;
}

void ScreenWatch::PrintProblems() const {
    size_t issueCount = 0;
    for (const Sheet& sheet : sheets) {
        for (const auto& [which, flaw] : sheet.flaws) {
            Report(Format("bad screen={0} language={1} what={2} name={3} by={4}", sheet.name, flaw.language,
                          which.first, which.second, flaw.by));
        }
        Report(Format("screen name={0} bad={1}", sheet.name, int(sheet.flaws.size())));
        issueCount += sheet.flaws.size();
    }
    Report(Format("screens count={0} bad={1}", int(sheets.size()), int(issueCount)));
}

// ---- Screenshots ----

/// Takes the pending screenshot after a moment, in English and in German.
void ScreenWatch::TakeScreenshot() {
    constexpr int kShortDelay = 3, kLongDelay = 50;  // frames
    if (framesSinceRequest == 0) return;
    const int since = framesSinceRequest++ - (isHurried ? kShortDelay : kLongDelay);
    if (since < 0) return;
    if (changesLanguage && since == 1) SwitchLanguage("de");
    const std::string& language = Loc::CurrentLanguageLabel();
    if (since < 2 && (language == "en" || language == "de")) {
        std::string name = pendingScreenshot.substr(0, pendingScreenshot.find(' ')) + "-" + language;
        std::ranges::replace(name, '/', '-');
        Screenshots& screenshots = GetWorld().Use<Screenshots>();
        screenshots.isOpen = true;
        screenshots.Request(name);
        screenshots.isOpen = false;
    }
    const bool isOver = !changesLanguage || since == 2;
    if (isOver && changesLanguage) RestoreLanguage();
    if (isOver) framesSinceRequest = 0;
}

}  // namespace Corvane::KeldarFootball
