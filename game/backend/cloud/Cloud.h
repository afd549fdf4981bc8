#pragma once

#include "backend/cloud/Auth.h"
#include "backend/cloud/DatabaseReference.h"
#include "backend/cloud/RemoteConfig.h"
#include "platform/Device.h"

/// The game's way to its server: databases, documents, functions, sign-in, configuration and plain requests,
/// all over one session.
class Cloud : public Object, public Http {
public:
    Cloud();

    Session session{*this};
    Auth auth{*this, session};
    RemoteConfig config{*this, session};

    /// The root of the database at that address.
    DatabaseReference database(std::string_view address) { return {session, Path{address}}; }
    DatabaseReference document(std::string_view collection, std::string_view id) {
        return database("documents") / collection / id;
    }

    /// Answers the function's reply. It fails offline; once it is on its way it is done exactly once, and
    /// answered however long that takes: who can't wait for ever hands it an `ask`.
    void call(const std::string& name, const Json& arguments, Reply<Snapshot> done);

    /// The same holds for a POST to the server.
    void send(HttpRequest request, Reply<HttpResponse> done) override;
};

/// That of the running game.
inline Cloud& cloud() { return *find<Cloud>(); }
