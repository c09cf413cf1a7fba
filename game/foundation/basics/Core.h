#pragma once

#include <filesystem>

#include "game/foundation/basics/GameTypes.h"

namespace Corvane::KeldarFootball {

/// Game-wide constants, functions for reading and writing progress files, and information about this installation.
class Core {
public:
    /// The directory that contains all saves.
    static const std::filesystem::path& DataPath();
    /// The app's version as a single number, such as 2050100 for "2.5.1", or 0 if the text contains no number.
    static int AppVersion();
    static int AppVersion(std::string_view versionText);
    static bool HasGDPRConsent();
    static void SetGDPRConsent(int consent);
    /// A random id for this installation. It is created on the first run, and never logged or sent.
    static const std::string& DeviceUniqueIdentifier();
    /// Resets the time scale and gravity to their defaults.
    static void ResetConstants();

    // ---- Progress files, each a Base64-encoded JSON document ----

    enum class SaveResponse {
        None,
        OK,
        ExSerialization,
        ExIsolatedStorage,
        ExIO,
        ExUnauthorizedAccess,
        ExNullReference,
        ExDirectoryNotFound,
        ExFileNotFound,
        ExEncodeIO,
        ExEncoderFallback,
        ExArgument,
    };
    enum class LoadResponse {
        None,  ///< the file is empty
        OK,
        FileDoesNotExist,
        ExSerialization,
        ExIO,
        ExArgumentOutOfRange,
        ExOutOfMemory,
        ExOverflow,
        ExUnauthorizedAccess,
        ExNullReference,
        ExIsolatedStorage,
        ExInvalidCast,
        ExNotSupported,
        ExIndexOutOfRange,
        ExDecoderFallback,
        ExDirectoryNotFound,
        ExArgumentException,
        ExFormatException,
    };
    using File = std::filesystem::path;

    /// Raised when saving or loading a file has failed and won't be retried. The arguments are the file and the
    /// response code.
    static Event<const File&, int> SaveResponseEvent, LoadResponseEvent;

    static bool Save(const File& file, const Json& document, bool tryAgainOnError = false,
                     SaveResponse lastResponse = SaveResponse::None);
    static LoadResponse LoadWithResponse(const File& file, Json& document, bool tryAgainOnError = false,
                                         LoadResponse lastResponse = LoadResponse::None, bool oldFormat = false);
    static bool Load(const File& file, Json& document, bool tryAgainOnError = false, bool oldFormat = false) {
        return LoadWithResponse(file, document, tryAgainOnError, LoadResponse::None, oldFormat) == LoadResponse::OK;
    }

    // Low-level functions used by Save and Load. They don't retry, log analytics or raise events.
    static std::string Encode(const Json& document);
    static SaveResponse Write(const File& file, std::string_view encoded);
    static SaveResponse ConvertSystemError(int systemError);
    static LoadResponse Read(const File& file, std::string& encoded);
    static LoadResponse Decode(std::string_view encoded, Json& document);

    // ---- Preference keys. Those marked "plain" have no integrity hash; all others are stored by GameData ----

