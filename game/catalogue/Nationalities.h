#pragma once

#include "engine/content/Picture.h"
#include "game/foundation/basics/Database.h"

namespace Corvane::KeldarFootball {

struct NationalityDefinition {
    static void Describe(Type<NationalityDefinition>& type);
    std::string name;
    int id = 0;
    Asset<Picture> flag;
    int nameDictionaryId = 0;  ///< id of the NameDictionaryLanguage for its footballers' names
};

struct NationalityDatabase {
    static void Describe(Type<NationalityDatabase>& type);
    std::vector<NationalityDefinition> nationalities;  ///< never empty

    const NationalityDefinition* GetNationalityById(int id) const;
};
template <>
inline constexpr std::string_view DatabaseName<NationalityDatabase> = "nationalities";

/// Common first and last names in one language.
struct NameDictionaryLanguage {
    static void Describe(Type<NameDictionaryLanguage>& type);
    std::string name;
    int id = 0;
    std::vector<std::string> firstNames, lastNames;

    /// A random first name, or an empty string if there are none.
    std::string GetRandomFirstName() const;
    std::string GetRandomLastName() const;
};

struct NameDictionary {
    static void Describe(Type<NameDictionary>& type);
    std::vector<NameDictionaryLanguage> languages;

    const NameDictionaryLanguage* GetDictionaryById(int id) const;
};
template <>
inline constexpr std::string_view DatabaseName<NameDictionary> = "name_dictionary";

}  // namespace Corvane::KeldarFootball
