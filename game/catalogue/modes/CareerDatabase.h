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
/// The kinds of training levels. Completing all levels of one kind earns its achievement.
enum class BasicsPracticeType { Unknown, Movement, Pass, Shoot, Kick, Defend, Trick, Special };

/// A node of the training map.
struct CareerDefinition : BaseCareerDefinition {
    static void Describe(Type<CareerDefinition>& type);

    CareerNodeType type = CareerNodeType::Unknown;
    BasicsPracticeType pratciseType = BasicsPracticeType::Unknown;
    // Text keys if `isLocalized`. An empty one stands for the node's default key, such as "career_12_short".
    std::string label;  ///< on the map
    std::string description;
    int requiredLevel = 0;           ///< the XP level that a locked node displays
    int nextNodeId = 0;              ///< the map scrolls there next; 0: nowhere
    std::vector<int> previousNodes;  ///< the node opens once all of them are completed

    /// Whether the node is on the path of the map. Other modes open the remaining nodes.
    bool IsUsed() const;

    std::string LocalizedLabel() const;
    std::string LocalizedTitle() const override;
    std::string LocalizedDescription() const;
    std::string LocalizedLongDescription() const override;
    std::string LocalizedLongDescriptionSwipe() const override;
    /// States which XP level unlocks the node.
    std::string LocalizedDescriptionLocked() const;

    // The default text keys of a node. Maps of other modes use them too.
    static std::string FormatLocalizedTitleById(int id);
    static std::string FormatLocalizedDescriptionById(int id);
    static std::string FormatLocalizedLongDescriptionById(int id);
    static std::string FormatLocalizedLongDescriptionSwipeById(int id);

private:
    std::string LocalizeText(std::string_view text, const std::string& ownKey) const;
};

/// The training map. Its nodes are in the order of the path.
struct CareerDatabase : BaseLevelDatabase<CareerDefinition> {
    static void Describe(Type<CareerDatabase>& type);

    /// The first node that plays the drill, or nullptr.
    const CareerDefinition* GetCareerByPratcise(int pratcise) const;
    /// All levels of a kind, completed or not. The caller has to check that.
    std::vector<const CareerDefinition*> AllPratcisesOfTypeComplete(BasicsPracticeType type) const;
};
template <>
inline constexpr std::string_view DatabaseName<CareerDatabase> = "career";

}  // namespace Corvane::KeldarFootball
