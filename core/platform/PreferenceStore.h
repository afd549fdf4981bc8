#pragma once

#include <cstdint>
#include <filesystem>
#include <functional>
#include <future>
#include <map>
#include <string>
#include <string_view>
#include <variant>

/// The device's key-value store. It keeps integers, floats and texts in memory, and stores them on disk.
///
/// Changes are on disk within a second. The store writes a complete new file, syncs it, and renames it over
/// the old file. So the file is complete even after a crash, and lacks at most the last second. Another
/// thread writes the file, and frames normally don't wait for it. Only if the disk is so slow that a write
/// may take longer than a second, a frame waits until the write is done.
///
/// Secrets are in a separate file. So a user who copies or sends the other file reveals none.
class PreferenceStore {
public:
    using Log = std::function<void(std::string_view)>;

    /// Reads the files in the folder. A damaged file is renamed, and all values that can still be read are
    /// used. A file without read permission isn't damaged, and stays unchanged. The log reports both cases.
    /// If `folder` is empty, values are only kept in memory.
    explicit PreferenceStore(const std::filesystem::path& folder, Log log = {});
    /// Writes all changes.
    ~PreferenceStore();
    PreferenceStore(const PreferenceStore&) = delete;

    /// Returns the value of the key. Returns `missing` if the key has no value, or a value of another type.
    int32_t getInt(std::string_view key, int32_t missing = 0) const;
    float getFloat(std::string_view key, float missing = 0) const;
    std::string getText(std::string_view key, std::string_view missing = {}) const;
    bool has(std::string_view key) const;

    void setInt(std::string_view key, int32_t value);
    void setFloat(std::string_view key, float value);
    void setText(std::string_view key, std::string_view value);
    /// Like `setText`, but stores the value in the file of secrets. The key stays in that file until it is
    /// removed.
    void setSecret(std::string_view key, std::string_view value);
    void remove(std::string_view key);

    /// Writes changes that are due. `now` is a clock in seconds that never goes back.
    void tick(double now);
    /// Writes all changes and waits for the disk. Call this when the app is paused, because the operating
    /// system can end a paused app at any time.
    void flush();

private:
    using Value = std::variant<int32_t, float, std::string>;
    using Values = std::map<std::string, Value, std::less<>>;

    /// One file, and the values that it should contain.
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
        void setAside();
        void startWriting();
        void finishWriting();
        void changed();
        static std::string write(const std::filesystem::path& path, const Values& values);

        std::filesystem::path path; ///< empty if values are only kept in memory
        Log log;
        Values values;
        double clock = 0;
        bool dirty = false;
        double dirtySince = 0;            ///< time of the oldest change that isn't being written yet
        std::future<std::string> writing; ///< returns an error message, or an empty text on success
        double writingSince = 0;          ///< time of the oldest change that is being written
        bool failing = false;
    };

    const Value* find(std::string_view key) const;
    void set(std::string_view key, Value value);

    File open, secret;
};
