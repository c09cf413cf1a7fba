#pragma once

#include "game/catalogue/modes/Levels.h"

namespace Corvane::KeldarFootball {

/// What a node of a cup's map is.
enum class CupNodeType {
    Unknown,
    NormalMode,    ///< a level with up to three stars
    Interactive,   ///< the player picks his side
    QualifyFinal,  ///< completed by itself, once he has stars enough
    GroupMatch,
    PlayoffMatch,
    Trophy,
};
/// Where the texts of a level come from.
enum class LevelSourceType {
    None,
    Basics,  ///< a node of the training map: its ranks judge the attempts
};

/// A node of a cup's map. They stand in the order of the road.
struct CupDefinition : BaseChallengeDefinition {
    static void Describe(Type<CupDefinition>& type);

    CupNodeType nodeType = CupNodeType::Unknown;
    int matchId = 0;       ///< PratciseMatchDefinition that a match node plays
    int previousNode = 0;  ///< its completion opens this one; 0: something else does
    LevelSourceType sourceType = LevelSourceType::None;
    int sourceId = 0;
    std::string texts;  ///< of a node without a source: "euro_3" has "euro_3_title" and so on

    bool IsMatch() const { return nodeType == CupNodeType::GroupMatch || nodeType == CupNodeType::PlayoffMatch; }
    bool ReplaysTraining() const override { return sourceType == LevelSourceType::Basics; }

    std::string LocalizedTitle() const override;
    std::string LocalizedLongDescription() const override;
    std::string LocalizedLongDescriptionSwipe() const override;
};

struct CupDatabase : BaseLevelDatabase<CupDefinition> {
    static void Describe(Type<CupDatabase>& type);
};

}  // namespace Corvane::KeldarFootball
