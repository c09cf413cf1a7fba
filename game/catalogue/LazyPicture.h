#pragma once

#include "engine/content/Picture.h"
#include "game/foundation/basics/GameTypes.h"

namespace Corvane::KeldarFootball {

/// An image that is loaded on first use, and stays loaded until Unload() is called. Callers that hold a shared pointer
/// to the image can still use it afterwards.
class LazyPicture {
public:
    using PicturePtr = std::shared_ptr<const Picture>;
    /// Called with the image, or with nullptr if it couldn't be loaded.
    using Callback = std::function<void(const PicturePtr&)>;

    const std::string& Address() const { return asset.Address(); }
    /// Sets `picture` and returns true if the image is already loaded. Otherwise starts loading it, returns false, and
    /// calls `callback` in a later frame. If there is no image, sets `picture` to nullptr and returns true.
    bool GetOrLoad(PicturePtr& picture, Callback callback = {}) const;
    /// The image, or nullptr if it isn't loaded.
    PicturePtr Get() const;
    /// Releases the image. Returns false if none was loaded.
    bool Unload() const;

private:
    mutable Asset<Picture> asset;  // mutable: loading doesn't change the record
    friend struct Engine::Codec<LazyPicture>;
};

}  // namespace Corvane::KeldarFootball

/// Serializes a LazyPicture as the address of its image.
template <>
struct Corvane::Engine::Codec<Corvane::KeldarFootball::LazyPicture> {
    using Value = Corvane::KeldarFootball::LazyPicture;
    static void Read(const Json& json, Value& value, JsonReadContext& context) {
        Codec<Asset<Picture>>::Read(json, value.asset, context);
    }
    static void Write(const Value& value, Json& json) { JsonAccess::Put(json, value.Address()); }
};
