#pragma once

#include "game/pitch/footballer/SoccerPlayer.h"

namespace Corvane::KeldarFootball {

class LevelMode;
class StagedPictures;
struct TeamDefinition;
struct TeamJersey;
struct TeamPlayerDefinition;

/// The team that a level is played with: which club or nation it is, who plays, and what both sides wear.
class LevelTeam {
public:
    /// Finds the team and the kit that the player has chosen for this mode, and kits for his opponents and the
    /// goalkeepers.
    void Choose(LevelMode& mode);
    int Id() const;

    /// Has a footballer dressed by DressEverybody.
    void Add(SoccerPlayer& player) { undressed.push_back(&player); }
    /// Dresses one footballer a frame, since his body takes a while to build.
    Routine DressEverybody();
    /// Prepares those who cheer beside a level that was won: the captain and a team-mate, in the kit that they play in.
    void PrepareWinners(StagedPictures& pictures) const;

private:
    void InitPlayerDefinitions();
    void Dress(SoccerPlayer& player);

    const TeamDefinition* selectedTeam = nullptr;
    const TeamJersey *ownJersey = nullptr, *otherJersey = nullptr, *keeperJersey = nullptr;
    std::array<const TeamPlayerDefinition*, 11> pDefs{};  // the goalkeeper first, then the captain
    int captainId = 0;
    int defCounter = 1;  // whose turn it is, of `pDefs`
    std::vector<Ref<SoccerPlayer>> undressed;
};

}  // namespace Corvane::KeldarFootball
