// Uses the shop by touch: the cheapest and the most expensive kit, and two cycles of videos that pay coins.

#include "engine/app/App.h"
#include "engine/base/Format.h"
#include "engine/device/VideoCard.h"
#include "game/debug/Words.h"
#include "game/debug/walks/MenuTrip.h"
#include "game/debug/walks/TourGuide.h"
#include "game/foundation/saves/GameData.h"
#include "game/menu/app/MainMenu.h"
#include "game/menu/shop/ShopUI.h"
#include "game/modes/CosmeticsProgress.h"
#include "game/modes/career/RealCareer.h"

namespace Corvane::KeldarFootball {

namespace {

class ShopWalk : public MenuTrip {
public:
    ShopWalk() { name = "shop/walk"; }

    /// Starts with a new career and without kits. The clock is stopped except when the walk waits.
    void Prepare() override {
        constexpr int kClub = 3, kCoins = 2000;
        World::Get().clock.SetWall([now = Clock::MachineTime()] { return now; });
        GameData::RemoveKey(FreeCoins::StageKey);
        CosmeticsProgress::Instance().Clear();
        CosmeticsProgress::Instance().SaveProgress();
        RealCareer::Cancel();
        RealCareer::Begin(kClub);
        Currency::Instance().UpdateByValue(kCoins - Currency::Instance().Coins());
    }

    Routine Go(MenuNavigator& walker, std::string) override {
        guide = &walker;
        videos = stuck = 0;
        co_await guide->GoHome(MenuNavigator::Back::Header);
        co_await guide->GoTo("shop");
        shop = MainMenu::Instance()->Window<ShopUI>("shop");
        if (shop && !shop->IsHidden()) {
            TellShop();
            co_await Spend();
        } else {
            ++stuck;
        }
        co_await guide->GoHome(MenuNavigator::Back::Header);
        World::Get().clock.SetWall(Clock::MachineTime);
        Report(Format("walk videos={0} stuck={1}", videos, stuck));
    }

    /// Buys the cheapest kit and watches a video. The shop must be open.
    Routine LookAround(MenuNavigator& walker) {
        guide = &walker;
        shop = MainMenu::Instance()->Window<ShopUI>("shop");
        co_await Buy(*Database::Get<ShopDatabase>().Cosmetics().front());
        co_await Touch("Tabs/Coins");
        co_await Watch(false);
    }

private:
    /// Tries everything that the shop offers, and stops at the first failure.
    Routine Spend() {
        const auto kits = Database::Get<ShopDatabase>().Cosmetics();
        co_await Buy(*kits.front());
        if (stuck == 0) co_await Buy(*kits.back());
        if (stuck == 0) co_await Touch("Tabs/Coins");
        while (stuck == 0 && !shop->Cycle().Coins().IsFinished()) co_await Watch(false);
        World::Get().clock.SkipWall(FreeCoins::kCycle);
        for (const bool closesEarly : {false, false, true}) {
            if (stuck == 0) co_await Watch(closesEarly);
        }
    }

    Routine Touch(SimulatedTouches::Place place) {
        if (!guide->Touches().CanTouch(place)) co_await guide->Touches().Reveal(place);
        co_await guide->Touches().Tap(place);
        if (!guide->Touches().HasSucceeded()) ++stuck;
        co_await guide->WaitUntilReady();
    }

    void TellShop() const {
        constexpr const char* kNames[] = {"energy", "coins", "kits"};
        std::string tabs;
        for (int tab = 0; tab < ShopUI::Count; ++tab) {
            if (shop->HasTab(tab)) tabs += (tabs.empty() ? "" : "+") + std::string(kNames[tab]);
        }
        Report(Format("shop tabs={0} tiles={1} after={2:0.00}", tabs, int(shop->Products().size()) + 1,
                      guide->Arrival().after));
    }

    /// Touches the price of a kit. A dialog then asks for confirmation, or says that coins are missing.
    Routine Buy(const CosmeticDefinition& kit) {
        const auto tile = std::ranges::find(shop->Products(), &kit, [](const auto& each) { return &each->Def(); });
        co_await Touch((*tile)->GetObject().FindDeep("Price"));
        const bool isAsked = shop->Confirmation().IsUp();
        co_await Touch(isAsked ? "Confirm/Yes" : "NotEnoughMoney/Ok");
        if (stuck > 0) co_return;
        co_await Until([&] { return !shop->Confirmation().IsUp(); });
        const bool isOwned = CosmeticsProgress::Instance().IsPurchased(kit.id);
        Report(Format("buy kit={0} price={1} balance={2} owned={3} {4}", kit.id, kit.price,
                      Currency::Instance().Coins(), YesNo(isOwned),
                      isAsked ? Format("career={0}", YesNo(CareerOwns(kit))) : "dialog=yes"));
    }

    static bool CareerOwns(const CosmeticDefinition& kit) {
        const auto& kits = Database::Get<RealCareerDatabase>().playerKits;
        const auto twin = std::ranges::find(kits, kit.id, &RealCareerCosmeticDefinition::shopId);
        return twin != kits.end() && RealCareerProgress::Instance().IsCosmeticUnlocked(twin->id, twin->type);
    }

    Routine Watch(bool closesEarly) {
        const RewardedAdCycle& cycle = shop->Cycle();
        const int before = Currency::Instance().Coins();
        co_await guide->Touches().Tap("Coins/Watch");
        const double late = World::Get().clock.RealTime() + MenuNavigator::kPatience;
        co_await Until([&] { return cycle.IsClaiming() || World::Get().clock.RealTime() > late; });
        if (!cycle.IsClaiming()) {
            ++stuck;
            co_return;
        }
        if (closesEarly) {
            co_await Until([&] { return World::Get().FindFirst<VideoCard>() || !cycle.IsClaiming(); });
            const auto* video = World::Get().FindFirst<VideoCard>();
            if (video) co_await guide->Touches().Tap(video->GetObject().GetInChildren<Button>());
        }
        co_await Until([&] { return !cycle.IsClaiming(); });
        ++(guide->Touches().HasSucceeded() ? videos : stuck);
        Report(Format("video stage={0} coins={1} balance={2} left={3}", cycle.Coins().Stage(),
                      Currency::Instance().Coins() - before, Currency::Instance().Coins(),
                      cycle.Coins().SecondsLeft()));
    }

    MenuNavigator* guide = nullptr;
    Ref<ShopUI> shop;
    int videos = 0, stuck = 0;
};

class ShopStop final : public TourVisit {
public:
    ShopStop() { name = "shop"; }
    Routine Step(TourGuide& guide) override {
        co_await guide.Visit(name);
        if (!guide.IsAt(name)) co_return;
        co_await walk.LookAround(guide);
        wasThere = true;
    }

private:
    ShopWalk walk;
};

const Registration<TourStop, ShopStop> kShopStop;
const Registration<MenuTrip, ShopWalk> kShopWalk;

}  // namespace

}  // namespace Corvane::KeldarFootball
