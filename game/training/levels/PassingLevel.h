#pragma once

#include "game/training/host/PratciseData.h"
#include "game/training/levels/PassTracker.h"

namespace Corvane::KeldarFootball {

/// Base class of levels in which one footballer passes to another. They swap roles after each success.
class PassingLevel : public PratciseWithEmotions {
public:
    static void Describe(Type<PassingLevel>& type);

    void Init(const PratciseDefinition& level) override;
    /// Places both footballers face to face and gives the passer the ball. Only the first attempt waits for a tap.
    void Restart(bool isFirstAttempt) override;

protected:
    virtual void ShowInstructions();
    void OnAttemptEnded(bool isSuccess) override;

    SoccerPlayer& Passer() const { return *players[firstPlayerBall ? 0 : 1]; }
    SoccerPlayer& Receiver() const { return *players[firstPlayerBall ? 1 : 0]; }
    Object& StartPointOf(const SoccerPlayer& footballer) const {
        return *playersPos[players[0].Get() == &footballer ? 0 : 1];
    }
    PratciseCheckpoint& ZoneOf(const SoccerPlayer& footballer) const;
    bool IsBall(const Object& object) const { return &object == &Ball().GetObject(); }

    ControlLayout layout{.pass = true};
    PassTracker passTracker;

private:
    std::vector<Ref<Object>> playersPos;  // each is the parent of its footballer's zone
    bool firstPlayerBall = true;
};

}  // namespace Corvane::KeldarFootball
