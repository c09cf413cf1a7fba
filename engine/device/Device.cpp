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
    if (sodium_init() < 0) Fail("there are no random numbers");
    randombytes_buf(bytes, sizeof bytes);
    return sodium_bin2hex(text, sizeof text, bytes, sizeof bytes);
}

/// Whether it is an https URL with a host and only valid characters.
bool IsPage(std::string_view address) {
    constexpr std::string_view kStart = "https://";
    const auto mayStand = [](char c) {
        return (c >= 'a' && c <= 'z') || (c >= 'A' && c <= 'Z') || (c >= '0' && c <= '9') ||
               std::string_view("-._~:/?#[]@!$&'()*+,;=%").find(c) != std::string_view::npos;
    };
    return address.starts_with(kStart) && address.size() > kStart.size() && address[kStart.size()] != '/' &&
           std::ranges::all_of(address, mayStand);
}

}  // namespace

Device::Device(World& world) : world(world) {
    memoryIsLow.Subscribe(this, [&world] { world.Use<AssetCache>().DropUnused(); });
}

const std::string& Device::InstallId() {
    if (!installId.empty()) return installId;
    const std::filesystem::path file = world.Use<DataFolder>().Path() / "install-id";
    installId = ReadFile(file).value_or("");
    if (!IsInstallId(installId)) {
        installId = NewInstallId();
        if (!WriteFileSafely(file, installId, true)) Log::Error("this installation's file cannot be written");
    }
    return installId;
}

std::vector<std::string> Device::Languages() const {
    std::vector<std::string> languages;
    SDL_Locale* const preferred = SDL_GetPreferredLocales();
    for (const SDL_Locale* each = preferred; each && each->language; ++each) languages.emplace_back(each->language);
    SDL_free(preferred);
    return languages;
}

bool Device::OpenPage(std::string_view address) {
    if (!IsPage(address)) return false;
    const std::string page(address);
    return opener ? opener(page) : SDL_OpenURL(page.c_str()) == 0;  // passes the URL to the browser as one argument
}

void Device::SetScreenSleeps(bool mayDoze) {
    if (!SDL_WasInit(SDL_INIT_VIDEO)) return;
    mayDoze ? SDL_EnableScreenSaver() : SDL_DisableScreenSaver();
}

}  // namespace Corvane::Engine
