#include "game/menu/app/TopLeftMenu.h"

#include "game/menu/app/MainMenu.h"

namespace Corvane::KeldarFootball {

namespace {
const ComponentRegistration<TopLeftMenu> kTopLeftMenu;
constexpr float kSlideSpeed = 4;
}  // namespace

void TopLeftMenu::Describe(Type<TopLeftMenu>& type) {
    type.Base<MenuWindow>();
    type.Fields<&TopLeftMenu::headerBar>();
    type.Field("home", &TopLeftMenu::homeButton);
    type.Field("settings", &TopLeftMenu::settingsButton);
    type.Field("back", &TopLeftMenu::backButton);
    type.Field("shop", &TopLeftMenu::shopButton);
    type.Field("mark", &TopLeftMenu::pointIndicator);
    type.Field("title", &TopLeftMenu::headerText);
    type.Field("coins", &TopLeftMenu::currencyText);
    type.Field("energy", &TopLeftMenu::energyText);
    type.Action("HomeButton", &TopLeftMenu::HomeButton);
    type.Action("SettingsClicked", &TopLeftMenu::SettingsClicked);
    type.Action("ShopButton", &TopLeftMenu::ShopButton);
}

void TopLeftMenu::OnStart() {
    MenuWindow::OnStart();
    UpdateSlide(0);
}

// ---- Content ----

void TopLeftMenu::ButtonsActive(const HeaderButtons& buttons) {
    homeButton->SetActive(buttons.hasHome);
    settingsButton->SetActive(buttons.hasSettings);
    backButton->SetActive(buttons.hasBack);
    currencyText->GetObject().SetActive(buttons.hasCoins);  // the layout closes the gap
    currencyText->SetState(buttons.hasCoins);
    shopButton->SetActive(buttons.hasCoins);  // its plus sign only makes sense beside the coins
}

void TopLeftMenu::HeaderActive(bool active, std::string_view text) {
    isHeaderShown = active;
    if (!active) return;
    mainCanvas->SetEnabled(true);
    SetTitle(text);
    currencyText->ShowEarnings();
}

void TopLeftMenu::SetTitle(std::string_view text) { headerText->SetContent(text); }
void TopLeftMenu::ExclamationPoint(bool active) { pointIndicator->SetActive(active); }

// ---- Updates ----

void TopLeftMenu::Update() {
    if (IsHidden()) return;
    UpdateSlide(GetWorld().clock.RealDeltaTime());
    energyText->ShowRefill();
}

float TopLeftMenu::GetCurvedValue(float t) { return t >= 1 ? 1 : std::sin(t * kPi / 2); }

void TopLeftMenu::UpdateSlide(float dt) {
    slideProgress = Clamp01(slideProgress + (isHeaderShown ? 1.0f : -1.0f) * kSlideSpeed * dt);
    LayoutRect& rect = *headerBar->GetLayoutRect();
    rect.SetPosition({0, -rect.Size().y * GetCurvedValue(slideProgress)});
    // Ignore touches while the header slides in. Otherwise, a double tap on a home tile would also press Back.
    mainCanvas->receivesPointerEvents = slideProgress == 1;
    if (!isHeaderShown && slideProgress == 0) mainCanvas->SetEnabled(false);
}

// ---- Buttons ----

void TopLeftMenu::HomeButton() { MainMenu::Instance()->ResetWindows(true); }
void TopLeftMenu::SettingsClicked() { MainMenu::Instance()->GoTo("settings"); }
void TopLeftMenu::BackClicked() { MainMenu::Instance()->BackClicked(true); }
void TopLeftMenu::ShopButton(int tab) { MainMenu::Instance()->ShopClicked(tab); }

}  // namespace Corvane::KeldarFootball
