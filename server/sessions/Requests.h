#pragma once

#include "server/records/Change.h"

class Peer;

/// One request of a game, in hand.
struct Asked {
    Change& change;
    Peer& peer;
    Json& message;
    size_t devicesOnline;

    const Json& operator[](std::string_view key) const { return Tree::member(message, key); }
    /// Empty when it is missing, or no text.
    const std::string& text(std::string_view key) const;
    Path place() const { return Path::parse(text("at")); }
};

/// A kind of request that has an answer.
struct Request {
    std::string_view op;
    /// Gives the answer's value, or throws a `Refusal`.
    Json (*run)(Asked&);
    /// It may change something: it is done once, and its answer is kept.
    bool changes;
    bool changesAccount = false;
};

/// Null for an unknown kind.
const Request* findRequest(std::string_view op);

/// The caller's account as the game is told it; null for none.
Json userJson(Change& change, const Caller& caller);
/// Keeps a peer's session from ending for a while. Gives the peer's next `renewAt`.
int64_t renewSession(Change& change, const Path& device, int64_t line);
