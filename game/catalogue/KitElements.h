#pragma once

#include <optional>

#include "engine/draw/people/Figure.h"
#include "game/foundation/basics/Database.h"

namespace Corvane::KeldarFootball {

// The parts of a footballer's 3D model, and the rules for combining them.

enum class KitElementGroup { Unknown, Hair, Skin, Kit, Gloves, Beard, Body };
enum class KitElementType { Unknown, Head, Body, Beard, Hair, Gloves, CaptainArmband, Eyes };
/// Bit flags for head shapes. Hair and other parts only fit some of them.
enum class KitElementHeadGroup {
    Unknown = 0,
    A = 1 << 0,
    B = 1 << 1,
    C = 1 << 2,
    D = 1 << 3,
    E = 1 << 4,
    F = 1 << 5,
    G = 1 << 6,
    H = 1 << 7,
    I = 1 << 8,
    J = 1 << 9,
    K = 1 << 10,
    L = 1 << 11,
    M = 1 << 12,
    N = 1 << 13,
};
enum class KitElementHairGroup {
    Unknown,
    Afro,
    Asian,
    Bald,
    Basic,
    Cop,
    Default,
    Long,
    Varlo,
    Mohawk,
    Dravik,
    Quelby,
    Short,
    Spikes,
    Square,
};
enum class KitElementGkReqType { None, Yes, No };   ///< Yes: goalkeepers only. No: outfield players only
enum class KitElementCptReqType { None, Yes, No };  ///< Yes: captains only. No: never captains
enum class KitElementPrerequisiteType { None, MatchType, MatchBoth, MatchIfExists, MatchIfNotExists };

struct KitElementPrerequisite {
    static void Describe(Type<KitElementPrerequisite>& type);
    int elementId = 0;
    KitElementPrerequisiteType type = KitElementPrerequisiteType::None;
};

/// A body part or piece of kit in a footballer's 3D model.
struct KitElement {
    static void Describe(Type<KitElement>& type);
    std::string name;
    int id = 0;
    KitElementGroup group = KitElementGroup::Unknown;
    KitElementType type = KitElementType::Unknown;
    int headGroup = 0;  ///< bitmask of KitElementHeadGroup
    KitElementHairGroup hairGroup = KitElementHairGroup::Unknown;
    int typeIndex = 0;  ///< index among parts of the same type; for hair and beards, their number in FigureShape
    FigureShape head;   ///< proportions, if the part is a head
    KitElementGkReqType gkReq = KitElementGkReqType::None;
    KitElementCptReqType cptReq = KitElementCptReqType::None;
    bool isLowPoly = false;
    int lowPolyChildId = 0;                                            ///< id of the low-detail version
    std::optional<std::vector<KitElementPrerequisite>> prerequisites;  ///< unset: always fits; empty: never fits

    /// Whether the part fits all head shapes in the mask.
    bool HasHeadGroup(int mask) const { return (headGroup & mask) == mask; }
};

/// All parts of the 3D model of a footballer, and their default materials.
struct SoccerPlayerBuilderSettings {
    static void Describe(Type<SoccerPlayerBuilderSettings>& type);
    Material hairMaterial, skinMaterial, kitMaterial, beardMaterial, glovesMaterial;
    std::vector<KitElement> elements;

    const KitElement* GetElementById(int id) const;
};
template <>
inline constexpr std::string_view DatabaseName<SoccerPlayerBuilderSettings> = "kit_elements";

/// Attached to a mesh of the footballer model. Identifies the KitElement that the mesh represents.
class PlayerKitElement : public Component {
public:
    static void Describe(Type<PlayerKitElement>& type);
    int elementId = 0;
    KitElementType type = KitElementType::Unknown;
    int typeIndex = 0;
    bool lowPoly = false;
    int headGroup = 0;  ///< bitmask of KitElementHeadGroup
    KitElementHairGroup hairGroup = KitElementHairGroup::Unknown;

    bool HasHeadGroup(int mask) const { return (headGroup & mask) == mask; }
};

}  // namespace Corvane::KeldarFootball
