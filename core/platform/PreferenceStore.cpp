#include "platform/PreferenceStore.h"

#include "platform/WholeFile.h"

#include <nlohmann/json.hpp>

#include <cerrno>
#include <cstring>
#include <fcntl.h>
#include <limits>
#include <sys/stat.h>
#include <unistd.h>

namespace fs = std::filesystem;

namespace {

/// Seconds during which changes are collected, to write them together.
constexpr double GatherTime = 0.25;
/// In seconds. Leaves time for one more frame before the promised limit of a second.
constexpr double LongestDelay = 0.9;

/// Reads a whole file. Returns false if that fails. If `path` is a pipe, returns false instead of waiting for
/// data.
bool readAll(const fs::path& path, std::string& text) {
    int file = ::open(path.c_str(), O_RDONLY | O_NONBLOCK | O_CLOEXEC);
    if (file < 0) return false;
    struct stat status;
    bool isRegular = ::fstat(file, &status) == 0 && S_ISREG(status.st_mode), isComplete = false;
    char part[16384];
    while (isRegular && !isComplete) {
        auto count = ::read(file, part, sizeof part);
        if (count < 0 && errno == EINTR) continue;
        if (count < 0) break;
        text.append(part, size_t(count));
        isComplete = count == 0;
    }
    ::close(file);
    return isComplete;
}

/// Reads the intact lines of a damaged file. Each line contains one value. If the last line has no line end,
/// it is ignored, because its value may be cut off.
nlohmann::json readableLines(std::string_view text) {
    auto all = nlohmann::json::object();
    for (size_t end; (end = text.find('\n')) != text.npos; text.remove_prefix(end + 1)) {
        auto line = text.substr(0, end);
        if (line.ends_with(',')) line.remove_suffix(1);
        auto entry =
            nlohmann::json::parse("{" + std::string(line) + "}", nullptr, /*allow_exceptions=*/false);
        if (entry.is_object()) all.update(entry);
    }
    return all;
}

fs::path freeNameBeside(const fs::path& path) {
    for (int number = 1;; ++number) {
        auto name = path;
        name += ".unreadable-" + std::to_string(number);
        std::error_code ignored;
        if (!fs::exists(name, ignored)) return name;
    }
}

} // namespace

// --- One file

PreferenceStore::File::File(fs::path path, Log log) : path(std::move(path)), log(std::move(log)) {
    if (!this->path.empty()) read();
}

/// Reads the values from the file. If the file is damaged, reads as many of them as possible.
void PreferenceStore::File::read() {
    std::error_code error;
    fs::create_directories(path.parent_path(), error);
    removeHalfWritten(path); // temporary files, left behind if the app was killed while writing
    if (fs::symlink_status(path, error).type() == fs::file_type::not_found) return;
    if (::access(path.c_str(), R_OK) != 0 && errno == EACCES) {
        log("Preferences: " + path.string() + " may not be read: it is left alone, and nothing is stored.");
        return path.clear(); // without a path, values are only kept in memory
    }

    std::string text;
    bool isIntact = readAll(path, text);
    // `Json` isn't used here, because it keeps the order of keys. That takes quadratic time for thousands of
    // keys.
    auto tree = nlohmann::json::parse(text, nullptr, /*allow_exceptions=*/false);
    isIntact = isIntact && tree.is_object();
    if (!isIntact) tree = readableLines(text);
    for (auto& [key, value] : tree.items()) {
        if (value.is_string()) {
            values[key] = value.get<std::string>();
        } else if (value.is_number_float()) {
            values[key] = value.get<float>();
        } else if (value.is_number_integer() && value >= std::numeric_limits<int32_t>::min() &&
                   value <= std::numeric_limits<int32_t>::max()) {
            values[key] = value.get<int32_t>();
        } else {
            log("Preferences: no readable value for " + key);
        }
    }
    if (!isIntact) renameDamaged();
}

/// Renames an unreadable file instead of overwriting it, because it may still be repaired.
void PreferenceStore::File::renameDamaged() {
    auto newPath = freeNameBeside(path);
    std::error_code error;
    fs::rename(path, newPath, error);
    log("Preferences: " + path.string() + " can't be read" +
        (error ? ", nor renamed (" + error.message() + "), so nothing is stored"
               : "; kept as " + newPath.filename().string()) +
        ". Going on with " + std::to_string(values.size()) + " of its values.");
    if (error) path.clear(); // don't overwrite the file
    // Writes the readable values to a new file. Does nothing if `path` is empty now.
    markDirty();
    flush();
}

const PreferenceStore::Value* PreferenceStore::File::find(std::string_view key) const {
    auto it = values.find(key);
    return it == values.end() ? nullptr : &it->second;
}

