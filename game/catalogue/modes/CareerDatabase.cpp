#include "game/catalogue/modes/CareerDatabase.h"

#include "engine/base/Format.h"
#include "engine/base/Text.h"
#include "game/foundation/texts/Loc.h"

namespace Corvane::KeldarFootball {

void CareerDefinition::Describe(Type<CareerDefinition>& type) {
    type.Base<BaseCareerDefinition>();
    type.Fields<&CareerDefinition::type, &CareerDefinition::pratciseType, &CareerDefinition::label,
                &CareerDefinition::description, &CareerDefinition::requiredLevel, &CareerDefinition::nextNodeId,
                &CareerDefinition::previousNodes>();
}

bool CareerDefinition::IsUsed() const {
    return nextNodeId > 0 || std::ranges::any_of(previousNodes, [](int id) { return id > 0; });
}

// ---- Texts ----

std::string CareerDefinition::FormatLocalizedTitleById(int id) { return Format("career_{0}_title", id); }
std::string CareerDefinition::FormatLocalizedDescriptionById(int id) { return Format("career_{0}_short", id); }
std::string CareerDefinition::FormatLocalizedLongDescriptionById(int id) { return Format("career_{0}_long", id); }
std::string CareerDefinition::FormatLocalizedLongDescriptionSwipeById(int id) {
    return Format("career_{0}_long_swipe", id);
}

std::string CareerDefinition::LocalizeText(std::string_view text, const std::string& defaultKey) const {
    if (!isLocalized) return ToUpper(text, Loc::CurrentLanguageLabel());
    return Loc::Get(text.empty() ? std::string_view(defaultKey) : text);
}

std::string CareerDefinition::LocalizedLabel() const { return LocalizeText(label, Format("career_{0}_label", id)); }
std::string CareerDefinition::LocalizedTitle() const { return LocalizeText(title, FormatLocalizedTitleById(id)); }
std::string CareerDefinition::LocalizedDescription() const {
    return LocalizeText(description, FormatLocalizedDescriptionById(id));
}
std::string CareerDefinition::LocalizedLongDescription() const {
    return LocalizeText({}, FormatLocalizedLongDescriptionById(id));
}
std::string CareerDefinition::LocalizedLongDescriptionSwipe() const {
    const std::string key = FormatLocalizedLongDescriptionSwipeById(id);
    return Loc::KeyFound(key) ? LocalizeText({}, key) : LocalizedLongDescription();
}
std::string CareerDefinition::LocalizedDescriptionLocked() const {
    if (!isLocalized) return {};
    return Format(Loc::Get("menu_unlock"), Format(Loc::GetPlural("menu_unlock_num", requiredLevel), requiredLevel));
}

// ---- The map ----

void CareerDatabase::Describe(Type<CareerDatabase>& type) { type.Base<BaseLevelDatabase<CareerDefinition>>(); }

const CareerDefinition* CareerDatabase::GetCareerByPratcise(int pratcise) const {
    const auto found = std::ranges::find(levels, pratcise, &CareerDefinition::pratciseId);
    return pratcise > 0 && found != levels.end() ? &*found : nullptr;
}

std::vector<const CareerDefinition*> CareerDatabase::AllPratcisesOfTypeComplete(BasicsPracticeType type) const {
    std::vector<const CareerDefinition*> found;
    for (const CareerDefinition& node : levels) {
        if (node.pratciseType == type) found.push_back(&node);
    }
    return found;
}

}  // namespace Corvane::KeldarFootball
