/*
 * Folds the bytes of each canvas's camera and quads, in drawing order, into one running 64-bit
 * number. The overload for quads picks the fields that matter for their kind and hands them to the
 * templates, which hash raw memory.
 */
#include "engine/draw/Fingerprint.h"

#include <string_view>

namespace Corvane::Engine {

namespace {

class Fingerprint {
public:
    template <class T>
    void Add(std::span<const T> values) {
        static_assert(std::is_trivially_copyable_v<T>);
        const std::string_view bytes(reinterpret_cast<const char*>(values.data()), values.size_bytes());
        // The multiplication after each XOR makes order count: the same values added in another
        // order generally give another number.
        number = (number ^ std::hash<std::string_view>()(bytes)) * kSpread;
    }
    template <class T>
    void Add(const T& value) {
        Add(std::span(&value, 1));
    }
    void Add(const PaintQuads& quads) {
        Add(quads.kind);
        Add(std::span(quads.vertices));
        if (quads.clip) Add(*quads.clip);
        switch (quads.kind) {
            case PaintQuads::Kind::Panel:
                Add(quads.panel);
                return Add(quads.panelSize);
            case PaintQuads::Kind::Picture:
                // Hashes the address, not the pixels, so pixels changed in place leave the number
                // as it was.
                Add(quads.picture.get());
                return Add(Vec3(quads.gray, quads.rounded));
            case PaintQuads::Kind::Text:
                Add(std::span(quads.glyphs));
                Add(quads.effect);
                return Add(quads.textSize);
        }
    }
    uint64_t Number() const { return number; }

private:
    static constexpr uint64_t kSpread = 0x9e3779b97f4a7c15;
    uint64_t number = 0;
};

}  // namespace

uint64_t FingerprintOf(std::span<const CanvasPaint* const> canvases) {
    Fingerprint all;
    for (const CanvasPaint* canvas : canvases) {
        all.Add(canvas->camera);
        for (const PaintQuads& quads : canvas->quads) all.Add(quads);
    }
    return all.Number();
}

}  // namespace Corvane::Engine
