#include "game/catalogue/Nationalities.h"

namespace Corvane::KeldarFootball {

namespace {

std::string PickRandom(const std::vector<std::string>& names) {
    return names.empty() ? "" : names[size_t(World::Get().random.Range(0, int(names.size())))];
}

}  // namespace

void NationalityDefinition::Describe(Type<NationalityDefinition>& type) {
    type.Fields<&NationalityDefinition::name, &NationalityDefinition::id, &NationalityDefinition::flag,
                &NationalityDefinition::nameDictionaryId>();
}

void NationalityDatabase::Describe(Type<NationalityDatabase>& type) {
    type.Fields<&NationalityDatabase::nationalities>();
}

const NationalityDefinition* NationalityDatabase::GetNationalityById(int id) const {
    const auto found = std::ranges::find(nationalities, id, &NationalityDefinition::id);
    return found == nationalities.end() ? nullptr : &*found;
}

void NameDictionaryLanguage::Describe(Type<NameDictionaryLanguage>& type) {
    type.Fields<&NameDictionaryLanguage::name, &NameDictionaryLanguage::id, &NameDictionaryLanguage::firstNames,
                &NameDictionaryLanguage::lastNames>();
}

std::string NameDictionaryLanguage::GetRandomFirstName() const { return PickRandom(firstNames); }
std::string NameDictionaryLanguage::GetRandomLastName() const { return PickRandom(lastNames); }

void NameDictionary::Describe(Type<NameDictionary>& type) { type.Fields<&NameDictionary::languages>(); }

const NameDictionaryLanguage* NameDictionary::GetDictionaryById(int id) const {
    const auto found = std::ranges::find(languages, id, &NameDictionaryLanguage::id);
    return found == languages.end() ? nullptr : &*found;
}

}  // namespace Corvane::KeldarFootball
