#include "engine/base/Routine.h"

#include "engine/base/Format.h"
#include "engine/base/Log.h"

namespace Corvane::Engine {

class RunningRoutine : public Entity {
public:
    RunningRoutine(const Clock& clock, const Entity& owner) : clock(clock), owner(&owner), ownerId(owner.EntityId()) {}
    ~RunningRoutine() override {
        while (!calls.empty()) {
            calls.back().destroy();
            calls.pop_back();
        }
    }

    const Clock& clock;
    Ref<const Entity> owner;
    uint64_t ownerId;
    std::vector<Routine::Handle> calls;  // the call stack; the last routine in it is waiting or running
    int64_t waitStartFrame = 0;
    double waitStartTime = 0;
    bool waitBeganAtEndOfFrame = false;
    bool isExecuting = false;
    bool isStopped = false;
    bool isLongWaitLogged = false;

    bool CanResume(bool endOfFrame) const {
        const Routine::Wait& wait = calls.back().promise().wait;
        if (wait.forEndOfFrame != endOfFrame) return false;
        const bool isNewFrame = clock.FrameNumber() > waitStartFrame;
        if (!isNewFrame && !(endOfFrame && !waitBeganAtEndOfFrame)) return false;
        constexpr double kRounding = 1e-4;  // accumulated frame times fall slightly short of round numbers
        return clock.Time() + kRounding >= wait.scaledTime && clock.RealTime() + kRounding >= wait.realTime &&
               (!wait.isOver || wait.isOver(wait.subject));
    }
};

const Clock& Routine::promise_type::Now() const { return running->clock; }

void Routine::Push(RunningRoutine& running, Handle inner) {
    inner.promise().running = &running;
    running.calls.push_back(inner);
}

Routines::Routines(const Clock& clock) : clock(clock) {}
Routines::~Routines() = default;

Ref<RunningRoutine> Routines::Start(const Entity& owner, Routine routine) {
    auto& started = *running.emplace_back(std::make_unique<RunningRoutine>(clock, owner));
    Routine::Push(started, routine.handle);
    const Ref<RunningRoutine> result(&started);
    ++depth;
    Resume(started);
    --depth;
    Sweep();
    return result;
}

void Routines::Resume(RunningRoutine& routine) {
    routine.isExecuting = true;
    while (!routine.calls.empty() && !routine.isStopped) {
        const Routine::Handle current = routine.calls.back();
        current.resume();
        if (current.done()) {
            current.destroy();
            routine.calls.pop_back();
        } else if (routine.calls.back() == current) {
            break;  // the routine is waiting
        }
    }
    routine.isExecuting = false;
    routine.isStopped |= routine.calls.empty();
    routine.waitStartFrame = clock.FrameNumber();
    routine.waitBeganAtEndOfFrame = atEndOfFrame;
    routine.waitStartTime = clock.RealTime();
    routine.isLongWaitLogged = false;
}

void Routines::Stop(RunningRoutine* routine) {
    if (!routine) return;
    routine->isStopped = true;
    Sweep();
}

void Routines::StopAll(const Entity& owner) {
    for (auto& routine : running) {
        if (routine && routine->ownerId == owner.EntityId()) routine->isStopped = true;
    }
    Sweep();
}

void Routines::Step(bool endOfFrame) {
    atEndOfFrame = endOfFrame;
    ++depth;
    const size_t count = running.size();
    for (size_t i = 0; i < count; ++i) {
        RunningRoutine* routine = running[i].get();
        if (!routine || routine->isStopped || routine->isExecuting) continue;
        if (IsSuspended(*routine)) continue;
        if (routine->CanResume(endOfFrame)) {
            Resume(*routine);
            if (routine->isStopped) running[i].reset();
        } else if (!routine->isLongWaitLogged && clock.RealTime() - routine->waitStartTime > maxSilentWait) {
            const auto& where = routine->calls.back().promise().wait.where;
            Log::Warning(Format("a routine has waited for {0:0} s in {1} ({2}:{3})", maxSilentWait,
                                where.function_name(), where.file_name(), int(where.line())));
            routine->isLongWaitLogged = true;
        }
    }
    --depth;
    atEndOfFrame = false;
    Sweep();
}

void Routines::Sweep() {
    // Ended routines are destroyed immediately, so that Refs to them become null. Their list entries are only removed
    // when no loop is using the list.
    for (size_t i = 0; i < running.size(); ++i) {
        if (running[i] && running[i]->isStopped && !running[i]->isExecuting) {
            const auto ended = std::move(running[i]);  // moved out first, because its destructors may call Sweep again
        }
    }
    if (depth == 0) std::erase(running, nullptr);
}

bool Routines::IsSuspended(const RunningRoutine& routine) const {
    return isSuspended && routine.owner && isSuspended(*routine.owner);
}

void Routines::RewindTo(const Clock& to) {
    const int64_t frames = clock.FrameNumber() - to.FrameNumber();
    const double scaled = clock.Time() - to.Time(), real = clock.RealTime() - to.RealTime();
    for (const auto& routine : running) {
        if (!routine || routine->isStopped || IsSuspended(*routine)) continue;
        Routine::Wait& wait = routine->calls.back().promise().wait;
        wait.scaledTime -= scaled;
        wait.realTime -= real;
        routine->waitStartFrame -= frames;
        routine->waitStartTime -= real;
    }
}

size_t Routines::Count() const {
    size_t count = 0;
    for (const auto& routine : running) count += routine && !routine->isStopped;
    return count;
}

}  // namespace Corvane::Engine
