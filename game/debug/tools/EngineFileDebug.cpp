#include "game/debug/tools/EngineFileDebug.h"

#include <nlohmann/json.hpp>

#include "engine/base/Format.h"
#include "game/debug/tools/FileNames.h"
#include "game/foundation/basics/Core.h"

namespace Corvane::KeldarFootball {

namespace {
const ComponentRegistration<EngineFileDebug> kEngineFileDebug;
}

/// Splits a message such as "[Ball] lost" into the tag "Ball" and the text "lost". Messages without a tag, or without
/// any text after it, are kept unchanged.
LogJSON::LogJSON(std::string_view message) : t("Unknown"), l(message) {
    const size_t end = message.find(']');
    if (!message.starts_with('[') || end == message.npos || end + 1 == message.size()) return;
    t = message.substr(1, end - 1);
    l = message.substr(end + (message[end + 1] == ' ' ? 2 : 1));
}

void EngineFileDebug::Describe(Type<EngineFileDebug>& type) { type.Fields<&EngineFileDebug::fileName>(); }

std::string EngineFileDebug::Timestamp() const {
    const CalendarTime now = GetWorld().clock.LocalTime();
    return Format("{0:0000}.{1:00}.{2:00}.{3:00}.{4:00}.{5:00}", now.year, now.month, now.day, now.hour, now.minute,
                  now.second);
}

void EngineFileDebug::OnEnable() {
    filePathFull = Core::DataPath() / SanitizeFileName(fileName + "." + Timestamp() + ".json");
    count = 0;
    fileWriter.open(filePathFull, std::ios::trunc);
    if (!fileWriter) return Log::Error("the log cannot be written to " + filePathFull.string());
    fileWriter << "[\n" << std::flush;
    logListenerId = Log::AddListener([this](const LogLine& line) { HandleLog(line); });
}

void EngineFileDebug::OnDisable() {
    if (!fileWriter.is_open()) return;
    Log::RemoveListener(logListenerId);
    fileWriter << "\n]\n";
    fileWriter.close();
}

/// Writes a message to the log file, and flushes the file so that nothing is lost in a crash.
void EngineFileDebug::HandleLog(const LogLine& line) {
    const LogJSON entry(line.text);
    const nlohmann::ordered_json json{{"t", entry.t}, {"tm", Timestamp()}, {"l", entry.l}, {"s", ""}};
    if (count++ > 0) fileWriter << ",\n";
    fileWriter << json.dump(-1, ' ', false, nlohmann::json::error_handler_t::replace) << std::flush;
}

}  // namespace Corvane::KeldarFootball
