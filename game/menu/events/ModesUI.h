#pragma once

#include "game/foundation/widgets/RenderedImages.h"
#include "game/menu/app/MenuScreen.h"
#include "game/menu/pieces/CareerMode.h"

namespace Corvane::KeldarFootball {

/// A slot for a game mode's tile, as defined in the events screen's template.
struct ModeSlot {
    static void Describe(Type<ModeSlot>& type);
    std::string name;                         ///< name of the mode's menu entry
    std::string title;                        ///< text key
    std::string look;                         ///< style of the tile's panel
    Asset<Picture> picture;                   ///< if empty, uses the picture with the tile's name from `pictures`
    Asset<Template> tile{"menu/tiles/tile"};  ///< some modes have their own tile
    bool isDeveloperOnly = false;             ///< only shown if the settings allow developer tools
};

/// The events screen, with a row of tiles for the game modes. Tiles of completed modes move to the end, and newly
/// unlocked ones are highlighted.
class ModesUI : public MenuScreen, public CareerModeHost {
public:
    static void Describe(Type<ModesUI>& type);

    /// The tiles from left to right.
    std::vector<CareerMode*> Tiles() const;
    /// Scrolls to the tile of a mode if it isn't completely visible.
    void ScrollToMode(const MenuMode& mode);

    void SetupMode() override;
    void UpdateBadges() override;
    void Show() override;
    void Hide() override;
    bool IsAnimating() const override { return blockInput || MenuScreen::IsAnimating(); }

    void GameModeClicked(CareerMode& tile) override;
    bool BlockInput() const override { return blockInput; }
    void SetBlockInput(bool isBlocked) override;

private:
    struct ModeTile {
        Ref<CareerMode> tile;
        size_t slotIndex;  ///< index in `slots`
        bool isComplete;   ///< whether the mode was complete when the tiles were last sorted
    };
    CareerMode* AddTile(const ModeSlot& slot);
    static bool IsComplete(const CareerMode& tile) { return tile.Mode()->IsComplete(); }
    void SortTiles();

    float TilePositionX(size_t slotIndex) const;
    void LayOutTiles();
    /// The scroll position (0 to 1) at which a tile is at the left edge of the screen.
    float ScrollPosition(const CareerMode& tile) const;

    Routine AnimateCompletionChange(Ref<CareerMode> changedTile);
    Routine AnimateUnlock();
    Routine AnimateReorder(Ref<CareerMode> tileToKeepInView);

    Ref<ScrollView> scrollRect;
    Ref<RenderedImages> pictures;
    std::vector<ModeSlot> slots;
    std::vector<ModeTile> modeTiles;  ///< from left to right
    bool blockInput = false;
};

}  // namespace Corvane::KeldarFootball
