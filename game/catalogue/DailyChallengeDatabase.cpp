#include "game/catalogue/DailyChallengeDatabase.h"

#include "engine/base/Format.h"
#include "engine/base/Text.h"
#include "game/foundation/texts/Loc.h"

namespace Corvane::KeldarFootball {

std::string DailyChallengeDefinition::LocalizedTitle() const {
    if (!isLocalized) return ToUpper(title, Loc::CurrentLanguageLabel());
    return Loc::Get(title.empty() ? Format("challenge_{0}_title", id) : title);
}

std::string DailyChallengeDefinition::LocalizedLongDescription() const {
    return isLocalized ? Loc::Get(Format("challenge_{0}_long", id)) : "";
}

}  // namespace Corvane::KeldarFootball
