#include "game/menu/shop/ShopUI.h"

#include "game/foundation/basics/Analytics.h"
#include "game/foundation/saves/SaveTransaction.h"
#include "game/menu/app/MainMenu.h"
#include "game/modes/CosmeticsProgress.h"
#include "game/modes/RealCareerClub.h"

namespace Corvane::KeldarFootball {

namespace {

const ComponentRegistration<ShopUI> kShopUI;
constexpr float kEdge = 80, kGap = 20, kEnd = 60;
constexpr float kMoveSpeed = 4;

class ShopMenu final : public MenuEntry {
public:
    ShopMenu() { name = "shop", titleKey = "menu_shop", context = MenuContext::Shop; }
    void Open(bool /*skipOverview*/) override { MainMenu::Instance()->ShowShop(ShopUI::Coins); }
};
const Registration<MenuEntry, ShopMenu> kShopMenu;

}  // namespace

void ShopUI::Describe(Type<ShopUI>& type) {
    type.Base<MenuScreen>();
    type.Field("confirmation", &ShopUI::confirmWindow);
    type.Field("tabsRow", &ShopUI::tabsRect);
    type.Fields<&ShopUI::tabs>();
    type.Field("coins", &ShopUI::rewardedAdCycle);
    type.Field("product", &ShopUI::cosmeticProductPrefab);
    type.Field("list", &ShopUI::scrollRect);
    type.Action("TabClicked", &ShopUI::TabClicked);
}

// ---- Row ----

void ShopUI::SetupMode() {
    const auto& shop = Database::Get<ShopDatabase>();
    for (size_t i = 0; i < sections.size(); ++i) sections[i].tab = tabs[i];
    rowWidth = kEdge;
    for (const CosmeticDefinition& item : shop.energy) AppendTile(AddProduct(item)->GetObject(), sections[Energy]);
    AppendTile(rewardedAdCycle->GetObject(), sections[Coins]);
    for (const CosmeticDefinition* item : shop.Cosmetics()) AppendTile(AddProduct(*item)->GetObject(), sections[Kits]);
    for (const CosmeticDefinition& item : shop.exclusives) AppendTile(AddProduct(item)->GetObject(), sections[Kits]);
    LayoutRect& content = *scrollRect->ContentObject()->GetLayoutRect();
    content.SetSize({rowWidth + kEnd, content.Size().y});
    for (const Section& section : sections) section.tab->SetActive(bool(section.firstTile));
    scrollRect->positionChanged.Subscribe(this, [this](Vec2) { HighlightCurrentTab(); });
    confirmWindow->Confirmed.Subscribe(this, [this](CosmeticProduct& product) { BuyCosmeticProduct(product, false); });
}

CosmeticProduct* ShopUI::AddProduct(const CosmeticDefinition& item) {
    auto* tile = GetWorld().Spawn(cosmeticProductPrefab.Address(), scrollRect->ContentObject())->Get<CosmeticProduct>();
    tile->GetObject().SetName(item.name);
    tile->Init(item, false);
    tile->Clicked.Subscribe(this, [this](CosmeticProduct& product) { BuyCosmeticProduct(product, true); });
    products.emplace_back(tile);
    return tile;
}

void ShopUI::AppendTile(Object& tile, Section& section) {
    LayoutRect& rect = *tile.GetLayoutRect();
    rect.SetPosition({rowWidth, 0});
    rowWidth += rect.Size().x + kGap;
    if (!section.firstTile) section.firstTile = &tile;
}

/// Updates all products when the shop opens. The player may have won a kit in the meantime, and the pictures were
/// unloaded when the shop closed.
void ShopUI::UpdateKits() {
    for (const auto& product : products) {
        const CosmeticDefinition& item = product->Def();
        product->Init(item, item.IsKit() && CosmeticsProgress::Instance().IsPurchased(item.id));
    }
}

// ---- Opening and closing ----

void ShopUI::OpenShop(int /*tab*/, bool isAlreadyOpen) {
    rewardedAdCycle->Show();
    if (isAlreadyOpen) {
        if (lastActiveTab != Kits) TabClicked(Kits);  // otherwise, the row keeps its position
    } else {
        SetTab(Kits, true);
        tabsSlideProgress = 0;
    }
    UpdateKits();
}

void ShopUI::Hide() {
    MenuScreen::Hide();
    rewardedAdCycle->Hide();
    for (const auto& product : products) product->UnloadSprite();
}

bool ShopUI::CloseTopLayer() {
    if (!confirmWindow->IsUp()) return false;
    confirmWindow->ButtonClicked(false);
    return true;
}

void ShopUI::BackClicked() { Menu().ShopBackClicked(); }

void ShopUI::Update() {
    constexpr float kHiddenTabsY = 200;
    if (IsHidden()) return;
    const float dt = GetWorld().clock.RealDeltaTime();
    tabsSlideProgress = std::min(tabsSlideProgress + dt * kMoveSpeed, 1.0f);
    tabsRect->GetLayoutRect()->SetPosition({0, kHiddenTabsY * (1 - std::sin(tabsSlideProgress * kPi / 2))});
    UpdateScrolling(dt);
}

// ---- Tabs ----

void ShopUI::TabClicked(int tab) {
    if (scrollAnimation.progress < 1) return;
    AudioManager::PlayClickSound();
    SetTab(tab, false);
}

void ShopUI::SetTab(int tab, bool instantFocus) {
    if (!HasTiles(tab)) return;
    lastActiveTab = tab;
    UpdateTabStyles();
    const float to = ScrollPositionOf(*sections[size_t(tab)].firstTile);
    scrollAnimation = {.from = scrollRect->NormalizedPosition().x, .to = to, .progress = instantFocus ? 1.0f : 0.0f};
    if (instantFocus) scrollRect->SetNormalizedPosition({to, 0});
    scrollRect->SetEnabled(instantFocus);
}

void ShopUI::UpdateTabStyles() {
    for (int i = 0; i < Count; ++i) {
        sections[size_t(i)].tab->Get<Panel>()->SetStyleName(i == lastActiveTab ? "button chosen" : "button blue");
    }
}

float ShopUI::ScrollPositionOf(const Object& tile) const {
    const float scrollRange =
        scrollRect->ContentObject()->GetLayoutRect()->Size().x - scrollRect->GetObject().GetLayoutRect()->Size().x;
    return scrollRange > 0 ? Clamp01((tile.GetLayoutRect()->Position().x - kEdge) / scrollRange) : 0;
}

void ShopUI::UpdateScrolling(float dt) {
    if (scrollAnimation.progress >= 1) return;
    scrollAnimation.progress = std::min(scrollAnimation.progress + dt * kMoveSpeed, 1.0f);
    scrollRect->SetNormalizedPosition({Lerp(scrollAnimation.from, scrollAnimation.to, scrollAnimation.progress), 0});
    scrollRect->SetEnabled(scrollAnimation.progress >= 1);
}

void ShopUI::HighlightCurrentTab() {
    // A section's tab is highlighted once the section's first tile reaches this line, given as a fraction of the
    // visible width.
    constexpr float kVisibleLine = 1 / 3.0f;
    constexpr float kTolerance = 0.001f;  // so that a tapped tab stays highlighted at the position it scrolls to
    if (scrollAnimation.progress < 1 || IsHidden() ||
        std::abs(scrollRect->NormalizedPosition().x - scrollAnimation.to) < kTolerance)
        return;
    const float lineX = scrollRect->GetObject().GetLayoutRect()->Size().x * kVisibleLine;
    const float scrollX = scrollRect->ContentObject()->GetLayoutRect()->Position().x;
    int visibleTab = -1;
    for (int i = 0; i < Count; ++i) {
        const Object* first = sections[size_t(i)].firstTile.Get();
        if (first && (visibleTab < 0 || first->GetLayoutRect()->Position().x + scrollX <= lineX)) visibleTab = i;
    }
    if (visibleTab == lastActiveTab) return;
    lastActiveTab = visibleTab;
    UpdateTabStyles();
}

// ---- Buying ----

void ShopUI::BuyCosmeticProduct(CosmeticProduct& product, bool confirmFirst) {
    const CosmeticDefinition& item = product.Def();
    const bool isOwned = item.IsKit() && CosmeticsProgress::Instance().IsPurchased(item.id);
    if (item.price <= 0 || item.type == CosmeticProductType::ExclusiveKit || isOwned) return;
    if (!Menu().UseCoins(item.price, true)) return;
    if (confirmFirst) {
        AudioManager::PlayClickSound();
        return confirmWindow->SetupConfirm(product);
    }
    Buy(item);
    const auto type = item.IsKit() ? AnalyticsCosmeticType::PlayerKit : AnalyticsCosmeticType::Energy;
    AnalyticsController::LogCosmeticPurchased(Menu().GetCoins(), Menu().GetCurrentEnergy(),
                                              AnalyticsCosmeticContext::Shop, type, item.id);
    if (!item.IsKit()) return;
    product.SetState(true);
    product.PlayPurchasedAnimation();
}

/// Buys an item, and saves all changes in one transaction. If the item is a kit, also selects it in the mode from which
/// the shop was opened.
void ShopUI::Buy(const CosmeticDefinition& item) {
    const SaveTransaction transaction;
    Menu().UseCoins(item.price);
    if (!item.IsKit()) return Menu().RefillEnergy(item.amount);
    RealCareerClub::Instance().AddShopKit(item);
    auto* mode = dynamic_cast<MenuMode*>(FindEntry(Menu().PreviousSelectedContext.screen));
    if (mode) mode->SetKit(KitType::Alternative, item.id);
}

}  // namespace Corvane::KeldarFootball