    static constexpr std::string_view GDPRConsentKey = "gdpr_consent";  ///< plain
    static constexpr std::string_view SelectedSeasonTeamIDKey = "selectedSeasonTeamID";
    static constexpr std::string_view SelectedTournamentTeamIDKey = "selectedTournamentTeamID";
    static constexpr std::string_view SelectedCareerTeamIDKey = "selectedCareerTeamID";
    static constexpr std::string_view SelectedRealCareerTeamIDKey = "selectedRealCareerTeamID";
    static constexpr std::string_view TournamentVersionKey = "tournamentVersion";
    static constexpr std::string_view RealCareerVersionKey = "realCareerVersion";
    static constexpr std::string_view AchievementsVersionKey = "achievementsVersion";
    static constexpr std::string_view CareerVersionKey = "careerVersion";
    static constexpr std::string_view CosmeticsVersionKey = "cosmeticsVersion";
    static constexpr std::string_view LastInstalledVersionKey = "lastInstalledVersion";
    static constexpr std::string_view MaxFinishedPracticeIDKey = "maxPracticeFinishedID";
    static constexpr std::string_view RateDialogSubmittedKey = "rateDialogSubmitted";
    static constexpr std::string_view ShowRateDialogKey = "showRateDialog";
    static constexpr std::string_view SessionsStartedSinceRate = "sessionsStarted";
    static constexpr std::string_view DailyChallengeCycleTimeoutKey = "dailyChallengeCycleTimeout";
    static constexpr std::string_view DailyQuestTimeoutKey = "dailyQuestTimeout";
    static constexpr std::string_view SoundToggleKey = "app_sounds";                   ///< plain
    static constexpr std::string_view MusicToggleKey = "musicVolume";                  ///< plain
    static constexpr std::string_view SwipeToggleKey = "swipe";                        ///< plain
    static constexpr std::string_view SettingsSwipeNotifyKey = "settingsSwipeNotify";  ///< plain
    static constexpr std::string_view SplashControlsKey = "splash_controls";           ///< plain
    static constexpr std::string_view LevelUpXPCurrent = "xpCurrent";
    static constexpr std::string_view LevelUpXPClaimed = "xpClaimed";
    static constexpr std::string_view CrossPromoCounter = "crossPromoCounter";
    static constexpr std::string_view CrossPromoThisSession = "crossPromoThisSession";
    static constexpr std::string_view CrossPromoClickCounter = "crossPromoClickCounter";
    static constexpr std::string_view RealCareerTutorialCurrent = "realCareerTutorialCurrent";
    static constexpr std::string_view MainMenuTutorialEvents = "mainMenuTutorialEvents";
    static constexpr std::string_view MainMenuTutorialQuickMatch = "mainMenuTutorialQuickMatch";
    static constexpr std::string_view MainMenuTutorialAchievements = "mainMenuTutorialAchievements";
    static constexpr std::string_view MainMenuTutorialDailyQuests = "mainMenuTutorialDailyQuests";
    static constexpr std::string_view MainMenuTutorialTrophyroom = "mainMenuTutorialTrophyroom";
    static constexpr std::string_view LastAdTimeKey = "lastAdTime";
    static constexpr std::string_view PratciseCountSinceLastAdKey = "pratciseCountSinceLastAd";
    static constexpr std::string_view LastRewardedAdTimeKey = "lastRewardedAdTime";
    static constexpr std::string_view SecureDataSaveIndexKey = "qx2020DataSaveIndex";  ///< plain

    // ---- Progress stores: file names, and the preference keys for the index of the current file ----

    static constexpr std::string_view SeasonSaveFileName = "seasonProgress";
    static constexpr std::string_view SeasonProgressIndexKey = "seasonProgressIndex";
    static constexpr std::string_view SeasonScheduleSaveFileName = "seasonSchedule";
    static constexpr std::string_view SeasonScheduleProgressIndexKey = "seasonScheduleProgressIndex";
    static constexpr std::string_view RealCareerSaveFileName = "realCareerProgress";
    static constexpr std::string_view RealCareerProgressIndexKey = "realCareerProgressIndex";
    static constexpr std::string_view RealCareerScheduleSaveFileName = "realCareerSchedule";
    static constexpr std::string_view RealCareerScheduleProgressIndexKey = "realCareerScheduleProgressIndex";
    static constexpr std::string_view TournamentSaveFileName = "tournamentProgress";
    static constexpr std::string_view TournamentProgressIndexKey = "tournamentProgressIndex";
    static constexpr std::string_view CareerSaveFileName = "careerProgress";
    static constexpr std::string_view CareerProgressIndexKey = "careerProgressIndex";
    static constexpr std::string_view DailyChallengeSaveFileName = "dailyChallengeProgress";
    static constexpr std::string_view DailyChallengeProgressIndexKey = "dailyChallengeProgressIndex";
    static constexpr std::string_view AchievementSaveFileName = "achievementProgress";
    static constexpr std::string_view AchievementProgressIndexKey = "achievementProgressIndex";
    static constexpr std::string_view TeamCustomizationSaveFileName = "teamCustomizationProgress";
    static constexpr std::string_view TeamCustomizationProgressIndexKey = "teamCustomizationProgressIndex";
    static constexpr std::string_view DailyQuestsSaveFileName = "dailyQuestsProgress";
    static constexpr std::string_view DailyQuestsProgressIndexKey = "dailyQuestsProgressIndex";
    static constexpr std::string_view CosmeticsSaveFileName = "cosmeticsProgress";
    static constexpr std::string_view CosmeticsProgressIndexKey = "cosmeticsProgressIndex";
    static constexpr int ProgressSaveMaxBackupCount = 1;  ///< each store has two files, with indices 0 and 1

