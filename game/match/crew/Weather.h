#pragma once

#include "game/match/crew/WeatherDatabase.h"
#include "game/match/director/MatchCrew.h"

namespace Corvane::KeldarFootball {

/// Displays the weather in a stadium: daylight, ground, rain and snow. It doesn't affect play. In a match, the type of
/// weather comes from Game::weather. In other scenes, call SetWeather.
class Weather : public Component, public MatchCrew {
public:
    static void Describe(Type<Weather>&) {}

    /// Changes the stadium to a type of weather. Does nothing if the type isn't in the database.
    void SetWeather(WeatherType type);
    WeatherType StadiumWeather() const { return currentWeather; }
    /// Shows or hides the glare of the floodlights. Has no effect while the floodlights are off.
    void SetNightLights(bool active);

    void SetUp(Game& match) override;
    void OnStateChanged(GameState state) override;
    /// Shows the glare of the floodlights, because the cameras that film a goal look up at them.
    void OnGoalCelebrationStarted(SoccerPlayer&, bool) override { SetNightLights(true); }
    void OnGoalCelebrationEnded() override { SetNightLights(false); }
    void OnStadiumRotated(bool isRotated) override;
    void OnDestroy() override;

private:
    void ApplyDaylight() const;
    void SpawnPrecipitation();

    WeatherType currentWeather = WeatherType::Random;
    const WeatherDefinition* definition = nullptr;
    bool isStadiumRotated = false;
    Ref<Object> precipitation;
};

/// Keeps the rain or snow upright in front of the camera, to which this object or its parent is attached.
class Precipitation : public Component {
public:
    static void Describe(Type<Precipitation>& type);
    void LateUpdate() override;

private:
    float distanceAhead = 22, heightAbove = 6;
    bool isRelativeToGround = false;  ///< `heightAbove` is relative to the ground instead of the camera
    std::optional<Vec3> lastPosition;
};

}  // namespace Corvane::KeldarFootball
