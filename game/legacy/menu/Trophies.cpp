// The trophy shelf. Trophies that the player has won are lit, all others are dark. "legacy/shelf" shows images of all
// trophies, "legacy/shelf-3d" 3D models of those that also stand beside the pitch.

#include "game/foundation/sound/Audio.h"
#include "game/legacy/menu/TrophyLights.h"
#include "game/legacy/menu/TrophyStage.h"
#include "game/menu/app/MainMenu.h"
#include "game/menu/trophies/Trophies3.h"

namespace Corvane::KeldarFootball {

namespace {

class Trophies final : public MenuScreen {
public:
    static void Describe(Type<Trophies>& type) {
        type.Base<MenuScreen>();
        type.Fields<&Trophies::boards>();
        type.Field("slot", &Trophies::slotTemplate);
        type.Field("stage", &Trophies::stageTemplate).MarkOptional();
        type.Field("view", &Trophies::view).MarkOptional();
        type.Action("ForceShow", &Trophies::ForceShow);
    }

    void Show() override {
        const bool wasHidden = IsHidden();
        MenuScreen::Show();
        if (slots.empty()) CreateSlots();
        for (size_t i = 0; i < slots.size(); ++i)
            TrophyColor(i, TrophyStateOf(*slots[i].trophy) != TrophyState::Locked);
        if (wasHidden) entranceTime = 0, isShowing = true;
        UpdateSlots();
    }
    void Hide() override {
        MenuScreen::Hide();
        isShowing = false;
        if (stage) stage->StopRendering();
    }
    /// Skips the entrance animation.
    void ForceShow() {
        if (!std::exchange(isShowing, false)) return;
        if (AudioManager* audio = AudioManager::Instance()) audio->Stop();
        UpdateSlots();
    }

    void Update() override {
        if (IsHidden()) return;
        if (isShowing) UpdateEntrance();
        if (stage) stage->RenderTo(*view);
    }
    void OnDestroy() override {
        if (stage) stage->GetObject().Destroy();
    }

private:
    // The delay between the animations of two slots, and the duration of each animation, in seconds.
    static constexpr float kSlotDelay = 0.06f, kSlotDuration = 0.3f;

    struct Slot {
        const TrophyDefinition* trophy;
        Ref<Object> object;
    };

    bool Is3D() const { return stageTemplate.IsSet(); }

    /// The index of the board on which a trophy stands. The 2D shelf has one board each for training, daily challenges
    /// and all other trophies. On the 3D shelf, each board is filled before the next one.
    size_t BoardOf(const TrophyDefinition& trophy) const {
        if (Is3D()) return slots.size() / TrophyStage::kTrophiesPerRow;
        return trophy.type == GameType::Pratcise ? 0 : trophy.type == GameType::DailyChallenge ? 1 : 2;
    }

    void CreateSlots() {
        if (Is3D()) stage = GetWorld().Spawn(stageTemplate.Address())->Get<TrophyStage>();
        for (const TrophyDefinition& trophy : Database::Get<TrophyDatabase>().AllTrophies()) {
            if (trophy.hidden || (Is3D() && !trophy.matchModel.IsSet())) continue;
            Object& board = *boards[BoardOf(trophy)];
            Object& slot = *GetWorld().Spawn(slotTemplate.Address(), &board);
            slot.FindDescendant("Name")->Get<Text>()->SetContent(trophy.trophyName);
            if (Object* glint = slot.FindDescendant("Glint")) board.Get<TrophyLights>()->AddLight(*glint);
            if (stage) stage->AddTrophy(trophy.matchModel);
            slots.push_back({&trophy, Ref<Object>(&slot)});
        }
        for (const Ref<Object>& board : boards) DistributeSlots(*board);
    }
    static void DistributeSlots(Object& board) {
        std::vector<Object*> boardSlots;
        for (Object* child : board.Children()) {
            if (child->Name() == "Slot") boardSlots.push_back(child);
        }
        for (size_t i = 0; i < boardSlots.size(); ++i) {
            const float share = (float(i) + 0.5f) / float(boardSlots.size());
            LayoutRect& rect = *boardSlots[i]->GetLayoutRect();
            rect.SetAnchors({share, rect.AnchorMin().y}, {share, rect.AnchorMax().y});
        }
    }

    void TrophyColor(size_t index, bool isLit) const {
        constexpr Color kLit{1, 1, 1, 1}, kDark{0, 0, 0, 1};
        const Slot& slot = slots[index];
        for (const char* lightName : {"Light", "Sparkle"}) {
            if (Object* light = slot.object->FindDescendant(lightName)) light->SetActive(isLit);
        }
        slot.object->FindDescendant("Name")->Get<Text>()->color.a = isLit ? 1 : 0.45f;
        if (stage) return stage->SetTrophyWon(index, isLit);
        Image& picture = *slot.object->FindDescendant("Picture")->Get<Image>();
        picture.SetSprite(slot.trophy->trophyUnlockedSprite);
        picture.color = isLit ? kLit : kDark;
    }

    // ---- Entrance animation ----

    void UpdateEntrance() {
        constexpr float kUntilSound = 0.5f;
        const float before = entranceTime;
        entranceTime += GetWorld().clock.RealDeltaTime();
        if (before < kUntilSound && entranceTime >= kUntilSound) AudioManager::Play(SoundType::TrophyRoom);
        isShowing = entranceTime < std::max(kSlotDelay * float(slots.size()) + kSlotDuration, kUntilSound);
        UpdateSlots();
    }
    void UpdateSlots() {
        for (size_t i = 0; i < slots.size(); ++i) {
            const float share =
                isShowing ? SmoothStep(Clamp01((entranceTime - kSlotDelay * float(i)) / kSlotDuration)) : 1;
            slots[i].object->Get<Group>()->alpha = share;
            slots[i].object->SetLocalScale({Vec2(Lerp(0.6f, 1, share)), 1});
            if (stage) stage->SetTrophyScale(i, share);
        }
    }

    std::vector<Ref<Object>> boards;
    Asset<Template> slotTemplate, stageTemplate;
    Ref<Image> view;  ///< displays the 3D stage
    Ref<TrophyStage> stage;
    std::vector<Slot> slots;
    float entranceTime = 0;  ///< seconds since the entrance started
    bool isShowing = false;
};

const ComponentRegistration<Trophies> kTrophies;

class ShelfMenu : public MenuEntry {
public:
    ShelfMenu() { name = "legacy/shelf", titleKey = "menu_trophyroom", context = MenuContext::Trophies; }
};
class Shelf3DMenu final : public ShelfMenu {
public:
    Shelf3DMenu() { name = "legacy/shelf-3d"; }
};
/// Menu entry for the screen that shows all trophies in a single row. Reuses the current trophy room (Trophies3)
/// without its tabs.
class TrophyListMenu final : public ShelfMenu {
public:
    TrophyListMenu() { name = "legacy/trophy-list"; }
};
const Registration<MenuEntry, ShelfMenu> kShelfMenu;
const Registration<MenuEntry, Shelf3DMenu> kShelf3DMenu;
const Registration<MenuEntry, TrophyListMenu> kTrophyListMenu;

}  // namespace

}  // namespace Corvane::KeldarFootball
