#define OV_EXCLUDE_STATIC_CALLBACKS
#include <SDL_audio.h>
#include <vorbis/vorbisfile.h>

#include <cstring>

#include "engine/sound/Sound.h"

namespace Corvane::Engine {

namespace {

/// Brings samples of any kind to our rate and two channels.
class Converter {
public:
    Converter(SDL_AudioFormat format, int channels, int rate)
        : stream(SDL_NewAudioStream(format, uint8_t(channels), rate, AUDIO_S16SYS, SoundClip::kChannels,
                                    SoundClip::kRate)) {}
    ~Converter() { SDL_FreeAudioStream(stream); }

    bool Put(const void* bytes, int size) { return stream && SDL_AudioStreamPut(stream, bytes, size) == 0; }
    std::shared_ptr<SoundClip> Finish() {
        if (!stream || SDL_AudioStreamFlush(stream) != 0) return nullptr;
        auto clip = std::make_shared<SoundClip>();
        clip->samples.resize(size_t(SDL_AudioStreamAvailable(stream)) / sizeof(int16_t));
        SDL_AudioStreamGet(stream, clip->samples.data(), int(clip->samples.size() * sizeof(int16_t)));
        return clip->samples.empty() ? nullptr : clip;
    }

private:
    SDL_AudioStream* stream;
};

std::shared_ptr<SoundClip> DecodeWav(std::string_view bytes) {
    SDL_AudioSpec spec;
    uint8_t* samples = nullptr;
    uint32_t size = 0;
    if (!SDL_LoadWAV_RW(SDL_RWFromConstMem(bytes.data(), int(bytes.size())), 1, &spec, &samples, &size)) return nullptr;
    Converter converter(spec.format, spec.channels, spec.freq);
    const bool isRead = converter.Put(samples, int(size));
    SDL_FreeWAV(samples);
    return isRead ? converter.Finish() : nullptr;
}

/// A file in memory, as the decoder wants to read it.
struct Source {
    std::string_view bytes;
    size_t at = 0;

    static size_t Read(void* to, size_t size, size_t count, void* source) {
        auto& [bytes, at] = *static_cast<Source*>(source);
        const size_t length = std::min(size * count, bytes.size() - at);
        std::memcpy(to, bytes.data() + at, length);
        at += length;
        return length / size;
    }
};

std::shared_ptr<SoundClip> DecodeOgg(std::string_view bytes) {
    Source source{bytes};
    OggVorbis_File file;
    if (ov_open_callbacks(&source, &file, nullptr, 0, {&Source::Read, nullptr, nullptr, nullptr}) != 0) return nullptr;
    const vorbis_info& info = *ov_info(&file, -1);
    Converter converter(AUDIO_S16LSB, info.channels, int(info.rate));
    char part[4096];
    int section = 0;
    long length = 0;
    bool isRead = true;
    while (isRead && (length = ov_read(&file, part, sizeof part, 0, sizeof(int16_t), 1, &section)) > 0) {
        isRead = converter.Put(part, int(length));
    }
    ov_clear(&file);
    return isRead && length == 0 ? converter.Finish() : nullptr;
}

std::string PathOf(const Content& content, const std::string& address) {
    for (const char* ending : {".wav", ".ogg"}) {
        const std::string path = "sounds/" + address + ending;
        if (content.Exists(path)) return path;
    }
    return {};
}

}  // namespace

std::shared_ptr<SoundClip> SoundClip::Decode(std::string_view bytes) {
    return bytes.starts_with("OggS") ? DecodeOgg(bytes) : DecodeWav(bytes);
}

bool AssetKind<SoundClip>::Exists(Content& content, const std::string& address) {
    return !PathOf(content, address).empty();
}

std::shared_ptr<const SoundClip> AssetKind<SoundClip>::Read(Content& content, const std::string& address) {
    const std::string path = PathOf(content, address);
    const auto bytes = path.empty() ? std::nullopt : content.Bytes(path);
    return bytes ? SoundClip::Decode(*bytes) : nullptr;
}

}  // namespace Corvane::Engine
