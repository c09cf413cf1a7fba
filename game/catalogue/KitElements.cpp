#include "game/catalogue/KitElements.h"

namespace Corvane::KeldarFootball {

void KitElementPrerequisite::Describe(Type<KitElementPrerequisite>& type) {
    type.Field("elementId", &KitElementPrerequisite::elementId);
    type.Field("type", &KitElementPrerequisite::type);
}

void KitElement::Describe(Type<KitElement>& type) {
    type.Field("name", &KitElement::name);
    type.Field("id", &KitElement::id);
    type.Field("group", &KitElement::group);
    type.Field("type", &KitElement::type);
    type.Field("headGroup", &KitElement::headGroup);
    type.Field("hairGroup", &KitElement::hairGroup);
    type.Field("typeIndex", &KitElement::typeIndex);
    type.Field("head", &KitElement::head);
    type.Field("gkReq", &KitElement::gkReq);
    type.Field("cptReq", &KitElement::cptReq);
    type.Field("isLowPoly", &KitElement::isLowPoly);
    type.Field("lowPolyChildId", &KitElement::lowPolyChildId);
    type.Field("prerequisites", &KitElement::prerequisites);
}

void SoccerPlayerBuilderSettings::Describe(Type<SoccerPlayerBuilderSettings>& type) {
    type.Field("hairMaterial", &SoccerPlayerBuilderSettings::hairMaterial);
    type.Field("skinMaterial", &SoccerPlayerBuilderSettings::skinMaterial);
    type.Field("kitMaterial", &SoccerPlayerBuilderSettings::kitMaterial);
    type.Field("beardMaterial", &SoccerPlayerBuilderSettings::beardMaterial);
    type.Field("glovesMaterial", &SoccerPlayerBuilderSettings::glovesMaterial);
    type.Field("elements", &SoccerPlayerBuilderSettings::elements);
}

const KitElement* SoccerPlayerBuilderSettings::GetElementById(int id) const {
    const auto found = std::ranges::find(elements, id, &KitElement::id);
    return found == elements.end() ? nullptr : &*found;
}

void PlayerKitElement::Describe(Type<PlayerKitElement>& type) {
    type.Field("elementId", &PlayerKitElement::elementId);
    type.Field("type", &PlayerKitElement::type);
    type.Field("typeIndex", &PlayerKitElement::typeIndex);
    type.Field("lowPoly", &PlayerKitElement::lowPoly);
    type.Field("headGroup", &PlayerKitElement::headGroup);
    type.Field("hairGroup", &PlayerKitElement::hairGroup);
}

namespace {
const Register<PlayerKitElement> kPlayerKitElement;
}

}  // namespace Corvane::KeldarFootball
