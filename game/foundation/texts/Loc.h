#pragma once

#include "engine/content/Content.h"
#include "game/foundation/basics/GameTypes.h"

namespace Corvane::KeldarFootball {

/// A language that the game speaks, as "localization/languages" lists it.
struct Localization {
    std::string languageLabel;  ///< "en": of the system, of the saved choice, of the vocabulary
    static void Describe(Type<Localization>& type);
};

/// All texts that the player reads, by key.
class Loc {
public:
    explicit Loc(World& world);

    static constexpr std::string_view NotTranslated = "Not Translated", Unknown = "Unknown";

    /// The fallback stands for a missing or empty text.
    static std::string Get(std::string_view key, std::string_view fallback = NotTranslated);
    /// A name that content gives in English, in the player's language: the key of "White Horse" is "name_white_horse".
    /// Most names have no text, and stay as they are.
    static std::string Name(std::string_view name);
    static bool KeyFound(std::string_view key);
    static void ChangeLanguage(std::string_view label, bool save);
    static const std::string& CurrentLanguageLabel() { return Instance().current; }
    /// In the order in which the settings go through them.
    static const std::vector<Localization>& Localizations() { return Instance().localizations; }

    /// Raised with the key of every text that somebody reads.
    static Event<std::string_view> Asked;
    /// Raised after every switch, also to the same language.
    static Event<> LanguageChanged;

private:
    static Loc& Instance() { return World::Get().Use<Loc>(); }
    bool Load(std::string_view label);
    void ResetLanguage();

    World& world;
    std::vector<Localization> localizations;
    std::string current;
    std::shared_ptr<const Json> vocabulary;
};

}  // namespace Corvane::KeldarFootball
