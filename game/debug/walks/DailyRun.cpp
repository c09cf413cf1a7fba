// Simulates a player who returns day after day, wins all daily challenges and completes all daily quests. Doesn't open
// the menu or a level.

#include <sstream>

#include "engine/app/App.h"
#include "engine/base/Format.h"
#include "engine/device/Preferences.h"
#include "game/debug/ReportText.h"
#include "game/debug/walks/MenuScreenLauncher.h"
#include "game/debug/walks/QuestSteps.h"
#include "game/debug/walks/ReminderSteps.h"
#include "game/foundation/saves/Currency.h"
#include "game/modes/challenges/DailyChallengeProgress.h"
#include "game/training/host/LevelMode.h"

namespace Corvane::KeldarFootball {

namespace {

DailyChallengeProgress& Challenges() { return DailyChallengeProgress::Instance(); }
DailyQuestsProgress& Quests() { return DailyQuestsProgress::Instance(); }
int Balance() { return Currency::Instance().Coins(); }

class DailyRun final : public Component {
public:
    static void Describe(Type<DailyRun>&) {}

    void OnCreate() override {
        const bool beginsAnew = Options() == kReminders;
        MenuScreenLauncher::UseSeparateSaves(GetWorld(), beginsAnew ? kReminders : "daily", beginsAnew);
    }

    void OnStart() override {
        if (Options() == kReminders) {
            SetClock(kFirstVisitTime);
            PrintReminders();
            return GetWorld().Quit();
        }
        DailyQuestsProgress::QuestClaimed.Subscribe<&DailyRun::PrintQuest>(this);
        DailyQuestsProgress::RewardClaimed.Subscribe<&DailyRun::PrintReward>(this);
        std::istringstream words(Options());
        bool isLate = false;
        for (std::string word; std::getline(words, word, '/');) {
            if (word == "late") {
                isLate = true;
                continue;
            }
            if (!std::isdigit(word[0])) {
                RejectScene(GetWorld(), "there is no daily run \"" + word + "\"");
                break;
            }
            const size_t times = word.find('x');
            const int visits = times == word.npos ? 1 : std::atoi(word.c_str() + times + 1);
            for (int i = 0; i < visits; ++i) Visit(std::atoi(word.c_str()), !isLate);
            isLate = false;
        }
        if (Challenges().IsLoaded()) PrintLadder();
        DailyQuestsProgress::QuestClaimed.Unsubscribe<&DailyRun::PrintQuest>(this);
        DailyQuestsProgress::RewardClaimed.Unsubscribe<&DailyRun::PrintReward>(this);
        GetWorld().Quit();
    }

private:
    static constexpr std::string_view kReminders = "reminders";
    const std::string& Options() const { return GetObject().GetScene()->options; }

    // ---- The player's clock, which only advances between visits ----

    static constexpr std::string_view kLastVisitKey = "dailyRunVisit";
    static constexpr int64_t kFirstVisitTime = 1'772'467'200;  // 2 March 2026, 18:00 local time

    static int64_t LastVisit() { return World::Get().GetService<Preferences>().GetInt(kLastVisitKey); }
    void SetClock(int64_t utc) {
        constexpr int kAhead = 2 * 3600;
        GetWorld().clock.SetWallClock([utc] { return WallTime{double(utc), kAhead}; });
    }

    void Visit(int hours, bool claims) {
        const int64_t last = LastVisit(), now = last == 0 ? kFirstVisitTime : last + hours * 3600;
        SetClock(now);
        GetWorld().GetService<Preferences>().SetInt(kLastVisitKey, int(now));
        GetWorld().GetService<Preferences>().Save();
        const CalendarTime at = GetWorld().clock.LocalTime();
        Report(Format("visit at={0:D4}-{1:D2}-{2:D2}T{3:D2}:{4:D2} balance={5}", at.year, at.month, at.day, at.hour,
                      at.minute, Balance()));
        if (!Challenges().Prepare()) return;
        ContinueCycle();
        ContinueQuests();
        for (const DailyChallengeCycleItem& item : Challenges().Items()) {
            while (!item.completed) PlayLevel(item.levelId);
        }
        CompleteQuests(claims);
    }

    // ---- Challenges ----

