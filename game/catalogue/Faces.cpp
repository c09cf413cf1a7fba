#include "game/catalogue/Faces.h"

namespace Corvane::KeldarFootball {

void FaceDefinition::Describe(Type<FaceDefinition>& type) {
    type.Base<BaseDatabaseDefinition>();
    type.Field("position", &FaceDefinition::position);
    type.Field("side", &FaceDefinition::side);
    type.Field("headElementId", &FaceDefinition::headElementId);
    type.Field("faceTexture", &FaceDefinition::faceTexture);
    type.Field("skinTexture", &FaceDefinition::skinTexture);
    type.Field("hairElementId", &FaceDefinition::hairElementId);
    type.Field("hairTexture", &FaceDefinition::hairTexture);
    type.Field("beardElementId", &FaceDefinition::beardElementId);
    type.Field("beardTexture", &FaceDefinition::beardTexture);
    type.Field("fallbackTexture", &FaceDefinition::fallbackTexture);
}

void HairDefinition::Describe(Type<HairDefinition>& type) {
    type.Field("color", &HairDefinition::color);
    type.Field("texture", &HairDefinition::texture);
}

void HairGroupDefinition::Describe(Type<HairGroupDefinition>& type) {
    type.Base<BaseDatabaseDefinition>();
    type.Field("hairGroup", &HairGroupDefinition::hairGroup);
    type.Field("hair", &HairGroupDefinition::hair);
}

void BeardDefinition::Describe(Type<BeardDefinition>& type) {
    type.Base<BaseDatabaseDefinition>();
    type.Field("color", &BeardDefinition::color);
    type.Field("texture", &BeardDefinition::texture);
}

void FaceDatabase::Describe(Type<FaceDatabase>& type) {
    type.Base<BaseLevelDatabase<FaceDefinition>>();
    type.Field("hairGroups", &FaceDatabase::hairGroups);
    type.Field("beard", &FaceDatabase::beard);
    type.Field("defaultHomeFace", &FaceDatabase::defaultHomeFace);
    type.Field("defaultHomeSkin", &FaceDatabase::defaultHomeSkin);
    type.Field("defaultHomeHeadElementId", &FaceDatabase::defaultHomeHeadElementId);
    type.Field("defaultAwayFace", &FaceDatabase::defaultAwayFace);
    type.Field("defaultAwaySkin", &FaceDatabase::defaultAwaySkin);
    type.Field("defaultAwayHeadElementId", &FaceDatabase::defaultAwayHeadElementId);
    type.Field("defaultFallbackFace", &FaceDatabase::defaultFallbackFace);
}

const FaceDefinition* FaceDatabase::GetFaceByRole(PlayerRolePosition position, PlayerRoleSide side) const {
    const auto fits = [&](const FaceDefinition& face) { return face.position == position && face.side == side; };
    const auto found = std::ranges::find_if(levels, fits);
    return found == levels.end() ? nullptr : &*found;
}

const HairDefinition* FaceDatabase::GetHairTexture(KitElementHairGroup group) const {
    const auto found = std::ranges::find(hairGroups, group, &HairGroupDefinition::hairGroup);
    if (found == hairGroups.end() || found->hair.empty()) {
        Log::Info("Hair returns null - group " + std::string(EnumName(group)));
        return nullptr;
    }
    const int count = int(found->hair.size());
    return &found->hair[size_t(count == 1 ? 0 : World::Get().random.Range(0, count))];
}

const Asset<Picture>* FaceDatabase::GetBeardTexture(HairColor color) const {
    const auto found = std::ranges::find(beard, color, &BeardDefinition::color);
    if (found != beard.end()) return &found->texture;
    Log::Info("Beard returns null lol");
    return nullptr;
}

}  // namespace Corvane::KeldarFootball
