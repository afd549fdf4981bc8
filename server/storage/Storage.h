#pragma once

#include <chrono>
#include <cstdint>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

/// Where records are kept. Nothing waits for it: what was asked comes with a later `news`.
///
/// Several servers may share one: a commit counts only when all its records are still at the version that
/// their writer saw, and each server hears what the others have changed.
class Storage {
public:
    struct Row {
        std::string key;
        std::string text;      ///< empty: there is no such record
        int64_t version = 0;   ///< 0 when there is none
        int64_t due = 0;       ///< when the server wants to look at it again; 0: never
        bool isOthers = false; ///< another server has written it, and looks at it when it is due
    };
    struct Commit {
        struct Write {
            Row row;
            int64_t before; ///< the version that it replaces
        };
        struct LogLine {
            std::string log, line;
        };
        std::vector<Write> writes;
        std::vector<LogLine> logLines; ///< appended once the writes are kept
        int64_t moment = 0;            ///< the server's clock
    };
    /// What had to be done before it could be used.
    enum class Repair { None, TookLastGoodCopy, BeganAnew };
    struct Opened {
        int64_t moment = 0;         ///< of the last commit
        std::vector<Row> deadlines; ///< this server's records that are due some time, without their texts
        Repair repair = Repair::None;
        std::string database = {}; ///< its id, where several servers share it
    };
    struct News {
        std::optional<Opened> opened; ///< comes once, before all else
        std::vector<Row> loaded;
        std::vector<Row> deadlines;          ///< that others have left undone, without their texts
        std::vector<std::string> unreadable; ///< asked for, and couldn't be loaded
        std::optional<bool> committed;       ///< false: nothing of the commit was kept
        bool toAnother = false;              ///< it wasn't because another server came first
        std::vector<std::string> changed;    ///< by others
        bool hasMissed = false;              ///< some of what others have changed: it may be any record
        std::vector<std::string> problems;   ///< for the log
    };

    /// The others aren't told of these: a device that comes to one of them has its answers loaded anew.
    static bool isOneServers(std::string_view key) { return key.starts_with("system/answers/"); }

    virtual ~Storage() = default;
    virtual void load(const std::string& key) = 0;
    /// All or nothing. The next one waits for the outcome of this one.
    virtual void commit(Commit commit) = 0;
    virtual std::optional<News> news() = 0;
    /// Waits until all that was asked has its news.
    virtual void settle() = 0;
    /// Waits until there is news, but no longer than that.
    virtual void awaitNews(std::chrono::microseconds) {}
    /// Other servers may write to it, too.
    virtual bool isShared() const { return false; }
    /// Asks for the `deadlines` of other servers up to that moment.
    virtual void findOverdue(int64_t) {}
};
