#include "game/debug/walks/tour/LayoutChecker.h"

#include "engine/app/App.h"
#include "engine/app/ScreenshotQueue.h"
#include "engine/base/Format.h"
#include "game/debug/thumbs/Sight.h"
#include "game/debug/walks/tour/LayoutProblems.h"
#include "game/foundation/texts/Loc.h"
#include "game/menu/app/MainMenu.h"

namespace Corvane::KeldarFootball {

namespace {

const ComponentRegistration<LayoutChecker> kLayoutChecker;

constexpr int kRestFrames = 4;           // number of frames for which an object must stay still before it is checked
constexpr float kVisibleExcess = 1.03f;  // texts that exceed the available space (1) by less aren't noticeable

size_t CombineHash(size_t seed, size_t value) { return (seed ^ value) * 0x9E3779B97F4A7C15ull + (seed >> 7); }

/// A hash of an object's position and size, used to detect whether the object is moving.
size_t HashOf(const Object& object) {
    const Vec3 position = object.Position() * 10.0f;
    const Vec2 size = object.GetLayoutRect()->Size();
    size_t state = 0;
    for (const float value : {position.x, position.y, position.z, size.x, size.y})
        state = CombineHash(state, size_t(int64_t(value)));
    return state;
}

/// A hash of a text and its place in the object hierarchy. Ignores the values of digits, so that a counter isn't
/// measured again whenever it changes.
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

/// Updates all StackLayouts immediately instead of at the end of the frame.
void ArrangeRows(World& world) {
    world.ForEach<StackLayout>([](StackLayout& row) { row.ArrangeChildren(); });
}

}  // namespace

// ---- Visible content ----

bool LayoutChecker::HasStoppedMoving(const Component& widget, size_t hash) {
    widgetHashes[&widget] = hash;
    const auto last = lastWidgetHashes.find(&widget);
    return last != lastWidgetHashes.end() && last->second == hash;
}

void LayoutChecker::CollectWidgets() {
    std::swap(lastWidgetHashes, widgetHashes);
    widgetHashes.clear();
    visibleTexts.clear();
    newTexts.clear();
    stationaryControls.clear();
    const auto isThere = [](const Component& widget) {
        return widget.IsActive() && widget.GetObject().GetLayoutRect() && IsShown(widget.GetObject());
    };
    const size_t language = checksAllLanguages ? 0 : std::hash<std::string>()(Loc::CurrentLanguageLabel());
    GetWorld().ForEach<Text>([&](Text& text) {
        if (text.Content().empty() || !isThere(text)) return;
        visibleTexts.emplace_back(&text);
        const size_t key = TextHashOf(text);
        const bool rests = HasStoppedMoving(text, CombineHash(HashOf(text.GetObject()), key));
        if (rests && measuredTexts.insert(CombineHash(key, language)).second) newTexts.emplace_back(&text);
    });
    GetWorld().ForEach<Control>([&](Control& control) {
        if (isThere(control) && HasStoppedMoving(control, HashOf(control.GetObject())))
            stationaryControls.emplace_back(&control);
    });
}

/// Whether there are new texts to measure, or a new screen whose controls have stopped moving.
bool LayoutChecker::DetectNewContent() {
    const MainMenu* menu = MainMenu::Instance();
    if (menu && menuScreenName != menu->CurrentScreenName())
        menuScreenName = menu->CurrentScreenName(), isNewScreen = true;
    const bool hasCome = isNewScreen && !stationaryControls.empty();
    if (hasCome) isNewScreen = false;
    return hasCome || !newTexts.empty();
}

/// Disables screenshots by other components, because the layout checker takes its own.
void LayoutChecker::OnCreate() {
    takesScreenshots = std::exchange(GetWorld().GetService<ScreenshotQueue>().isEnabled, false);
}

void LayoutChecker::LateUpdate() {
    TakeScreenshot();
    const bool isInGerman = !translatedTexts.empty();
    if (isInGerman || ++frameCount % kRestFrames != 0) return;
    CollectWidgets();
    CheckCoveredWidgets();
    if (DetectNewContent()) CheckScreen();
}

std::string LayoutChecker::CurrentScreenName() const {
    const MainMenu* menu = MainMenu::Instance();
    const std::string name =
        menu && screenName == "menu" ? screenName + "/" + std::string(menu->CurrentScreenName()) : screenName;
    const Object* cover = FindFullScreenObject(GetWorld());
    const GameWindow* window = cover ? cover->GetInParents<GameWindow>() : nullptr;
    const bool isScreen = !window || dynamic_cast<const MenuScreen*>(window) || window == menu;
    return isScreen ? name : name + "/" + ToKebabCase(window->GetObject().Name());
}

// ---- In other languages ----

/// Translates all visible texts into `language`, except speech bubbles, because they wouldn't be resized to fit the
/// translation.
void LayoutChecker::SwitchLanguage(const std::string& language) {
    if (!translator) translator.emplace(GetWorld(), Loc::CurrentLanguageLabel());
    for (const Ref<Text>& text : visibleTexts) {
        if (text && !text->GetObject().GetInParents<PratciseBubble>())
            translatedTexts.push_back({text, text->Content(), {}});
    }
    Loc::ChangeLanguage(language, false);
    if (refreshTexts) refreshTexts();
    for (TranslatedText& each : translatedTexts) {
        if (!each.text || each.text->Content() != each.original) continue;
        each.translation = translator->Translate(each.original);
        each.text->SetContent(each.translation);
    }
    ArrangeRows(GetWorld());
}

void LayoutChecker::RestoreLanguage() {
    for (const TranslatedText& each : translatedTexts) {
        if (each.text && !each.translation.empty() && each.text->Content() == each.translation)
            each.text->SetContent(each.original);
    }
    translatedTexts.clear();
    Loc::ChangeLanguage("en", false);
    if (refreshTexts) refreshTexts();
    ArrangeRows(GetWorld());
}

// ---- Problems ----

LayoutChecker::ScreenReport& LayoutChecker::FindOrAddReport(const std::string& screen) {
    const auto report = std::ranges::find(reports, screen, &ScreenReport::screenName);
    return report == reports.end() ? reports.emplace_back(ScreenReport{screen, {}}) : *report;
}

void LayoutChecker::CheckScreen() {
    const std::string screen = CurrentScreenName();
    ScreenReport& report = FindOrAddReport(screen);
    FindIssues(report);
    if (checksAllLanguages) {
        for (const Localization& other : Loc::Localizations()) {
            if (other.languageLabel == "en") continue;
            SwitchLanguage(other.languageLabel);
            FindIssues(report);
            RestoreLanguage();
        }
    }
    if (takesScreenshots) RequestScreenshot(screen);
}

/// Requests a screenshot of a screen, unless it already has one. If the screen closes too early, its screenshot is
/// taken the next time it opens.
void LayoutChecker::RequestScreenshot(const std::string& screen) {
    const std::string picture = checksAllLanguages ? screen : screen + " " + Loc::CurrentLanguageLabel();
    if (framesSinceScreenshotRequest > 0 && picture != pendingScreenshot) {
        capturedScreens.erase(pendingScreenshot);
        framesSinceScreenshotRequest = 0;
    }
    if (capturedScreens.insert(picture).second) pendingScreenshot = picture, framesSinceScreenshotRequest = 1;
}

void LayoutChecker::RecordIssue(ScreenReport& report, std::string_view type, const Object& object, float severity,
                                std::string detail) const {
    LayoutIssue& worst = report.issues[{type, object.Name()}];
    if (severity > worst.severity) worst = {Loc::CurrentLanguageLabel(), std::move(detail), severity};
}

void LayoutChecker::FindIssues(ScreenReport& report) {
    for (const Ref<Text>& text : newTexts) {
        if (!text || !IsShown(text->GetObject())) continue;
        const float excess = RelativeTextSize(*text);
        if (excess > kVisibleExcess) RecordIssue(report, "text", text->GetObject(), excess, Format("{0:0.00}", excess));
        const float deficit = FontSizeDeficit(*text);
        if (deficit > 0) RecordIssue(report, "small", text->GetObject(), deficit, Format("{0:0.0}", deficit));
        const int marks = CountUnfilledPlaceholders(*text);
        if (marks > 0) RecordIssue(report, "marks", text->GetObject(), float(marks), Format("{0}", marks));
    }
    for (const Ref<Control>& control : stationaryControls) {
        if (!control || !IsShown(control->GetObject())) continue;
        const float outside = UnitsOutsideSafeArea(*control);
        if (outside > 0) RecordIssue(report, "outside", control->GetObject(), outside, Format("{0:0}", outside));
        if (FindCoveringObject(*control)) AddCoveredWidget(*control, report);
    }
    for (const CoveredGraphic& hidden : FindCoveredGraphics(GetWorld())) AddCoveredWidget(*hidden.graphic, report);
}

void LayoutChecker::AddCoveredWidget(const Component& component, const ScreenReport& report) {
    if (!std::ranges::count(coveredWidgets, Ref(&component), &CoveredWidget::component))
        coveredWidgets.push_back({&component, report.screenName});
}

/// Reports controls and graphics that have been covered for at least 30 frames. Shorter overlaps are ignored, because
/// they may be part of an animation.
void LayoutChecker::CheckCoveredWidgets() {
    constexpr int kCoveredFrames = 30;
    if (coveredWidgets.empty()) return;
    const std::vector<CoveredGraphic> hidden = FindCoveredGraphics(GetWorld());
    std::erase_if(coveredWidgets, [&](CoveredWidget& widget) {
        const Component* component = widget.component;
        if (!component || !IsShown(component->GetObject())) return true;
        const auto* control = dynamic_cast<const Control*>(component);
        const auto found = std::ranges::find(hidden, component, &CoveredGraphic::graphic);
        const Object* cover = control                 ? FindCoveringObject(*control)
                              : found != hidden.end() ? &found->control->GetObject()
                                                      : nullptr;
        if (!cover) return true;
        widget.coveredFrameCount += kRestFrames;
        if (widget.coveredFrameCount < kCoveredFrames) return false;
        if (!control && !StaysCovered(widget, *found->control)) return true;
        RecordIssue(FindOrAddReport(widget.screenName), control ? "covered" : "hidden", component->GetObject(), 1,
                    cover->Name());
        return true;
    });
}

/// Whether `widget` stays covered by `control` even if the player scrolls.
bool LayoutChecker::StaysCovered(const CoveredWidget& widget, const Control& control) {
    constexpr float kScrollDistance = 300;
    const Object& object = widget.component->GetObject();
    const ScrollView* list = object.GetInParents<ScrollView>();
    if (!list || control.GetObject().IsInSubtreeOf(list->GetObject())) return true;
    const Vec2 scrollPosition = list->ContentObject()->GetLayoutRect()->Position();
    const auto first = scrollPositions.emplace(widget.screenName + "/" + object.Name(), scrollPosition).first;
    return glm::distance(first->second, scrollPosition) > kScrollDistance;
}

void LayoutChecker::PrintIssues() const {
    size_t issueCount = 0;
    for (const ScreenReport& report : reports) {
        for (const auto& [key, issue] : report.issues) {
            Report(Format("bad screen={0} language={1} what={2} name={3} by={4}", report.screenName, issue.language,
                          key.first, key.second, issue.detail));
        }
        Report(Format("screen name={0} bad={1}", report.screenName, int(report.issues.size())));
        issueCount += report.issues.size();
    }
    Report(Format("screens count={0} bad={1}", int(reports.size()), int(issueCount)));
}

// ---- Screenshots ----

/// Takes the pending screenshot in English and German, after a delay that lets the screen settle.
void LayoutChecker::TakeScreenshot() {
    constexpr int kShortDelay = 3, kLongDelay = 50;  // in frames
    if (framesSinceScreenshotRequest == 0) return;
    const int since = framesSinceScreenshotRequest++ - (usesShortScreenshotDelay ? kShortDelay : kLongDelay);
    if (since < 0) return;
    if (checksAllLanguages && since == 1) SwitchLanguage("de");
    const std::string& language = Loc::CurrentLanguageLabel();
    if (since < 2 && (language == "en" || language == "de")) {
        std::string name = pendingScreenshot.substr(0, pendingScreenshot.find(' ')) + "-" + language;
        std::ranges::replace(name, '/', '-');
        ScreenshotQueue& screenshots = GetWorld().GetService<ScreenshotQueue>();
        screenshots.isEnabled = true;
        screenshots.Request(name);
        screenshots.isEnabled = false;
    }
    const bool isOver = !checksAllLanguages || since == 2;
    if (isOver && checksAllLanguages) RestoreLanguage();
    if (isOver) framesSinceScreenshotRequest = 0;
}

}  // namespace Corvane::KeldarFootball
