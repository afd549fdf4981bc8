#pragma once

#include "backend/cloud/Auth.h"
#include "backend/cloud/DatabaseReference.h"
#include "backend/cloud/RemoteConfig.h"
#include "platform/Device.h"

/// `Cloud` is the app's access to its server: databases, documents, functions, sign-in, configuration and
/// HTTP requests. All of them share one `Session`.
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

    /// Calls a server function. The call fails if the app is offline. Otherwise the function runs exactly
    /// once, even if the connection is lost. To limit the wait for `done`, create it with `ask`.
    void call(const std::string& name, const Json& arguments, Reply<Snapshot> done);

    /// Sends an HTTP request. The app's own server processes a POST exactly once, even if the connection is
    /// lost.
    void send(HttpRequest request, Reply<HttpResponse> done) override;
};

inline Cloud& cloud() { return *find<Cloud>(); }
