#include "game/match/crew/WeatherDatabase.h"

namespace Corvane::KeldarFootball {

void WeatherDefinition::Describe(Type<WeatherDefinition>& type) {
    type.Fields<&WeatherDefinition::type, &WeatherDefinition::daylight, &WeatherDefinition::ground,
                &WeatherDefinition::precipitation, &WeatherDefinition::stadiumLights, &WeatherDefinition::shadowColor,
                &WeatherDefinition::shadowScale, &WeatherDefinition::ballTint>();
}

void WeatherDatabase::Describe(Type<WeatherDatabase>& type) { type.Fields<&WeatherDatabase::weatherTypes>(); }

const WeatherDefinition* WeatherDatabase::GetWeatherDefinitionByType(WeatherType type) const {
    const auto found = std::ranges::find(weatherTypes, type, &WeatherDefinition::type);
    return found == weatherTypes.end() ? nullptr : &*found;
}

}  // namespace Corvane::KeldarFootball
