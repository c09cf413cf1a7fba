#pragma once

#include "game/catalogue/LazyPicture.h"

namespace Corvane::KeldarFootball {

/// Bit flags for a team's region.
enum class TeamTypeFlag { None = 0, Europe = 2, America = 4, Other = 8 };
enum class TeamJerseyType { Dark, Light };
enum class UEFAAssociation {
    Unknown,
    Spain,
    England,
    Germany,
    Russia,
    Belgium,
    Serbia,
    France,
    Italy,
    Ukraine,
    Netherlands,
    Turkey,
    Portugal,
    Greece,
    Croatia,
    Austria,
    CzechRepublic,
    Hungary,
    Denmark,
    Sweden,
    Switzerland,
    Scotland,
    Israel,
    SaudiArabia,
};

/// One of a team's kits. Its id is also the id of the Kit that defines its design.
struct TeamJersey {
    static void Describe(Type<TeamJersey>& type);
    int id = 0;
    TeamJerseyType type = TeamJerseyType::Dark;
    Color nameColor{0, 0, 0, 1};     ///< colour of names printed on the shirt
    LazyPicture refTexture;          ///< shirt texture for 3D footballers
    LazyPicture refFallbackTexture;  ///< shirt texture for older models
    LazyPicture refRenderSprite;     ///< icon for menus

    using PicturePtr = LazyPicture::PicturePtr;
    using Callback = LazyPicture::Callback;
    bool GetOrLoadTexture(PicturePtr& texture, Callback callback = {}) const;
    bool GetOrLoadFallbackTexture(PicturePtr& texture, Callback callback = {}) const;
    bool GetOrLoadRenderSprite(PicturePtr& sprite, Callback callback = {}) const;
    /// Releases all images of the kit. Returns true if any of them was loaded.
    bool Unload() const;
};

struct TeamAttributes {
    static void Describe(Type<TeamAttributes>& type);
    int attack = 75, midfield = 75, defense = 75;
    int Overall() const { return (attack + midfield + defense) / 3; }
};

struct TeamDefinition {
    static void Describe(Type<TeamDefinition>& type);
    /// The text key of a nation's name, where {0} is the team id.
    static constexpr std::string_view LocNameFormat = "nation_{0}";

    std::string name;          ///< for clubs; the names of nations are localized
    std::string shortName;     ///< for nations, a text key; may be empty
    std::string shortestName;  ///< for the scoreboard
    int id = 0;
    int faceId = 0;           ///< for footballers without a face of their own
    int selectionFaceId = 0;  ///< a face for team selection screens; currently unused
    int nationality = 0;
    UEFAAssociation association = UEFAAssociation::Unknown;
    TeamType type = TeamType::Nation;
    int typeFlag = 0;  ///< bitmask of TeamTypeFlag
    LazyPicture refFlag, refAlternateFlag;
    Color color{0, 230 / 255.0f, 235 / 255.0f, 80 / 255.0f};
    Color alternateColor{1, 1, 1, 80 / 255.0f};
    int gkJerseyId = 0, gkAlternateJerseyId = 0;  ///< the alternate kit is worn if the main one clashes
    TeamJersey homeJersey, awayJersey;
    TeamAttributes stats;

    /// The localized name of the team. Empty for a nation without a translation.
    std::string Name() const;
    std::string ShortName() const;
    bool HasType(TeamTypeFlag flag) const { return (typeFlag & int(flag)) != 0; }
    /// The localized name of the team's region.
    std::string GetTypeName() const;

    LazyPicture::PicturePtr Flag() const { return refFlag.Get(); }
    LazyPicture::PicturePtr AlternateFlag() const { return refAlternateFlag.Get(); }
    bool GetOrLoadFlag(LazyPicture::PicturePtr& sprite, LazyPicture::Callback callback = {}) const;
    bool GetOrLoadAltFlag(LazyPicture::PicturePtr& sprite, LazyPicture::Callback callback = {}) const;
    bool UnloadFlag() const { return refFlag.Unload(); }
    bool UnloadAltFlag() const { return refAlternateFlag.Unload(); }

    /// The kit that contrasts with the opponents' kit: the away kit if the home kit is equally dark or light, otherwise
    /// the home kit.
    const TeamJersey& GetCorrectJersey(TeamJerseyType otherJersey) const;
    /// Releases the images of both kits.
    void UnloadAll() const;
};

}  // namespace Corvane::KeldarFootball
