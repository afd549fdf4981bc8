#include "backend/cloud/Cloud.h"

#include "platform/Crypto.h"
#include "platform/Json.h"

#include <fstream>

namespace {

/// Addresses of the app's own server begin with this text. Requests to them use the existing connection.
constexpr std::string_view OwnServerPrefix = "server:";

struct HttpReply {
    int status = 0;
    std::string body, base64;

    template <class Me>
    static inline const Field<Me> fields[] = {
        {"status", &Me::status}, {"body", &Me::body}, {"base64", &Me::base64}};
};

/// Returns the response to an HTTP request. If `file` isn't empty, writes the body to this file instead.
HttpResponse responseOf(const Snapshot& answer, const std::string& file) {
    auto reply = answer.as<HttpReply>();
    std::optional<std::string> body;
    if (reply && reply->base64.empty())
        body = reply->body;
    else if (reply)
        body = fromBase64(reply->base64);
    if (!body) return {.error = answer.ok() ? "the reply can't be read" : answer.error()};
    HttpResponse response{reply->status};
    if (file.empty()) {
        response.body = std::move(*body);
    } else if (response.ok()) {
        std::ofstream output(file, std::ios::binary);
        output << *body << std::flush;
        if (!output) response.error = file + " can't be written";
    }
    return response;
}

} // namespace

Cloud::Cloud() {
    provide<Cloud>(*this);
    provide<Http>(*this);
}

void Cloud::call(const std::string& name, const Json& arguments, Reply<Snapshot> done) {
    session.request({{"op", "call"}, {"name", name}, {"arguments", arguments}}, Session::Kind::Action, done);
}

void Cloud::send(HttpRequest request, Reply<HttpResponse> done) {
    if (!request.url.starts_with(OwnServerPrefix)) {
        auto* web = find<WebClient>();
        return web ? web->send(std::move(request), done) : done({.error = "this game has no web client"});
    }
    bool isPost = request.method == "POST";
    // If the connection is lost, a `Read` fails. An `Action` that was already sent waits for the next
    // connection, because the server may have processed it.
    session.request({{"op", isPost ? "post" : "fetch"},
                     {"path", request.url.substr(OwnServerPrefix.size())},
                     {"body", request.body}},
                    isPost ? Session::Kind::Action : Session::Kind::Read,
                    [done, file = request.file](const Snapshot& answer) { done(responseOf(answer, file)); });
}
