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
        Path path;
        /// Limits the bytes sent to one listener, since other players can cause any number of changes.
        TokenBucket byteLimit{.perSecond = 16 << 10, .capacity = 64 << 10};
        bool isLate = false;
    };

public:
    /// Adds a listener and sends the current value at once. `number` is the client's own id of the listener.
    void add(Peer& peer, int64_t number, const Path& path, const Records::Record& record);
    /// Removes a listener, and sends the client the reason.
    void refuse(Peer& peer, int64_t number, const std::string& reason);
    void remove(Peer& peer, int64_t number);
    void removeAll(Peer& peer);

    /// The listeners of one client, by number.
    using ByNumber = std::map<int64_t, std::list<Listener>::iterator>;
    const ByNumber& ofPeer(Peer& peer) { return byPeer[&peer]; }
    bool hasListeners(const std::string& key) const { return byRecord.contains(key); }
    /// Notifies the listeners whose value has changed. After a rollback, `before` is null, and all listeners
    /// are notified.
    void notify(const std::string& key, const Json* before, const Records::Record& record);
    /// Sends the current value to listeners that were over their limit when it changed.
    void notifyLateListeners(Records& records, double clock);
    /// Returns the total seconds spent on notifications that are charged to the writing client, not to the
    /// listener.
    double writerCost() const { return totalWriterCost; }
    /// The client that makes the current change. This client isn't notified of the change.
    Peer* writer = nullptr;

private:
    struct Audience {
        std::list<Listener> listeners;
        bool hasLate = false; ///< true if at least one listener is late
    };
    /// A late listener has missed a change, because it was over its limit.
    enum Group { OnTime, Late };
    void notifyGroup(Group group, const std::string& key, const Json* before, const Records::Record& record);
    void sendChange(Peer& peer, int64_t number, const std::string& content, uint64_t batch);

    std::unordered_map<std::string, Audience, SecretHash> byRecord;
    std::unordered_map<Peer*, ByNumber> byPeer;
    std::vector<std::string> lateRecords; ///< keys of the records with late listeners
    double clock = 0, lastCatchUp = 0, totalWriterCost = 0;
    /// Numbers the notifications. A small notification may overtake a large one, and the number tells the
    /// client which is newer.
    uint64_t serial = 0;
};
