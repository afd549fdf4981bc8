#pragma once

#include "server/records/Records.h"
#include "server/sessions/Peer.h"

#include <list>
#include <map>

/// Notifies clients when a value that they listen to changes. A listener is one path that one client follows.
class Listeners {
    struct Listener {
        Peer* peer;
        int64_t number;
        Path place;
        /// Limits the bytes sent to one listener, since other players can cause any number of changes.
        TokenBucket news{.perSecond = 16 << 10, .most = 64 << 10};
        bool isLate = false;
    };

public:
    /// Adds a listener and sends the current value at once. `number` is the client's own id of the listener.
    void add(Peer& peer, int64_t number, const Path& place, const Records::Record& record);
    /// Removes a listener, and sends the client the reason.
    void refuse(Peer& peer, int64_t number, const std::string& reason);
    void remove(Peer& peer, int64_t number);
    void removeAll(Peer& peer);

    /// The listeners of one client, by number.
    using Own = std::map<int64_t, std::list<Listener>::iterator>;
    const Own& of(Peer& peer) { return byPeer[&peer]; }
    bool isHeard(const std::string& key) const { return byRecord.contains(key); }
    /// Notifies the listeners whose value has changed. After a rollback, `before` is null, and all listeners
    /// are notified.
    void changed(const std::string& key, const Json* before, const Records::Record& now);
    /// Sends the current value to listeners that were over their limit when it changed.
    void catchUp(Records& records, double clock);
    /// Returns the total seconds spent on notifications that are charged to the writing client, not to the
    /// listener.
    double unpaid() const { return owed; }
    /// The client that makes the current change. This client isn't notified of the change.
    Peer* writer = nullptr;

private:
    struct Audience {
        std::list<Listener> all;
        bool isLate = false; ///< true if at least one listener is late
    };
    void tell(Peer& peer, int64_t number, const std::string& content, uint64_t batch);

    std::unordered_map<std::string, Audience, SecretHash> byRecord;
    std::unordered_map<Peer*, Own> byPeer;
    std::vector<std::string> late; ///< keys of the records with late listeners
    double clock = 0, caughtUp = 0, owed = 0;
    /// Numbers the notifications. A small notification may overtake a large one, and the number tells the
    /// client which is newer.
    uint64_t serial = 0;
};