    // ---- Scenes, by index in the scene list ----

    static constexpr int SceneMainMenu = 1;
    static constexpr int SceneMain = 2;
    static constexpr int SceneMainBg = 3;
    static constexpr int SceneMatchDay = 4;
    static constexpr int ScenePratcise = 7;
    static constexpr int SceneStadionKingdom = 8;
    static constexpr int SceneSplash = 14;

    // ---- Values of the preference "finished", which names the last completed competition. Cups use others ----

    static constexpr int TypeTournament = 1;
    static constexpr int TypeSeason = 3;
    static constexpr int TypePratcise = 4;
    static constexpr int TypeSwipeUpdate = 11;
    static constexpr int TypeRealCareer = 12;

    // ---- Knockout tournament ----

    static constexpr int TournamentStagePlayOff = 1;

    // ---- Match camera modes ----

    static constexpr int CameraModeDefault = 2;
    static constexpr int CameraModeFulltime = 3;
    static constexpr int CameraModeMatchKickoff = 7;
    static constexpr int CameraModeMatchPreview = 8;
    static constexpr int CameraModeMatchPreviewInit = 12;
    static constexpr int CameraModePenaltyHome = 13;
    static constexpr int CameraModePenaltyAway = 14;
    static constexpr int CameraModeDefaultNoTiltNoFocus = 15;
    static constexpr int CameraModeCorner = 16;
    static constexpr int CameraModeDefaultNoTilt = 17;
    static constexpr int CameraModeFreeKick = 18;
    static constexpr int CameraModeDefaultNoTiltWithOffset = 20;
    static constexpr int CameraModeHigherNoTiltWithOffset = 22;
    static constexpr int CameraModeMatchPreviewOther = 24;
    static constexpr int CameraModeMatchPreviewInitOther = 25;
    static constexpr int CameraModeDefaultFOV = 26;
    static constexpr int CameraModeThrowIn = 27;

    // ---- Virtual cameras ----

    static constexpr int VirtualCameraGoalInitLeft = 0;
    static constexpr int VirtualCameraGoalInitRight = 3;
    static constexpr int VirtualCameraOwnGoalLeft = 6;
    static constexpr int VirtualCameraOwnGoalRight = 7;
    static constexpr int VirtualCameraMatch = 8;
    static constexpr int VirtualCameraKickOff = 9;
    static constexpr int VirtualCamera_GK_KickOff_Left = 10;
    static constexpr int VirtualCamera_GK_KickOff_Right = 11;
    static constexpr int VirtualCamera_NearGoalLeft = 12;
    static constexpr int VirtualCamera_NearGoalRight = 13;
    static constexpr int VirtualCamera_5kaLeft = 14;
    static constexpr int VirtualCamera_5kaRight = 15;
    static constexpr int VirtualCamera_PenaltyLeft = 16;
    static constexpr int VirtualCamera_PenaltyRight = 17;
    static constexpr int VirtualCamera_CornerTopLeft = 18;
    static constexpr int VirtualCamera_CornerTopRight = 19;
    static constexpr int VirtualCamera_CornerBottomLeft = 20;
    static constexpr int VirtualCamera_CornerBottomRight = 21;
    static constexpr int VirtualCamera_ThrowinBottom = 22;
    static constexpr int VirtualCamera_ThrowinTop = 23;
    static constexpr int VirtualCamera_Trophy = 24;
    static constexpr int VirtualCameraMatchForceCut = 25;

