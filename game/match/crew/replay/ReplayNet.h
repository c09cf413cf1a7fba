#pragma once

#include "game/match/crew/replay/ReplayObject.h"
#include "game/pitch/goal/GoalNet.h"

namespace Corvane::KeldarFootball {

/// Records and replays the deformation of a goal net.
class ReplayNet : public ReplayObject {
public:
    static void Describe(Type<ReplayNet>& type) { type.Base<ReplayObject>(); }

    void RecordFrame() override { deformations.Add() = net->CurrentDeformation(); }
    void SaveState() override { savedDeformation = net->CurrentDeformation(); }
    void RestoreState() override { net->SetDeformation(savedDeformation); }
    void SetFrame(float frame) override;

    void OnCreate() override;

private:
    Ref<GoalNet> net;
    FrameHistory<GoalNet::Deformation> deformations;
    GoalNet::Deformation savedDeformation;
};

}  // namespace Corvane::KeldarFootball
