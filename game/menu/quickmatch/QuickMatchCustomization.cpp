#include "game/menu/quickmatch/QuickMatchCustomization.h"

#include "engine/base/Format.h"
#include "game/foundation/app/GameInfo.h"
#include "game/foundation/basics/Core.h"
#include "game/foundation/sound/Audio.h"
#include "game/foundation/texts/Loc.h"
#include "game/modes/Tally.h"

namespace Corvane::KeldarFootball {

namespace {

const Register<QuickMatchCustomization> kRegistered;

struct Venue {
    GameType game;
    std::string_view names[2];
};
constexpr Venue kVenues[] = {
    {GameType::Qatar, {"DOHA", "LUSAIL"}},
    {GameType::Euro, {"BERLIN", "MUNICH"}},
    {GameType::Copa, {"LAS VEGAS", "MIAMI"}},
};
constexpr Venue kOthers{GameType::Unknown, {"RIO DE JANEIRO", "LONDON"}};

std::string_view NameOf(int location) {
    const auto found = std::ranges::find(kVenues, GameInfo::Instance().gameType, &Venue::game);
    return (found == std::end(kVenues) ? kOthers : *found).names[location == 1 ? 0 : 1];
}

/// What can be stepped through, from its lowest value on.
struct Choice {
    int MatchSettings::*value;
    int lowest, count;
};
constexpr Choice kChoices[] = {
    {&MatchSettings::location, 1, Core::CustomizationLocations},
    {&MatchSettings::weather, 0, Core::CustomizationWeathers},
    {&MatchSettings::length, 0, Core::CustomizationMatchLengths},
};
constexpr int kLength = 2;

}  // namespace

void QuickMatchCustomization::Describe(Type<QuickMatchCustomization>& type) {
    type.Field("location", &QuickMatchCustomization::locationText);
    type.Field("weather", &QuickMatchCustomization::weatherText);
    type.Field("length", &QuickMatchCustomization::matchLengthText);
    type.Field("mode", &QuickMatchCustomization::gameModeText);
    type.Field("modeText", &QuickMatchCustomization::gameModeDescText);
    type.Field("shorter", &QuickMatchCustomization::matchLengthArrowLeft);
    type.Field("longer", &QuickMatchCustomization::matchLengthArrowRight);
    type.Action("ArrowClicked", &QuickMatchCustomization::ArrowClicked);
}

void QuickMatchCustomization::Set(const MatchSettings& next, bool lengthIsFree) {
    settings = next;
    matchLengthArrowLeft->SetActive(lengthIsFree);
    matchLengthArrowRight->SetActive(lengthIsFree);
    UpdateStates();
}

void QuickMatchCustomization::ArrowClicked(int what, bool right) {
    const Choice& choice = kChoices[what];
    int& value = settings.*choice.value;
    value = choice.lowest + (value - choice.lowest + (right ? 1 : choice.count - 1)) % choice.count;
    if (what == kLength) Tally::UpdateAchiev(Core::AchievementGeneralModifyMatchLengthId);
    AudioManager::Click();
    UpdateStates();
}

void QuickMatchCustomization::UpdateStates() {
    locationText->SetContent(NameOf(settings.location));
    weatherText->SetContent(settings.weather == 0 ? Loc::Get("button_random")
                                                  : Loc::Get(Format("weather_{0}", settings.weather)));
    matchLengthText->SetContent(Format("{0} {1}", 2 * (settings.length + 1), Loc::Get("settings_minutes")));
    const int mode = int(settings.mode);
    const bool isClassic = settings.mode == SpecialMode::None;
    gameModeText->SetContent(Loc::Get(isClassic ? "gamemode_classic" : Format("specialchallenge_{0}_title", mode)));
    gameModeDescText->SetContent(
        Loc::Get(isClassic ? "gamemode_classic_desc" : Format("specialchallenge_{0}_long", mode)));
}

void QuickMatchCustomization::SetGameCustomization() const {
    GameInfo::Instance().SetGameParams(settings.location, settings.weather, settings.length + 1, settings.mode);
}

}  // namespace Corvane::KeldarFootball
