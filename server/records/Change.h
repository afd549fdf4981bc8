#pragma once

#include "platform/Random.h"
#include "platform/Record.h"
#include "server/records/Tree.h"
#include "server/storage/Storage.h"

#include <deque>
#include <functional>

class Records;
struct ServerData;

/// Who asks: the account of the session, never a field of the message.
struct Caller {
    std::string uid;     ///< empty before the sign-in
    std::string address; ///< empty where that is this machine
    std::string device;  ///< which of his it is
};

/// The one way to the records: what a function reads and writes, with its clock, its chance and the numbers
/// of the economy. All its writes count together, or none when it throws.
///
/// A function is broken off and run again when a record has to be loaded first, so it keeps nothing and does
/// nothing but through its `Change`.
class Change {
public:
    /// `isAgain`: another server came before it the last time, so nothing is read that may be as old as that.
    Change(Records& records, const ServerData& data, int64_t now, Random& chance, int server = 1,
           bool isAgain = false)
        : data(data), now(now), chance(chance), server(server), records(records), isAgain(isAgain) {}
    Change(const Change&) = delete;

    const ServerData& data;
    /// Unix milliseconds. It never goes back.
    const int64_t now;
    /// By which rewards are counted: now, or when that was earned which its game could only claim later.
    int64_t earned = now;
    Random& chance;
    /// The number of the one that runs it, among those that share the records.
    const int server;
    /// Other servers write them, too.
    bool isShared() const;

    /// Null where there is no value. Good until the next write.
    const Json& get(const Path& place);
    /// Has its record loaded together with the next one that is missed.
    void prefetch(const Path& place);
    /// The value as a record of the game; refuses what is none.
    template <class R> R read(const Path& place);
    /// Null removes.
    void set(const Path& place, Json value);
    /// For what is only read, and decides of other records: the writes count only if no other server has
    /// changed its record meanwhile. There has to be one.
    void hold(const Path& place);
    /// Whether that may be done once more: ten times at once, and then once a second.
    bool isInPace(const std::string& what);
    /// Counts on, from 0 where there is no value; a count that stands as text stays one. Gives the new count.
    int64_t add(const Path& place, int64_t amount);
    /// A key of so many letters and digits, by chance, that nothing under `parent` has yet.
    std::string freeKey(const Path& parent, size_t length);
    /// Has the record that a place lies in looked at then, by its row in `Server.cpp`; 0 for never.
    void setDue(const Path& place, int64_t moment);
    int64_t due(const Path& place);
    /// A line for the makers, in the log of that name.
    void appendToLog(std::string log, const Json& line);
    /// Does a part that may be refused without the rest; nothing of it counts then. Says whether it was done.
    bool attempt(const std::function<void()>& part);

    // --- For whoever runs it

    /// Something would count.
    bool hasWrites() const { return !drafts.empty() || !logLines.empty(); }
    /// Makes the writes count.
    void apply();
    /// Takes them back.
    void discard();
    /// The batch that must be kept before anybody is told what it has read or written.
    uint64_t batch() const { return latest; }

private:
    struct Draft {
        Path record;
        Json value;
        int64_t due;
        bool isHeld = false;
    };
    Draft* draftOf(const Path& record);
    Draft& edit(const Path& place);

    Records& records;
    const bool isAgain;
    std::deque<Draft> drafts;
    std::vector<Storage::Commit::LogLine> logLines;
    uint64_t latest = 0;
};

/// Arguments, or any other tree, as a record; refuses what is none. No value reads as the record's defaults.
template <class R> R readOrRefuse(const Json& value) {
    if (value.is_null()) return {};
    auto read = readRecord<R>(value);
    if (!read) throw Refusal(read.problem);
    return std::move(*read);
}

template <class R> R Change::read(const Path& place) { return readOrRefuse<R>(get(place)); }
