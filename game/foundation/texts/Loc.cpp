#include "game/foundation/texts/Loc.h"

#include <nlohmann/json.hpp>

#include "engine/base/Format.h"
#include "engine/base/Text.h"
#include "engine/device/Device.h"
#include "engine/device/Preferences.h"
#include "engine/draw/Renderer.h"
#include "engine/ui/Graphic.h"

namespace Corvane::KeldarFootball {

constinit Event<std::string_view> Loc::KeyRequested;
constinit Event<> Loc::LanguageChanged;

namespace {
constexpr std::string_view kSavedLanguageKey = "app_language";

/// All characters that are used in a language's texts, including their upper-case forms.
std::string AlphabetOf(const Json& vocabulary, std::string_view language) {
    std::vector<bool> isAdded(0x10000);
    std::string alphabet;
    for (const Json& entry : vocabulary) {
        if (!entry.is_string()) continue;
        const std::string_view text = entry.get_ref<const std::string&>();
        for (size_t offset = 0; offset < text.size();) {
            const char32_t character = NextCodePoint(text, offset);
            if (character >= isAdded.size() || isAdded[character]) continue;
            isAdded[character] = true;
            AppendCodePoint(alphabet, character);
        }
    }
    return alphabet + ToUpper(alphabet, language);
}

/// The index of the plural form that a language uses for a number. Unknown languages follow the English rule.
size_t PluralIndex(int count, std::string_view language) {
    if (language == "fr" || language == "pt") return count > 1 ? 1 : 0;
    if (language != "ru") return count == 1 ? 0 : 1;
    const int ones = count % 10, tens = count / 10 % 10;
    if (tens == 1 || ones == 0 || ones > 4) return 2;
    return ones == 1 ? 0 : 1;
}

/// The missing localization keys that have already been logged, so that each one is logged only once.
struct MissingTexts {
    explicit MissingTexts(World& /*world*/) {}
    std::set<std::string, std::less<>> keys;
};
}  // namespace

void Localization::Describe(Type<Localization>& type) { type.Field("label", &Localization::languageLabel); }

Loc::Loc(World& world) : world(world) {
    if (const auto list = world.GetService<Content>().Read<std::vector<Localization>>("localization/languages")) {
        localizations = *list;
    }
    // Choose a language automatically if none has been saved, or if the saved one is no longer supported.
    if (!LoadLanguage(world.GetService<Preferences>().GetString(kSavedLanguageKey))) ResetLanguage();
}

bool Loc::LoadLanguage(std::string_view languageLabel) {
    const auto found = std::ranges::find(localizations, languageLabel, &Localization::languageLabel);
    if (found == localizations.end()) return false;
    currentLanguageLabel = languageLabel;
    Engine::Text::language = currentLanguageLabel;
    vocabulary = world.GetService<Content>().GetDocument("localization/" + currentLanguageLabel);
    Renderer* const renderer = Renderer::Current();
    if (renderer && vocabulary) renderer->PrepareGlyphs(AlphabetOf(*vocabulary, currentLanguageLabel));
    return true;
}

void Loc::ResetLanguage() {
    const auto tryLoad = [this](const std::string& language) { return LoadLanguage(language); };
    if (std::ranges::any_of(world.GetService<Device>().PreferredLanguages(), tryLoad) || localizations.empty()) return;
    LoadLanguage(localizations.front().languageLabel);
}

std::string Loc::Get(std::string_view key, std::string_view fallback) {
    const auto& vocabulary = Instance().vocabulary;
    if (!vocabulary) return std::string(Unknown);
    KeyRequested.Raise(key);
    const auto found = vocabulary->find(key);
    if (found != vocabulary->end() && found->is_string() && !found->get_ref<const std::string&>().empty()) {
        return found->get<std::string>();
    }
    if (fallback == NotTranslated && Instance().world.GetService<MissingTexts>().keys.emplace(key).second) {
        Log::Error(Format("localization/{0} has no text \"{1}\"", Instance().currentLanguageLabel, key));
    }
    return std::string(fallback);
}

std::string Loc::GetPlural(std::string_view key, int count) {
    return ChoosePlurals(Get(key), count, CurrentLanguageLabel());
}

std::string Loc::ChoosePlurals(std::string_view text, int count, std::string_view language) {
    std::string chosen;
    while (true) {
        const size_t open = text.find('['), close = text.find(']', open);
        if (close == text.npos) return chosen.append(text);
        const auto forms = Split(text.substr(open + 1, close - open - 1), '|');
        chosen.append(text.substr(0, open)).append(forms[std::min(PluralIndex(count, language), forms.size() - 1)]);
        text.remove_prefix(close + 1);
    }
}

std::string Loc::TranslateName(std::string_view name) {
    std::string key = "name_" + ToLower(name);
    std::ranges::replace(key, ' ', '_');
    return Get(key, name);
}

bool Loc::KeyFound(std::string_view key) {
    const auto& vocabulary = Instance().vocabulary;
    KeyRequested.Raise(key);
    return vocabulary && vocabulary->contains(key);
}

void Loc::ChangeLanguage(std::string_view languageLabel, bool shouldSave) {
    if (!Instance().LoadLanguage(languageLabel)) return;
    LanguageChanged.Raise();
    if (!shouldSave) return;
    auto& preferences = World::Get().GetService<Preferences>();
    preferences.SetString(kSavedLanguageKey, languageLabel);
    preferences.SaveInBackground();
}

}  // namespace Corvane::KeldarFootball
