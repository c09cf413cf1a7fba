#include "game/debug/walks/ScreenWatch.h"

#include "engine/app/Album.h"
#include "engine/app/App.h"
#include "engine/base/Format.h"
#include "engine/base/Log.h"
#include "game/debug/thumbs/Sight.h"
#include "game/debug/walks/ScreenFlaws.h"
#include "game/foundation/texts/Loc.h"
#include "game/menu/app/MainMenu.h"

namespace Corvane::KeldarFootball {

namespace {

const Register<ScreenWatch> kRegistered;

constexpr int kRest = 4;           // frames for which a thing stands still before it counts
constexpr float kVisible = 1.03f;  // by less nobody sees that a text is too large

size_t Mix(size_t seed, size_t value) { return (seed ^ value) * 0x9E3779B97F4A7C15ull + (seed >> 7); }

/// Where it stands, and how large it is.
size_t StateOf(const Object& object) {
    const Vec3 at = object.Position() * 10.0f;
    const Vec2 size = object.GetRect()->Size();
    size_t state = 0;
    for (const float value : {at.x, at.y, at.z, size.x, size.y}) state = Mix(state, size_t(int64_t(value)));
    return state;
}

/// Which text it is, whatever it counts.
size_t KeyOf(const Text& text) {
    size_t key = 0;
    for (const Object* at = &text.GetObject(); at; at = at->Parent())
        key = Mix(key, std::hash<std::string>()(at->Name()));
    for (const char c : text.Content()) {
        if (!std::isdigit(static_cast<unsigned char>(c))) key = Mix(key, size_t(c));
    }
    return key;
}

/// "ConfirmWindow" is "confirm-window".
std::string Spelled(std::string_view name) {
    std::string spelled;
    for (const char c : name) {
        if (std::isupper(static_cast<unsigned char>(c)) && !spelled.empty()) spelled += '-';
        spelled += char(std::tolower(static_cast<unsigned char>(c)));
    }
    return spelled;
}

/// Rows follow their texts at the end of a frame.
void Arrange(World& world) {
    world.ForEach<Row>([](Row& row) { row.Arrange(); });
}

}  // namespace

// ---- What there is to see ----

bool ScreenWatch::Rests(const Component& part, size_t state) {
    now[&part] = state;
    const auto known = before.find(&part);
    return known != before.end() && known->second == state;
}

void ScreenWatch::Survey() {
    std::swap(before, now);
    now.clear();
    texts.clear();
    controls.clear();
    const auto isThere = [](const Component& part) {
        return part.IsActive() && part.GetObject().GetRect() && IsShown(part.GetObject());
    };
    const size_t language = changesLanguage ? 0 : std::hash<std::string>()(Loc::CurrentLanguageLabel());
    GetWorld().ForEach<Text>([&](Text& text) {
        if (text.Content().empty() || !isThere(text)) return;
        const size_t key = KeyOf(text);
        const bool rests = Rests(text, Mix(StateOf(text.GetObject()), key));
        if (rests && seen.insert(Mix(key, language)).second) texts.emplace_back(&text);
    });
    GetWorld().ForEach<Control>([&](Control& control) {
        if (isThere(control) && Rests(control, StateOf(control.GetObject()))) controls.emplace_back(&control);
    });
}

void ScreenWatch::LateStep() {
    Photograph();
    if (sitting || ++frames % kRest != 0) return;
    Survey();
    if (!texts.empty()) Look();
}

std::string ScreenWatch::NameOfScreen() const {
    const MainMenu* menu = MainMenu::Instance();
    const std::string name = menu && place == "menu" ? place + "/" + std::string(menu->Shown()) : place;
    const Object* blanket = Blanket(GetWorld());
    const GameWindow* window = blanket ? blanket->GetInParents<GameWindow>() : nullptr;
    const bool isScreen = !window || dynamic_cast<const MenuScreen*>(window) || window == menu;
    return isScreen ? name : name + "/" + Spelled(window->GetObject().Name());
}

// ---- What is wrong with it ----

ScreenWatch::Sheet& ScreenWatch::SheetOf(const std::string& screen) {
    const auto known = std::ranges::find(sheets, screen, &Sheet::name);
    return known == sheets.end() ? sheets.emplace_back(Sheet{screen, {}}) : *known;
}

void ScreenWatch::Look() {
    const std::string screen = NameOfScreen(), language = Loc::CurrentLanguageLabel();
    if (std::ranges::count(sheets, screen, &Sheet::name) == 0 || !changesLanguage) sitting = {screen};
    Sheet& sheet = SheetOf(screen);
    Measure(sheet);
    if (!changesLanguage) return;
    for (const Localization& other : Loc::Localizations()) {
        if (other.languageLabel == language) continue;
        Loc::ChangeLanguage(other.languageLabel, false);
        if (rewrite) rewrite();
        Arrange(GetWorld());
        Measure(sheet);
    }
    Loc::ChangeLanguage(language, false);
    if (rewrite) rewrite();
    Arrange(GetWorld());
}

void ScreenWatch::Measure(Sheet& sheet) const {
    const auto note = [&](std::string_view what, const Object& thing, float size, const std::string& by) {
        if (getenv("DEV")) {
            std::string path = thing.Name();
            for (const Object* at = thing.Parent(); at; at = at->Parent()) path = at->Name() + "/" + path;
            const Text* text = thing.Get<Text>();
            std::fprintf(stderr, "DEV %s %s %s by=%s path=%s text=%s\n", sheet.name.c_str(), Loc::CurrentLanguageLabel().c_str(), std::string(what).c_str(), by.c_str(), path.c_str(), text ? text->Content().c_str() : "");
        }
        Flaw& worst = sheet.flaws[{what, thing.Name()}];
        if (size > worst.size) worst = {Loc::CurrentLanguageLabel(), by, size};
    };
    for (const Ref<Text>& text : texts) {
        const float excess = text && IsShown(text->GetObject()) ? Excess(*text) : 0;
        if (excess > kVisible) note("text", text->GetObject(), excess, Format("{0:0.00}", excess));
    }
    for (const Ref<Control>& control : controls) {
        if (!control || !IsShown(control->GetObject())) continue;
        const float outside = UnitsOutside(*control);
        if (outside > 0) note("outside", control->GetObject(), outside, Format("{0:0}", outside));
        if (const Object* cover = CoverOf(*control)) {
            if (getenv("DEV")) {
            std::string path = cover->Name();
            for (const Object* at = cover->Parent(); at; at = at->Parent()) path = at->Name() + "/" + path;
            std::fprintf(stderr, "DEVCOVER %s by %s\n", control->GetObject().Name().c_str(), path.c_str());
            }
        }
        if (const Object* cover = CoverOf(*control)) note("covered", control->GetObject(), 1, cover->Name());
    }
}

void ScreenWatch::Tell() const {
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

// ---- Pictures ----

/// A moment after it came up, in English and then in German.
void ScreenWatch::Photograph() {
    constexpr int kEnglish = 3;
    if (!sitting) return;
    Album& album = GetWorld().Use<Album>();
    std::string file = sitting->name;
    std::ranges::replace(file, '/', '-');
    if (!album.isOpen) return sitting.reset();
    const std::string& language = Loc::CurrentLanguageLabel();
    const int frame = ++sitting->frame;
    if (!changesLanguage) {
        if (language == "en" || language == "de") album.Keep(file + "-" + language);
        return sitting.reset();
    }
    if (frame < kEnglish) return;
    if (frame < kEnglish + 2) {
        if (frame > kEnglish) Loc::ChangeLanguage("de", false);
        if (frame > kEnglish && rewrite) rewrite();
        Arrange(GetWorld());
        return album.Keep(file + "-" + Loc::CurrentLanguageLabel());
    }
    Loc::ChangeLanguage("en", false);
    if (rewrite) rewrite();
    Arrange(GetWorld());
    sitting.reset();
}

}  // namespace Corvane::KeldarFootball
