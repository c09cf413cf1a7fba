#pragma once

#include "game/foundation/basics/Database.h"
#include "game/menu/app/MainMenu.h"
#include "game/menu/pieces/SnapScroll.h"

namespace Corvane::KeldarFootball {

/// An advertised game, with a link to its app store page.
struct Promotion {
    static void Describe(Type<Promotion>& type);
    std::string name;
    Asset<Picture> picture;
    std::string link;
    bool isActive = true;
};

struct PromotionDatabase {
    static void Describe(Type<PromotionDatabase>& type);
    std::vector<Promotion> promotions;

    /// The promotions that can be shown.
    std::vector<const Promotion*> ActivePromotions() const;
};
template <>
inline constexpr std::string_view DatabaseName<PromotionDatabase> = "promotions";

/// The "promotions" screen, with a page for each advertised game. Each time the app is started, the screen opens with
/// the next page.
class CrossPromo final : public MenuScreen {
public:
    static void Describe(Type<CrossPromo>& type);

    void SetupMode() override;
    void Show() override;

    /// Switches to the next or previous page. Wraps around at both ends.
    void ChangeIndex(bool forward);
    void SetIndex(int index);
    /// Opens the app store if `page` is the current page. Otherwise, only scrolls to that page.
    void ButtonClicked(int page);

private:
    void CreatePages();
    void CreateDots();
    int ValidateIndex(int index) const;
    void OnPageChanged(int page);

    Ref<SnapScroll> scrollSnap;
    Asset<Template> promoImagePrefab, pageImagePrefab;
    Ref<Object> dots, leftArrow, rightArrow;
    std::vector<const Promotion*> promotions;
    std::vector<Ref<Panel>> pageImages;
};

class PromotionsMenu final : public MenuEntry {
public:
    PromotionsMenu();
    static PromotionsMenu& Entry();

    std::string_view databaseName = DatabaseName<PromotionDatabase>;  ///< name of the database with the promotions
    std::vector<const Promotion*> Promotions() const;

    bool HasButtonOnHomeScreen() const override { return !Promotions().empty(); }
    /// 1 if the player hasn't opened this screen since the app was started, otherwise 0.
    int NewItemCount() override;
    void Open(bool skipOverview) override;
};

}  // namespace Corvane::KeldarFootball
