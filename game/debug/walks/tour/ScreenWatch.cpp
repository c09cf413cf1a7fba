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

constexpr int kRest = 4;           // frames that a thing must stand still before it is checked
constexpr float kVisible = 1.03f;  // a smaller excess of a text is invisible

size_t Mix(size_t seed, size_t value) { return (seed ^ value) * 0x9E3779B97F4A7C15ull + (seed >> 7); }

/// A hash of an object's position and size, which stays the same while the object rests.
size_t StateOf(const Object& object) {
    const Vec3 at = object.Position() * 10.0f;
    const Vec2 size = object.GetRect()->Size();
    size_t state = 0;
    for (const float value : {at.x, at.y, at.z, size.x, size.y}) state = Mix(state, size_t(int64_t(value)));
    return state;
}

/// Identifies a text, whatever numbers it contains.
size_t KeyOf(const Text& text) {
    size_t key = 0;
    for (const Object* at = &text.GetObject(); at; at = at->Parent())
        key = Mix(key, std::hash<std::string>()(at->Name()));
    for (const char c : text.Content()) {
        key = Mix(key, std::isdigit(static_cast<unsigned char>(c)) ? size_t('0') : size_t(c));
    }
    return key;
}

/// Converts "ConfirmWindow" to "confirm-window".
std::string Spelled(std::string_view name) {
    std::string spelled;
    for (const char c : name) {
        if (std::isupper(static_cast<unsigned char>(c)) && !spelled.empty()) spelled += '-';
        spelled += char(std::tolower(static_cast<unsigned char>(c)));
    }
    return spelled;
}

/// Updates all rows now, not at the end of the frame.
void Arrange(World& world) {
    world.ForEach<Row>([](Row& row) { row.Arrange(); });
}

}  // namespace

// ---- What is visible ----

bool ScreenWatch::Rests(const Component& part, size_t state) {
    now[&part] = state;
    const auto last = before.find(&part);
    return last != before.end() && last->second == state;
}

