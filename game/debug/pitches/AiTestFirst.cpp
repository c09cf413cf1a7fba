// "ai-test/first": two teams with the first-generation AI, which rates the pitch cell by cell. Play starts
// automatically, and pressing G shows how the carrier rates the pitch. In headless runs, the teams play for twenty
// minutes, and a line of stats is printed for each team.

#include "engine/app/App.h"
#include "engine/base/Format.h"
#include "engine/device/Input.h"
#include "game/debug/pitches/AiTest.h"
#include "game/debug/pitches/AiTestBall.h"
#include "game/debug/pitches/GridOverlayToggle.h"
#include "game/debug/pitches/RegionsUI.h"
#include "game/debug/pitches/ReplayManagerAiTest.h"
#include "game/legacy/ai/AIController.h"
#include "game/pitch/team/Team.h"

namespace Corvane::KeldarFootball {

namespace {

class AiTestFirst : public Component {
public:
    static void Describe(Type<AiTestFirst>& type);

    void OnCreate() override;
    void OnStart() override;
    void OnDisable() override;
    void Update() override;
    void LateUpdate() override;

private:
    struct Tally {
        int passes = 0, completed = 0, shots = 0, goals = 0;
    };
    Tally& TallyOf(const Team* team) { return tallies[team == &game->TeamA() ? 0 : 1]; }

    Team* ReplaceTeam(Team& team);
    void BallOwnerChanged(BallOwner* owner);
    void OnScored(const Team* team) { ++TallyOf(team).goals; }
    /// Restarts play with a kick-off if the ball has hardly moved for a while.
    void RestartIfStuck();
    void PrintResults();

    Ref<AI::v2::AiTest> game;
    Ref<ReplayManagerAiTest> replay;
    Ref<RegionsUI> overlay;
    std::vector<Ref<Object>> hidden;  // objects that only later generations support
    std::string teamPrefab, playerPrefab, gkPrefab;

    std::array<Tally, 2> tallies;
    Ref<SoccerPlayer> passer;  // set while his pass is under way
    float time = 0, playedTime = 0;
    Vec3 ballPosition{0};  // where the ball has been resting for `restTime` seconds
    float restTime = 0;
    int stuckCount = 0;
};

const ComponentRegistration<AiTestFirst> kAiTestFirst;

void AiTestFirst::Describe(Type<AiTestFirst>& type) {
    type.Fields<&AiTestFirst::game, &AiTestFirst::replay, &AiTestFirst::overlay, &AiTestFirst::hidden,
                &AiTestFirst::teamPrefab, &AiTestFirst::playerPrefab, &AiTestFirst::gkPrefab>();
}

// ---- Teams ----

void AiTestFirst::OnCreate() {
    SetEnabled(GetObject().GetScene()->options == "first");
    if (!IsEnabled()) return;
    for (Ref<Team>& team : game->teams) team = ReplaceTeam(*team);
    game->playerPrefab = playerPrefab;
    game->gkPrefab = gkPrefab;
    game->replayManager = nullptr;
    replay->SetEnabled(false);
    replay->GetObject().Get<GridOverlayToggle>()->SetEnabled(
        false);  // the footballers of these teams don't share a grid
    for (Object* object : hidden) object->SetActive(false);
}

Team* AiTestFirst::ReplaceTeam(Team& team) {
    team.GetObject().SetActive(false);
    Object* created = GetWorld().Spawn(teamPrefab, nullptr, [&](Object& object) {
        object.SetName(team.GetObject().Name());
        object.Get<Team>()->teamSide = team.teamSide;
        object.Get<Team>()->fieldSide = team.fieldSide;
    });
    return created->Get<Team>();
}

// ---- Play and stats ----

void AiTestFirst::OnStart() {
    GetWorld().GetService<DefaultRunTime>().seconds = 0;
    dynamic_cast<AiTestBall&>(*BallController::Instance()).ignoresPasses = false;
    BallController::Instance()->OwnerChanged.Subscribe<&AiTestFirst::BallOwnerChanged>(this);
    game->GoalScored.Subscribe<&AiTestFirst::OnScored>(this);
}
void AiTestFirst::OnDisable() {
    if (BallController* ball = BallController::Instance()) {
        ball->OwnerChanged.Unsubscribe<&AiTestFirst::BallOwnerChanged>(this);
    }
    if (game) game->GoalScored.Unsubscribe<&AiTestFirst::OnScored>(this);
}

void AiTestFirst::BallOwnerChanged(BallOwner* owner) {
    const SoccerPlayer* former = passer;
    passer = nullptr;
    if (owner) {
        if (owner->Type() == FieldObjectType::FieldPlayer) {
            overlay->SelectPlayer(owner->GetObject().Get<AI::v1::AIController>());
        }
        if (former && owner != former && Team::IsSameTeam(owner->ParentTeam(), former->ParentTeam())) {
            ++TallyOf(owner->ParentTeam()).completed;
        }
        return;
    }
    auto* kicker = dynamic_cast<SoccerPlayer*>(BallController::Instance()->PreviousOwner());
    if (!kicker || kicker->IsGoalkeeper()) return;
    if (kicker->State() == PlayerState::Shooting) ++TallyOf(kicker->ParentTeam()).shots;
    if (kicker->State() != PlayerState::Passing) return;
    ++TallyOf(kicker->ParentTeam()).passes;
    passer = kicker;
}

void AiTestFirst::Update() {
    if (GetWorld().GetService<Input>().WasKeyPressed(Key::G))
        overlay->GetObject().SetActive(!overlay->GetObject().IsActive());
}

void AiTestFirst::LateUpdate() {
    constexpr float kTwentyMinutes = 20 * 60;
    if (!game->IsReady()) return;
    game->StartPlay();
    time += DeltaTime();
    if (game->IsPlaying()) {
        playedTime += DeltaTime();
        RestartIfStuck();
    }
    if (time >= kTwentyMinutes && !GetWorld().hasWindow) PrintResults();
}

void AiTestFirst::RestartIfStuck() {
    constexpr float kMoved = 1, kPatience = 6;
    const Vec3 ball = BallController::Instance()->Position();
    restTime += DeltaTime();
    if (glm::distance(ball, ballPosition) >= kMoved) {
        ballPosition = ball;
        restTime = 0;
    }
    if (restTime < kPatience) return;
    restTime = 0;
    ++stuckCount;
    game->RestartWithKickOff(game->TeamA());
}

void AiTestFirst::PrintResults() {
    for (const Team* team : {&game->TeamA(), &game->TeamB()}) {
        const Tally& tally = TallyOf(team);
        Report(Format("side name={0} passes={1} arrived={2} shots={3} goals={4}",
                      team->fieldSide == FieldSide::Left ? "left" : "right", tally.passes, tally.completed, tally.shots,
                      tally.goals));
    }
    Report(Format("play seconds={0:0} stuck={1}", playedTime, stuckCount));
    GetWorld().Quit();
    SetEnabled(false);
}

}  // namespace

}  // namespace Corvane::KeldarFootball
