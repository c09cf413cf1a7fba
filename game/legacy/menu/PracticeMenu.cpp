// "legacy/drills": the four drill categories and the player's progress in each.

#include "engine/base/Format.h"
#include "game/legacy/menu/PracticeSelect.h"
#include "game/menu/pieces/Shaker.h"

namespace Corvane::KeldarFootball {

namespace {

class PracticeCategory final : public Component {
public:
    static void Describe(Type<PracticeCategory>& type) {
        type.Fields<&PracticeCategory::picture, &PracticeCategory::locked, &PracticeCategory::lock>();
        type.Field("complete", &PracticeCategory::completeText);
        type.Fields<&PracticeCategory::fill>();
    }

    // Despite the method's name, true means that the category is open, and the lock object is then
    // hidden.
    void SetLock(bool unlocked, int completed, int count) {
        isUnlocked = unlocked;
        locked->SetActive(!unlocked);
        completeText->SetContent(Format("{0}/{1}", completed, count));
        // Three of eight drills fill 0.375 of the bar. An empty category is divided by 1 instead
        // of 0 and shows an empty bar.
        fill->visibleFraction = float(completed) / float(std::max(count, 1));
    }
    void ShowLevel(const PratciseDefinition& drill) const { picture->ShowLevel(drill.data.Address()); }
    bool IsUnlocked() const { return isUnlocked; }
    void Shake() const { lock->Shake(); }

private:
    Ref<LevelPicture> picture;
    Ref<Object> locked;
    Ref<Shaker> lock;
    Ref<Text> completeText;
    Ref<Panel> fill;
    bool isUnlocked = false;
};

class PracticeMenu final : public MenuScreen {
public:
    static void Describe(Type<PracticeMenu>& type) {
        type.Base<MenuScreen>();
        type.Fields<&PracticeMenu::categories>();
        type.Action("CategoryClicked", &PracticeMenu::CategoryClicked);
    }

    void Show() override {
        // Recalculates the progress each time the menu is shown, so drills completed in the
        // meantime are counted.
        SetAll();
        MenuScreen::Show();
    }

    void CategoryClicked(int category) {
        const PracticeCategory& clicked = *categories[size_t(category)];
        // A locked category just shakes its lock, and the menu stays open.
        if (!clicked.IsUnlocked()) return clicked.Shake();
        // Must be set before GoTo, because PracticeSelect::Show reads this value once and resets
        // it to -1.
        DrillListMenu::Entry().initialCategoryId = category;
        Menu().GoTo(std::string(DrillListMenu::Entry().name));
    }

private:
    /// Updates all categories. A category is unlocked once all previous ones are completed.
    void SetAll() {
        // The total is spread over the categories in order. With 7 completed drills and categories
        // of 5, 4 and 6, the first shows 5/5 and the second 7 - 5 = 2, so 2/4. The third starts at
        // drill 9, where the clamp turns -2 into 0/6, and it stays locked.
        const int completedTotal = DrillList::CompletedCount();
        int firstDrill = 0;
        for (size_t i = 0; i < categories.size(); ++i) {
            const auto drills = Database::Get<PratciseDatabase>().GetPratcisesByCategory(int(i));
            const int count = int(drills.size()), completed = std::clamp(completedTotal - firstDrill, 0, count);
            // Reaching the first drill's index is enough: exactly 5 completed drills open the
            // second category at 0/4.
            categories[i]->SetLock(completedTotal >= firstDrill, completed, count);
            // Shows the next drill to play, or the last one when the category is complete. An
            // empty category keeps its picture, since count - 1 would be -1.
            if (count > 0) categories[i]->ShowLevel(*drills[size_t(std::min(completed, count - 1))]);
            firstDrill += count;
        }
    }

    // The position in this list is the category id, both for the database query and for clicks.
    std::vector<Ref<PracticeCategory>> categories;
};

const ComponentRegistration<PracticeCategory> kPracticeCategory;
const ComponentRegistration<PracticeMenu> kPracticeMenu;

class DrillsMenu final : public MenuEntry {
public:
    DrillsMenu() { name = "legacy/drills", titleKey = "menu_drills", context = MenuContext::Pratcise; }
};
const Registration<MenuEntry, DrillsMenu> kDrillsMenu;

}  // namespace

}  // namespace Corvane::KeldarFootball
