#pragma once

#include "engine/animation/Animator.h"
#include "engine/ui/Widgets.h"
#include "game/foundation/basics/GameTypes.h"

namespace Corvane::KeldarFootball {

/// A component that is enabled and disabled together with its window.
class GameWindowChild : public Component {
public:
    static void Describe(Type<GameWindowChild>&) {}
};
class GameWindowChildButton : public GameWindowChild {
public:
    static void Describe(Type<GameWindowChildButton>& type) { type.Base<GameWindowChild>(); }
};

/// Base class for screens, panels and dialogs. Hiding a window only disables its canvases and children, so the window
/// itself is still updated.
class GameWindow : public Component {
public:
    static void Describe(Type<GameWindow>& type);

    /// Sets up the window once, before it is first shown.
    virtual void PreSetup();
    virtual void Show();
    virtual void Hide();
    virtual bool IsHidden() const { return !mainCanvas || !mainCanvas->IsEnabled(); }
    void SetBgImage(Image* image) { bgImage = image; }
    void SetBgSprite(const Asset<Picture>& sprite);

    void OnStart() override;

protected:
    Ref<Canvas> mainCanvas;

private:
    std::vector<Ref<Canvas>> subCanvases;
    std::vector<Ref<GameWindowChild>> children;
    Ref<Image> bgImage;
    Asset<Picture> bgSprite;
    bool bgSpriteIsTiled = false;
    bool isPreSetupDone = false;
};

/// Gives other windows access to the main menu. Instance returns nullptr if the main menu isn't loaded.
class MainMenuHost {
public:
    virtual ~MainMenuHost() = default;
    virtual void BackClicked(bool isHeaderButton) = 0;
    virtual void ShowShop(int tab) = 0;
    static MainMenuHost* Instance() { return instance; }

protected:
    static inline Ref<MainMenuHost> instance;
};

enum class MenuWindowAnimationType { Open, Close };

/// Base class for windows that open and close with an animation. The animator needs a parameter named "closed". It must
/// call "MenuWindow.AnimationFinished(1)" when the window has closed, and "MenuWindow.AnimationFinished(0)" when it has
/// opened.
class MenuWindow : public GameWindow {
public:
    static void Describe(Type<MenuWindow>& type);

    bool Closed() const { return isClosed; }
    virtual bool IsAnimating() const { return isAnimating; }
    virtual void AnimationFinished(MenuWindowAnimationType type);
    virtual void Close() { StartAnimation(true); }
    virtual void Open() { StartAnimation(false); }
    virtual void BackClicked();
    virtual void KitChanged() {}
    virtual void GoToShop() {}

    void OnCreate() override;

protected:
    Ref<Animator> animator;

private:
    void StartAnimation(bool isClosing);
    bool isClosed = false, isAnimating = false;
};

/// Closes a window when the player taps outside it.
class InputBlocker : public Component, public ClickHandler {
public:
    static void Describe(Type<InputBlocker>& type);
    void OnPointerClick(const PointerEvent&) override;

private:
    Ref<MenuWindow> relatedWindow;
};

class IBgClickClient {
public:
    virtual ~IBgClickClient() = default;
    virtual void BgClicked() = 0;
};
class BgClick : public Component, public ClickHandler {
public:
    static void Describe(Type<BgClick>&) {}
    void SetParent(IBgClickClient* client) { parent = client; }
    void OnPointerClick(const PointerEvent&) override {
        if (parent) parent->BgClicked();
    }

private:
    Ref<IBgClickClient> parent;
};

}  // namespace Corvane::KeldarFootball
