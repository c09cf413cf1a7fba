#include "MovingPoints.h"

namespace Corvane::KeldarFootball {

namespace {

TEST_F(MovingPoints, PlayAMatch) {
    int passes = 0, shots = 0, goals = 0, stops[5] = {};
    match->Passed.Subscribe(&passes, [&](TeamSide) { ++passes; });
    match->Shot.Subscribe(&shots, [&](TeamSide) { ++shots; });
    match->Scored.Subscribe(&goals, [&](Team&) { ++goals; });
    match->Stopped.Subscribe(stops, [&](Restart restart, Team&) { ++stops[int(restart)]; });
    int arrived = 0, lost = 0;
    double playTime = 0;
    const auto began = std::chrono::steady_clock::now();
    world.random.Seed(getenv("SEED") ? atoi(getenv("SEED")) : 1);
    while (playTime < 240 * 10) {
        world.RunFrame();
        if (match->IsPlaying()) playTime += 1 / 60.0;
        if (getenv("TRACE") && int(playTime * 60) % 30 == 0) {
            auto* o = dynamic_cast<SoccerPlayer*>(ball->Owner());
            std::printf("%6.1f ball %6.1f %5.1f %6.1f owner %d%s restart %d line %.2f %.2f\n", playTime, ball->Position().x, ball->Position().y,
                        ball->Position().z, o ? o->PlayerNumber() : 0, o ? o->ParentTeam()->fieldSide == FieldSide::Left ? "L" : "R" : "-",
                        int(match->NextRestart()), dynamic_cast<AI::v2::AiTestTeam*>(director->TeamA().TeamAI())->LerpPosition(),
                        dynamic_cast<AI::v2::AiTestTeam*>(director->TeamB().TeamAI())->LerpPosition());
        }
        if (getenv("LIMIT") && world.clock.Time() > atof(getenv("LIMIT"))) break;
    }
    const double took = std::chrono::duration<double>(std::chrono::steady_clock::now() - began).count();
    std::printf("passes %d arrived %d lost %d shots %d goals %d kickoff %d throw %d goalkick %d corner %d speed %.0f\n", passes, arrived, lost,
                shots, goals, stops[1], stops[2], stops[3], stops[4], world.clock.RealTime() / took);
}

}  // namespace

}  // namespace Corvane::KeldarFootball
