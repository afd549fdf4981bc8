#pragma once

#include "server/records/Change.h"

/// A request similar to HTTP: it has a path and a body instead of a function's name and arguments. It works
/// without a sign-in, unless its handler requires one.
struct PlainRequest {
    bool isPost = false; ///< only a POST may change data; it is processed once, like a function call
    std::string path;    ///< without the query
    std::string query;   ///< after the "?"
    std::string body;
    size_t devicesOnline = 0; ///< devices connected to this server now

    /// Returns the value of a query parameter without decoding it. Empty if the parameter is missing.
    std::string parameter(std::string_view name) const;
    /// Parses the body as JSON. Throws a `Refusal` if the body is no JSON object.
    Json json() const;
};

struct PlainReply {
    int status = 200;
    std::string body = {};
    bool isBinary = false;
};

using PlainHandler = PlainReply(Change&, const Caller&, const PlainRequest&);