void ScreenWatch::Survey() {
    std::swap(before, now);
    now.clear();
    all.clear();
    texts.clear();
    controls.clear();
    const auto isThere = [](const Component& part) {
        return part.IsActive() && part.GetObject().GetRect() && IsShown(part.GetObject());
    };
    const size_t language = changesLanguage ? 0 : std::hash<std::string>()(Loc::CurrentLanguageLabel());
    GetWorld().ForEach<Text>([&](Text& text) {
        if (text.Content().empty() || !isThere(text)) return;
        all.emplace_back(&text);
        const size_t key = KeyOf(text);
        const bool rests = Rests(text, Mix(StateOf(text.GetObject()), key));
        if (rests && known.insert(Mix(key, language)).second) texts.emplace_back(&text);
    });
    GetWorld().ForEach<Control>([&](Control& control) {
        if (isThere(control) && Rests(control, StateOf(control.GetObject()))) controls.emplace_back(&control);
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

/// Closes the album to others, because matches would add screenshots of their own.
void ScreenWatch::OnCreate() { takesPictures = std::exchange(GetWorld().Use<Screenshots>().isOpen, false); }

void ScreenWatch::LateStep() {
    TakeScreenshot();
    const bool isInGerman = !said.empty();
    if (isInGerman || ++frames % kRest != 0) return;
    Survey();
    CheckSuspects();
    if (HasChanged()) Look();
}

std::string ScreenWatch::NameOfScreen() const {
    const MainMenu* menu = MainMenu::Instance();
    const std::string name = menu && place == "menu" ? place + "/" + std::string(menu->CurrentScreenName()) : place;
    const Object* blanket = FindFullScreenObject(GetWorld());
    const GameWindow* window = blanket ? blanket->GetInParents<GameWindow>() : nullptr;
    const bool isScreen = !window || dynamic_cast<const MenuScreen*>(window) || window == menu;
    return isScreen ? name : name + "/" + Spelled(window->GetObject().Name());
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
    Arrange(GetWorld());
}

void ScreenWatch::RestoreLanguage() {
    for (const Said& each : said) {
        if (each.text && !each.said.empty() && each.text->Content() == each.said) each.text->SetContent(each.written);
    }
    said.clear();
    Loc::ChangeLanguage("en", false);
    if (rewrite) rewrite();
    Arrange(GetWorld());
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

/// Requests a screenshot of a screen that has none. A screen that has gone before its screenshot gets another chance.
void ScreenWatch::RequestScreenshot(const std::string& screen) {
    const std::string picture = changesLanguage ? screen : screen + " " + Loc::CurrentLanguageLabel();
    if (framesSinceRequest > 0 && picture != pendingScreenshot) {
        pictured.erase(pendingScreenshot);
        framesSinceRequest = 0;
    }
    if (pictured.insert(picture).second) pendingScreenshot = picture, framesSinceRequest = 1;
}

void ScreenWatch::Note(Sheet& sheet, std::string_view what, const Object& thing, float size, std::string by) const {
    Flaw& worst = sheet.flaws[{what, thing.Name()}];
    if (size > worst.size) worst = {Loc::CurrentLanguageLabel(), std::move(by), size};
}

void ScreenWatch::Measure(Sheet& sheet) {
    for (const Ref<Text>& text : texts) {
        if (!text || !IsShown(text->GetObject())) continue;
        const float excess = RelativeTextSize(*text);
        if (excess > kVisible) Note(sheet, "text", text->GetObject(), excess, Format("{0:0.00}", excess));
        const float lacks = UnitsTooSmall(*text);
        if (lacks > 0) Note(sheet, "small", text->GetObject(), lacks, Format("{0:0.0}", lacks));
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

void ScreenWatch::Watch(const Component& thing, const Sheet& sheet) {
    if (!std::ranges::count(suspects, Ref(&thing), &Suspect::thing)) suspects.push_back({&thing, sheet.name});
}

/// A thing only counts as covered after a while, because others may just pass over it.
void ScreenWatch::CheckSuspects() {
    constexpr int kLong = 30;  // frames
    if (suspects.empty()) return;
    const std::vector<Hidden> hidden = HiddenThings(GetWorld());
    std::erase_if(suspects, [&](Suspect& suspect) {
        const Component* thing = suspect.thing;
        if (!thing || !IsShown(thing->GetObject())) return true;
        const auto* control = dynamic_cast<const Control*>(thing);
        const auto found = std::ranges::find(hidden, thing, &Hidden::thing);
        const Object* cover = control ? CoverOf(*control) : found != hidden.end() ? &found->by->GetObject() : nullptr;
        if (!cover) return true;
        suspect.frames += kRest;
        if (suspect.frames < kLong) return false;
        if (!control && !IsStuck(suspect, *found->by)) return true;
        Note(SheetOf(suspect.screen), control ? "covered" : "hidden", thing->GetObject(), 1, cover->Name());
        return true;
    });
}

/// True if a thing stays covered wherever its list is scrolled. Otherwise the player can scroll it into view.
bool ScreenWatch::IsStuck(const Suspect& suspect, const Control& control) {
    constexpr float kFar = 300;
    const Object& thing = suspect.thing->GetObject();
    const ScrollView* list = thing.GetInParents<ScrollView>();
    if (!list || control.GetObject().IsWithin(list->GetObject())) return true;
    const Vec2 stands = list->ContentObject()->GetRect()->Position();
    const auto first = carried.emplace(suspect.screen + "/" + thing.Name(), stands).first;
    return glm::distance(first->second, stands) > kFar;
}

void ScreenWatch::PrintProblems() const {
    size_t all = 0;
    for (const Sheet& sheet : sheets) {
        for (const auto& [which, flaw] : sheet.flaws) {
            Report(Format("bad screen={0} language={1} what={2} name={3} by={4}", sheet.name, flaw.language,
                          which.first, which.second, flaw.by));
        }
        Report(Format("screen name={0} bad={1}", sheet.name, int(sheet.flaws.size())));
        all += sheet.flaws.size();
    }
    Report(Format("screens count={0} bad={1}", int(sheets.size()), int(all)));
}

// ---- Screenshots ----

/// Takes the pending screenshot after a moment, in English and in German.
void ScreenWatch::TakeScreenshot() {
    constexpr int kAtOnce = 3, kAtRest = 50;  // frames
    if (framesSinceRequest == 0) return;
    const int since = framesSinceRequest++ - (isHurried ? kAtOnce : kAtRest);
    if (since < 0) return;
    if (changesLanguage && since == 1) SwitchLanguage("de");
    const std::string& language = Loc::CurrentLanguageLabel();
    if (since < 2 && (language == "en" || language == "de")) {
        std::string name = pendingScreenshot.substr(0, pendingScreenshot.find(' ')) + "-" + language;
        std::ranges::replace(name, '/', '-');
        Screenshots& album = GetWorld().Use<Screenshots>();
        album.isOpen = true;
        album.Request(name);
        album.isOpen = false;
    }
    const bool isOver = !changesLanguage || since == 2;
    if (isOver && changesLanguage) RestoreLanguage();
    if (isOver) framesSinceRequest = 0;
}

}  // namespace Corvane::KeldarFootball
