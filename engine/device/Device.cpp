#include "engine/device/Device.h"

#include <SDL.h>
#include <sodium.h>

#include "engine/base/Log.h"
#include "engine/content/Asset.h"
#include "engine/device/Preferences.h"

namespace Corvane::Engine {

namespace {

constexpr size_t kIdBytes = 16;

bool IsInstallId(std::string_view text) {
    return text.size() == kIdBytes * 2 && text.find_first_not_of("0123456789abcdef") == text.npos;
}

std::string NewInstallId() {
    uint8_t bytes[kIdBytes];
    char text[kIdBytes * 2 + 1];
    if (sodium_init() < 0) Fail("libsodium cannot be initialised");
    randombytes_buf(bytes, sizeof bytes);
    return sodium_bin2hex(text, sizeof text, bytes, sizeof bytes);
}

/// Whether `url` is an https URL that has a host and contains only valid characters.
bool IsHttpsUrl(std::string_view url) {
    constexpr std::string_view kScheme = "https://";
    const auto isAllowed = [](char c) {
        return (c >= 'a' && c <= 'z') || (c >= 'A' && c <= 'Z') || (c >= '0' && c <= '9') ||
               std::string_view("-._~:/?#[]@!$&'()*+,;=%").find(c) != std::string_view::npos;
    };
    return url.starts_with(kScheme) && url.size() > kScheme.size() && url[kScheme.size()] != '/' &&
           std::ranges::all_of(url, isAllowed);
}

}  // namespace

Device::Device(World& world) : world(world) {
    lowMemoryWarning.Subscribe(this, [&world] { world.GetService<AssetCache>().ReleaseUnusedAssets(); });
}

const std::string& Device::InstallId() {
    if (!installId.empty()) return installId;
    const std::filesystem::path file = world.GetService<DataFolder>().Path() / "install-id";
    installId = ReadFile(file).value_or("");
    if (!IsInstallId(installId)) {
        installId = NewInstallId();
        if (!WriteFileAtomically(file, installId, true))
            Log::Error("cannot write the installation id to " + file.string());
    }
    return installId;
}

std::vector<std::string> Device::PreferredLanguages() const {
    std::vector<std::string> languages;
    SDL_Locale* const preferred = SDL_GetPreferredLocales();
    for (const SDL_Locale* each = preferred; each && each->language; ++each) languages.emplace_back(each->language);
    SDL_free(preferred);
    return languages;
}

bool Device::OpenUrl(std::string_view url) {
    if (!IsHttpsUrl(url)) return false;
    const std::string terminatedUrl(url);
    return urlOpener ? urlOpener(terminatedUrl)
                     : SDL_OpenURL(terminatedUrl.c_str()) == 0;  // passed to the browser as a single argument
}

void Device::SetScreenSleepAllowed(bool isAllowed) {
    if (!SDL_WasInit(SDL_INIT_VIDEO)) return;
    isAllowed ? SDL_EnableScreenSaver() : SDL_DisableScreenSaver();
}

}  // namespace Corvane::Engine
