#include "game/catalogue/modes/CupDatabase.h"

#include "game/catalogue/modes/CareerDatabase.h"
#include "game/foundation/texts/Loc.h"

namespace Corvane::KeldarFootball {

namespace {

using TextOfNode = std::string (BaseCareerDefinition::*)() const;

/// A localized text of a node on a cup's map. `ending` is the suffix of its text key, such as "_title". If the node
/// reuses a training level, returns the result of `text` for that level instead.
std::string TextOf(const CupDefinition& node, TextOfNode text, std::string_view ending) {
    if (!node.isLocalized) return {};
    if (node.sourceType == LevelSourceType::None) return Loc::Get(node.textKeyPrefix + std::string(ending));
    const CareerDefinition* source = Database::Get<CareerDatabase>().GetLevelDataById(node.sourceId);
    return source ? (source->*text)() : std::string(Loc::NotTranslated);
}

}  // namespace

void CupDefinition::Describe(Type<CupDefinition>& type) {
    type.Base<BaseChallengeDefinition>();
    type.Fields<&CupDefinition::nodeType, &CupDefinition::matchId, &CupDefinition::previousNode,
                &CupDefinition::sourceType, &CupDefinition::sourceId, &CupDefinition::textKeyPrefix>();
}

void CupDatabase::Describe(Type<CupDatabase>& type) { type.Base<BaseLevelDatabase<CupDefinition>>(); }

std::string CupDefinition::LocalizedTitle() const {
    if (!title.empty()) return isLocalized ? Loc::Get(title) : title;
    return TextOf(*this, &BaseCareerDefinition::LocalizedTitle, "_title");
}
std::string CupDefinition::LocalizedLongDescription() const {
    return TextOf(*this, &BaseCareerDefinition::LocalizedLongDescription, "_long");
}
std::string CupDefinition::LocalizedLongDescriptionSwipe() const {
    if (sourceType == LevelSourceType::None && !Loc::KeyFound(textKeyPrefix + "_long_swipe"))
        return LocalizedLongDescription();
    return TextOf(*this, &BaseCareerDefinition::LocalizedLongDescriptionSwipe, "_long_swipe");
}

}  // namespace Corvane::KeldarFootball
