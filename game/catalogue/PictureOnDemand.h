#pragma once

#include "engine/content/Picture.h"
#include "game/foundation/basics/GameTypes.h"

namespace Corvane::KeldarFootball {

/// A lazily loaded image in a catalogue record. It is loaded on the first request and kept until Unload(). Callers that
/// hold the shared pointer can still use the image afterwards.
class PictureOnDemand {
public:
    using Shared = std::shared_ptr<const Picture>;
    /// Receives the image, or nullptr if it could not be loaded.
    using Callback = std::function<void(const Shared&)>;

    const std::string& Address() const { return asset.Address(); }
    /// Sets `picture` and returns true if the image is already loaded. Otherwise returns false, starts loading the
    /// image, and calls `callback` in a later frame. If the record has no image, returns true and sets `picture` to
    /// nullptr.
    bool GetOrLoad(Shared& picture, Callback callback = {}) const;
    /// The image, or nullptr if it isn't loaded.
    Shared Get() const;
    /// Releases the image. Returns false if none was loaded.
    bool Unload() const;

private:
    mutable Asset<Picture> asset;  // mutable: loading doesn't change the record
    friend struct Engine::Codec<PictureOnDemand>;
};

}  // namespace Corvane::KeldarFootball

/// Reads and writes the address of the image.
template <>
struct Corvane::Engine::Codec<Corvane::KeldarFootball::PictureOnDemand> {
    using Value = Corvane::KeldarFootball::PictureOnDemand;
    static void Read(const Json& json, Value& value, JsonReader& reader) {
        Codec<Asset<Picture>>::Read(json, value.asset, reader);
    }
    static void Write(const Value& value, Json& json) { Parts::Put(json, value.Address()); }
};
