#include "game/debug/KickaboutReport.h"

#include "engine/animation/Animator.h"
#include "engine/app/App.h"
#include "engine/base/Format.h"
#include "game/ai/AiTestPlayer.h"
#include "game/pitch/ball/BallController.h"
#include "game/pitch/contracts/AbstractController.h"
#include "game/pitch/contracts/GameBase.h"
#include "game/pitch/team/Team.h"

namespace Corvane::KeldarFootball {

namespace {

const Register<KickaboutReport> kRegistered;

std::string_view NameOf(FieldSide side) { return side == FieldSide::Left ? "left" : "right"; }
std::string_view NameOf(const Team* team) { return team ? NameOf(team->fieldSide) : "none"; }
std::string_view NameOf(Restart restart) {
    static constexpr std::string_view kNames[] = {"none", "kickoff", "throwin", "goalkick", "corner"};
    return kNames[size_t(restart)];
}

}  // namespace

void KickaboutReport::Describe(Type<KickaboutReport>& type) {
    type.Field("match", &KickaboutReport::match);
    type.Field("isSilent", &KickaboutReport::isSilent);
}

void KickaboutReport::OnEnable() {
    match->Passed.Subscribe<&KickaboutReport::OnPass>(this);
    match->Shot.Subscribe<&KickaboutReport::OnShot>(this);
    match->OnTarget.Subscribe<&KickaboutReport::OnTarget>(this);
    match->Scored.Subscribe<&KickaboutReport::OnScored>(this);
    match->Stopped.Subscribe<&KickaboutReport::OnStopped>(this);
    BallController::Instance()->OwnerChanged.Subscribe<&KickaboutReport::OnOwnerChanged>(this);
}

void KickaboutReport::OnDisable() {
    if (match) {
        match->Passed.Unsubscribe<&KickaboutReport::OnPass>(this);
        match->Shot.Unsubscribe<&KickaboutReport::OnShot>(this);
        match->OnTarget.Unsubscribe<&KickaboutReport::OnTarget>(this);
        match->Scored.Unsubscribe<&KickaboutReport::OnScored>(this);
        match->Stopped.Unsubscribe<&KickaboutReport::OnStopped>(this);
    }
    if (BallController* ball = BallController::Instance()) {
        ball->OwnerChanged.Unsubscribe<&KickaboutReport::OnOwnerChanged>(this);
    }
}

void KickaboutReport::Print(std::string_view line) const {
    if (!isSilent) Report(line);
}

// ---- Events ----

void KickaboutReport::OnPass(TeamSide) {
    const BallController& ball = *BallController::Instance();
    passer = ball.PreviousOwner();
    if (!passer || !match->IsPlaying()) return;
    isPassUnderWay = true;
    ++figures.passes;
    const Team* team = passer->ParentTeam();
    const SoccerPlayer* receiver = team->GetClosestPlayer(ball.Target(), passer);
    Print(Format("pass team={0} from={1} to={2} distance={3:0}", NameOf(team), passer->PlayerNumber(),
                 receiver ? receiver->PlayerNumber() : 0, glm::distance(ball.Target(), ball.Position())));
}

void KickaboutReport::OnShot(TeamSide) {
    const BallOwner* shooter = BallController::Instance()->PreviousOwner();
    if (!shooter || shooter->Type() == FieldObjectType::Goalkeeper) return;  // he only clears it
    isPassUnderWay = false;
    ++figures.shots;
    Print(Format("shot team={0} player={1} x={2:0} z={3:0}", NameOf(shooter->ParentTeam()), shooter->PlayerNumber(),
                 shooter->Position().x, shooter->Position().z));
}

void KickaboutReport::OnTarget(TeamSide, bool isSave) {
    const BallMovement& movement = *BallController::Instance()->Movement();
    if (isSave && !movement.IsShot()) return;  // he has picked up a pass
    ++figures.onTarget;
    if (!isSave) return;
    ++figures.saves;
    Print("save");
}

void KickaboutReport::OnScored(Team& scorer) {
    ++figures.goals[size_t(scorer.fieldSide)];
    Print(Format("goal team={0}", NameOf(&scorer)));
}

void KickaboutReport::OnStopped(Restart next, Team& team) {
    isPassUnderWay = false;
    feel.Interrupt();
    runner = loser = nullptr;
    ballRest = {};
    rests.clear();
    if (next != Restart::Kickoff) Print(Format("out restart={0} team={1}", NameOf(next), NameOf(&team)));
}

void KickaboutReport::OnOwnerChanged(BallOwner* owner) {
    if (!match->IsPlaying()) return;
    const double now = GetWorld().clock.Time();
    if (!owner) {
        loser = BallController::Instance()->PreviousOwner();
        lossTime = now;
        return;
    }
    const Team* team = owner->ParentTeam();
    const std::string who = Format("team={0} player={1}", NameOf(team), owner->PlayerNumber());
    if (team) feel.BallWonBy(team->fieldSide);
    if (std::exchange(isPassUnderWay, false)) {
        const bool hasArrived = passer && Team::Equal(passer->ParentTeam(), team);
        ++(hasArrived ? figures.arrivals : figures.interceptions);
        if (hasArrived) feel.PassArrived(team->fieldSide);
        Print((hasArrived ? "arrival " : "interception ") + who);
    } else if (loser && lossTime == now && !Team::Equal(loser->ParentTeam(), team)) {
        ++figures.tackles;
        Print("tackle " + who);
    }
    runner = owner;
    runnerPosition = owner->Position();
    runLength = 0;
}

// ---- Every frame of play ----

void KickaboutReport::Update() {
    constexpr float kRestartPatience = 15;
    restartSeconds = match->IsPlaying() ? 0 : restartSeconds + Delta();
    if (restartSeconds > kRestartPatience) {
        return ReportStuck("restart", dynamic_cast<SoccerPlayer*>(BallController::Instance()->Owner()));
    }
    if (!match->IsPlaying()) return;
    figures.seconds += Delta();
    const BallController& ball = *BallController::Instance();
    const BallOwner* last = ball.HasOwner() ? ball.Owner() : ball.PreviousOwner();
    if (last && last->ParentTeam()) figures.possession[size_t(last->ParentTeam()->fieldSide)] += Delta();
    feel.Watch(GameBase::Instance()->AllPlayers(), Delta());
    FollowRun();
    Watch();
}

void KickaboutReport::FollowRun() {
    constexpr float kLong = 60;
    if (!runner || !runner->HasBall()) return;
    const float before = runLength;
    runLength += glm::distance(runner->Position(), runnerPosition);
    runnerPosition = runner->Position();
    if (before <= kLong && runLength > kLong) ++figures.longRuns;
}

void KickaboutReport::Watch() {
    constexpr float kBallMoves = 1, kBallPatience = 6;
    const auto players = GameBase::Instance()->AllPlayers();
    const Vec3 ball = BallController::Instance()->Position();
    ballRest.seconds += Delta();
    if (glm::distance(ball, ballRest.position) > kBallMoves) ballRest = {.position = ball};
    if (ballRest.seconds > kBallPatience) {
        return ReportStuck("ball", dynamic_cast<SoccerPlayer*>(BallController::Instance()->Owner()));
    }
    rests.resize(players.size());
    for (size_t i = 0; i < players.size() && !rests.empty(); ++i) {
        if (players[i]) WatchFootballer(*players[i], i);
    }
}

void KickaboutReport::WatchFootballer(SoccerPlayer& player, size_t index) {
    constexpr float kMoves = 0.5f, kPatience = 4;
    Rest& rest = rests[index];
    rest.lockedSeconds = player.IsLocked() ? rest.lockedSeconds + Delta() : 0;
    const auto* thinker = dynamic_cast<AI::v2::AiTestPlayer*>(&player);
    const bool isOrdered = thinker && thinker->IsOrderedToRun();
    rest.seconds = isOrdered ? rest.seconds + Delta() : 0;
    if (glm::distance(player.Position(), rest.position) > kMoves) {
        rest.position = player.Position();
        rest.seconds = 0;
    }
    if (rest.lockedSeconds > kPatience) {
        ReportStuck("locked", &player);
    } else if (rest.seconds > kPatience) {
        ReportStuck("runner", &player);
    }
}

void KickaboutReport::ReportStuck(std::string_view what, const SoccerPlayer* player) {
    static constexpr std::string_view kOrders[] = {"idle", "move", "pass", "shoot", "tackle"};
    ++figures.stuck;
    restartSeconds = 0;
    const Animator* animator = player ? player->GetObject().Get<Animator>() : nullptr;
    const Vec3 at = BallController::Instance()->Position();
    Report(Format("stuck what={0} owner={1}:{2} state=\"{3}\" order={4} ball={5:0},{6:0}", what,
                  NameOf(player ? player->ParentTeam() : nullptr), player ? player->PlayerNumber() : 0,
                  animator ? animator->NameOf(animator->Current().name) : "",
                  player ? kOrders[size_t(player->State())] : "none", at.x, at.z));
    match->KickOff(*GameBase::Instance()->AllPlayers().front()->ParentTeam());
}

// ---- The end ----

void KickaboutReport::PrintTable() const {
    constexpr double kMatch = 240;  // seconds of play in 90 minutes
    if (figures.seconds <= 0) return;
    const Figures& f = figures;
    const auto perMatch = [&](int count) { return count * kMatch / f.seconds; };
    const auto share = [](double part, double whole) { return whole > 0 ? 100 * part / whole : 0.0; };
    const double held = f.possession[0] + f.possession[1];
    Report(Format("matches {0:0.0}", f.seconds / kMatch));
    Report(Format("goals {0:0.0} (left {1:0.0}, right {2:0.0})", perMatch(f.goals[0] + f.goals[1]),
                  perMatch(f.goals[0]), perMatch(f.goals[1])));
    Report(Format("shots {0:0.0}, on target {1:0} %, saves {2:0.0}", perMatch(f.shots), share(f.onTarget, f.shots),
                  perMatch(f.saves)));
    Report(Format("passes {0:0.0}, arrived {1:0} %", perMatch(f.passes), share(f.arrivals, f.passes)));
    Report(Format("tackles {0:0.0}", perMatch(f.tackles)));
    Report(
        Format("possession left {0:0} %, right {1:0} %", share(f.possession[0], held), share(f.possession[1], held)));
    Report(Format("runs over 60 units {0:0.0}", perMatch(f.longRuns)));
    Report(Format("stuck {0}", f.stuck));
    Report(feel.Summary());
}

}  // namespace Corvane::KeldarFootball
