#pragma once

#include <cstdint>
#include <filesystem>
#include <functional>
#include <future>
#include <map>
#include <string>
#include <string_view>
#include <variant>

/// The device's key-value store. It keeps integers, floats and texts in memory, and writes changes to disk
/// within a second.
///
/// Each write creates a complete new file, which then replaces the old one. So a crash can't damage the file.
/// Another thread writes the file, so a frame rarely waits for the disk.
///
/// Secrets are in a separate file, so that users can share their preferences without them.
class PreferenceStore {
public:
    using Log = std::function<void(std::string_view)>;

    /// Reads the files in `folder`. A damaged file is renamed, but its readable values are used. If `folder`
    /// is empty, values are only kept in memory.
    explicit PreferenceStore(const std::filesystem::path& folder, Log log = {});
    /// Writes all changes.
    ~PreferenceStore();
    PreferenceStore(const PreferenceStore&) = delete;

    /// Returns the value of the key. Returns `defaultValue` if the key has no value, or a value of another
    /// type.
    int32_t getInt(std::string_view key, int32_t defaultValue = 0) const;
    float getFloat(std::string_view key, float defaultValue = 0) const;
    std::string getText(std::string_view key, std::string_view defaultValue = {}) const;
    bool has(std::string_view key) const;

    void setInt(std::string_view key, int32_t value);
    void setFloat(std::string_view key, float value);
    void setText(std::string_view key, std::string_view value);
    /// Like `setText`, but stores the value in the file of secrets. If `setText` is called for this key
    /// later, it uses that file, too.
    void setSecret(std::string_view key, std::string_view value);
    void remove(std::string_view key);

    /// Writes recent changes to disk. Call this once a frame. `now` is a clock in seconds that never goes
    /// back.
    void tick(double now);
    /// Writes all changes and waits for the disk. Call this when the app is paused, because the operating
    /// system can end a paused app at any time.
    void flush();

private:
    using Value = std::variant<int32_t, float, std::string>;
    using Values = std::map<std::string, Value, std::less<>>;

    /// A file of preferences, with its current values in memory.
    class File {
    public:
        File(std::filesystem::path path, Log log);

        const Value* find(std::string_view key) const;
        void set(std::string_view key, Value value);
        void remove(std::string_view key);
        void tick(double now);
        void flush();

    private:
        void read();
        void renameDamaged();
        void startWriting();
        void finishWriting();
        void markDirty();
        static std::string write(const std::filesystem::path& path, const Values& values);

        std::filesystem::path path; ///< empty if values are only kept in memory
        Log log;
        Values values;
        double lastTick = 0;
        bool dirty = false;
        double dirtySince = 0;            ///< time of the oldest change that isn't being written yet
        std::future<std::string> writing; ///< returns an error message, or an empty text on success
        double writingSince = 0;          ///< time of the oldest change that is being written
        bool hasFailed = false;
    };

    const Value* find(std::string_view key) const;
    void set(std::string_view key, Value value);

    File plainFile, secretFile;
};