    // ---- Match and physics. Lengths in world units, times in seconds ----

    static constexpr float BaseTimeScale = 1.0f;                ///< restored by ResetConstants
    static constexpr float BaseGravityY = -9.81f;               ///< restored by ResetConstants
    static constexpr float ThrowinMaxAllowedZ = 54.0f;          ///< limit for footballers while a throw-in is prepared
    static constexpr float ThrowinFieldMaxZ = 64.0f;            ///< taps beyond this are ignored
    static constexpr float AIThrowinTimeout = 0.5f;             ///< delay before the AI takes a throw-in
    static constexpr float AIPenaltyTimeout = 2.0f;             ///< delay before the AI takes a penalty
    static constexpr float AICornerTimeout = 2.0f;              ///< delay before the AI takes a corner
    static constexpr float ShootingArrowMovementSpeed = 75.0f;  ///< degrees per second at full input
    static constexpr float BaseLocomotionSpeed = 1.65f;  ///< multiplier for all running speeds and their animations
    static constexpr float TackleDist = 1.2f;            ///< reach of a standing tackle
    static constexpr float SlideDist = 2.4f;             ///< reach of a slide tackle
    static constexpr float GkTackleDist = 1.5f;          ///< distance at which a goalkeeper begins a tackle
    static constexpr float TrickCooldown = 1.0f;         ///< minimum time between two tricks
    static constexpr float BallZeroY = 0.43f;            ///< height of the ball's centre when it is on the ground
    static constexpr float PlayerHeight = 5.1f;          ///< footballer height used by ball-reach and catch tests
    static constexpr float LongPassYThreshold = 5.1f;    ///< trajectory apex above which a pass counts as long
    static constexpr float ThrowinBallY = 3.0f;          ///< ball height at the release of a throw-in
    static constexpr float MetersToPixels = 0.52734f;    ///< metres per world unit
    static constexpr float CornerKickLeftAngle = -67.5f, CornerKickRightAngle = -112.5f;

    // ---- Progress, trophies, and the number of choices for each match option ----

    static constexpr int RealCareerDefaultTeamID = 3;
    static constexpr int LastBasicsTrophyId = 7;
    static constexpr int BasicsLastTrophyNodeId = 11;
    static constexpr int CustomizationLocations = 2;
    static constexpr int CustomizationWeathers = 8;
    static constexpr int CustomizationMatchLengths = 5;
    static constexpr int CustomizationGameModes = 6;

    // ---- Economy: prices in coins, and seconds per unit of energy ----

    static constexpr int TeamEditCoinsCost = 500;
    static constexpr int DCCycleCost = 300;
    static constexpr std::array<int, 3> DailyQuestPrices{25, 50, 75};
    static constexpr int DecryptionErrorApologyAmount = 15000;
    static constexpr int EnergyRefillCycle = 600;

    // ---- Colours ----

    static constexpr Color CareerColor = Color::FromHex(0x83fff4);
    static constexpr Color OutlineColorMenu = Color::FromHex(0x0b1a32);
    static constexpr Color OutlineColorGame = Color::FromHex(0x0f301f);

    // ---- Object tags and rich-text formats ----

    static constexpr std::string_view HriskoTag = "Hrisko";
    static constexpr std::string_view StenaBranyTag = "StenaBrany";
    static constexpr std::string_view WhiteBoldRichText = "<color=white>{0}</color>";

    // ---- Advertising ----

    static constexpr std::string_view RewardAdShopCoins = "RewardedShopCoins";

    // ---- Achievements ----