    void ContinueCycle() {
        int rank = 0, trophy = 0;
        bool isNew = Challenges().EnterName("Me");
        if (const auto end = Challenges().GetCycleOutcome()) {
            rank = Challenges().Ladder().PlayerPosition();
            trophy = end->trophy ? end->trophy->id : 0;
            isNew = Challenges().EndCycle(*end);
        }
        Report(Format("cycle number={0} new={1} place={2} trophy={3} division={4} double={5} left={6} levels={7}",
                      Challenges().CycleNum(), YesNo(isNew), rank, trophy, Challenges().Division(),
                      YesNo(Challenges().HasDoubleRewards()), Challenges().SecondsLeft(),
                      JoinNumbers(Challenges().Items(), &DailyChallengeCycleItem::levelId)));
    }

    void PlayLevel(int id) {
        constexpr int kMost = 3;
        const auto& level = *Database::Get<DailyChallengeDatabase>().GetLevelDataById(id);
        const int stars = GetWorld().random.Range(0, kMost + 1), before = Balance();
        const size_t opened = CountOpen();
        LevelOutcome outcome{.gameType = GameType::DailyChallenge, .level = &level, .isWon = stars > 0};
        outcome.reward = stars > 0 ? level.GetRankScore(stars - 1) : 0;
        LevelMode::Find(GameType::DailyChallenge, id).SaveResult(outcome);
        const auto& items = Challenges().Items();
        const std::string opens = CountOpen() > opened ? std::to_string(items[opened].levelId) : "-";
        Report(Format("level id={0} stars={1} points={2} coins={3} balance={4} place={5} rounds={6} opens={7}", id,
                      stars, Challenges().GetProgressById(id)->maxScore, Balance() - before, Balance(),
                      Challenges().Ladder().PlayerPosition(), Challenges().Ladder().Player().roundNum, opens));
    }
    static size_t CountOpen() {
        return size_t(std::ranges::count(Challenges().Items(), true, &DailyChallengeCycleItem::open));
    }

    static void PrintLadder() {
        const auto& rows = Challenges().Ladder().items;
        for (size_t i = 0; i < rows.size(); ++i) {
            Report(Format("row place={0} name={1} points={2} rounds={3} me={4}", int(i) + 1, rows[i].playerName,
                          rows[i].points, rows[i].roundNum, YesNo(rows[i].isPc)));
        }
    }

    // ---- Quests ----

    static void ContinueQuests() {
        const bool isFirst = !Quests().IsLoaded();
        Quests().Prepare();
        const bool isNew = isFirst && Quests().LastLoadResponse() == Core::LoadResponse::FileDoesNotExist;
        PrintQuestSet(Quests().StartNewDay() || isNew);
    }
    static void PrintQuestSet(bool isNew) {
        const auto kind = [](const auto& entry) { return entry.second.id; };
        const auto target = [](const auto& entry) { return entry.second.maxProgress; };
        Report(Format("set new={0} kinds={1} targets={2} left={3}", YesNo(isNew), JoinNumbers(Quests().Quests(), kind),
                      JoinNumbers(Quests().Quests(), target), Quests().SecondsLeft()));
    }

    static void CompleteQuests(bool claims) {
        for (int i = 0; i < DailyQuestsProgress::kQuestCount; ++i) {
            const DailyQuestProgressItem* quest = Quests().Quests().Find(i);
            if (quest) CompleteQuest(*quest);
            if (!claims) continue;
            Quests().ClaimQuest(i);
            Quests().ClaimReward();
        }
        ProgressManager::Instance().SaveDirty();
    }

    void PrintQuest(const DailyQuestProgressItem& quest, int coins) {
        int track = 0;
        for (const auto& [id, reward] : Quests().Rewards()) track += reward.currentProgress;
        Report(Format("quest slot={0} kind={1} coins={2} balance={3} track={4}", quest.difficulty, quest.id, coins,
                      Balance(), track));
    }
    void PrintReward(const DailyQuestRewardProgressItem& reward, int coins) {
        Report(Format("reward item={0} coins={1} kit={2} balance={3}", reward.id, coins, reward.kitId, Balance()));
    }
};

const ComponentRegistration<DailyRun> kDailyRun;

}  // namespace

}  // namespace Corvane::KeldarFootball
