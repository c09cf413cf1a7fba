#include "game/catalogue/TeamDefinition.h"

#include "engine/base/Format.h"
#include "game/foundation/texts/Loc.h"

namespace Corvane::KeldarFootball {

void TeamJersey::Describe(Type<TeamJersey>& type) {
    type.Fields<&TeamJersey::id, &TeamJersey::type, &TeamJersey::nameColor, &TeamJersey::refTexture,
                &TeamJersey::refFallbackTexture, &TeamJersey::refRenderSprite>();
}

void TeamAttributes::Describe(Type<TeamAttributes>& type) {
    type.Fields<&TeamAttributes::attack, &TeamAttributes::midfield, &TeamAttributes::defense>();
}

void TeamDefinition::Describe(Type<TeamDefinition>& type) {
    type.Fields<&TeamDefinition::name, &TeamDefinition::shortName, &TeamDefinition::shortestName, &TeamDefinition::id,
                &TeamDefinition::faceId, &TeamDefinition::selectionFaceId, &TeamDefinition::nationality,
                &TeamDefinition::association, &TeamDefinition::type, &TeamDefinition::typeFlag,
                &TeamDefinition::refFlag, &TeamDefinition::refAlternateFlag, &TeamDefinition::color,
                &TeamDefinition::alternateColor, &TeamDefinition::gkJerseyId, &TeamDefinition::gkAlternateJerseyId,
                &TeamDefinition::homeJersey, &TeamDefinition::awayJersey, &TeamDefinition::stats>();
}

bool TeamJersey::GetOrLoadTexture(PicturePtr& texture, Callback callback) const {
    return refTexture.GetOrLoad(texture, std::move(callback));
}
bool TeamJersey::GetOrLoadFallbackTexture(PicturePtr& texture, Callback callback) const {
    return refFallbackTexture.GetOrLoad(texture, std::move(callback));
}
bool TeamJersey::GetOrLoadRenderSprite(PicturePtr& sprite, Callback callback) const {
    return refRenderSprite.GetOrLoad(sprite, std::move(callback));
}

bool TeamJersey::Unload() const {
    const bool wasLoaded[] = {refTexture.Unload(), refRenderSprite.Unload(), refFallbackTexture.Unload()};
    return std::ranges::count(wasLoaded, true) > 0;
}

std::string TeamDefinition::Name() const {
    return type == TeamType::Club ? name : Loc::Get(Format(LocNameFormat, id), "");
}

std::string TeamDefinition::ShortName() const {
    if (shortName.empty()) return Name();
    return type == TeamType::Club ? shortName : Loc::Get(shortName);
}

std::string TeamDefinition::GetTypeName() const {
    constexpr std::pair<TeamTypeFlag, std::string_view> kRegions[] = {
        {TeamTypeFlag::Europe, "label_europe"},
        {TeamTypeFlag::America, "label_america"},
        {TeamTypeFlag::Other, "label_others"},
    };
    for (const auto& [flag, key] : kRegions) {
        if (HasType(flag)) return Loc::Get(key);
    }
    return "No group type!";
}

bool TeamDefinition::GetOrLoadFlag(LazyPicture::PicturePtr& sprite, LazyPicture::Callback callback) const {
    return refFlag.GetOrLoad(sprite, std::move(callback));
}
bool TeamDefinition::GetOrLoadAltFlag(LazyPicture::PicturePtr& sprite, LazyPicture::Callback callback) const {
    return refAlternateFlag.GetOrLoad(sprite, std::move(callback));
}

const TeamJersey& TeamDefinition::GetCorrectJersey(TeamJerseyType otherJersey) const {
    return otherJersey == homeJersey.type ? awayJersey : homeJersey;
}

void TeamDefinition::UnloadAll() const {
    homeJersey.Unload();
    awayJersey.Unload();
}

}  // namespace Corvane::KeldarFootball
