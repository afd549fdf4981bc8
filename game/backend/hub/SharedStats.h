#pragma once

#include "backend/cloud/Snapshot.h"
#include "platform/App.h"
#include "shared/prefs/Pref.h"

/// A part of the account's stats record that each of its devices counts on by itself.
///
/// This device keeps what it and the server last had in common. What either has gained since then adds up:
/// nothing is lost and nothing counts twice, whoever comes first, and wherever a line or a program ends.
template <class Stats> class SharedStats : public Object {
public:
    /// `key` is its place in the record, `own` what this device has, and `common` keeps what they agree on.
    SharedStats(Object& parent, const char* key, Stats& (*own)(), const Pref<std::string>& common)
        : Object(parent), key(key), own(own), kept(common) {}

    /// Takes over what the account has gained elsewhere, from its record.
    void meet(const Json& record);
    /// Hands the account what this device has gained, if there is anything. Before they have met, nobody
    /// knows what that is.
    void send();
    /// The server is known to have all that this device has.
    bool isSent() const;
    /// Another account's record is another.
    void leave() { last.reset(); }

private:
    struct Common;
    Common common() const;
    void take(const Snapshot& held);
    Json next() const;

    const char* const key;
    Stats& (*const own)();
    const Pref<std::string>& kept;
    /// This part of the record, as the server has last told it; none while that is uncertain.
    std::optional<Snapshot> last;
    std::string writesFor; ///< whose record an answer is awaited from
};
