// Uses the shop with simulated touches: buys the cheapest kit, tries to buy the most expensive one, and watches videos
// that award coins.

#include "engine/app/App.h"
#include "engine/base/Format.h"
#include "engine/device/VideoCard.h"
#include "game/debug/ReportText.h"
#include "game/debug/walks/MenuScenario.h"
#include "game/debug/walks/TourNavigator.h"
#include "game/foundation/saves/GameData.h"
#include "game/menu/app/MainMenu.h"
#include "game/menu/shop/ShopUI.h"
#include "game/modes/CosmeticsProgress.h"
#include "game/modes/career/RealCareer.h"

namespace Corvane::KeldarFootball {

namespace {

class ShopWalk : public MenuScenario {
public:
    ShopWalk() { name = "shop/walk"; }

    /// Starts a new career with a fixed number of coins and without any purchased kits. Freezes the wall clock, so that
    /// time only advances when the test skips ahead.
    void Prepare() override {
        constexpr int kClub = 3, kCoins = 2000;
        World::Get().clock.SetWallClock([now = Clock::SystemTime()] { return now; });
        GameData::RemoveKey(AdRewards::StageKey);
        CosmeticsProgress::Instance().Clear();
        CosmeticsProgress::Instance().SaveProgress();
        RealCareer::Cancel();
        RealCareer::Start(kClub);
        Currency::Instance().UpdateByValue(kCoins - Currency::Instance().Coins());
    }

    Routine Run(MenuNavigator& menuNavigator, std::string) override {
        navigator = &menuNavigator;
        videoCount = stuckCount = 0;
        co_await navigator->GoHome(MenuNavigator::BackMethod::HeaderButton);
        co_await navigator->GoTo("shop");
        shop = MainMenu::Instance()->FindScreen<ShopUI>("shop");
        if (shop && !shop->IsHidden()) {
            PrintShop();
            co_await UseWholeShop();
        } else {
            ++stuckCount;
        }
        co_await navigator->GoHome(MenuNavigator::BackMethod::HeaderButton);
        World::Get().clock.SetWallClock(Clock::SystemTime);
        Report(Format("walk videos={0} stuck={1}", videoCount, stuckCount));
    }

    /// Buys the cheapest kit, and watches a rewarded video for coins. The shop must be open.
    Routine BuyAndWatch(MenuNavigator& menuNavigator) {
        navigator = &menuNavigator;
        shop = MainMenu::Instance()->FindScreen<ShopUI>("shop");
        co_await BuyKit(*Database::Get<ShopDatabase>().Cosmetics().front());
        co_await TapControl("Tabs/Coins");
        co_await WatchVideo(false);
    }

private:
    /// Tries to buy the cheapest and the most expensive kit, and watches all rewarded videos. After the cooldown,
    /// watches three more and closes the last one early. Stops at the first failure.
    Routine UseWholeShop() {
        const auto kits = Database::Get<ShopDatabase>().Cosmetics();
        co_await BuyKit(*kits.front());
        if (stuckCount == 0) co_await BuyKit(*kits.back());
        if (stuckCount == 0) co_await TapControl("Tabs/Coins");
        while (stuckCount == 0 && !shop->AdCycle().Rewards().IsFinished()) co_await WatchVideo(false);
        World::Get().clock.SkipWallTime(AdRewards::kCycleSeconds);
        for (const bool closesEarly : {false, false, true}) {
            if (stuckCount == 0) co_await WatchVideo(closesEarly);
        }
    }

    Routine TapControl(SimulatedTouches::TouchTarget control) {
        if (!navigator->Touches().CanTouch(control)) co_await navigator->Touches().ScrollIntoView(control);
        co_await navigator->Touches().Tap(control);
        if (!navigator->Touches().HasSucceeded()) ++stuckCount;
        co_await navigator->WaitUntilScreenReady();
    }

