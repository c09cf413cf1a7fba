#include "game/foundation/basics/Core.h"

#include <nlohmann/json.hpp>

#include <sodium.h>

#include "engine/base/Text.h"
#include "engine/device/Device.h"
#include "engine/device/Preferences.h"
#include "engine/physics/Physics.h"
#include "game/foundation/basics/Analytics.h"
#include "game/foundation/basics/Settings.h"

namespace Corvane::KeldarFootball {

constinit Event<const Core::File&, int> Core::SaveResponseEvent, Core::LoadResponseEvent;

const std::filesystem::path& Core::DataPath() { return World::Get().GetService<DataFolder>().Path(); }
const std::string& Core::DeviceUniqueIdentifier() { return World::Get().GetService<Device>().InstallId(); }

int Core::AppVersion() {
    static const int version = AppVersion(Settings::Get().version);
    return version;
}

int Core::AppVersion(std::string_view versionText) {
    int parts[4] = {};
    for (int& part : parts) {
        const size_t end = &part == &parts[3] ? versionText.npos : versionText.find('.');
        ParseInteger(versionText.substr(0, end), part);
        versionText = end == versionText.npos ? "" : versionText.substr(end + 1);
    }
    return parts[0] * 1000000 + parts[1] * 10000 + parts[2] * 100 + parts[3];
}

bool Core::HasGDPRConsent() { return World::Get().GetService<Preferences>().GetInt(GDPRConsentKey) == 1; }
void Core::SetGDPRConsent(int consent) { World::Get().GetService<Preferences>().SetInt(GDPRConsentKey, consent); }

void Core::ResetConstants() {
    World& world = World::Get();
    world.clock.timeScale = BaseTimeScale;
    auto& physics = world.GetService<Physics>();
    if (physics.Gravity().y != BaseGravityY) physics.SetGravity({0, BaseGravityY, 0});
}

// ---- Progress files ----

std::string Core::Encode(const Json& document) {
    // Replace invalid UTF-8, such as a name that was cut off in the middle of a character. Otherwise, the save would
    // fail.
    const std::string text = document.dump(-1, ' ', false, Json::error_handler_t::replace);
    constexpr int kVariant = sodium_base64_VARIANT_ORIGINAL;
    std::string encoded(sodium_base64_ENCODED_LEN(text.size(), kVariant), '\0');
    const auto* bytes = reinterpret_cast<const unsigned char*>(text.data());
    sodium_bin2base64(encoded.data(), encoded.size(), bytes, text.size(), kVariant);
    encoded.pop_back();  // the terminating null
    return encoded;
}

Core::SaveResponse Core::Write(const File& file, std::string_view encoded) {
    if (encoded.empty()) return SaveResponse::None;
    std::error_code error;
    if (!std::filesystem::is_directory(file.parent_path(), error)) return SaveResponse::ExDirectoryNotFound;
    return WriteFileAtomically(file, encoded) ? SaveResponse::OK : ConvertSystemError(errno);
}

Core::SaveResponse Core::ConvertSystemError(int systemError) {
    switch (systemError) {
        case ENOENT:
            return SaveResponse::ExDirectoryNotFound;
        case EACCES:
        case EPERM:
        case EROFS:
            return SaveResponse::ExUnauthorizedAccess;
        default:
            return SaveResponse::ExIO;
    }
}

Core::LoadResponse Core::Read(const File& file, std::string& encoded) {
    std::error_code error;
    const auto status = std::filesystem::status(file, error);
    if (status.type() == std::filesystem::file_type::not_found) return LoadResponse::FileDoesNotExist;
    errno = 0;
    const auto read = ReadFile(file);
    if (!read) return errno == EACCES || errno == EPERM ? LoadResponse::ExUnauthorizedAccess : LoadResponse::ExIO;
    encoded = *read;
    return encoded.empty() ? LoadResponse::None : LoadResponse::OK;
}

Core::LoadResponse Core::Decode(std::string_view encoded, Json& document) {
    std::string text(encoded.size() / 4 * 3 + 3, '\0');
    size_t length = 0;
    const char* end = nullptr;
    auto* bytes = reinterpret_cast<unsigned char*>(text.data());
    const int failed = sodium_base642bin(bytes, text.size(), encoded.data(), encoded.size(), nullptr, &length, &end,
                                         sodium_base64_VARIANT_ORIGINAL);
    if (failed || end != encoded.data() + encoded.size()) return LoadResponse::ExFormatException;
    if (length == 0) return LoadResponse::None;
    text.resize(length);
    const auto parsed = ParseUntrustedJson(text);
    if (!parsed) return LoadResponse::ExSerialization;
    document = std::move(*parsed);
    return LoadResponse::OK;
}

bool Core::Save(const File& file, const Json& document, bool tryAgainOnError, SaveResponse lastResponse) {
    if (document.is_null()) return false;
    const SaveResponse response = Write(file, Encode(document));
    if (response == SaveResponse::OK) {
        if (lastResponse != SaveResponse::None) {
            AnalyticsController::LogFiles(AnalyticsFiles::SaveFail, EnumName(lastResponse), true);
        }
        return true;
    }
    if (tryAgainOnError) return Save(file, document, false, response);
    AnalyticsController::LogFiles(AnalyticsFiles::SaveFail, EnumName(response), false);
    SaveResponseEvent.Raise(file, int(response));
    return false;
}

Core::LoadResponse Core::LoadWithResponse(const File& file, Json& document, bool tryAgainOnError,
                                          LoadResponse lastResponse, bool oldFormat) {
    document = nullptr;
    std::string encoded;
    LoadResponse response = Read(file, encoded);
    if (response == LoadResponse::FileDoesNotExist) return response;
    if (response == LoadResponse::OK) {
        // The old format was never used in a release, so it isn't supported.
        response = oldFormat ? LoadResponse::ExNotSupported : Decode(encoded, document);
    }
    if (response == LoadResponse::OK) {
        if (lastResponse != LoadResponse::None) {
            AnalyticsController::LogFiles(AnalyticsFiles::LoadFail, EnumName(lastResponse), true);
        }
        return response;
    }
    if (tryAgainOnError) return LoadWithResponse(file, document, false, response, false);
    AnalyticsController::LogFiles(AnalyticsFiles::LoadFail, EnumName(response), false);
    LoadResponseEvent.Raise(file, int(response));
    return response;
}

}  // namespace Corvane::KeldarFootball
