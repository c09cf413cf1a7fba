// Gallery page with dialogs: all confirmation questions, a toast and a sliding window.

#include "engine/base/Format.h"
#include "engine/gallery/ButtonGrid.h"
#include "engine/gallery/Gallery.h"
#include "game/foundation/windows/Bublinka.h"
#include "game/foundation/windows/ConfirmWindow.h"
#include "game/menu/app/RateWindow.h"

namespace Corvane::KeldarFootball {

namespace {

constexpr Vec2 kButtonSize{226, 140};

class DialogsPage : public GalleryPage, public IConfirmWindowClient {
public:
    static void Describe(Type<DialogsPage>& type) { type.Base<GalleryPage>(); }
    std::string_view Description() const override {
        return "Each button opens one of the game's dialogs. A dialog ignores input while it opens or closes.";
    }
    float DisplayTime() const override { return 14; }

    void OnCreate() override {
        AimCamera({0, 3, 40}, 60, 12);
        Object& page = *GetWorld().Spawn("gallery/dialogs", &UiArea());
        answerText = page.Find("Answer")->Get<Text>();
        Object& screen = FullScreenArea();
        confirmWindow = Add("dialogs/confirm", screen).Get<ConfirmWindow>();
        rateWindow = Add("dialogs/rate", screen).Get<RateWindow>();
        toast = Add("dialogs/toast", screen).Get<Bublinka>();
        window = Add("gallery/window", screen).Get<MenuWindow>();
        window->Close();

        Object& buttons = *page.Find("Buttons");
        for (int context = 1; !EnumName(ConfirmWindowContext(context)).empty(); ++context) {
            AddGridButton(buttons, EnumName(ConfirmWindowContext(context)), kButtonSize,
                          [this, context] { Ask(ConfirmWindowContext(context)); });
        }
        AddGridButton(buttons, "Rate", kButtonSize, [this] { AskForRating(); });
        AddGridButton(buttons, "Toast", kButtonSize, [this] { toast->ShowBublinka(2); });
        AddGridButton(buttons, "Window", kButtonSize, [this] { window->Open(); });
    }

    /// In headless runs, opens all confirmation dialogs one after another.
    void OnStart() override {
        if (!GetWorld().hasWindow) StartRoutine(AskAll());
    }
    void Update() override { toast->UpdateBublinka(); }
    void OnDestroy() override {
        for (const Ref<Object>& object : spawnedObjects) {
            if (object) object->Destroy();
        }
    }

    void DialogCancel(ConfirmWindowContext context) override { ShowAnswer("no", context); }
    void DialogConfirm(ConfirmWindowContext context) override { ShowAnswer("yes", context); }

private:
    Object& Add(std::string_view address, Object& screen) {
        Object& object = *GetWorld().Spawn(address, &screen);
        spawnedObjects.emplace_back(&object);
        return object;
    }
    void Ask(ConfirmWindowContext context) {
        confirmWindow->Show();
        confirmWindow->Setup(this, context);
    }
    void AskForRating() {
        rateWindow->Show();
        rateWindow->Setup();
    }
    void ShowAnswer(std::string_view reply, ConfirmWindowContext context) {
        answerText->SetContent(Format("{0}: {1}", EnumName(context), reply));
        ReportLine(Format("dialog context={0} answer={1}", EnumName(context), reply));
    }
    Routine AskAll() {
        for (int context = 1; !EnumName(ConfirmWindowContext(context)).empty(); ++context) {
            Ask(ConfirmWindowContext(context));
            co_await RealSeconds(0.5f);
            confirmWindow->Confirm();
            co_await Until([this] { return confirmWindow->IsHidden(); });
        }
        AskForRating();
        co_await RealSeconds(0.5f);
        rateWindow->RateStar(4);
        co_await Until([this] { return rateWindow->IsHidden(); });
        toast->ShowBublinka(0.5f);
        co_await Until([this] { return !toast->IsShown(); });
        ReportLine("toast gone=yes");
    }

    Ref<Text> answerText;
    Ref<ConfirmWindow> confirmWindow;
    Ref<RateWindow> rateWindow;
    Ref<Bublinka> toast;
    Ref<MenuWindow> window;
    std::vector<Ref<Object>> spawnedObjects;
};

const GalleryPageRegistration<DialogsPage> kDialogsPage("dialogs", 130);

}  // namespace

}  // namespace Corvane::KeldarFootball