void PreferenceStore::File::set(std::string_view key, Value value) {
    auto it = values.lower_bound(key);
    if (it == values.end() || it->first != key) {
        values.emplace_hint(it, key, std::move(value));
    } else if (it->second != value) {
        it->second = std::move(value);
    } else {
        return;
    }
    markDirty();
}

void PreferenceStore::File::remove(std::string_view key) {
    auto it = values.find(key);
    if (it == values.end()) return;
    values.erase(it);
    markDirty();
}

void PreferenceStore::File::markDirty() {
    if (!dirty) dirtySince = lastTick;
    dirty = true;
}

void PreferenceStore::File::tick(double now) {
    lastTick = now;
    // `writingSince` is the time of the oldest change in the current write, not the start of the write.
    auto isOverdue = [&] { return writing.valid() && now - writingSince >= LongestDelay; };
    auto isWritten = [&] {
        return writing.valid() && writing.wait_for(std::chrono::seconds(0)) == std::future_status::ready;
    };
    if (isOverdue() || isWritten()) finishWriting(); // waits if the write is overdue
    if (dirty && !writing.valid() && now - dirtySince >= GatherTime) startWriting();
    if (isOverdue()) finishWriting(); // after a long frame, the new write may be overdue already
}

void PreferenceStore::File::flush() {
    if (writing.valid()) finishWriting(); // if this write has failed, the file is dirty again
    if (dirty) startWriting();
    if (writing.valid()) finishWriting();
}

void PreferenceStore::File::startWriting() {
    dirty = false;
    if (path.empty()) return;
    writingSince = dirtySince;
    // Uses the default launch policy. If no thread is available, `finishWriting` writes the file.
    writing = std::async([path = path, values = values] { return write(path, values); });
}

void PreferenceStore::File::finishWriting() {
    auto problem = writing.get();
    if (!problem.empty()) {
        markDirty();
        if (!hasFailed) log("Preferences: can't write " + path.string() + ", trying again. " + problem);
    }
    hasFailed = !problem.empty();
}

std::string PreferenceStore::File::write(const fs::path& path, const Values& values) {
    auto tree = nlohmann::json::object();
    for (auto& [key, value] : values) {
        std::visit([&, &key = key](auto& plain) { tree[key] = plain; }, value);
    }
    return writeWholeFile(path, tree.dump(1, ' ', false, nlohmann::json::error_handler_t::replace));
}

// --- The store

PreferenceStore::PreferenceStore(const fs::path& folder, Log log)
    : plainFile(
          folder.empty() ? fs::path() : folder / "preferences.json", log ? log : [](std::string_view) {}),
      secretFile(
          folder.empty() ? fs::path() : folder / "secrets.json", log ? log : [](std::string_view) {}) {}

PreferenceStore::~PreferenceStore() { flush(); }

const PreferenceStore::Value* PreferenceStore::find(std::string_view key) const {
    auto* value = secretFile.find(key);
    return value ? value : plainFile.find(key);
}

bool PreferenceStore::has(std::string_view key) const { return find(key) != nullptr; }

int32_t PreferenceStore::getInt(std::string_view key, int32_t defaultValue) const {
    auto* value = std::get_if<int32_t>(find(key));
    return value ? *value : defaultValue;
}

float PreferenceStore::getFloat(std::string_view key, float defaultValue) const {
    auto* value = std::get_if<float>(find(key));
    return value ? *value : defaultValue;
}

std::string PreferenceStore::getText(std::string_view key, std::string_view defaultValue) const {
    auto* value = std::get_if<std::string>(find(key));
    return value ? *value : std::string(defaultValue);
}

void PreferenceStore::set(std::string_view key, Value value) {
    auto& file = secretFile.find(key) ? secretFile : plainFile;
    file.set(key, std::move(value));
}

void PreferenceStore::setInt(std::string_view key, int32_t value) { set(key, value); }

void PreferenceStore::setFloat(std::string_view key, float value) { set(key, value); }

void PreferenceStore::setText(std::string_view key, std::string_view value) { set(key, std::string(value)); }

void PreferenceStore::setSecret(std::string_view key, std::string_view value) {
    plainFile.remove(key); // an earlier value may be stored there
    secretFile.set(key, std::string(value));
}

void PreferenceStore::remove(std::string_view key) {
    plainFile.remove(key);
    secretFile.remove(key);
}

void PreferenceStore::tick(double now) {
    plainFile.tick(now);
    secretFile.tick(now);
}

void PreferenceStore::flush() {
    plainFile.flush();
    secretFile.flush();
}
