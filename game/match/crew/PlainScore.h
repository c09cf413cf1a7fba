#pragma once

#include "engine/ui/Graphic.h"
#include "game/match/director/MatchCrew.h"

namespace Corvane::KeldarFootball {

/// Who plays, and the score in figures.
class PlainScore : public Component, public MatchCrew {
public:
    static void Describe(Type<PlainScore>& type);

    void SetUp(Game& match) override;
    void ScoreChanged() override;

private:
    Ref<Text> home, score, away;
};

}  // namespace Corvane::KeldarFootball
