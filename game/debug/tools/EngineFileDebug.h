#pragma once

#include <filesystem>
#include <fstream>

#include "engine/base/Log.h"
#include "game/foundation/basics/GameTypes.h"

namespace Corvane::KeldarFootball {

/// A log message as written to the log file: "[Ball] lost" has the tag "Ball" and the text "lost".
struct LogJSON {
    explicit LogJSON(std::string_view message);
    std::string t;  ///< the tag, or "Unknown" if there is none
    std::string l;
};

/// While enabled, writes all log messages to a JSON file in the data folder. Creates a new file each time it is
/// enabled. The file isn't valid JSON until the component has been disabled.
class EngineFileDebug : public Component {
public:
    static void Describe(Type<EngineFileDebug>& type);

    /// The path of the log file, or an empty path if none has been created yet.
    const std::filesystem::path& FilePath() const { return filePathFull; }
    int MessageCount() const { return count; }

    void OnEnable() override;
    void OnDisable() override;

private:
    std::string Timestamp() const;
    void HandleLog(const LogLine& line);

    std::string fileName = "QX2019";
    std::filesystem::path filePathFull;
    std::ofstream fileWriter;
    int count = 0;
    int logListenerId = 0;
};

}  // namespace Corvane::KeldarFootball
