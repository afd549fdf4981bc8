#pragma once

#include "server/records/Change.h"

class Peer;

/// The request that is being processed.
struct CurrentRequest {
    Change& change;
    Peer& peer;
    Json& message;
    size_t devicesOnline;

    const Json& operator[](std::string_view key) const { return Tree::member(message, key); }
    /// Returns the message's member with this key. Empty if the member is missing or isn't a text.
    const std::string& text(std::string_view key) const;
    Path path() const { return Path::parse(text("at")); }
};

/// A type of request that the server answers.
struct Request {
    std::string_view op;
    /// Returns the value for the answer, or throws a `Refusal`.
    Json (*run)(CurrentRequest&);
    /// True if the request may change data. Then it is processed only once, and its answer is stored.
    bool changesData = false;
    bool changesAccount = false;
};

/// Returns the type of request with this name, or null if there is none.
const Request* findRequest(std::string_view op);

/// Returns the caller's account in the format for clients, or null if there is none.
Json userJson(Change& change, const Caller& caller);
/// Renews the lease of a client's session. Returns when to renew it next (`Peer::renewLeaseAt`).
int64_t renewLease(Change& change, const Path& device, int64_t connectionNumber);
