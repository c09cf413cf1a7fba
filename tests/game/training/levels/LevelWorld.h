#pragma once

#include "engine/device/Input.h"
#include "game/foundation/app/GameInfo.h"
#include "game/foundation/saves/StoredSettings.h"
#include "game/pitch/ball/BallController.h"
#include "game/pitch/team/Team.h"
#include "game/training/host/PratciseData.h"
#include "game/training/host/PratciseGame.h"
#include "tests/game/foundation/SavedWorld.h"

namespace Corvane::KeldarFootball {

/// A training level. Tests control its footballers directly or by input.
class LevelWorld : public SavedWorld {
protected:
    /// Loads a level, which waits for the first tap.
    void Enter(int level, bool isSwipe = false, GameType type = GameType::Pratcise) {
        Restart();
        // The developer-only content needs components from game/debug, which these tests don't contain.
        world->loadDocument = [&content = world->GetService<Content>()](std::string_view address) {
            return address.starts_with("developer/") ? nullptr : content.GetDocument(address);
        };
        StoredSettings::ToggleSwipe(isSwipe);
        world->hasWindow = true;
        GameInfo::Instance().SetPratciseGame(level);
        GameInfo::Instance().gameType = type;
        world->scenes.Load("level");
        ASSERT_TRUE(RunUntil([] { return PratciseGame::Instance() && PratciseGame::Instance()->IsReady(); }, 5));
        host = PratciseGame::Instance();
        ball = host->ball;
        host->AttemptEnded.Subscribe(this, [this](const AttemptResult& result) { isWon = result.isSuccess; });
    }
    /// Loads a level and starts its first try.
    void Open(int level, bool isSwipe = false, GameType type = GameType::Pratcise) {
        ASSERT_NO_FATAL_FAILURE(Enter(level, isSwipe, type));
        Tap();
    }
    /// Starts the next try.
    void Tap() {
        isWon.reset();
        for (const TouchPhase phase : {TouchPhase::Began, TouchPhase::Ended}) {
            world->GetService<Input>().QueueEvents({.touches = {{0, phase, {960, 700}}}});
            world->RunFrame();
        }
        EXPECT_TRUE(host->IsPlaying() && !host->waitForTap);
    }

    bool RunUntil(const std::function<bool()>& isDone, float seconds) {
        for (int frames = int(seconds * 60); frames > 0 && !isDone(); --frames) world->RunFrame();
        return isDone();
    }
    void Run(float seconds) {
        RunUntil([] { return false; }, seconds);
    }
    /// Whether the try was won; empty if it doesn't end in time.
    std::optional<bool> Result(float seconds) {
        RunUntil([this] { return isWon.has_value(); }, seconds);
        return isWon;
    }

    bool IsTimeStopped() const { return world->clock.IsPaused(); }
    SoccerPlayer& Footballer(int index = 0) const { return *host->Data()->teamA->GetPlayer(index); }
    SoccerPlayer& Opponent(int index) const { return *host->Data()->teamB->GetPlayer(index); }
    Object& Part(const char* name) const { return *host->Data()->GetObject().FindDescendant(name); }

    Ref<PratciseGame> host;
    Ref<BallController> ball;
    std::optional<bool> isWon;
};

}  // namespace Corvane::KeldarFootball
