#include "game/catalogue/Faces.h"

namespace Corvane::KeldarFootball {

void FaceDefinition::Describe(Type<FaceDefinition>& type) {
    type.Base<BaseDatabaseDefinition>();
    type.Fields<&FaceDefinition::position, &FaceDefinition::side, &FaceDefinition::headElementId,
                &FaceDefinition::faceTexture, &FaceDefinition::skinTexture, &FaceDefinition::hairElementId,
                &FaceDefinition::hairTexture, &FaceDefinition::beardElementId, &FaceDefinition::beardTexture,
                &FaceDefinition::fallbackTexture>();
}

void HairDefinition::Describe(Type<HairDefinition>& type) {
    type.Fields<&HairDefinition::color, &HairDefinition::texture>();
}

void HairGroupDefinition::Describe(Type<HairGroupDefinition>& type) {
    type.Base<BaseDatabaseDefinition>();
    type.Fields<&HairGroupDefinition::hairGroup, &HairGroupDefinition::hair>();
}

void BeardDefinition::Describe(Type<BeardDefinition>& type) {
    type.Base<BaseDatabaseDefinition>();
    type.Fields<&BeardDefinition::color, &BeardDefinition::texture>();
}

void FaceDatabase::Describe(Type<FaceDatabase>& type) {
    type.Base<BaseLevelDatabase<FaceDefinition>>();
    type.Fields<&FaceDatabase::hairGroups, &FaceDatabase::beard, &FaceDatabase::defaultHomeFace,
                &FaceDatabase::defaultHomeSkin, &FaceDatabase::defaultHomeHeadElementId, &FaceDatabase::defaultAwayFace,
                &FaceDatabase::defaultAwaySkin, &FaceDatabase::defaultAwayHeadElementId,
                &FaceDatabase::defaultFallbackFace>();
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
