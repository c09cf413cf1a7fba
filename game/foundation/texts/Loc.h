#pragma once

#include "engine/content/Content.h"
#include "game/foundation/basics/GameTypes.h"

namespace Corvane::KeldarFootball {

/// A supported language, as listed in "localization/languages".
struct Localization {
    /// The language code, such as "en". Also the name of the file that contains the language's texts.
    std::string languageLabel;
    static void Describe(Type<Localization>& type);
};

/// Looks up localized texts by key, in the current language.
class Loc {
public:
    explicit Loc(World& world);

    static constexpr std::string_view NotTranslated = "Not Translated", Unknown = "Unknown";

    /// The text for a key in the current language, or `fallback` if the text is missing or empty.
    static std::string Get(std::string_view key, std::string_view fallback = NotTranslated);
    /// The text for a key, with the plural forms for `count`, which is the number that will replace {0}:
    ///
    ///     Format(Loc::GetPlural("objective_wins", count), count)
    static std::string GetPlural(std::string_view key, int count);
    /// Replaces each group of plural forms, such as "[match|matches]", with the language's form for `count`.
    static std::string ChoosePlurals(std::string_view text, int count, std::string_view language);
    /// Translates a name that is written in English in the content files. For example, "White Horse" is looked up as
    /// "name_white_horse". Names without a translation are returned unchanged.
    static std::string TranslateName(std::string_view name);
    static bool KeyFound(std::string_view key);
    static void ChangeLanguage(std::string_view languageLabel, bool shouldSave);
    static const std::string& CurrentLanguageLabel() { return Instance().currentLanguageLabel; }
    /// All supported languages, in the order in which the settings screen cycles through them.
    static const std::vector<Localization>& Localizations() { return Instance().localizations; }

    /// Raised whenever a text is looked up. The argument is its localization key.
    static Event<std::string_view> KeyRequested;
    /// Raised whenever the language is set, even if it doesn't change.
    static Event<> LanguageChanged;

private:
    static Loc& Instance() { return World::Get().GetService<Loc>(); }
    bool LoadLanguage(std::string_view languageLabel);
    void ResetLanguage();

    World& world;
    std::vector<Localization> localizations;
    std::string currentLanguageLabel;
    std::shared_ptr<const Json> vocabulary;
};

}  // namespace Corvane::KeldarFootball