    static constexpr int AchievementBasicsPickClubId = 1;
    static constexpr int AchievementBasicsReachLevelId = 2;
    static constexpr int AchievementBasicsClaimMotioId = 3;
    static constexpr int AchievementBasicsClaimVelitorId = 4;
    static constexpr int AchievementBasicsClaimDirigentesId = 5;
    static constexpr int AchievementBasicsClaimMunioId = 6;
    static constexpr int AchievementBasicsClaimEventumId = 7;
    static constexpr int AchievementBasicsClaimIlludoId = 8;
    static constexpr int AchievementBasicsClaimVictoriaId = 9;
    static constexpr int AchievementBasicsAllMovementId = 10;
    static constexpr int AchievementBasicsAllPassId = 11;
    static constexpr int AchievementBasicsAllShootId = 12;
    static constexpr int AchievementBasicsAllKickId = 13;
    static constexpr int AchievementBasicsAllDefendId = 14;
    static constexpr int AchievementBasicsAllTrickId = 15;
    static constexpr int AchievementBasicsAllSpecialId = 16;
    static constexpr int AchievementDailyChallengeProfileId = 17;
    static constexpr int AchievementDailyChallengeFullCycleId = 18;
    static constexpr int AchievementDailyChallengeDoubleBonusId = 19;
    static constexpr int AchievementDailyChallengeSilverId = 20;
    static constexpr int AchievementDailyChallengeGoldId = 21;
    static constexpr int AchievementDailyChallengePlatinumId = 22;
    static constexpr int AchievementDailyChallengeDiamondId = 23;
    static constexpr int AchievementDailyChallengeUltraRushId = 24;
    static constexpr int AchievementDailyChallengeZeroDefenceId = 25;
    static constexpr int AchievementDailyChallengeBouncyBallId = 26;
    static constexpr int AchievementDailyChallengeCrazyPowerId = 27;
    static constexpr int AchievementDailyChallengeThunderKicksId = 28;
    static constexpr int AchievementDailyChallengeReplayLevelId = 29;
    static constexpr int AchievementTournamentWinHomeId = 44;
    static constexpr int AchievementTournamentWinAwayId = 45;
    static constexpr int AchievementTournamentReachQuarterfinalsId = 46;
    static constexpr int AchievementTournamentReachSemifinalsId = 47;
    static constexpr int AchievementTournamentReachFinalsId = 48;
    static constexpr int AchievementTournamentWinFinalsId = 49;
    static constexpr int AchievementTournamentNoLossId = 50;
    static constexpr int AchievementTournamentCompleteId = 51;
    static constexpr int AchievementTournamentDifferentTeamId = 102;
    static constexpr int AchievementTournamentCleanSheetId = 103;
    static constexpr int AchievementTournamentGoalsId = 104;
    static constexpr int AchievementSeasonCompleteId = 52;
    static constexpr int AchievementSeasonWinId = 53;
    static constexpr int AchievementSeasonFinishTop3Id = 54;
    static constexpr int AchievementSeasonFinishTop5Id = 55;
    static constexpr int AchievementSeasonWinningStreakId = 105;
    static constexpr int AchievementSeasonConsecutiveCleanSheetWinsId = 106;
    static constexpr int AchievementSeasonEnterId = 107;
    static constexpr int AchievementQuickMatchWinRioId = 56;
    static constexpr int AchievementQuickMatchWinLondonId = 57;
    static constexpr int AchievementQuickMatchWinSunnyWeatherId = 58;
    static constexpr int AchievementQuickMatchWinRainyWeatherId = 59;
    static constexpr int AchievementQuickMatchWinSnowyWeatherId = 60;
    static constexpr int AchievementQuickMatchWinUltraRushId = 61;
    static constexpr int AchievementQuickMatchWinZeroDefenseId = 62;
    static constexpr int AchievementQuickMatchWinCrazyPowerId = 63;
    static constexpr int AchievementQuickMatchWinThunderKicksId = 64;
    static constexpr int AchievementQuickMatchWinBouncyBallId = 65;
    static constexpr int AchievementQuickMatchWinClassicId = 66;
    static constexpr int AchievementQuickMatchUseRandomId = 67;
    static constexpr int AchievementGeneralDailyLoginId = 68;
    static constexpr int AchievementGeneralMatchPlayId = 69;
    static constexpr int AchievementGeneralMatchWinId = 70;
    static constexpr int AchievementGeneralDailyChallengeReplayId = 71;
    static constexpr int AchievementGeneralDailyChallengeConsecutiveId = 72;
    static constexpr int AchievementGeneralGoalsId = 73;
    static constexpr int AchievementGeneralPassesId = 74;
    static constexpr int AchievementGeneralTacklesId = 75;
    static constexpr int AchievementGeneralSlidesId = 76;
    static constexpr int AchievementGeneralThrowInsId = 77;
    static constexpr int AchievementGeneralCornerKicksId = 78;
    static constexpr int AchievementGeneralTrickPlayersId = 79;
    static constexpr int AchievementGeneralPenaltyGoalsId = 80;
    static constexpr int AchievementGeneralPenaltyCatchesId = 81;
    static constexpr int AchievementGeneralPenaltyWinId = 82;
    static constexpr int AchievementGeneralPenaltyLossId = 83;
    static constexpr int AchievementGeneralDistanceId = 84;
    static constexpr int AchievementGeneralModifyMatchLengthId = 85;
    static constexpr int AchievementTeamManagementAnyTeamId = 86;
    static constexpr int AchievementTeamManagementFullTeamId = 87;
    static constexpr int AchievementTeamManagementNationsId = 88;
    static constexpr int AchievementTeamManagementClubsId = 89;

