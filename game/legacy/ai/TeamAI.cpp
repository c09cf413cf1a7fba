/*
 * Runs the decisions of a legacy team in one coroutine that updates at most one footballer per
 * pass. SetupPlayers fills `players` and has to come before the updates; InitAI then starts the
 * routine, which idles until StartPlaying sets AIStart. In each pass a footballer weighs the
 * cells, his choice is compared with those of his teammates, and he weighs again if he has lost
 * his cell before he acts on the result. When play stops, the routine waits for the next start.
 */
#include "game/legacy/ai/TeamAI.h"

#include "engine/content/Content.h"
#include "game/foundation/basics/Timer.h"
#include "game/legacy/ai/AI.h"
#include "game/legacy/ai/RegionPlayer.h"
#include "game/pitch/contracts/GameBase.h"
#include "game/pitch/regions/RegionFactory.h"
#include "game/pitch/team/Team.h"

namespace Corvane::KeldarFootball::AI::v1 {

namespace {
const ComponentRegistration<TeamAI> kTeamAI;
}

void TeamAI::Describe(Type<TeamAI>& type) {
    type.Base<TeamAIBase>();
    type.Fields<&TeamAI::settings, &TeamAI::formation>();
}

// ---- Set-up ----

void TeamAI::SetupPlayers() {
    game = GameBase::Instance();
    const auto slots = GetWorld().GetService<Content>().Read<FormationSO>(formation);
    if (!game || !game->RegionFactory() || !slots) return;
    const RegionFactory& grid = *game->RegionFactory();

    const auto isKeeper = [](const FormationPosition& slot) {
        return slot.role.position == PlayerRolePosition::Goalkeeper;
    };
    // `next` persists across the loop, so the outfield footballers take the non-goalkeeper
    // positions in order, and a keeper anywhere in the team doesn't use one up.
    auto next = slots->positions.begin();
    // Slots without a RegionPlayer stay null, so the indices keep matching the team and later
    // loops must test each entry.
    players.assign(parentTeam->Players().size(), nullptr);
    for (size_t slot = 0; slot < players.size(); ++slot) {
        auto* player = dynamic_cast<RegionPlayer*>(parentTeam->Players()[slot].Get());
        if (!player) continue;
        const FormationPosition* formationPosition = nullptr;
        if (player->IsGoalkeeper()) {
            formationPosition = slots->GetPositionByRole(PlayerRolePosition::Goalkeeper, PlayerRoleSide::Center);
        } else {
            next = std::find_if_not(next, slots->positions.end(), isKeeper);
            if (next != slots->positions.end()) formationPosition = &*next++;
        }
        if (!formationPosition) Fail("the formation has fewer positions than the team has footballers");
        player->SetupFormation(grid, *formationPosition, !player->IsGoalkeeper());
        players[slot] = player->GetObject().Get<AIController>();
        players[slot]->SetSettings(*settings);
    }
    regionMarks = AIController::Marks(grid.NumRegions());
    unmarked.reserve(players.size());
}

void TeamAI::InitAI() {
    // A repeated call starts no second routine and leaves the state alone, so it can't interrupt
    // play.
    if (std::exchange(isRunningUpdates, true)) return;
    state = AIState::Init;
    StartRoutine(RunUpdates());
}

void TeamAI::Tick(float dt) {
    for (const AIController* controller : players) {
        if (controller) controller->ParentPlayer()->Tick(dt);
    }
}

// ---- Updates ----

Routine TeamAI::RunUpdates() {
    while (true) {
        while (state != AIState::AIStart) co_await NextFrame();
        co_await NextFrame();
        state = AIState::RecalculateWeights;
        co_await RecalculateWeights();
    }
}

Routine TeamAI::RecalculateWeights() {
    while (state == AIState::RecalculateWeights) {
        AIController* controller = DoRecalculateWeightsSingle();
        while (game->IsPaused()) co_await NextFrame();
        if (controller) controller->DoUsingWeights();
        // With a timeout of 3, two frames pass here and one more below, so a round of eleven
        // footballers takes 33 frames. With a timeout of 0 or 1, only the frame below keeps the
        // loop from spinning without a yield.
        for (int frame = 1; frame < settings->updateFrameTimeout; ++frame) co_await NextFrame();
        if (!game->IsPlaying()) {
            state = AIState::AIEnd;
        } else {
            co_await NextFrame();
        }
    }
}

bool TeamAI::IsUpdateDue(const AIController& controller) const {
    const int64_t frame = GetWorld().clock.FrameNumber();
    if (frame < controller.nextUpdateFrame) return false;
    // With the skip setting on, a footballer far from the ball must wait for more than one round.
    // With a timeout of 3 and eleven slots the limit is 33 frames, exactly one unpaused round, so
    // he gets every second turn.
    return !settings->useSkipUpdateBall || controller.DistanceToBall() <= settings->skipUpdateBallDistance ||
           frame - controller.lastUpdateFrame > settings->updateFrameTimeout * int64_t(players.size());
}

AIController* TeamAI::DoRecalculateWeightsSingle() {
    if (players.empty()) return nullptr;
    // Starts at -1, so slot 0 goes first. The index moves on even if the footballer is skipped, so
    // an empty slot can't hold up the rest.
    currentPlayer = (currentPlayer + 1) % int(players.size());
    AIController* controller = players[size_t(currentPlayer)];
    if (!controller || std::exchange(controller->shouldSkipNextUpdate, false) || !IsUpdateDue(*controller))
        return nullptr;

    const Timer::Scope timer("one footballer");
    controller->DoWeights();
    controller->lastUpdateFrame = GetWorld().clock.FrameNumber();
    controller->nextUpdateFrame = controller->lastUpdateFrame + int64_t(players.size());
    if (controller->BestRegion()) {
        MarkBestRegions();
        if (ResolveOvermarkedRegions(*controller)) controller->DoWeights(&regionMarks);
        regionMarks.Clear();
    }
    WeightsRecalculated.Raise(controller);
    return controller;
}

/// Marks the cell that each footballer has chosen. The current footballer comes last, so that the marks of all others
/// take precedence.
void TeamAI::MarkBestRegions() {
    const int count = int(players.size());
    for (int offset = 1; offset <= count; ++offset) {
        // Adding `count` keeps the index from going negative. With four slots and current slot 1,
        // the order is 0, 3, 2, 1.
        AIController* controller = players[size_t((currentPlayer - offset + count) % count)];
        if (controller && controller->BestRegion())
            regionMarks.MarkRegion(controller->BestRegion()->index, *controller);
    }
}

bool TeamAI::ResolveOvermarkedRegions(const AIController& controller) {
    unmarked.clear();
    for (const int index : regionMarks.OvermarkedRegions()) {
        RegionMark<AIController>& mark = regionMarks.At(index);
        // The current footballer marked last, so in a cell shared with a teammate he isn't the
        // first markee and has to give way.
        mark.LockFor(*mark.GetMarkee(0), unmarked);
    }
    return std::ranges::find(unmarked, &controller) != unmarked.end();
}

}  // namespace Corvane::KeldarFootball::AI::v1
