#pragma once

#include "engine/draw/Effects.h"
#include "game/match/director/MatchCrew.h"
#include "game/pitch/stadium/StadiumScenery.h"

namespace Corvane::KeldarFootball {

struct Kit;

/// What a side wears in a match.
const Kit& KitOf(const Game& match, TeamSide side);

/// The people in the stands of a match: dressed like the teams, restless near a goal, and on their feet after one.
class Stands : public Component, public MatchCrew {
public:
    static void Describe(Type<Stands>& type);

    void SetUp(Game& match) override;
    void Goal(const GoalNotice& notice) override;
    void FilmGoal(SoccerPlayer& scorer, bool isOwn) override;
    void HideGoal() override;
    void Update() override;

private:
    float Wanted() const;

    Ref<Game> match;
    Ref<StadiumScenery> scenery;
    Ref<Emitter> paper;  ///< falls where a scorer dances
    float cheering = 0;  ///< seconds for which they still jump
};

}  // namespace Corvane::KeldarFootball
