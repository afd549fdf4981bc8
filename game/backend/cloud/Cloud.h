#pragma once

#include "backend/cloud/Auth.h"
#include "backend/cloud/DatabaseReference.h"
#include "backend/cloud/RemoteConfig.h"
#include "platform/Device.h"

/// `Cloud` is the game's access to its server: databases, documents, functions, sign-in, configuration and
/// plain requests. All of them share one `Session`.
class Cloud : public Object, public Http {
public:
    Cloud();

    Session session{*this};
    Auth auth{*this, session};
    RemoteConfig config{*this, session};

    /// Returns the root of the database with this address.
    DatabaseReference database(std::string_view address) { return {session, Path{address}}; }
    DatabaseReference document(std::string_view collection, std::string_view id) {
        return database("documents") / collection / id;
    }

    /// Calls a server function, and passes its reply to `done`. The call fails if the game is offline. Once
    /// sent, it is processed exactly once, and `done` is called however long that takes. To limit the wait,
    /// pass an `ask`.
    void call(const std::string& name, const Json& arguments, Reply<Snapshot> done);

    /// Sends a plain request. A POST to the server has the same guarantees as `call`.
    void send(HttpRequest request, Reply<HttpResponse> done) override;
};

/// Returns the instance of the running game.
inline Cloud& cloud() { return *find<Cloud>(); }
