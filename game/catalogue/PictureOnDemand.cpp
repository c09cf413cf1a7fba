#include "game/catalogue/PictureOnDemand.h"

namespace Corvane::KeldarFootball {

namespace {

/// Returns the image with an owner that keeps the asset loaded while the pointer is in use. So it is never loaded
/// twice.
PictureOnDemand::Shared Hold(const Asset<Picture>& asset) {
    if (!asset.Get()) return nullptr;
    const auto holder = std::make_shared<const Asset<Picture>>(asset);
    return {holder, holder->Get()};
}

}  // namespace

bool PictureOnDemand::GetOrLoad(Shared& picture, Callback callback) const {
    picture = Get();
    if (picture || !asset.IsValid()) return true;
    const auto load = asset.Begin();
    if (!callback) return false;
    // The request needs its own handle, because the record may be unloaded before loading ends.
    const auto held = std::make_shared<Asset<Picture>>(asset);
    load->finished.Subscribe(held.get(), [held, callback = std::move(callback)](Load& load) {
        const Asset<Picture> loaded = std::exchange(*held, {});
        callback(load.Succeeded() ? Hold(loaded) : nullptr);
    });
    return false;
}

PictureOnDemand::Shared PictureOnDemand::Get() const { return Hold(asset); }

bool PictureOnDemand::Unload() const {
    const bool held = asset.Get() != nullptr;
    asset.Release();
    return held;
}

}  // namespace Corvane::KeldarFootball
