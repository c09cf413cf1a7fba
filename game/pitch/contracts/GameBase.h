#pragma once

#include <unordered_map>

#include "game/foundation/basics/GameTypes.h"

namespace Corvane::KeldarFootball {

class RegionFactory;
class SoccerPlayer;
class Team;
class TeamAIBase;

/// Whoever directs play on a pitch: a match, a level, or a scene in which the computer plays alone. It knows how far
/// apart any two footballers are.
class GameBase : public Component {
public:
    static void Describe(Type<GameBase>&) {}
    /// The director of the scene, or none.
    static GameBase* Instance() { return instance; }

    virtual bool IsPlaying() const { return false; }
    virtual class RegionFactory* RegionFactory() const { return nullptr; }
    virtual Team* OtherTeam(const Team*) const { return nullptr; }
    virtual TeamAIBase* OtherTeam(const TeamAIBase*) const { return nullptr; }

    // ---- Distances between footballers, by their ids ----

    struct PlayerInfo {
        float distance = 0;
    };
    /// Makes a record for every pair; two without an id have none.
    void SetAllPlayers(std::span<SoccerPlayer* const> players);
    std::span<const Ref<SoccerPlayer>> AllPlayers() const { return allPlayers; }
    /// Once a frame, before the teams think. Field players who stand in one place make room for each other in play.
    void UpdatePlayerInfo();
    const PlayerInfo* GetPlayerInfo(int myId, int hisId) const;

    void OnCreate() override;

private:
    struct Pair;
    void MakeRoom(const Pair& pair) const;
    static uint64_t PlayerInfoKey(int myId, int hisId) { return uint64_t(uint32_t(myId)) << 32 | uint32_t(hisId); }

    /// Two footballers and the records of either.
    struct Pair {
        Ref<SoccerPlayer> mine, his;
        PlayerInfo *ofMine, *ofHis;
    };
    std::vector<Ref<SoccerPlayer>> allPlayers;
    std::vector<Pair> pairs;
    std::unordered_map<uint64_t, PlayerInfo> playerInfo;
    static inline Ref<GameBase> instance;
};

}  // namespace Corvane::KeldarFootball
