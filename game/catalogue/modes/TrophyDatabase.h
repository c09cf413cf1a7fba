#pragma once

#include "engine/content/Asset.h"
#include "engine/content/Picture.h"
#include "game/foundation/basics/Database.h"

namespace Corvane::KeldarFootball {

enum class TrophyColor { Blue, Purple, DarkBlue, MagentaRed, BlueCyan };

/// The appearance of trophy cards of one colour.
struct TrophyColorDefinition {
    static void Describe(Type<TrophyColorDefinition>& type);
    TrophyColor colorType = TrophyColor::Blue;
    Asset<Picture> bgSprite, gradientSprite;
    Color titleBgColor, titleColor;  ///< `titleColor` applies until the trophy is won
};

/// A trophy that can be won in a game mode. Whether it has been won is saved with the training progress, under its
/// `careerId`.
struct TrophyDefinition {
    static void Describe(Type<TrophyDefinition>& type);
    int id = 0;
    std::string trophyName;  ///< not localized
    TrophyColor trophyColor = TrophyColor::Blue;
    int careerId = 0;       ///< 0: can't be won
    int achievementId = 0;  ///< achievement for claiming the trophy; 0: none
    GameType type = GameType::Pratcise;
    Asset<Template> cardTemplate;
    Asset<Template> matchModel;  ///< displayed beside the pitch before the match for the trophy; unset: the ball
    Vec3 trophyHolderLocalPos{0};
    Asset<Picture> trophyLockedSprite, trophyUnlockedSprite;
    bool hidden = false;  ///< not shown in the trophy room
};

/// All trophies, in the order of the trophy room. Lookups return the first match, even if it is hidden.
struct TrophyDatabase {
    static void Describe(Type<TrophyDatabase>& type);

    static constexpr int DivisionStartId = 1100;  ///< the careerId of division 0

    std::vector<TrophyColorDefinition> trophyColors;
    std::vector<TrophyDefinition> trophies;

    /// The number of trophies that aren't hidden.
    int Size() const;
    const std::vector<TrophyDefinition>& AllTrophies() const { return trophies; }
    const TrophyDefinition* GetTrophyById(int id) const;
    const TrophyDefinition* GetTrophyByType(GameType type) const;
    /// Finds a trophy by its `careerId`. For training trophies, this is the id of their node on the training map.
    const TrophyDefinition* GetTrophyByCareerId(int careerId) const;
    const TrophyDefinition* GetTrophyByChallengeDivision(int division) const;
    const TrophyColorDefinition* GetTrophyColorByType(TrophyColor type) const;
};
template <>
inline constexpr std::string_view DatabaseName<TrophyDatabase> = "trophies";

}  // namespace Corvane::KeldarFootball
