#include "game/catalogue/KitElements.h"

namespace Corvane::KeldarFootball {

void KitElementPrerequisite::Describe(Type<KitElementPrerequisite>& type) {
    type.Fields<&KitElementPrerequisite::elementId, &KitElementPrerequisite::type>();
}

void KitElement::Describe(Type<KitElement>& type) {
    type.Fields<&KitElement::name, &KitElement::id, &KitElement::group, &KitElement::type, &KitElement::headGroup,
                &KitElement::hairGroup, &KitElement::typeIndex, &KitElement::head, &KitElement::gkReq,
                &KitElement::cptReq, &KitElement::isLowPoly, &KitElement::lowPolyChildId, &KitElement::prerequisites>();
}

void SoccerPlayerBuilderSettings::Describe(Type<SoccerPlayerBuilderSettings>& type) {
    type.Fields<&SoccerPlayerBuilderSettings::hairMaterial, &SoccerPlayerBuilderSettings::skinMaterial,
                &SoccerPlayerBuilderSettings::kitMaterial, &SoccerPlayerBuilderSettings::beardMaterial,
                &SoccerPlayerBuilderSettings::glovesMaterial, &SoccerPlayerBuilderSettings::elements>();
}

const KitElement* SoccerPlayerBuilderSettings::GetElementById(int id) const {
    const auto found = std::ranges::find(elements, id, &KitElement::id);
    return found == elements.end() ? nullptr : &*found;
}

void PlayerKitElement::Describe(Type<PlayerKitElement>& type) {
    type.Fields<&PlayerKitElement::elementId, &PlayerKitElement::type, &PlayerKitElement::typeIndex,
                &PlayerKitElement::lowPoly, &PlayerKitElement::headGroup, &PlayerKitElement::hairGroup>();
}

namespace {
const ComponentRegistration<PlayerKitElement> kPlayerKitElement;
}

}  // namespace Corvane::KeldarFootball
