#pragma once

#include "engine/content/Content.h"
#include "game/foundation/basics/GameTypes.h"

namespace Corvane::KeldarFootball {

/// A language of the game, as listed in "localization/languages".
struct Localization {
    /// Such as "en". Identifies the system language, the saved choice and the vocabulary file.
    std::string languageLabel;
    static void Describe(Type<Localization>& type);
};

/// All texts shown to the player, by key.
class Loc {
public:
    explicit Loc(World& world);

    static constexpr std::string_view NotTranslated = "Not Translated", Unknown = "Unknown";

    /// Returns `fallback` if the text is missing or empty.
    static std::string Get(std::string_view key, std::string_view fallback = NotTranslated);
    /// Translates an English name from content. "White Horse" has the key "name_white_horse". Most names have no
    /// translation and stay as they are.
    static std::string Name(std::string_view name);
    static bool KeyFound(std::string_view key);
    static void ChangeLanguage(std::string_view label, bool save);
    static const std::string& CurrentLanguageLabel() { return Instance().current; }
    /// In the order in which the settings cycle through them.
    static const std::vector<Localization>& Localizations() { return Instance().localizations; }

    /// Raised with the key of every text that is looked up.
    static Event<std::string_view> TextRequested;
    /// Raised after every language change, even to the same language.
    static Event<> LanguageChanged;

private:
    static Loc& Instance() { return World::Get().GetService<Loc>(); }
    bool Load(std::string_view label);
    void ResetLanguage();

    World& world;
    std::vector<Localization> localizations;
    std::string current;
    std::shared_ptr<const Json> vocabulary;
};

}  // namespace Corvane::KeldarFootball
