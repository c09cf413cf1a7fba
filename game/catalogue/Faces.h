#pragma once

#include "engine/content/Picture.h"
#include "game/catalogue/KitElements.h"
#include "game/foundation/basics/Database.h"

namespace Corvane::KeldarFootball {

enum class HairColor { LightBlonde, DarkBlonde, LightBrown, DarkBrown };

/// The head of a footballer or referee: the ids of its model parts (0 for none) and their textures.
struct FaceDefinition : BaseDatabaseDefinition {
    static void Describe(Type<FaceDefinition>& type);
    PlayerRolePosition position = PlayerRolePosition::None;
    PlayerRoleSide side = PlayerRoleSide::None;
    int headElementId = 0;
    Asset<Picture> faceTexture;
    Asset<Picture> skinTexture;  ///< required: a face without a skin texture is ignored
    int hairElementId = 0;
    Asset<Picture> hairTexture;
    int beardElementId = 0;
    Asset<Picture> beardTexture;
    Asset<Picture> fallbackTexture;  ///< for older footballer models
};

struct HairDefinition {
    static void Describe(Type<HairDefinition>& type);
    HairColor color = HairColor::LightBlonde;
    Asset<Picture> texture;
};

struct HairGroupDefinition : BaseDatabaseDefinition {
    static void Describe(Type<HairGroupDefinition>& type);
    KitElementHairGroup hairGroup = KitElementHairGroup::Unknown;
    std::vector<HairDefinition> hair;
};

struct BeardDefinition : BaseDatabaseDefinition {
    static void Describe(Type<BeardDefinition>& type);
    HairColor color = HairColor::LightBlonde;
    Asset<Picture> texture;
};

/// All faces. Also contains hair and beard textures for footballers without their own, and default faces for the home
/// and the away team.
struct FaceDatabase : BaseLevelDatabase<FaceDefinition> {
    static void Describe(Type<FaceDatabase>& type);
    std::vector<HairGroupDefinition> hairGroups;
    std::vector<BeardDefinition> beard;
    Asset<Picture> defaultHomeFace, defaultHomeSkin;
    int defaultHomeHeadElementId = 0;
    Asset<Picture> defaultAwayFace, defaultAwaySkin;
    int defaultAwayHeadElementId = 0;
    Asset<Picture> defaultFallbackFace;

    const FaceDefinition* GetFaceByRole(PlayerRolePosition position, PlayerRoleSide side) const;
    const FaceDefinition* DefaultFace() const { return GetFaceByRole(PlayerRolePosition::None, PlayerRoleSide::None); }
    /// A random hair texture from the group, or nullptr if the group has none.
    const HairDefinition* GetHairTexture(KitElementHairGroup group) const;
    const Asset<Picture>* GetBeardTexture(HairColor color) const;
};
template <>
inline constexpr std::string_view DatabaseName<FaceDatabase> = "faces";

}  // namespace Corvane::KeldarFootball
