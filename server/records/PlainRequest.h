#pragma once

#include "server/records/Change.h"

/// What the game asks as it would ask a web server, by path. It needs no sign-in unless its answerer says so.
struct PlainRequest {
    bool isPost = false; ///< only a POST may change anything; it is done once, as a function's call is
    std::string path;    ///< without the query
    std::string query;   ///< after the "?"
    std::string body;
    size_t devicesOnline = 0; ///< those that have a line to this server now

    /// The value of a query's parameter, as it stands there; empty when it is missing.
    std::string parameter(std::string_view name) const;
    /// The body as a tree; refuses one that is none.
    Json json() const;
};

struct PlainReply {
    int status = 200;
    std::string body = {};
    bool isBinary = false;
};

using PlainAnswerer = PlainReply(Change&, const Caller&, const PlainRequest&);
