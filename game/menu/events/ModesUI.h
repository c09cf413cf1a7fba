#pragma once

#include "game/foundation/widgets/StagedPictures.h"
#include "game/menu/app/MenuScreen.h"
#include "game/menu/pieces/CareerMode.h"

namespace Corvane::KeldarFootball {

/// One of the events, as content names it.
struct EventSlot {
    static void Describe(Type<EventSlot>& type);
    std::string name;                         ///< of its entry in the menu
    std::string title;                        ///< key of its text
    std::string look;                         ///< of its panel
    Asset<Picture> picture;                   ///< none: what the stage of the events has under its name
    Asset<Template> tile{"menu/tiles/tile"};  ///< those of some modes show more
    bool forDevelopers = false;               ///< missing where the settings forbid their tools
};

/// The events: a tile for each mode, from left to right. Tiles move before the player's eyes when a mode has been
/// completed since he was last here, and light up when one has opened.
class ModesUI : public MenuScreen, public CareerModeList {
public:
    static void Describe(Type<ModesUI>& type);

    /// The tiles from left to right.
    std::vector<CareerMode*> Tiles() const;
    /// Scrolls to the tile of a mode if it isn't wholly in sight.
    void Reveal(const MenuMode& mode);

    void SetupMode() override;
    void UpdateNews() override;
    void Show() override;
    void Hide() override;
    bool IsAnimating() const override { return blockInput || MenuScreen::IsAnimating(); }

    void GameModeClicked(CareerMode& tile) override;
    bool BlockInput() const override { return blockInput; }
    void SetBlockInput(bool active) override;

private:
    struct Event {
        Ref<CareerMode> tile;
        size_t place;     ///< among the slots
        bool isComplete;  ///< as the order knows it
    };
    CareerMode* AddTile(const EventSlot& slot);
    static bool IsComplete(const CareerMode& tile) { return tile.Mode()->IsComplete(); }
    void Sort();

    float SlotOf(size_t place) const;
    void PlaceTiles();
    /// The list's position in which a tile lies at its left end.
    float ScrollPosition(const CareerMode& tile) const;

    Routine Rearrange(Ref<CareerMode> moved);
    Routine Unlock();
    Routine MoveTiles(Ref<CareerMode> followed);

    Ref<ScrollView> scrollRect;
    Ref<StagedPictures> pictures;
    std::vector<EventSlot> slots;
    std::vector<Event> events;  ///< from left to right
    bool blockInput = false;
};

}  // namespace Corvane::KeldarFootball
