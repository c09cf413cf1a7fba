#pragma once

#include "game/foundation/GameWindow.h"

namespace Corvane::KeldarFootball {

enum class HelpWindowContext { Unknown, Season, UserProfileSeason, UserProfileTournament };

class IHelpWindowClient {
public:
    virtual ~IHelpWindowClient() = default;
    virtual void DialogHelpPopupHideCallback() = 0;
};

/// Explains a screen. Whoever asks shows the window first and hides it in his callback.
class HelpWindow : public GameWindow {
public:
    static void Describe(Type<HelpWindow>& type);
    void Setup(IHelpWindowClient* client, HelpWindowContext context);
    bool IsUp() const { return isUp; }
    /// Keeps everybody's own opacity.
    void ChangeHelpColors(Color color);
    void Cancel();
    void HideFinished();
    void OnStart() override;

private:
    Ref<Animator> animator;
    std::vector<Ref<Text>> confirmTexts;
    std::vector<Ref<Image>> confirmImages;
    Ref<Canvas> seasonGroup, userProfileGroup;
    Ref<IHelpWindowClient> client;
    bool isUp = false;
};

/// What a level's result does when the player wants the shop.
class ShopGoer {
public:
    virtual ~ShopGoer() = default;
    virtual void GoToShop() = 0;
};

/// Coins or energy are missing.
class NotEnoughMoney : public MenuWindow {
public:
    static void Describe(Type<NotEnoughMoney>& type);
    void SetState(bool noCoins);
    void Show() override;
    void Hide() override;
    void ButtonClicked(bool toShop);
    void HideEvent();
    void OnCreate() override;

private:
    Ref<ShopGoer> resultUI;
    Ref<Text> descText;
    Ref<Image> descImg;
    Asset<Picture> coinsSprite, energySprite;
    Ref<Object> goButtonShop, goButtonOk;
    bool noCoins = true, goToShop = false;
    bool isHiding = false;
};

}  // namespace Corvane::KeldarFootball
