/*
 * Stores picture bytes as files in one folder and gives back addresses for them. Writing and
 * looking up share one path helper, whose empty path means that nothing can be stored.
 */
#include "shared/Pictures.h"

#include "platform/App.h"
#include "platform/Crypto.h"
#include "shared/Url.h"

#include <filesystem>
#include <fstream>

namespace fs = std::filesystem;

namespace {

/// Empty where the game stores nothing.
fs::path fileOf(const std::string& name) {
    if (app().dataFolder().empty()) return {};
    return fs::absolute(app().dataFolder()) / "pictures" / name;
}

std::string addressOf(const fs::path& file) {
    std::string address = "file://";
    for (auto& piece : file.relative_path()) address += "/" + urlComponent(piece.string());
    return address;
}

} // namespace

bool Pictures::isPicture(std::string_view bytes) {
    return bytes.starts_with("\x89PNG\r\n\x1A\n") || bytes.starts_with("\xFF\xD8\xFF");
}

std::string Pictures::keep(const std::string& name, const std::string& bytes) {
    if (auto file = fileOf(name); !file.empty()) {
        std::error_code error;
        fs::create_directories(file.parent_path(), error);
        // The bytes go to a draft first, and it takes the real name only after a successful flush.
        // A broken write thus never passes for a kept picture.
        auto draft = file.string() + ".new";
        if (std::ofstream(draft, std::ios::binary) << bytes << std::flush) {
            fs::rename(draft, file, error);
            if (!error) return addressOf(file);
        }
    }
    // Reached without a data folder, and also when writing or renaming has failed.
    return "data:image/png;base64," + toBase64(bytes);
}

std::string Pictures::kept(const std::string& name) {
    std::error_code error;
    auto file = fileOf(name);
    return fs::exists(file, error) ? addressOf(file) : "";
}
