#pragma once

#include "server/records/Records.h"
#include "server/sessions/Peer.h"

#include <map>
#include <unordered_set>

/// Who listens to which place.
class Listeners {
public:
    /// Tells the present value at once. `number` is the peer's name for it.
    void add(Peer& peer, int64_t number, const Path& place, const Records::Record& record);
    /// Tells why, once; the listener is gone with that.
    void refuse(Peer& peer, int64_t number, const std::string& reason);
    void remove(Peer& peer, int64_t number);
    void removeAll(Peer& peer);

    /// The places of a peer, by their numbers.
    const std::map<int64_t, Path>& of(Peer& peer) { return byPeer[&peer]; }
    bool isHeard(const std::string& key) const { return byRecord.contains(key); }
    /// Tells those whose place has another value now; all of them where nobody knows what they were told.
    void changed(const std::string& key, const Json* before, const Records::Record& now);
    /// Tells those who would have had too much at a time how it stands by now.
    void catchUp(Records& records, double clock);
    /// Messages so far.
    uint64_t told() const { return serial; }
    /// Who has just written it himself, and isn't told.
    Peer* writer = nullptr;

private:
    struct Listener {
        Peer* peer;
        int64_t number;
        Path place;
        /// Bytes of news: others could make them without end.
        Allowance news{.perSecond = 32 << 10, .most = 64 << 10};
        bool isLate = false;
    };
    void tell(Peer& peer, int64_t number, const std::string& content, uint64_t batch);

    std::unordered_map<std::string, std::vector<Listener>, SecretHash> byRecord;
    std::unordered_map<Peer*, std::map<int64_t, Path>> byPeer;
    std::unordered_set<std::string, SecretHash> late; ///< records that somebody has yet to hear of
    double clock = 0;
    /// A large value may be overtaken by a later one; by this the game knows which is which.
    uint64_t serial = 0;
};
