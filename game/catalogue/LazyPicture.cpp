#include "game/catalogue/LazyPicture.h"

namespace Corvane::KeldarFootball {

namespace {

/// The image of an asset as a shared pointer, which also keeps the asset loaded.
LazyPicture::PicturePtr ShareLoaded(const Asset<Picture>& asset) {
    if (!asset.Get()) return nullptr;
    const auto holder = std::make_shared<const Asset<Picture>>(asset);
    return {holder, holder->Get()};
}

}  // namespace

bool LazyPicture::GetOrLoad(PicturePtr& picture, Callback callback) const {
    picture = Get();
    if (picture || !asset.Exists()) return true;
    const auto load = asset.StartLoading();
    if (!callback) return false;
    // Use a separate handle for the request, because Unload() may release `asset` before loading ends.
    const auto handle = std::make_shared<Asset<Picture>>(asset);
    load->finished.Subscribe(handle.get(), [handle, callback = std::move(callback)](LoadOperation& load) {
        const Asset<Picture> loaded = std::exchange(*handle, {});
        callback(load.Succeeded() ? ShareLoaded(loaded) : nullptr);
    });
    return false;
}

LazyPicture::PicturePtr LazyPicture::Get() const { return ShareLoaded(asset); }

bool LazyPicture::Unload() const {
    const bool wasLoaded = asset.Get() != nullptr;
    asset.Release();
    return wasLoaded;
}

}  // namespace Corvane::KeldarFootball
