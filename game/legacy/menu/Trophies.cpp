// The trophy shelf. Trophies that the player has won are lit, all others are dark. "legacy/shelf" shows images of all
// trophies, "legacy/shelf-3d" 3D models of those that also stand beside the pitch.

#include "game/legacy/menu/TrophyLights.h"
#include "game/legacy/menu/TrophyStage.h"
#include "game/foundation/sound/Audio.h"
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
        type.Field("stage", &Trophies::stageTemplate).Optional();
        type.Field("view", &Trophies::view).Optional();
        type.Action("ForceShow", &Trophies::ForceShow);
    }

    void Show() override {
        const bool arrives = IsHidden();
        MenuScreen::Show();
        if (slots.empty()) MakeSlots();
        for (size_t i = 0; i < slots.size(); ++i) TrophyColor(i, StateOf(*slots[i].trophy) != TrophyState::Locked);
        if (arrives) entrance = 0, isShowing = true;
        Arrange();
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
        Arrange();
    }

    void Update() override {
        if (IsHidden()) return;
        if (isShowing) Arrive();
        if (stage) stage->RenderTo(*view);
    }
    void OnDestroy() override {
        if (stage) stage->GetObject().Destroy();
    }

private:
    static constexpr float kStep = 0.06f, kEach = 0.3f;  // of the entrance animation, in seconds

    struct Slot {
        const TrophyDefinition* trophy;
        Ref<Object> object;
    };

    bool IsInSpace() const { return stageTemplate.IsSet(); }

    /// The board of a trophy: 0 for training, 1 for the daily challenges, 2 for all others. The 3D shelf fills its rows
    /// one after another.
    size_t BoardOf(const TrophyDefinition& trophy) const {
        if (IsInSpace()) return slots.size() / TrophyStage::kInARow;
        return trophy.type == GameType::Pratcise ? 0 : trophy.type == GameType::DailyChallenge ? 1 : 2;
    }

    void MakeSlots() {
        if (IsInSpace()) stage = GetWorld().Spawn(stageTemplate.Address())->Get<TrophyStage>();
        for (const TrophyDefinition& trophy : Database::Get<TrophyDatabase>().AllTrophies()) {
            if (trophy.hidden || (IsInSpace() && !trophy.matchModel.IsSet())) continue;
            Object& board = *boards[BoardOf(trophy)];
            Object& slot = *GetWorld().Spawn(slotTemplate.Address(), &board);
            slot.FindDeep("Name")->Get<Text>()->SetContent(trophy.trophyName);
            if (Object* glint = slot.FindDeep("Glint")) board.Get<TrophyLights>()->Add(*glint);
            if (stage) stage->Add(trophy.matchModel);
            slots.push_back({&trophy, Ref<Object>(&slot)});
        }
        for (const Ref<Object>& board : boards) Spread(*board);
    }
    static void Spread(Object& board) {
        std::vector<Object*> places;
        for (Object* child : board.Children()) {
            if (child->Name() == "Slot") places.push_back(child);
        }
        for (size_t i = 0; i < places.size(); ++i) {
            const float share = (float(i) + 0.5f) / float(places.size());
            Rect& rect = *places[i]->GetRect();
            rect.SetAnchors({share, rect.AnchorMin().y}, {share, rect.AnchorMax().y});
        }
    }

    void TrophyColor(size_t place, bool isLit) const {
        constexpr Color kLit{1, 1, 1, 1}, kDark{0, 0, 0, 1};
        const Slot& slot = slots[place];
        for (const char* shines : {"Light", "Sparkle"}) {
            if (Object* light = slot.object->FindDeep(shines)) light->SetActive(isLit);
        }
        slot.object->FindDeep("Name")->Get<Text>()->color.a = isLit ? 1 : 0.45f;
        if (stage) return stage->SetWon(place, isLit);
        Image& picture = *slot.object->FindDeep("Picture")->Get<Image>();
        picture.SetSprite(slot.trophy->trophyUnlockedSprite);
        picture.color = isLit ? kLit : kDark;
    }

    // ---- Entrance animation ----

    void Arrive() {
        constexpr float kUntilSound = 0.5f;
        const float before = entrance;
        entrance += GetWorld().clock.RealDelta();
        if (before < kUntilSound && entrance >= kUntilSound) AudioManager::Play(SoundType::TrophyRoom);
        isShowing = entrance < std::max(kStep * float(slots.size()) + kEach, kUntilSound);
        Arrange();
    }
    void Arrange() {
        for (size_t i = 0; i < slots.size(); ++i) {
            const float share = isShowing ? SmoothStep(Clamp01((entrance - kStep * float(i)) / kEach)) : 1;
            slots[i].object->Get<Group>()->alpha = share;
            slots[i].object->SetLocalScale({Vec2(Lerp(0.6f, 1, share)), 1});
            if (stage) stage->SetSize(i, share);
        }
    }

    std::vector<Ref<Object>> boards;
    Asset<Template> slotTemplate, stageTemplate;
    Ref<Image> view;  ///< displays the 3D stage
    Ref<TrophyStage> stage;
    std::vector<Slot> slots;
    float entrance = 0;  ///< seconds since the entrance started
    bool isShowing = false;
};

const Register<Trophies> kTrophies;

class ShelfMenu : public MenuEntry {
public:
    ShelfMenu() { name = "legacy/shelf", title = "menu_trophyroom", context = MenuContext::Trophies; }
};
class ShelfInSpaceMenu final : public ShelfMenu {
public:
    ShelfInSpaceMenu() { name = "legacy/shelf-3d"; }
};
/// All trophies in a single row, using Trophies3 without its tabs.
class TrophyListMenu final : public ShelfMenu {
public:
    TrophyListMenu() { name = "legacy/trophy-list"; }
};
const Registration<MenuEntry, ShelfMenu> kShelfMenu;
const Registration<MenuEntry, ShelfInSpaceMenu> kShelfInSpaceMenu;
const Registration<MenuEntry, TrophyListMenu> kTrophyListMenu;

}  // namespace

}  // namespace Corvane::KeldarFootball
