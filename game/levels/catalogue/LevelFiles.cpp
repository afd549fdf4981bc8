#include "levels/catalogue/LevelFiles.h"

#include "platform/App.h"
#include "shared/Constants.h"
#include "shared/prefs/LevelPrefs.h"

#include <filesystem>
#include <fstream>
#include <sstream>

namespace fs = std::filesystem;

namespace {

fs::path folder() { return fs::path(app().dataFolder()) / "levels"; }
fs::path fileOf(int version) { return folder() / (std::to_string(version) + ".json"); }

std::string readFile(const fs::path& file) {
    std::ostringstream text;
    text << std::ifstream(file, std::ios::binary).rdbuf();
    return std::move(text).str();
}

bool write(const fs::path& file, const std::string& text) {
    std::error_code error;
    fs::create_directories(file.parent_path(), error);
    auto temporaryPath = file.string() + ".new";
    if (!(std::ofstream(temporaryPath, std::ios::binary) << text << std::flush)) return false;
    fs::rename(temporaryPath, file, error);
    return !error;
}

} // namespace

std::string LevelFiles::builtIn() { return readFile(app().options().assets + "/levels/levelFile.json"); }

std::string LevelFiles::downloaded() {
    bool isBuiltInNewest = Prefs::FileVersion <= Constants::DefaultFileVersion;
    if (app().dataFolder().empty() || isBuiltInNewest) return {};
    return readFile(fileOf(Prefs::FileVersion));
}

void LevelFiles::store(int version, const std::string& text) {
    if (!app().dataFolder().empty() && !write(fileOf(version), text))
        return logLine("levels: " + fileOf(version).string() + " can't be written");
    Prefs::FileVersion = version;
    Prefs::LevelData.remove();
}

void LevelFiles::deleteOldFiles() {
    if (app().dataFolder().empty()) return;
    std::error_code error, ignored;
    // The loop calls `increment(error)` because `++it` would throw if the folder can't be read to its end.
    for (fs::directory_iterator it(folder(), error), end; it != end; it.increment(error))
        if (it->path() != fileOf(Prefs::FileVersion)) fs::remove(it->path(), ignored);
}