    // ---- Daily quests ----

    static constexpr int QuestMaxNode = 1;
    static constexpr int QuestQuickMatchGoals = 2;
    static constexpr int QuestFreeCoinLadder = 3;
    static constexpr int QuestDailyChallengesCycle = 4;
    static constexpr int QuestQuickMatchGame = 5;
    static constexpr int QuestEditPlayers = 6;
    static constexpr int QuestSingleMatchGoals = 7;
    static constexpr int QuestPasses = 8;
    static constexpr int QuestTackles = 9;
    static constexpr int QuestSlides = 10;
    static constexpr int QuestTricks = 11;
    static constexpr int QuestPenaltyGoals = 12;
    static constexpr int QuestPenaltyDefend = 13;
    static constexpr int QuestDistance = 14;
    static constexpr int QuestCleanSheetMatches = 15;
    static constexpr int QuestHattricks = 16;

    // ---- Season objectives: four groups, each numbered from 1 ----

    static constexpr int SeasonObjectiveWinLeague = 1;
    static constexpr int SeasonObjectiveNoWorseThanX = 2;
    static constexpr int SeasonObjectiveBetterThanX = 3;
    static constexpr int SeasonObjectiveFinishTopX = 4;
    static constexpr int SeasonObjectiveScoreXHattricks = 1;
    static constexpr int SeasonObjectiveScoreXTimes = 2;
    static constexpr int SeasonObjectiveAssistXTimes = 3;
    static constexpr int SeasonObjectiveBestAssister = 4;
    static constexpr int SeasonObjectiveBestStriker = 5;
    static constexpr int SeasonObjectiveDontLoseMoreThanXGames = 1;
    static constexpr int SeasonObjectiveUndefeatedTeam = 2;
    static constexpr int SeasonObjectiveDontLoseXGamesInARow = 3;
    static constexpr int SeasonObjectiveWinXTimesInARow = 4;
    static constexpr int SeasonObjectiveWinXMatches = 5;
    static constexpr int SeasonObjectiveDontGetMoreThanXGoals = 1;
    static constexpr int SeasonObjectiveReachXPoints = 2;
    static constexpr int SeasonObjectiveScoreXGoals = 3;
};

}  // namespace Corvane::KeldarFootball
