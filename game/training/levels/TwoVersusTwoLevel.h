#pragma once

#include "game/training/host/PratciseData.h"

namespace Corvane::KeldarFootball {

/// Base class of two-versus-two levels, in which attackers start with the ball and run into a zone in front of goal.
class TwoVersusTwoLevel : public PratciseWithEmotions {
public:
    static void Describe(Type<TwoVersusTwoLevel>& type);

    void Init(const PratciseDefinition& level) override;
    void Restart(bool isFirstAttempt) override;
    void Tick(float dt, bool isPlaying) override;
    void StartEmocie(bool hasWon) override;
    void UpdateProgress(PratciseCheckpoint&, Object& footballer) override { SetInZone(footballer, true); }
    void UpdateProgressExit(PratciseCheckpoint&, Object& footballer) override { SetInZone(footballer, false); }

protected:
    using Footballers = std::vector<Ref<SoccerPlayer>>;

    explicit TwoVersusTwoLevel(const ControlLayout& layout) : layout(layout) { enemyEmotions = false; }

    virtual const Footballers& Attackers() const = 0;
    bool IsInZone(size_t attackerIndex) const { return isInZone[attackerIndex]; }
    void RunIntoZone(size_t attackerIndex) const;

    bool AnyHasBall(const Footballers& footballers) const;
    /// Sends a footballer to intercept the ball instead of marking his opponent.
    void RunToBall(SoccerPlayer& footballer) const;
    static void StopFootballers(const Footballers& footballers);

    Ref<PratciseCheckpoint> pratciseCheckpoint;

private:
    Footballers CreateFootballers(Team& team, size_t count);
    void ShowInstructions();
    void PlaceFootballers(const Footballers& footballers, const std::vector<Ref<Object>>& startPoints,
                          float maxOffset) const;
    void SetInZone(const Object& footballer, bool isInside);
    void UpdateCameraTarget() const;

    const ControlLayout layout;
    std::vector<Ref<Object>> positions, enemyPositions;
    Ref<Object> bubbleFocusPoint;  // target of the instruction bubble, unless it points at the special button
    Ref<Object> helpCameraTr;      // the camera target
    Vec3 initialCameraTargetPosition{0};
    std::array<bool, 2> isInZone{};  // per attacker
};

}  // namespace Corvane::KeldarFootball
