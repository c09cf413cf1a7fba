#pragma once

#include "engine/content/Asset.h"
#include "game/foundation/basics/Database.h"
#include "game/pitch/stadium/StadiumScenery.h"

namespace Corvane::KeldarFootball {

/// The definition of a type of weather. Each definition sets all values, so that nothing remains of the previous
/// weather.
struct WeatherDefinition {
    static void Describe(Type<WeatherDefinition>& type);
    WeatherType type = WeatherType::Random;
    Atmosphere daylight;
    GroundMaterials ground;
    Asset<Template> precipitation;  ///< template of the rain or snow, if any
    bool stadiumLights = false;     ///< true if the floodlights are on
    Color shadowColor = Color::FromHex(0x063a0e);
    float shadowScale = 1;  ///< size factor of GroundShadows
    Color ballTint;         ///< for balls without a cover
};

struct WeatherDatabase {
    static void Describe(Type<WeatherDatabase>& type);
    std::vector<WeatherDefinition> weatherTypes;
    /// The definition for `type`, or nullptr if there is none.
    const WeatherDefinition* GetWeatherDefinitionByType(WeatherType type) const;
};
template <>
inline constexpr std::string_view DatabaseName<WeatherDatabase> = "weatherDatabase";

}  // namespace Corvane::KeldarFootball
