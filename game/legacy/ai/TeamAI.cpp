#include "game/legacy/ai/TeamAI.h"

#include "engine/content/Content.h"
#include "game/legacy/ai/AI.h"
#include "game/legacy/ai/RegionPlayer.h"
#include "game/foundation/basics/Timer.h"
#include "game/pitch/contracts/GameBase.h"
#include "game/pitch/regions/RegionFactory.h"
#include "game/pitch/team/Team.h"

namespace Corvane::KeldarFootball::AI::v1 {

namespace {
const Register<TeamAI> kTeamAI;
}

void TeamAI::Describe(Type<TeamAI>& type) {
    type.Base<TeamAIBase>();
    type.Fields<&TeamAI::settings, &TeamAI::formation>();
}

// ---- Set-up ----

void TeamAI::SetupPlayers() {
    game = GameBase::Instance();
    const auto slots = GetWorld().Use<Content>().Read<FormationSO>(formation);
    if (!game || !game->RegionFactory() || !slots) return;
    const RegionFactory& grid = *game->RegionFactory();

    const auto isKeeper = [](const FormationPosition& slot) {
        return slot.role.position == PlayerRolePosition::Goalkeeper;
    };
    auto next = slots->positions.begin();
    players.assign(parentTeam->Players().size(), nullptr);
    for (size_t slot = 0; slot < players.size(); ++slot) {
        auto* player = dynamic_cast<RegionPlayer*>(parentTeam->Players()[slot].Get());
        if (!player) continue;
        const FormationPosition* place = nullptr;
        if (player->IsGoalkeeper()) {
            place = slots->GetPositionByRole(PlayerRolePosition::Goalkeeper, PlayerRoleSide::Center);
        } else {
            next = std::find_if_not(next, slots->positions.end(), isKeeper);
            if (next != slots->positions.end()) place = &*next++;
        }
        if (!place) Fail("the formation has too few places");
        player->SetupFormation(grid, *place, !player->IsGoalkeeper());
        players[slot] = player->GetObject().Get<AIController>();
        players[slot]->SetSettings(*settings);
    }
    regionMarks = AIController::Marks(grid.NumRegions());
    unmarked.reserve(players.size());
}

void TeamAI::InitAI() {
    if (std::exchange(isWorking, true)) return;
    state = AIState::Init;
    StartRoutine(Run());
}

void TeamAI::Tick(float dt) {
    for (const AIController* one : players) {
        if (one) one->ParentPlayer()->Tick(dt);
    }
}

// ---- Updates ----

Routine TeamAI::Run() {
    while (true) {
        while (state != AIState::AIStart) co_await NextFrame();
        co_await NextFrame();
        state = AIState::RecalculateWeights;
        co_await RecalculateWeights();
    }
}

Routine TeamAI::RecalculateWeights() {
    while (state == AIState::RecalculateWeights) {
        AIController* thinker = DoRecalculateWeightsSingle();
        while (game->IsPaused()) co_await NextFrame();
        if (thinker) thinker->DoUsingWeights();
        for (int frame = 1; frame < settings->updateFrameTimeout; ++frame) co_await NextFrame();
        if (!game->IsPlaying()) {
            state = AIState::AIEnd;
        } else {
            co_await NextFrame();
        }
    }
}

bool TeamAI::IsDue(const AIController& one) const {
    const int64_t frame = GetWorld().clock.Frame();
    if (frame < one.nextUpdate) return false;
    return !settings->useSkipUpdateBall || one.DistanceToBall() <= settings->skipUpdateBallDistance ||
           frame - one.lastUpdate > settings->updateFrameTimeout * int64_t(players.size());
}

AIController* TeamAI::DoRecalculateWeightsSingle() {
    if (players.empty()) return nullptr;
    currentPlayer = (currentPlayer + 1) % int(players.size());
    AIController* one = players[size_t(currentPlayer)];
    if (!one || std::exchange(one->forceSkipUpdate, false) || !IsDue(*one)) return nullptr;

    const Timer::Here thinking("one footballer");
    one->DoWeights();
    one->lastUpdate = GetWorld().clock.Frame();
    one->nextUpdate = one->lastUpdate + int64_t(players.size());
    if (one->BestRegion()) {
        ClaimRegions();
        if (SettleClaims(*one)) one->DoWeights(&regionMarks);
        regionMarks.Clear();
    }
    WeightsRecalculated.Raise(one);
    return one;
}

/// Collects the claims in reverse slot order, starting before the current footballer, so that his own claim comes last.
void TeamAI::ClaimRegions() {
    const int count = int(players.size());
    for (int back = 1; back <= count; ++back) {
        AIController* one = players[size_t((currentPlayer - back + count) % count)];
        if (one && one->BestRegion()) regionMarks.MarkRegion(one->BestRegion()->index, *one);
    }
}

bool TeamAI::SettleClaims(const AIController& who) {
    unmarked.clear();
    for (const int index : regionMarks.OvermarkedRegions()) {
        RegionMark<AIController>& mark = regionMarks.At(index);
        mark.LockFor(*mark.GetMarkee(0), unmarked);
    }
    return std::ranges::find(unmarked, &who) != unmarked.end();
}

}  // namespace Corvane::KeldarFootball::AI::v1
