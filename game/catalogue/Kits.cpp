#include "game/catalogue/Kits.h"

#include <charconv>

namespace Corvane::KeldarFootball {

namespace {

/// What the address of a kit's picture says: "17/shirt/9".
struct KitPicture {
    const Kit* kit = nullptr;
    bool isDress = false;
    int number = 0;
};

/// Takes a number from the front of a text, and the slash behind it.
int TakeNumber(std::string_view& text) {
    int number = 0;
    const char* end = std::from_chars(text.data(), text.data() + text.size(), number).ptr;
    text.remove_prefix(size_t(end - text.data()));
    if (text.starts_with('/')) text.remove_prefix(1);
    return number;
}

std::optional<KitPicture> Parse(std::string_view name) {
    const auto* kits = Database::Find<KitDatabase>();
    KitPicture picture;
    picture.kit = kits ? kits->GetKitById(TakeNumber(name)) : nullptr;
    if (!picture.kit) return std::nullopt;
    if (name == "dress") {
        picture.isDress = true;
        return picture;
    }
    constexpr std::string_view kShirt = "shirt";
    if (!name.starts_with(kShirt)) return std::nullopt;
    name.remove_prefix(kShirt.size());
    if (name.empty()) return picture;
    name.remove_prefix(1);
    picture.number = TakeNumber(name);
    if (!name.empty() || picture.number < 1 || picture.number > 99) return std::nullopt;
    return picture;
}

Making<Picture> Gather(std::string_view name) {
    const auto picture = Parse(name);
    if (!picture) return nullptr;
    return picture->isDress ? DressOf(*picture->kit) : ShirtOf(*picture->kit, picture->number);
}

const RegisterPainter kPainter("kits", {[](std::string_view name) { return Parse(name).has_value(); }, &Gather});

}  // namespace

void Kit::Describe(Type<Kit>& type) {
    type.Field("id", &Kit::id);
    type.Field("pattern", &Kit::pattern);
    type.Field("shirt", &Kit::shirt);
    type.Field("second", &Kit::second);
    type.Field("sleeves", &Kit::sleeves);
    type.Field("trim", &Kit::trim);
    type.Field("number", &Kit::number);
    type.Field("shorts", &Kit::shorts);
    type.Field("socks", &Kit::socks);
}

Color Kit::SleeveColor() const {
    if (sleeves.a > 0) return sleeves;
    return pattern == KitPattern::Sleeves ? second : shirt;
}

const Kit* KitDatabase::GetKitById(int id) const {
    const auto found = std::ranges::find(kits, id, &Kit::id);
    return found == kits.end() ? nullptr : &*found;
}

}  // namespace Corvane::KeldarFootball
