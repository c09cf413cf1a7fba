#include "game/match/crew/WeatherDatabase.h"

namespace Corvane::KeldarFootball {

void WeatherDefinition::Describe(Type<WeatherDefinition>& type) {
    type.Field("type", &WeatherDefinition::type);
    type.Field("daylight", &WeatherDefinition::daylight);
    type.Field("ground", &WeatherDefinition::ground);
    type.Field("falls", &WeatherDefinition::falls);
    type.Field("stadiumLights", &WeatherDefinition::stadiumLights);
    type.Field("shadowColor", &WeatherDefinition::shadowColor);
    type.Field("shadowScale", &WeatherDefinition::shadowScale);
}

void WeatherDatabase::Describe(Type<WeatherDatabase>& type) {
    type.Field("weatherTypes", &WeatherDatabase::weatherTypes);
}

const WeatherDefinition* WeatherDatabase::GetWeatherDefinitionByType(WeatherType type) const {
    const auto found = std::ranges::find(weatherTypes, type, &WeatherDefinition::type);
    return found == weatherTypes.end() ? nullptr : &*found;
}

}  // namespace Corvane::KeldarFootball
