#pragma once

#include <chrono>
#include <cstdint>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

/// Interface for storing records permanently. All functions return at once, except `awaitAllResults` and
/// `awaitResults`. The results come with a later call of `takeResults`.
///
/// Several servers may share one storage. A commit succeeds only if all its records still have the versions
/// that this server has read. Each server is notified of the others' changes.
class Storage {
public:
    struct Row {
        std::string key;
        std::string text;               ///< empty if the record doesn't exist
        int64_t version = 0;            ///< 0 if the record doesn't exist
        int64_t deadline = 0;           ///< the record's deadline in Unix milliseconds; 0 if it has none
        bool isFromOtherServer = false; ///< written by another server, which also handles its deadline
    };
    struct Commit {
        struct Write {
            Row row;
            int64_t previousVersion; ///< the version that this write replaces
        };
        struct LogLine {
            std::string log, line;
        };
        std::vector<Write> writes;
        std::vector<LogLine> logLines; ///< appended after the writes are committed
        int64_t serverTime = 0;        ///< the server's time
    };
    /// How the storage was repaired when it was opened.
    enum class Repair { None, RestoredBackup, StartedEmpty };
    struct Opened {
        int64_t serverTime = 0;     ///< time of the last commit
        std::vector<Row> deadlines; ///< this server's records with a deadline, without their texts
        Repair repair = Repair::None;
        std::string database = {}; ///< the id of the database, if several servers share it
    };
    struct Results {
        std::optional<Opened> opened; ///< set once, in the first news
        std::vector<Row> loaded;
        std::vector<Row> deadlines;          ///< overdue ones of other servers, without texts
        std::vector<std::string> unreadable; ///< requested records that couldn't be loaded
        std::optional<bool> committed;       ///< whether the commit succeeded; empty if there is no result
        bool hasConflict = false;            ///< the commit failed because another server had committed first
        std::vector<std::string> changed;    ///< records that other servers have changed
        bool hasMissedChanges = false;       ///< notifications were lost, so any record may have changed
        std::vector<std::string> problems;   ///< for the log

        /// Adds the results of later requests.
        void add(Results&& newer);
    };

    /// True for records that other servers aren't notified of. These are the stored answers of devices: a
    /// server loads them again when a device connects.
    static bool isPrivateToServer(std::string_view key) { return key.starts_with("system/answers/"); }

    virtual ~Storage() = default;
    virtual void load(const std::string& key) = 0;
    /// Commits all writes or none. The next commit must wait for the result of this one.
    virtual void commit(Commit commit) = 0;
    virtual std::optional<Results> takeResults() = 0;
    /// Waits until the results of all requests have arrived.
    virtual void awaitAllResults() = 0;
    /// Waits for the next result, but not longer than the given time.
    virtual void awaitResults(std::chrono::microseconds) {}
    /// True if other servers may write to the same storage.
    virtual bool isShared() const { return false; }
    /// Finds the deadlines up to the given time that other servers haven't handled. `takeResults` returns
    /// them.
    virtual void findOverdue(int64_t) {}
};
