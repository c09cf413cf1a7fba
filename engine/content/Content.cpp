#include "engine/content/Content.h"

#include <fstream>
#include <nlohmann/json.hpp>

#include "engine/base/Log.h"
#include "engine/content/DocumentPreloader.h"

namespace Corvane::Engine {

namespace {

/// Searches for the content folder next to the program, in its parent folders, and in the current directory.
std::filesystem::path FindFolder() {
    std::error_code error;
    const auto program = std::filesystem::read_symlink("/proc/self/exe", error);
    for (auto at = program.parent_path(); at.has_relative_path(); at = at.parent_path()) {
        if (std::filesystem::exists(at / "content" / "scenes", error)) return at / "content";
    }
    return "content";
}

/// The files that ReadRequired has read.
std::set<std::string, std::less<>>& RequiredFiles() {
    static std::set<std::string, std::less<>> files;
    return files;
}

}  // namespace

Content::Content(World& world) : world(world), folder(FindFolder()), accessedFiles(RequiredFiles()) {
    world.loadDocument = [this](std::string_view address) { return GetDocument(address); };
    ReadPalette();
}

Content::~Content() = default;

void Content::ReadPalette() {
    const auto colors = GetDocument("styles/colors");
    if (!colors) return;
    JsonReadContext context("styles/colors");
    for (const auto& [name, color] : colors->items()) Codec<Color>::Read(color, Palette()[name], context);
    LogErrors(context);
}

void Content::SetFolder(std::filesystem::path value) {
    folder = std::move(value);
    documents.clear();
    existingFiles.clear();
    listedFolders.clear();
}

std::shared_ptr<const Json> Content::GetDocument(std::string_view address) {
    if (const auto known = documents.find(address); known != documents.end()) return known->second;
    const std::filesystem::path file = ResolvePath(std::string(address) + ".json");
    const DocumentPreloader::ParsedDocument* const preloaded = world.GetService<DocumentPreloader>().GetDocument(file);
    const auto& [document, problem] = preloaded ? *preloaded : DocumentPreloader::ParsedDocument::FromFile(file);
    if (!document && problem.empty()) return nullptr;
    if (!document) Log::Error(std::string(address) + ": " + problem);
    return documents[std::string(address)] = document;
}

std::shared_ptr<const Json> Content::ReadRequiredDocument(std::string_view address) {
    const std::string path = std::string(address) + ".json";
    const auto& [document, problem] = DocumentPreloader::ParsedDocument::FromFile(FindFolder() / path);
    if (!document) Fail(path + ": " + (problem.empty() ? "there is no such file" : problem));
    RequiredFiles().insert(path);
    return document;
}

std::shared_ptr<LoadOperation> Content::ReleaseUnusedDocuments() {
    return world.loadQueue.StartLoad([this] {
        std::erase_if(documents, [](const auto& entry) { return entry.second.use_count() <= 1; });
        return true;
    });
}

std::filesystem::path Content::ResolvePath(std::string_view path) const {
    if (!accessedFiles.contains(path)) accessedFiles.emplace(path);
    return folder / path;
}

std::optional<std::string> Content::ReadBytesFromDisk(const std::filesystem::path& path) {
    std::error_code error;
    const auto size = std::filesystem::file_size(path, error);  // fails if the path is a folder
    std::ifstream file(path, std::ios::binary);
    if (error || !file) return std::nullopt;
    std::string bytes(size, '\0');
    file.read(bytes.data(), std::streamsize(size));
    bytes.resize(size_t(file.gcount()));
    return bytes;
}

bool Content::FileExists(std::string_view path) const {
    if (existingFiles.contains(path)) return true;
    std::error_code error;
    const std::string_view parent = path.substr(0, path.rfind('/') + 1);
    // List the whole folder at once, because databases check for hundreds of files in it.
    if (listedFolders.emplace(parent).second) {
        for (const auto& file : std::filesystem::directory_iterator(folder / parent, error)) {
            if (file.is_regular_file(error))
                existingFiles.insert(std::string(parent) + file.path().filename().string());
        }
        if (existingFiles.contains(path)) return true;
    }
    return std::filesystem::is_regular_file(folder / path, error);
}

std::vector<std::string> Content::ListFiles(std::string_view subfolder, std::string_view suffix) const {
    std::vector<std::string> addresses;
    std::error_code error;
    const size_t prefixLength = (folder / "").native().size();
    for (const auto& entry : std::filesystem::recursive_directory_iterator(folder / subfolder, error)) {
        const std::string_view path = std::string_view(entry.path().native()).substr(prefixLength);
        if (path.ends_with(suffix) && entry.is_regular_file()) {
            addresses.emplace_back(path.substr(0, path.size() - suffix.size()));
        }
    }
    std::ranges::sort(addresses);
    return addresses;
}

void Content::LogErrors(const JsonReadContext& context) {
    for (const std::string& problem : context.errors) Log::Error(problem);
}

}  // namespace Corvane::Engine
