#include "game/debug/Kickabout.h"

#include "game/debug/AiTest.h"
#include "game/pitch/ball/BallController.h"
#include "game/pitch/contracts/AbstractController.h"
#include "game/pitch/contracts/GameSettings.h"
#include "game/pitch/contracts/IBrankarController.h"
#include "game/pitch/contracts/TeamAIBase.h"
#include "game/pitch/flight/FootballMath.h"
#include "game/pitch/footballer/SoccerPlayer.h"
#include "game/pitch/goal/Branka.h"
#include "game/pitch/stadium/Stadium.h"
#include "game/pitch/team/Team.h"

namespace Corvane::KeldarFootball {

namespace {
const Register<Kickabout> kRegistered;
constexpr float kPause = 1;  // before everybody takes his place

Vec3 PlaceOf(const Object* anchor) { return anchor ? anchor->Position() : kZero; }
}  // namespace

void Kickabout::Describe(Engine::Type<Kickabout>& type) {
    type.Field("director", &Kickabout::director);
    type.Field("startsByItself", &Kickabout::startsByItself);
}

void Kickabout::OnCreate() {
    gameState = GameState::Match;
    gameSettings = GetObject().Get<GameSettings>();
    if (!gameSettings) gameSettings = &GetObject().Add<GameSettings>();
}

bool Kickabout::IsPlaying() const { return restart == Restart::None && director->IsPlaying(); }
Team* Kickabout::OtherTeam(const Team* team) const { return director->OtherTeam(team); }
class RegionFactory* Kickabout::RegionFactory() const {
    return director->RegionFactory();
}

void Kickabout::SwitchControlledPlayer(BallOwner* player, bool, bool) {
    if (player == controlledPlayer || !player) return;
    ReleaseControlledPlayer();
    controlledPlayer = player;
    player->SetIsPlayerControlled(true);
    PlayerSwitched.Raise(player);
}

void Kickabout::ReleaseControlledPlayer() {
    if (controlledPlayer) controlledPlayer->SetIsPlayerControlled(false);
    controlledPlayer = nullptr;
}

void Kickabout::Update() {
    if (!director->IsReady()) return;
    if (std::exchange(startsByItself, false)) return KickOff(director->TeamA());
    if (!IsPlaying()) return;
    const BallController& ball = *BallController::Instance();
    const bool isWithFieldPlayer = ball.HasOwner() && ball.Owner()->Type() != FieldObjectType::Goalkeeper;
    if (isWithFieldPlayer || (!ball.HasOwner() && ball.CanBeFocused())) wasGK_KickIn = false;
    WatchKeeper();
}

// ---- Out of play and back ----

void Kickabout::Stop(Restart next, Team& team) {
    restart = next;
    keeperTime = 0;
    ReleaseControlledPlayer();
    Stopped.Raise(next, team);
    StopRoutine(restarting);
}

void Kickabout::Resume() {
    restart = Restart::None;
    gameState = GameState::Match;
    isThrowIn = false;
    for (Team* team : {&director->TeamA(), &director->TeamB()}) team->TeamAI()->StartPlaying();
}

/// Ends every action, so that nobody kicks a ball that is elsewhere by then.
void Kickabout::StopEverybody() {
    for (SoccerPlayer* player : director->AllPlayers()) {
        if (!player) continue;
        if (player->HasBall()) player->GiveBall(nullptr);
        player->SafeUnlock();
        BallController::Instance()->Unlock(player);
        player->StopAll(true);
        player->Controller()->ForceStop();
    }
}

void Kickabout::PlaceBall(Vec3 position) {
    BallController& ball = *BallController::Instance();
    StopEverybody();
    ball.UpdateOwnership(nullptr, true);
    ball.SetParent(nullptr);
    ball.Stop();
    ball.SetPosition(position, true);
}

void Kickabout::Goal(Team* scorer, bool /*ownGoal*/) {
    if (!IsPlaying() || !scorer) return;
    Scored.Raise(*scorer);
    KickOff(*OtherTeam(scorer));
}

void Kickabout::Aut(bool, bool) {
    if (!IsPlaying()) return;
    const BallController& ball = *BallController::Instance();
    const BallOwner* last = ball.HasOwner() ? ball.Owner() : ball.PreviousOwner();
    Team& team = last && last->ParentTeam() ? *OtherTeam(last->ParentTeam()) : director->TeamA();
    Stop(Restart::ThrowIn, team);
    restarting = StartRoutine(TakeThrowIn(team, ball.Position()));
}

void Kickabout::BehindGoal(Branka* goal, BallOwner* previousOwner, bool wasPunch) {
    if (!IsPlaying() || !goal) return;
    const FieldSide side = goal->fieldSide;
    Team& defender = director->TeamA().fieldSide == side ? director->TeamA() : director->TeamB();
    Team& attacker = *OtherTeam(&defender);
    const bool isGoalKick = !wasPunch && previousOwner && Team::Equal(previousOwner->ParentTeam(), &attacker);
    if (isGoalKick) {
        Stop(Restart::GoalKick, defender);
        restarting = StartRoutine(TakeGoalKick(defender));
    } else {
        const bool isTop = BallController::Instance()->Position().z >= 0;
        Stop(Restart::Corner, attacker);
        restarting = StartRoutine(TakeCorner(attacker, isTop ? StadiumCornerSide::Top : StadiumCornerSide::Bottom));
    }
}

// ---- Kick-off ----

void Kickabout::KickOff(Team& team) {
    Stop(Restart::Kickoff, team);
    restarting = StartRoutine(TakeKickoff(team));
}

Routine Kickabout::TakeKickoff(Team& team) {
    if (director->IsPlaying()) co_await Seconds(kPause);
    const Stadium& stadium = *Stadium::Instance();
    const Vec3 spot = PlaceOf(stadium.KickoffPosition());
    PlaceBall(spot);
    for (Team* each : {&team, OtherTeam(&team)}) {
        each->ResetAllPlayers();
        stadium.ApplyKickOffPositions(*each, each == &team);
    }
    SoccerPlayer& taker = *team.GetKickoffPlayer();
    taker.SetPosition(spot, true);
    taker.GiveBall(BallController::Instance());
    if (!director->IsPlaying()) director->ChangeIsPlaying();
    co_await Seconds(kPause);
    Resume();
    taker.KickoffBall(team.GetClosestPlayer(taker.Position(), &taker));
}

// ---- Throw-in ----

Routine Kickabout::TakeThrowIn(Team& team, Vec3 spot) {
    constexpr float kBeyondLine = 4.26f, kMaxX = 95;
    isThrowIn = true;
    co_await Seconds(kPause);
    const float line = Stadium::Instance()->Field()->Height() + kBeyondLine;
    spot = {std::clamp(spot.x, -kMaxX, kMaxX), 0, std::copysign(line, spot.z)};
    PlaceBall(spot);
    SoccerPlayer* thrower = team.GetThrowinShooter(spot);
    if (!thrower) thrower = team.GetClosestPlayer(spot);
    thrower->SetPosition(spot, true);
    MakeRoomForThrowIn(*thrower, team);
    thrower->SetAngle(spot.z < 0 ? 0.0f : 180.0f);
    thrower->GiveBall(BallController::Instance(), true);
    thrower->Controller()->ThrowAnim(kZero, true);
    co_await Seconds(Core::AIThrowinTimeout);
    co_await Until([thrower] { return thrower->CanPass(); });
    thrower->ThrowBall(team.GetClosestPlayer(thrower->Position(), thrower));
}

/// A receiver stands on the line to the thrower, his marker behind it, and nobody in a heap.
void Kickabout::MakeRoomForThrowIn(SoccerPlayer& thrower, Team& team) {
    constexpr float kMaxX = 98, kMarkerDistance = 8, kLeastDistance = 4;
    const Vec3 from = thrower.Position();
    const float inward = from.z > 0 ? -1.0f : 1.0f;
    const auto towardsThrower = [&](const SoccerPlayer& player, float z) {
        const Vec3 at = player.Position();
        const float x = at.z == from.z ? at.x : at.x + (from.x - at.x) * (z - at.z) / (from.z - at.z);
        return Vec3(std::clamp(x, -kMaxX, kMaxX), at.y, z);
    };
    const float line = std::copysign(Core::ThrowinMaxAllowedZ, from.z);
    SoccerPlayer* receiver = team.EnsureNobodyInAut(&thrower);
    SoccerPlayer* marker = OtherTeam(&team)->EnsureNobodyInAut(&thrower);
    if (!receiver || !marker) return;
    receiver->SetPosition(towardsThrower(*receiver, line));
    Vec3 place = towardsThrower(*marker, line + inward);
    const float missing = kMarkerDistance - glm::distance(place, receiver->Position());
    if (missing > 0) place += Normalized(Flat(place - from)) * missing;
    marker->SetPosition(place);

    std::vector<SoccerPlayer*> others;
    for (SoccerPlayer* player : director->AllPlayers()) {
        if (player && player != &thrower && !player->IsGoalkeeper()) others.push_back(player);
    }
    std::ranges::stable_sort(others, {}, [&](const SoccerPlayer* p) { return glm::distance(p->Position(), from); });
    for (size_t i = 0; i < others.size(); ++i) {
        const Vec3 taken = others[i]->Position();
        for (size_t j = i + 1; j < others.size(); ++j) {
            const Vec3 at = others[j]->Position();
            const float tooClose = kLeastDistance - glm::distance(at, taken);
            if (tooClose > 0) others[j]->SetPosition(at + Normalized(Flat(at - from)) * tooClose);
        }
        others[i]->Controller()->LookAt({from.x, taken.y, from.z});
    }
}

// ---- Goalkeepers ----

Routine Kickabout::TakeGoalKick(Team& team) {
    constexpr float kOthersLine = 0.28f, kHoldingTime = 1;
    co_await Seconds(kPause);
    const Stadium& stadium = *Stadium::Instance();
    Team& others = *OtherTeam(&team);
    SoccerPlayer& keeper = *team.Brankar();
    PlaceBall(PlaceOf(stadium.KickinPositionBall(team.fieldSide)));
    team.ResetAllPlayers();
    others.ResetAllPlayers(true, others.fieldSide == FieldSide::Left ? 1 - kOthersLine : kOthersLine);
    BallController& ball = *BallController::Instance();
    ball.UpdateOwnership(&keeper, true);
    if (auto* hands = dynamic_cast<IBrankarController*>(keeper.Controller())) hands->KickinFromGround();
    if (const Object* place = stadium.KickinPositionGoalie(team.fieldSide)) {
        keeper.SetPosition(place->Position(), true);
        keeper.SetAngle(place->Heading());
    }
    for (Team* each : {&team, &others}) each->LookAt(Flat(ball.Position()), true);
    isKickIn = true;
    co_await Seconds(kHoldingTime);
    co_await Until([&keeper] { return keeper.Controller()->IsReady(); });
    Resume();
    KickLongBall(keeper, true);
}

void Kickabout::WatchKeeper() {
    constexpr float kTimeout = 1, kHumanTimeout = 4;
    auto* keeper = dynamic_cast<SoccerPlayer*>(BallController::Instance()->Owner());
    if (!keeper || !keeper->IsGoalkeeper() || keeper->IsLocked()) {
        keeperTime = 0;
    } else if (keeper->Controller()->IsReady()) {
        keeperTime += Delta();
        if (keeperTime > (keeper->ParentTeam()->isPlayerControlled ? kHumanTimeout : kTimeout)) {
            KickLongBall(*keeper, false);
        }
    }
}

void Kickabout::KickLongBall(SoccerPlayer& keeper, bool isGoalKick) {
    constexpr int kShortOnesOfTen = 3;
    Random& random = GetWorld().random;
    const Team& team = *keeper.ParentTeam();
    wasGK_KickIn = true;
    keeperTime = 0;
    const float outward = team.fieldSide == FieldSide::Right ? 1.0f : -1.0f;
    const float x = isGoalKick ? random.Range(0.0f, 15.0f) : 20 + random.Range(-10.0f, 10.0f);
    Vec3 target{outward * x, 0, random.Range(-30.0f, 30.0f)};
    if (isGoalKick && random.Range(0, 10) >= 10 - kShortOnesOfTen) {
        int defenders = 0;
        SoccerPlayer* receiver = nullptr;
        for (SoccerPlayer* mate : team.Players()) {
            if (!mate || mate->IsGoalkeeper() || mate->PositionType() != TeamPositionType::Defender) continue;
            if (random.Range(0, ++defenders) == 0) receiver = mate;
        }
        if (receiver) {
            target = receiver->Position();
            receiver->SetIsPasee(target);
        }
    }
    keeper.ShootBall(target, isGoalKick);
}

// ---- Corner ----

Routine Kickabout::TakeCorner(Team& team, StadiumCornerSide end) {
    co_await Seconds(kPause);
    const Stadium& stadium = *Stadium::Instance();
    Team& defender = *OtherTeam(&team);
    const FieldSide side = defender.fieldSide;
    const StadiumCorner& corner = *stadium.Corner(side, end);
    const Vec3 spot = PlaceOf(corner.BallPosition());
    gameState = GameState::Corner;
    PlaceBall(spot);
    for (Team* each : {&team, &defender}) each->Brankar()->Controller()->ResetPosition(true);
    defender.ApplyCornerFormation(stadium.DefenseCornerFormation(), spot, false, side, end);
    SoccerPlayer& taker = *team.ApplyCornerFormation(stadium.AttackCornerFormation(), spot, true, side, end);
    BallController::Instance()->UpdateOwnership(&taker, true);
    taker.SetPosition(corner.PlayerPosition()->Position(), true);
    taker.SetAngle(corner.PlayerPosition()->Heading());
    co_await Seconds(Core::AICornerTimeout);
    taker.CornerShootAI();
}

}  // namespace Corvane::KeldarFootball
