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
/// Where the texts of a level come from.
enum class LevelSourceType {
    None,
    Basics,  ///< a node of the training map; its ranks are based on attempts
};

/// A node of a cup's map. Nodes are stored in the order of the path.
struct CupDefinition : BaseChallengeDefinition {
    static void Describe(Type<CupDefinition>& type);

    CupNodeType nodeType = CupNodeType::Unknown;
    int matchId = 0;       ///< the PratciseMatchDefinition of a match node
    int previousNode = 0;  ///< completing it opens this node; 0: opened by other means
    LevelSourceType sourceType = LevelSourceType::None;
    int sourceId = 0;
    std::string texts;  ///< prefix of its text keys if it has no source: "euro_3" for "euro_3_title"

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
