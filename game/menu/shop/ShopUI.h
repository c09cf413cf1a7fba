#pragma once

#include "game/menu/app/MenuWindows.h"
#include "game/menu/shop/RewardedAdCycle.h"
#include "game/menu/shop/ShopConfirmWindow.h"

namespace Corvane::KeldarFootball {

/// The shop: energy packs, free coins and kits in a scrollable row, with a tab for each section.
class ShopUI final : public ShopWindow {
public:
    static void Describe(Type<ShopUI>& type);
    enum Tab { Energy, Coins, Kits, Count };

    /// Always opens the shop at the kits, and ignores `tab`.
    void OpenShop(int tab, bool isAlreadyOpen) override;
    void TabClicked(int tab);
    /// Highlights the tab of the visible section. Called when the row has scrolled.
    void HighlightCurrentTab();
    /// Buys a product if the player has enough coins. If `confirmFirst` is true, only opens the confirmation dialog.
    void BuyCosmeticProduct(CosmeticProduct& product, bool confirmFirst);

    int LastActiveTab() const { return lastActiveTab; }
    bool HasTiles(int tab) const { return bool(sections[size_t(tab)].firstTile); }
    const std::vector<Ref<CosmeticProduct>>& Products() const { return products; }
    RewardedAdCycle& AdCycle() const { return *rewardedAdCycle; }
    ShopConfirmWindow& GetConfirmWindow() const { return *confirmWindow; }

    void SetupMode() override;
    void Hide() override;
    void Update() override;
    bool IsAnimating() const override {
        return scrollAnimation.progress < 1 || confirmWindow->IsAnimating() || MenuScreen::IsAnimating();
    }
    bool BlocksInput() const override { return confirmWindow->IsAnimating(); }
    bool CloseTopLayer() override;
    void BackClicked() override;

private:
    struct Section {
        Ref<Object> tab, firstTile;  ///< the section's first tile; nullptr if it is empty
    };
    CosmeticProduct* AddProduct(const CosmeticDefinition& item);
    void AppendTile(Object& tile, Section& section);
    void UpdateKits();
    void SetTab(int tab, bool instantFocus);
    void UpdateTabStyles();
    /// The scroll position (0 to 1) at which the tile is at the left edge of the screen.
    float ScrollPositionOf(const Object& tile) const;
    void UpdateScrolling(float dt);
    void Buy(const CosmeticDefinition& item);

    Ref<ShopConfirmWindow> confirmWindow;
    Ref<Object> tabsRect;
    std::vector<Ref<Object>> tabs;  ///< in the order of Tab
    Ref<RewardedAdCycle> rewardedAdCycle;
    Asset<Template> cosmeticProductPrefab;
    Ref<ScrollView> scrollRect;

    std::array<Section, Count> sections;
    std::vector<Ref<CosmeticProduct>> products;  ///< from left to right
    float rowWidth = 0;
    int lastActiveTab = Kits;
    float tabsSlideProgress = 1;  ///< position of the tabs: 0 above the screen, 1 fully visible
    struct ScrollAnimation {
        float from = 0, to = 0;  ///< scroll positions
        float progress = 1;
    } scrollAnimation;
};

}  // namespace Corvane::KeldarFootball
