#include "engine/base/Routine.h"

#include "engine/base/Format.h"
#include "engine/base/Log.h"

namespace Corvane::Engine {

class RunningRoutine : public Entity {
public:
    RunningRoutine(const Clock& clock, const Entity& owner) : clock(clock), owner(&owner), ownerId(owner.EntityId()) {}
    ~RunningRoutine() override {
        while (!callStack.empty()) {
            callStack.back().destroy();
            callStack.pop_back();
        }
    }

    const Clock& clock;
    Ref<const Entity> owner;
    uint64_t ownerId;
    std::vector<Routine::Handle> callStack;  // the call stack; the last routine in it is waiting or running
    int64_t waitStartFrame = 0;
    double waitStartTime = 0;
    bool waitBeganAtEndOfFrame = false;
    bool isExecuting = false;
    bool isStopped = false;
    bool isLongWaitLogged = false;

    bool CanResume(bool isEndOfFrame) const {
        const Routine::Wait& wait = callStack.back().promise().wait;
        if (wait.resumesAtEndOfFrame != isEndOfFrame) return false;
        const bool isNewFrame = clock.FrameNumber() > waitStartFrame;
        if (!isNewFrame && !(isEndOfFrame && !waitBeganAtEndOfFrame)) return false;
        constexpr double kRounding = 1e-4;  // accumulated frame times fall slightly short of round numbers
        return clock.Time() + kRounding >= wait.scaledResumeTime &&
               clock.RealTime() + kRounding >= wait.realResumeTime &&
               (!wait.isConditionMet || wait.isConditionMet(wait.conditionArgument));
    }
};

const Clock& Routine::promise_type::GetClock() const { return runningRoutine->clock; }

void Routine::Push(RunningRoutine& runningRoutine, Handle innerHandle) {
    innerHandle.promise().runningRoutine = &runningRoutine;
    runningRoutine.callStack.push_back(innerHandle);
}

RoutineScheduler::RoutineScheduler(const Clock& clock) : clock(clock) {}
RoutineScheduler::~RoutineScheduler() = default;

Ref<RunningRoutine> RoutineScheduler::Start(const Entity& owner, Routine routine) {
    auto& started = *runningRoutines.emplace_back(std::make_unique<RunningRoutine>(clock, owner));
    Routine::Push(started, routine.handle);
    const Ref<RunningRoutine> result(&started);
    ++iterationDepth;
    Resume(started);
    --iterationDepth;
    RemoveEndedRoutines();
    return result;
}

void RoutineScheduler::Resume(RunningRoutine& routine) {
    routine.isExecuting = true;
    while (!routine.callStack.empty() && !routine.isStopped) {
        const Routine::Handle current = routine.callStack.back();
        current.resume();
        if (current.done()) {
            current.destroy();
            routine.callStack.pop_back();
        } else if (routine.callStack.back() == current) {
            break;  // the routine is waiting
        }
    }
    routine.isExecuting = false;
    routine.isStopped |= routine.callStack.empty();
    routine.waitStartFrame = clock.FrameNumber();
    routine.waitBeganAtEndOfFrame = isAtEndOfFrame;
    routine.waitStartTime = clock.RealTime();
    routine.isLongWaitLogged = false;
}

void RoutineScheduler::Stop(RunningRoutine* routine) {
    if (!routine) return;
    routine->isStopped = true;
    RemoveEndedRoutines();
}

void RoutineScheduler::StopAll(const Entity& owner) {
    for (auto& routine : runningRoutines) {
        if (routine && routine->ownerId == owner.EntityId()) routine->isStopped = true;
    }
    RemoveEndedRoutines();
}

void RoutineScheduler::ResumeDueRoutines(bool isEndOfFrame) {
    isAtEndOfFrame = isEndOfFrame;
    ++iterationDepth;
    const size_t count = runningRoutines.size();
    for (size_t i = 0; i < count; ++i) {
        RunningRoutine* routine = runningRoutines[i].get();
        if (!routine || routine->isStopped || routine->isExecuting) continue;
        if (IsSuspended(*routine)) continue;
        if (routine->CanResume(isEndOfFrame)) {
            Resume(*routine);
            if (routine->isStopped) runningRoutines[i].reset();
        } else if (!routine->isLongWaitLogged && clock.RealTime() - routine->waitStartTime > longWaitWarningSeconds) {
            const auto& where = routine->callStack.back().promise().wait.location;
            Log::Warning(Format("a routine has waited for {0:0} s in {1} ({2}:{3})", longWaitWarningSeconds,
                                where.function_name(), where.file_name(), int(where.line())));
            routine->isLongWaitLogged = true;
        }
    }
    --iterationDepth;
    isAtEndOfFrame = false;
    RemoveEndedRoutines();
}

void RoutineScheduler::RemoveEndedRoutines() {
    // Destroy ended routines immediately, so that Refs to them become null. Their list entries can only be removed when
    // no loop is iterating over the list.
    for (size_t i = 0; i < runningRoutines.size(); ++i) {
        if (runningRoutines[i] && runningRoutines[i]->isStopped && !runningRoutines[i]->isExecuting) {
            // Moved out first, because its destructors may call RemoveEndedRoutines again.
            const auto ended = std::move(runningRoutines[i]);
        }
    }
    if (iterationDepth == 0) std::erase(runningRoutines, nullptr);
}

bool RoutineScheduler::IsSuspended(const RunningRoutine& routine) const {
    return isOwnerSuspended && routine.owner && isOwnerSuspended(*routine.owner);
}

void RoutineScheduler::ShiftWaitTimes(const Clock& targetClock) {
    const int64_t frames = clock.FrameNumber() - targetClock.FrameNumber();
    const double scaled = clock.Time() - targetClock.Time(), real = clock.RealTime() - targetClock.RealTime();
    for (const auto& routine : runningRoutines) {
        if (!routine || routine->isStopped || IsSuspended(*routine)) continue;
        Routine::Wait& wait = routine->callStack.back().promise().wait;
        wait.scaledResumeTime -= scaled;
        wait.realResumeTime -= real;
        routine->waitStartFrame -= frames;
        routine->waitStartTime -= real;
    }
}

size_t RoutineScheduler::RunningRoutineCount() const {
    size_t count = 0;
    for (const auto& routine : runningRoutines) count += routine && !routine->isStopped;
    return count;
}

}  // namespace Corvane::Engine
