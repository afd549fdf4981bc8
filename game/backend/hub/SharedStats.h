#pragma once

#include "backend/cloud/Snapshot.h"
#include "platform/App.h"
#include "shared/prefs/Pref.h"

/// `SharedStats` synchronizes a part of the account's statistics that each of its devices changes
/// independently.
///
/// This device stores the values that it last had in common with the server. What the two have gained since
/// then is added up. So nothing is lost or counted twice, whichever device writes first, and wherever a
/// connection or a program ends.
template <class Stats> class SharedStats : public Object {
public:
    /// `key` is the name of this part in the account's record. `own` returns this device's values. `common`
    /// stores the values that the record and this device last had in common.
    SharedStats(Object& parent, const char* key, Stats& (*own)(), const Pref<std::string>& common)
        : Object(parent), key(key), own(own), kept(common) {}

    /// Reads the account's `record`, and adds what was gained on other devices to this device's values.
    void mergeRecord(const Json& record);
    /// Sends the server what this device has gained, if there is anything. Nothing is sent before the first
    /// `mergeRecord`, because the gain isn't known until then.
    void send();
    /// True if the server has confirmed all values of this device.
    bool isSent() const;
    /// Discards the server's last value when the account changes, because another account has another record.
    void leave() { last.reset(); }

private:
    struct Common;
    Common common() const;
    void take(const Snapshot& held);
    Json next() const;

    const char* const key;
    Stats& (*const own)();
    const Pref<std::string>& kept;
    /// This part of the account's record, as last received from the server. Empty while the server's value is
    /// uncertain.
    std::optional<Snapshot> last;
    /// Id of the account whose record is being written. Empty if no write is in progress.
    std::string writesFor;
};
