#pragma once

#include "game/catalogue/modes/Levels.h"

namespace Corvane::KeldarFootball {

enum class CupNodeType {
    Unknown,
    NormalMode,    ///< a level with up to three stars
    Interactive,   ///< the player chooses a team
    QualifyFinal,  ///< completes automatically once the player has enough stars
    GroupMatch,
    PlayoffMatch,
    Trophy,
};
/// The source of a level's texts.
enum class LevelSourceType {
    None,
    Basics,  ///< a node of the training map; its ranks are based on attempts
};

/// A node on a cup's map, such as a level, a match or a trophy.
struct CupDefinition : BaseChallengeDefinition {
    static void Describe(Type<CupDefinition>& type);

    CupNodeType nodeType = CupNodeType::Unknown;
    int matchId = 0;       ///< the PratciseMatchDefinition of a match node
    int previousNode = 0;  ///< the node that unlocks this one when completed; 0: unlocked by other means
    LevelSourceType sourceType = LevelSourceType::None;
    int sourceId = 0;
    std::string textKeyPrefix;  ///< text key prefix if there is no source, such as "euro_3" in "euro_3_title"

    bool IsMatch() const { return nodeType == CupNodeType::GroupMatch || nodeType == CupNodeType::PlayoffMatch; }
    bool IsReusedTrainingLevel() const override { return sourceType == LevelSourceType::Basics; }

    std::string LocalizedTitle() const override;
    std::string LocalizedLongDescription() const override;
    std::string LocalizedLongDescriptionSwipe() const override;
};

struct CupDatabase : BaseLevelDatabase<CupDefinition> {
    static void Describe(Type<CupDatabase>& type);
};

}  // namespace Corvane::KeldarFootball
