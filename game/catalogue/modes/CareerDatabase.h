#pragma once

#include "game/catalogue/modes/Levels.h"

namespace Corvane::KeldarFootball {

enum class CareerNodeType {
    Unknown,
    Info,
    Interactive,  ///< the player chooses a club
    Pratcise,     ///< a level that gives XP
    Reward,       ///< a trophy
    Special,      ///< a level without XP
};
/// The types of training levels. Completing all levels of a type earns an achievement.
enum class BasicsPracticeType { Unknown, Movement, Pass, Shoot, Kick, Defend, Trick, Special };

/// A node on the training map.
struct CareerDefinition : BaseCareerDefinition {
    static void Describe(Type<CareerDefinition>& type);

    CareerNodeType type = CareerNodeType::Unknown;
    BasicsPracticeType pratciseType = BasicsPracticeType::Unknown;
    // The node's texts. If `isLocalized` is true, these are text keys, and an empty one selects the default key, such
    // as "career_12_short".
    std::string label;  ///< shown on the map
    std::string description;
    int requiredLevel = 0;           ///< the XP level shown for a locked Special node
    int nextNodeId = 0;              ///< the node that the map scrolls to next; 0: none
    std::vector<int> previousNodes;  ///< all of these must be completed to unlock the node

    /// Whether the node is on the map's path. False for special levels, which are unlocked by claiming trophies.
    bool IsUsed() const;

    std::string LocalizedLabel() const;
    std::string LocalizedTitle() const override;
    std::string LocalizedDescription() const;
    std::string LocalizedLongDescription() const override;
    std::string LocalizedLongDescriptionSwipe() const override;
    /// The text shown while a special level is locked. It mentions the XP level `requiredLevel`.
    std::string LocalizedDescriptionLocked() const;

    // A node's default text keys.
    static std::string FormatLocalizedTitleById(int id);
    static std::string FormatLocalizedDescriptionById(int id);
    static std::string FormatLocalizedLongDescriptionById(int id);
    static std::string FormatLocalizedLongDescriptionSwipeById(int id);

private:
    std::string LocalizeText(std::string_view text, const std::string& defaultKey) const;
};

/// All nodes of the training map, in path order.
struct CareerDatabase : BaseLevelDatabase<CareerDefinition> {
    static void Describe(Type<CareerDatabase>& type);

    /// The first node that uses the drill with this id, or nullptr.
    const CareerDefinition* GetCareerByPratcise(int pratcise) const;
    /// All levels of a type, whether they are completed or not.
    std::vector<const CareerDefinition*> AllPratcisesOfTypeComplete(BasicsPracticeType type) const;
};
template <>
inline constexpr std::string_view DatabaseName<CareerDatabase> = "career";

}  // namespace Corvane::KeldarFootball
