#include "game/menu/quickmatch/QuickMatchCustomization.h"

#include "engine/base/Format.h"
#include "engine/base/Text.h"
#include "game/catalogue/modes/Cups.h"
#include "game/catalogue/modes/TrophyDatabase.h"
#include "game/foundation/app/GameInfo.h"
#include "game/foundation/basics/Core.h"
#include "game/foundation/sound/Audio.h"
#include "game/foundation/texts/Loc.h"
#include "game/modes/CareerProgress.h"
#include "game/modes/ProgressEvents.h"
#include "game/modes/RealCareerClub.h"

namespace Corvane::KeldarFootball {

namespace {

const ComponentRegistration<QuickMatchCustomization> kQuickMatchCustomization;

/// The name of a stadium in capitals. Cups can have their own names for the stadiums.
std::string StadiumName(int location) {
    static const std::vector<std::string> kDefaultNames{"RIO DE JANEIRO", "LONDON"};
    const Cup* cup = Cup::Find(GameInfo::Instance().gameType);
    const std::string& name = (cup && !cup->venues.empty() ? cup->venues : kDefaultNames)[location == 1 ? 0 : 1];
    return ToUpper(Loc::TranslateName(name), Loc::CurrentLanguageLabel());
}

/// A match setting that the player can change, with its lowest value and the number of possible values.
struct Choice {
    int MatchSettings::*value;
    int lowest, count;
};
constexpr Choice kChoices[] = {
    {&MatchSettings::location, 1, Core::CustomizationLocations},
    {&MatchSettings::weather, 0, Core::CustomizationWeathers},
    {&MatchSettings::lengthIndex, 0, Core::CustomizationMatchLengths},
    {&MatchSettings::specialMatchId, 0, Core::CustomizationGameModes},
};
constexpr int kLength = 2, kMode = 3;

/// The special match with this ID, or nullptr if the ID is 0, which stands for a normal match.
const DailyChallengeSpecialDefinition* SpecialMatch(int mode) {
    return Database::Get<DailyChallengeDatabase>().GetSpecialModeById(mode);
}

}  // namespace

void QuickMatchCustomization::Describe(Type<QuickMatchCustomization>& type) {
    type.Field("location", &QuickMatchCustomization::locationText);
    type.Field("weather", &QuickMatchCustomization::weatherText);
    type.Field("length", &QuickMatchCustomization::matchLengthText);
    type.Field("mode", &QuickMatchCustomization::gameModeText);
    type.Field("modeText", &QuickMatchCustomization::gameModeDescText);
    type.Field("modePicture", &QuickMatchCustomization::gameModeImg);
    type.Field("classicPicture", &QuickMatchCustomization::classicGameModeSprite);
    type.Field("lock", &QuickMatchCustomization::gameModeLockShaker);
    type.Field("notice", &QuickMatchCustomization::gameModeUnlockObj);
    type.Field("noticeText", &QuickMatchCustomization::gameModeUnlockText);
    type.Field("noticeTrophy", &QuickMatchCustomization::gameModeUnlockTrophyImg);
    type.Field("previousMode", &QuickMatchCustomization::gameModeArrowLeft);
    type.Field("nextMode", &QuickMatchCustomization::gameModeArrowRight);
    type.Field("shorter", &QuickMatchCustomization::matchLengthArrowLeft);
    type.Field("longer", &QuickMatchCustomization::matchLengthArrowRight);
    type.Action("ArrowClicked", &QuickMatchCustomization::ArrowClicked);
}

void QuickMatchCustomization::ApplySettings(const MatchSettings& newSettings, bool canChangeLength) {
    settings = newSettings;
    matchLengthArrowLeft->SetActive(canChangeLength);
    matchLengthArrowRight->SetActive(canChangeLength);
    gameModeArrowLeft->SetActive(false);
    gameModeArrowRight->SetActive(false);
    UpdateStates();
}

void QuickMatchCustomization::SetQuickMatch() {
    gameModeArrowLeft->SetActive(true);
    gameModeArrowRight->SetActive(true);
}

void QuickMatchCustomization::ArrowClicked(int settingIndex, bool forward) {
    const Choice& choice = kChoices[settingIndex];
    int& value = settings.*choice.value;
    value = choice.lowest + (value - choice.lowest + (forward ? 1 : choice.count - 1)) % choice.count;
    if (settingIndex == kLength) ProgressEvents::UpdateAchiev(Core::AchievementGeneralModifyMatchLengthId);
    AudioManager::PlayClickSound();
    UpdateStates();
    if (settingIndex == kMode) ModeChanged.Raise();
}

void QuickMatchCustomization::UpdateStates() {
    locationText->SetContent(StadiumName(settings.location));
    weatherText->SetContent(settings.weather == 0 ? Loc::Get("button_random")
                                                  : Loc::Get(Format("weather_{0}", settings.weather)));
    matchLengthText->SetContent(Format("{0} {1}", 2 * (settings.lengthIndex + 1), Loc::Get("settings_minutes")));
    UpdateGameMode();
}

/// The picture for a normal match. In the career, it shows the club's own ball.
Asset<Picture> QuickMatchCustomization::ChooseClassicModePicture() const {
    const bool isCareer = GameInfo::Instance().gameType == GameType::RealCareer;
    const Asset<Picture> clubBall = isCareer ? RealCareerClub::Instance().MenuBall() : Asset<Picture>();
    return clubBall.IsSet() ? clubBall : classicGameModeSprite;
}

void QuickMatchCustomization::UpdateGameMode() {
    constexpr float kLockedAlpha = 0.5f;
    const auto* special = SpecialMatch(settings.specialMatchId);
    isModeUnlocked = !special || CareerProgress::Instance().IsSpecialModeOpen(special->modeType);
    gameModeText->SetContent(special ? special->LocalizedTitle() : Loc::Get("gamemode_classic"));
    gameModeDescText->SetContent(special ? special->LocalizedLongDescription() : Loc::Get("gamemode_classic_desc"));
    gameModeImg->SetSprite(special ? special->icon : ChooseClassicModePicture());
    gameModeImg->color.a = isModeUnlocked ? 1 : kLockedAlpha;
    gameModeDescText->GetObject().SetActive(isModeUnlocked);
    gameModeLockShaker->GetObject().SetActive(!isModeUnlocked);
    gameModeUnlockObj->SetActive(!isModeUnlocked);
    if (isModeUnlocked) return;
    const auto* trophy = Database::Get<TrophyDatabase>().GetTrophyByChallengeDivision(special->division);
    gameModeUnlockText->SetContent(Format(Loc::Get("specialchallenge_unlock"), trophy->trophyName));
    gameModeUnlockTrophyImg->SetSprite(trophy->trophyUnlockedSprite);
}

void QuickMatchCustomization::SetGameCustomization() const {
    const auto* special = SpecialMatch(settings.specialMatchId);
    GameInfo::Instance().SetGameParams(settings.location, settings.weather, settings.lengthIndex + 1,
                                       special ? special->modeType : SpecialMode::None);
}

}  // namespace Corvane::KeldarFootball