    void PrintShop() const {
        constexpr const char* kNames[] = {"energy", "coins", "kits"};
        std::string tabs;
        for (int tab = 0; tab < ShopUI::Count; ++tab) {
            if (shop->HasTiles(tab)) tabs += (tabs.empty() ? "" : "+") + std::string(kNames[tab]);
        }
        Report(Format("shop tabs={0} tiles={1} after={2:0.00}", tabs, int(shop->Products().size()) + 1,
                      navigator->LastVisit().loadTime));
    }

    /// Tries to buy a kit. Confirms the purchase, or dismisses the dialog that appears if the player doesn't have
    /// enough coins.
    Routine BuyKit(const CosmeticDefinition& kit) {
        const auto tile = std::ranges::find(shop->Products(), &kit, [](const auto& each) { return &each->Def(); });
        co_await TapControl((*tile)->GetObject().FindDescendant("Price"));
        const bool asksForConfirmation = shop->GetConfirmWindow().IsUp();
        co_await TapControl(asksForConfirmation ? "Confirm/Yes" : "NotEnoughMoney/Ok");
        if (stuckCount > 0) co_return;
        co_await Until([&] { return !shop->GetConfirmWindow().IsUp(); });
        const bool isOwned = CosmeticsProgress::Instance().IsPurchased(kit.id);
        Report(Format("buy kit={0} price={1} balance={2} owned={3} {4}", kit.id, kit.price,
                      Currency::Instance().Coins(), YesNo(isOwned),
                      asksForConfirmation ? Format("career={0}", YesNo(CareerOwns(kit))) : "dialog=yes"));
    }

    static bool CareerOwns(const CosmeticDefinition& kit) {
        const auto& kits = Database::Get<RealCareerDatabase>().playerKits;
        const auto twin = std::ranges::find(kits, kit.id, &RealCareerCosmeticDefinition::shopId);
        return twin != kits.end() && RealCareerProgress::Instance().IsCosmeticUnlocked(twin->id, twin->type);
    }

    Routine WatchVideo(bool closesEarly) {
        const RewardedAdCycle& cycle = shop->AdCycle();
        const int before = Currency::Instance().Coins();
        co_await navigator->Touches().Tap("Coins/Watch");
        const double deadline = World::Get().clock.RealTime() + MenuNavigator::kTimeout;
        co_await Until([&] { return cycle.IsClaiming() || World::Get().clock.RealTime() > deadline; });
        if (!cycle.IsClaiming()) {
            ++stuckCount;
            co_return;
        }
        if (closesEarly) {
            co_await Until([&] { return World::Get().FindFirst<VideoCard>() || !cycle.IsClaiming(); });
            const auto* video = World::Get().FindFirst<VideoCard>();
            if (video) co_await navigator->Touches().Tap(video->GetObject().GetInChildren<Button>());
        }
        co_await Until([&] { return !cycle.IsClaiming(); });
        ++(navigator->Touches().HasSucceeded() ? videoCount : stuckCount);
        Report(Format("video stage={0} coins={1} balance={2} left={3}", cycle.Rewards().Stage(),
                      Currency::Instance().Coins() - before, Currency::Instance().Coins(),
                      cycle.Rewards().SecondsLeft()));
    }

    MenuNavigator* navigator = nullptr;
    Ref<ShopUI> shop;
    int videoCount = 0, stuckCount = 0;
};

class ShopStop final : public SingleVisitStop {
public:
    ShopStop() { name = "shop"; }
    Routine TakeStep(TourNavigator& navigator) override {
        co_await navigator.OpenScreen(name);
        if (!navigator.IsScreenOpen(name)) co_return;
        co_await walk.BuyAndWatch(navigator);
        hasVisited = true;
    }

private:
    ShopWalk walk;
};

const Registration<TourStop, ShopStop> kShopStop;
const Registration<MenuScenario, ShopWalk> kShopWalk;

}  // namespace

}  // namespace Corvane::KeldarFootball
