// Gallery page with coins and energy, which persist even if the game is killed.

#include "engine/base/Format.h"
#include "engine/gallery/Gallery.h"
#include "game/foundation/widgets/EnergyText.h"
#include "game/foundation/windows/NotEnoughMoney.h"

namespace Corvane::KeldarFootball {

namespace {

class MoneyPage : public GalleryPage {
public:
    static void Describe(Type<MoneyPage>& type) {
        type.Base<GalleryPage>();
        type.Action("Earn", &MoneyPage::Earn);
        type.Action("Spend", &MoneyPage::Spend);
        type.Action("Use", &MoneyPage::Use);
    }
    std::string_view Description() const override {
        return "Coins and energy are saved in an encrypted store. Energy refills by one every ten minutes.";
    }

    float DisplayTime() const override { return 5; }

    void OnCreate() override {
        AimCamera({0, 3, 40}, 60, 12);
        Object& page = *GetWorld().Spawn("gallery/money", &UiArea());
        coinText = page.Find("Coins")->Get<Text>();
        energyText = page.Find("Energy")->Get<EnergyText>();
        notEnoughWindow = GetWorld().Spawn("dialogs/not_enough", &FullScreenArea())->Get<NotEnoughMoney>();
        shownCoins = float(Currency::Instance().Coins());
        energyText->SetState(true);
        energyText->UpdateEnergy();
        ReportLine(
            Format("money coins={0} energy={1}", Currency::Instance().Coins(), Energy::Instance().EnergyCount()));
    }

    /// In headless runs, automatically earns and spends money until there isn't enough left.
    void OnStart() override {
        if (!GetWorld().hasWindow) StartRoutine(EarnAndSpend());
    }

    void Earn(int amount) { Currency::Instance().UpdateByValue(amount); }
    void Spend(int amount) {
        if (Currency::Instance().Coins() >= amount) return Currency::Instance().UpdateByValue(-amount);
        notEnoughWindow->SetState(true);
        notEnoughWindow->Show();
    }
    void Use(int amount) {
        Energy& store = Energy::Instance();
        if (store.EnergyCount() + amount < 0) {
            notEnoughWindow->SetState(false);
            return notEnoughWindow->Show();
        }
        store.UpdateByValue(amount);
        energyText->UpdateEnergyAnim(amount);
    }

    void OnDestroy() override {
        if (notEnoughWindow) notEnoughWindow->GetObject().Destroy();
    }
    void Update() override {
        const auto target = float(Currency::Instance().Coins());
        shownCoins += (target - shownCoins) * std::min(GetWorld().clock.RealDeltaTime() * 12, 1.0f);
        if (std::abs(target - shownCoins) < 0.5f) shownCoins = target;
        coinText->SetContent(Format("{0:n0}", int(std::lround(shownCoins))));
        int seconds = 0, count = 0;
        if (Energy::Instance().IsRefilling(seconds, count)) energyText->UpdateEnergyAnim(count);
        energyText->UpdateRefillText(Energy::Instance().IsCapped(), seconds, false);
    }

private:
    Routine EarnAndSpend() {
        Earn(250);
        Use(-3);
        co_await RealSeconds(1.5f);
        while (notEnoughWindow->IsHidden()) Spend(100);
        ReportLine(
            Format("money coins={0} energy={1}", Currency::Instance().Coins(), Energy::Instance().EnergyCount()));
        co_await RealSeconds(1);
        notEnoughWindow->ButtonClicked(false);
        co_await Until([this] { return notEnoughWindow->IsHidden(); });
        while (notEnoughWindow->IsHidden()) Use(-3);
    }

    Ref<Text> coinText;
    Ref<EnergyText> energyText;
    Ref<NotEnoughMoney> notEnoughWindow;
    float shownCoins = 0;
};

const GalleryPageRegistration<MoneyPage> kMoneyPage("money", 110);

}  // namespace

}  // namespace Corvane::KeldarFootball
