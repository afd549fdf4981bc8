#pragma once

#include "platform/Random.h"
#include "platform/Record.h"
#include "server/records/Tree.h"
#include "server/storage/Storage.h"

#include <deque>
#include <functional>

class Records;
struct ServerData;

/// The client that sent a request. The account comes from its session, never from a field of the message.
struct Caller {
    std::string uid;     ///< empty before the sign-in
    std::string address; ///< IP address; empty for the local machine
    std::string device;  ///< hash of the secret of the device in use
};

/// A transaction, in which a server function reads and writes records. If the function throws, none of its
/// writes take effect.
///
/// If a record isn't loaded yet, the function is aborted, and later runs again from the start. So it must
/// have no side effects outside its `Change`.
class Change {
public:
    /// `isRepeated` is true if an earlier run was rolled back. Then the records are loaded again, because
    /// another server may have changed them.
    Change(Records& records, const ServerData& data, int64_t now, Random& random, int server = 1,
           bool isRepeated = false)
        : data(data), now(now), random(random), server(server), records(records), isRepeated(isRepeated) {}
    Change(const Change&) = delete;

    const ServerData& data;
    /// The server's time in Unix milliseconds. It never goes back.
    const int64_t now;
    /// The time at which a reward was earned. It is earlier than `now` if the client could only claim the
    /// reward later.
    int64_t rewardTime = now;
    Random& random;
    /// The number of this server among those that share the records.
    const int server;
    /// True if other servers write to the same records.
    bool isShared() const;

    /// Returns the value at `path`, or null if there is none. The reference is valid until the next write.
    const Json& get(const Path& path);
    /// Starts to load the record of `path` without waiting, so that several records can be loaded at the
    /// same time.
    void prefetch(const Path& path);
    /// Returns the value as a typed record. Throws a `Refusal` if it doesn't fit.
    template <class R> R read(const Path& path);
    /// Sets the value at `path`. Null removes the value.
    void set(const Path& path, Json value);
    /// Makes the commit fail if another server changes this record meanwhile. Call this if a function only
    /// reads the record, but writes other records that depend on its value. The record must exist.
    void requireUnchanged(const Path& path);
    /// Applies the rate limit for the action `action`: ten times at once, then once a second. Returns false
    /// if the limit is exceeded.
    bool takeFromRateLimit(const std::string& action);
    /// Adds to a counter and returns the new count. A missing value counts as 0, and a number stored as text
    /// stays text.
    int64_t add(const Path& path, int64_t amount);
    /// Returns a random key of `length` letters and digits that doesn't exist yet under `parent`.
    std::string newKey(const Path& parent, size_t length);
    /// Sets the deadline of the record that contains `path`; 0 removes it. The table `deadlineHandlers` in
    /// `Server.cpp` has the function that runs at the deadline.
    void setDeadline(const Path& path, int64_t deadline);
    int64_t deadline(const Path& path);
    /// Appends a line to the log with the given name. Only developers read these logs.
    void appendToLog(std::string log, const Json& line);
    /// Runs `part` and returns true. If `part` throws a `Refusal`, drops only the writes of `part` and
    /// returns false. `reason` then gets the text of the `Refusal`.
    bool attempt(const std::function<void()>& part, std::string* reason = nullptr);

    // --- For the code that runs functions

    /// True if there is something to apply.
    bool hasWrites() const { return !drafts.empty() || !logLines.empty(); }
    /// Makes the writes visible in `Records`.
    void apply();
    /// Drops the writes.
    void discard();
    /// Returns the number of the batch that must be committed before a client may get results of this
    /// transaction.
    uint64_t batch() const { return latestBatch; }

private:
    struct Draft {
        Path record;
        Json value;
        int64_t deadline;
        bool mustBeUnchanged = false;
    };
    Draft* findDraft(const Path& record);
    Draft& edit(const Path& path);

    Records& records;
    const bool isRepeated;
    std::deque<Draft> drafts;
    std::vector<Storage::Commit::LogLine> logLines;
    uint64_t latestBatch = 0;
};

/// Converts a JSON value, such as a function's arguments, to a typed record. Throws a `Refusal` if it doesn't
/// fit. Null gives the record's defaults.
template <class R> R readOrRefuse(const Json& value) {
    if (value.is_null()) return {};
    auto read = readRecord<R>(value);
    if (!read) throw Refusal(read.problem);
    return std::move(*read);
}

template <class R> R Change::read(const Path& path) { return readOrRefuse<R>(get(path)); }
