#pragma once

#include "server/records/Records.h"
#include "server/sessions/Peer.h"

#include <list>
#include <map>

/// Who listens to which place.
class Listeners {
    struct Listener {
        Peer* peer;
        int64_t number;
        Path place;
        /// Bytes of news: others could make them without end.
        Allowance news{.perSecond = 16 << 10, .most = 64 << 10};
        bool isLate = false;
    };

public:
    /// Tells the present value at once. `number` is the peer's name for it.
    void add(Peer& peer, int64_t number, const Path& place, const Records::Record& record);
    /// Tells why, once; the listener is gone with that.
    void refuse(Peer& peer, int64_t number, const std::string& reason);
    void remove(Peer& peer, int64_t number);
    void removeAll(Peer& peer);

    /// Those of a peer, by their numbers.
    using Own = std::map<int64_t, std::list<Listener>::iterator>;
    const Own& of(Peer& peer) { return byPeer[&peer]; }
    bool isHeard(const std::string& key) const { return byRecord.contains(key); }
    /// Tells those whose place has another value now; all of them where nobody knows what they were told.
    void changed(const std::string& key, const Json* before, const Records::Record& now);
    /// Tells those who would have had too much at a time how it stands by now.
    void catchUp(Records& records, double clock);
    /// Seconds that news have taken so far for which nobody's `hearing` has paid.
    double unpaid() const { return owed; }
    /// Who has just written it himself, and isn't told.
    Peer* writer = nullptr;

private:
    struct Audience {
        std::list<Listener> all;
        bool isLate = false; ///< some of them
    };
    void tell(Peer& peer, int64_t number, const std::string& content, uint64_t batch);

    std::unordered_map<std::string, Audience, SecretHash> byRecord;
    std::unordered_map<Peer*, Own> byPeer;
    std::vector<std::string> late; ///< records that somebody has yet to hear of, in turn
    double clock = 0, caughtUp = 0, owed = 0;
    /// A large value may be overtaken by a later one; by this the game knows which is which.
    uint64_t serial = 0;
};
