#pragma once

#include <cstdint>
#include <filesystem>
#include <functional>
#include <future>
#include <map>
#include <string>
#include <string_view>
#include <variant>

/// The device's key-value store: integers, floats and texts by key, held in memory.
///
/// Changes reach the disk within a second, as a whole new file that is synced and renamed over the old one.
/// So a crash at any moment leaves a whole file, which lacks at most the last second. The disk is written
/// beside the game: a frame waits for it only when the second runs out.
///
/// Secrets lie in a file of their own, so that whoever copies or sends the other one gives none away.
class PreferenceStore {
public:
    using Log = std::function<void(std::string_view)>;

    /// Reads what the folder holds. Of a damaged file it takes what can be read; the file is kept aside under
    /// another name, and said in the log. One that may not be read is no damaged one: it stays as it is.
    /// An empty folder name stores nothing beyond this object's life.
    explicit PreferenceStore(const std::filesystem::path& folder, Log log = {});
    /// Flushes.
    ~PreferenceStore();
    PreferenceStore(const PreferenceStore&) = delete;

    /// What the key holds; `missing` when it holds nothing, or a value of another kind.
    int32_t getInt(std::string_view key, int32_t missing = 0) const;
    float getFloat(std::string_view key, float missing = 0) const;
    std::string getText(std::string_view key, std::string_view missing = {}) const;
    bool has(std::string_view key) const;

    void setInt(std::string_view key, int32_t value);
    void setFloat(std::string_view key, float value);
    void setText(std::string_view key, std::string_view value);
    /// As `setText`, into the file of secrets, where the key stays until it is removed.
    void setSecret(std::string_view key, std::string_view value);
    void remove(std::string_view key);

    /// Writes what is due. `now` is the owner's clock in seconds, which never goes back.
    void tick(double now);
    /// Writes everything now and waits for the disk: before the game may be ended from outside.
    void flush();

private:
    using Value = std::variant<int32_t, float, std::string>;
    using Values = std::map<std::string, Value, std::less<>>;

    /// One file with the values that it shall hold.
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

        std::filesystem::path path; ///< empty: memory only
        Log log;
        Values values;
        double clock = 0;
        bool dirty = false;
        double dirtySince = 0;            ///< time of the oldest change that no write has taken up
        std::future<std::string> writing; ///< what went wrong, empty when nothing did
        double writingSince = 0;          ///< time of the oldest change in the running write
        bool failing = false;
    };

    const Value* find(std::string_view key) const;
    void set(std::string_view key, Value value);

    File open, secret;
};
