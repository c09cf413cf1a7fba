#include "game/menu/promotions/CrossPromo.h"

#include "engine/device/Device.h"
#include "game/foundation/saves/GameData.h"
#include "game/foundation/saves/SaveTransaction.h"

namespace Corvane::KeldarFootball {

namespace {

const ComponentRegistration<CrossPromo> kCrossPromo;
const Registration<MenuEntry, PromotionsMenu> kPromotionsMenu;

constexpr float kPageTurnTime = 0.35f;  // seconds for turning a page

/// The index of the page to open first. Advances by one page each time the app is started.
int ChoosePage(int count) {
    const int next = GameData::GetIntOr(Core::CrossPromoClickCounter, 0);
    const bool isChosen = GameData::GetIntOr(Core::CrossPromoThisSession, 0) != 0;
    const int page = isChosen ? next - 1 : next;
    const int shown = page >= 0 && page < count ? page : 0;
    if (isChosen) return shown;
    const SaveTransaction transaction;
    GameData::SetInt(Core::CrossPromoThisSession, 1);
    GameData::SetInt(Core::CrossPromoClickCounter, shown + 1);
    return shown;
}

}  // namespace

// ---- Database ----

void Promotion::Describe(Type<Promotion>& type) {
    type.Fields<&Promotion::name, &Promotion::picture, &Promotion::link, &Promotion::isActive>();
}

void PromotionDatabase::Describe(Type<PromotionDatabase>& type) { type.Fields<&PromotionDatabase::promotions>(); }

std::vector<const Promotion*> PromotionDatabase::ActivePromotions() const {
    std::vector<const Promotion*> active;
    for (const Promotion& each : promotions) {
        if (each.isActive && each.picture.Exists()) active.push_back(&each);
    }
    return active;
}

// ---- Pages ----

void CrossPromo::Describe(Type<CrossPromo>& type) {
    type.Base<MenuScreen>();
    type.Field("pages", &CrossPromo::scrollSnap);
    type.Field("page", &CrossPromo::promoImagePrefab);
    type.Fields<&CrossPromo::dots>();
    type.Field("dot", &CrossPromo::pageImagePrefab);
    type.Field("previous", &CrossPromo::leftArrow);
    type.Field("next", &CrossPromo::rightArrow);
    type.Action("ChangeIndex", &CrossPromo::ChangeIndex);
}

void CrossPromo::SetupMode() {
    promotions = PromotionsMenu::Entry().Promotions();
    CreatePages();
    const bool hasSeveral = promotions.size() > 1;
    if (hasSeveral) CreateDots();
    leftArrow->SetActive(hasSeveral);
    rightArrow->SetActive(hasSeveral);
    scrollSnap->SetEnabled(hasSeveral);
    scrollSnap->SetCellCount(int(promotions.size()));
    scrollSnap->CellSelected.Subscribe<&CrossPromo::OnPageChanged>(this);
}

void CrossPromo::CreatePages() {
    for (size_t i = 0; i < promotions.size(); ++i) {
        Object& page = *GetWorld().Spawn(promoImagePrefab.Address(), &scrollSnap->GetObject());
        page.FindDescendant("Picture")->Get<Image>()->SetSprite(promotions[i]->picture);
        page.FindDescendant("Name")->Get<Text>()->SetContent(promotions[i]->name);
        page.ForEach<Button>(
            [&](Button& button) { button.clicked.Subscribe(this, [this, i] { ButtonClicked(int(i)); }); });
    }
}

void CrossPromo::CreateDots() {
    for (size_t i = 0; i < promotions.size(); ++i) {
        Object& dot = *GetWorld().Spawn(pageImagePrefab.Address(), dots);
        dot.Get<Button>()->clicked.Subscribe(this, [this, i] { SetIndex(int(i)); });
        pageImages.emplace_back(dot.Find("Mark")->Get<Panel>());
    }
}

void CrossPromo::Show() {
    scrollSnap->SelectCellByIndex(ChoosePage(int(promotions.size())), false, 0);
    MenuScreen::Show();
}

int CrossPromo::ValidateIndex(int index) const {
    const int count = int(promotions.size());
    return index < 0 ? count - 1 : index >= count ? 0 : index;
}

void CrossPromo::ChangeIndex(bool forward) { SetIndex(scrollSnap->SelectedIndex() + (forward ? 1 : -1)); }

void CrossPromo::SetIndex(int index) {
    const int page = ValidateIndex(index);
    if (page != scrollSnap->SelectedIndex()) scrollSnap->SelectCellByIndex(page, true, kPageTurnTime);
}

void CrossPromo::OnPageChanged(int page) {
    constexpr float kInactiveAlpha = 0.25f;
    for (size_t i = 0; i < pageImages.size(); ++i) pageImages[i]->color.a = int(i) == page ? 1 : kInactiveAlpha;
}

void CrossPromo::ButtonClicked(int page) {
    if (page != scrollSnap->SelectedIndex()) return SetIndex(page);
    constexpr int kLinkFollowed = 2;
    AudioManager::PlayClickSound();
    GetWorld().GetService<Device>().OpenUrl(promotions[size_t(page)]->link);
    GameData::SetInt(Core::CrossPromoCounter, kLinkFollowed);
}

// ---- Menu entry ----

PromotionsMenu::PromotionsMenu() { name = "promotions", titleKey = "menu_promotions"; }

PromotionsMenu& PromotionsMenu::Entry() { return static_cast<PromotionsMenu&>(*FindEntry("promotions")); }

std::vector<const Promotion*> PromotionsMenu::Promotions() const {
    return Database::Get<PromotionDatabase>(databaseName).ActivePromotions();
}

int PromotionsMenu::NewItemCount() { return GameData::GetIntOr(Core::CrossPromoThisSession, 0) == 0 ? 1 : 0; }

void PromotionsMenu::Open(bool skipOverview) {
    if (!HasButtonOnHomeScreen()) return;
    GameData::SetInt(Core::CrossPromoCounter, GameData::GetIntOr(Core::CrossPromoCounter, 0) + 1);
    MenuEntry::Open(skipOverview);
}

}  // namespace Corvane::KeldarFootball
