#pragma once

#include "../pitch/FootballerFixture.h"
#include "TouchFixture.h"
#include "game/foundation/saves/StoredSettings.h"

namespace Corvane::KeldarFootball {

/// The shipped controls, from touch input to the footballer. His body plays every action in a quarter of a second.
class TouchControlsFixture : public FootballerFixture {
protected:
    class Match : public SmallMatch {
    public:
        void SwitchControlledPlayer(BallOwner* player) override {
            SmallMatch::SwitchControlledPlayer(player);
            controls->SetCurrentController(player->Controller());
        }
        bool IsPaused() const override { return World::Get().clock.timeScale == 0; }
        PlayerInputManager* controls = nullptr;
    };

    void Start(bool swipes) {
        StoredSettings::ToggleSwipe(swipes);
        match.home = home;
        match.away = away;
        Object& eye = world.Create("Eye");
        eye.SetTag("MainCamera");
        eye.Add<Camera>().fieldOfView = 38;
        eye.SetPositionAndRotation({0, 25, -48}, FromEuler({27, 0, 0}));
        world.Spawn("pitch/stadium");
        man = &Add(*home, {0, 0, 0});
        teammate = &Add(*home, {20, 0, 5});
        opponent = &Add(*away, {8, 0, -12});
        controls = match.controls = world.Spawn("controls/controls")->Get<PlayerInputManager>();
        controls->SetTeams(home, away);
        match.SwitchControlledPlayer(man);
        world.RunFrame();
    }
    void PlaceBeforeGoal() {
        man->SetPosition({45, 0, 0});
        teammate->SetPosition({65, 0, 5});
    }
    void Play(std::vector<Stroke> strokes) {
        const TouchRecording recording(std::move(strokes));
        for (int frame = 0; frame < recording.Frames(); ++frame) {
            recording.Feed(world.GetService<Input>(), frame);
            world.RunFrame();
        }
    }
    void Hold(Vec2 place, float seconds) { Play({{0, 0, seconds, place, place}}); }
    /// The actions that the controls have started for a footballer, without runs towards the ball.
    static std::string TakeActions(const SoccerPlayer& player) {
        constexpr std::string_view kRun = "lockOnBall ";
        std::string log = ControllerOf(player).TakeLog();
        for (size_t at; (at = log.find(kRun)) != std::string::npos;) log.erase(at, kRun.size());
        return log;
    }
    Vec2 Over(Vec3 point) const { return Camera::Main(world)->WorldToScreen(point); }
    bool IsShown(const char* name) const { return controls->GetObject().FindDescendant(name)->IsActive(); }

    Match match;
    PlayerInputManager* controls = nullptr;
    SoccerPlayer *man = nullptr, *teammate = nullptr, *opponent = nullptr;
};

}  // namespace Corvane::KeldarFootball
