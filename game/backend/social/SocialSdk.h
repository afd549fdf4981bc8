#pragma once

#include "platform/Device.h"
#include "platform/Record.h"

/// A user of the social network.
struct SocialProfile {
    std::string id, name;

    template <class Me> static inline const Field<Me> fields[] = {{"id", &Me::id}, {"name", &Me::name}};
};

/// A list of users, as the social network returns it.
struct SocialProfiles {
    std::optional<std::vector<SocialProfile>> data;

    template <class Me> static inline const Field<Me> fields[] = {{"data", &Me::data}};
};

/// `SocialSdk` logs the player in to the social network, and sends requests to it. Here, the network consists
/// of test accounts on the game's own server. A phone build replaces this class. Only `FacebookHandler` uses
/// it.
class SocialSdk : public Object {
public:
    explicit SocialSdk(Object& parent) : Object(parent) {}

    struct AccessToken {
        /// A secret. Addresses of requests contain it, so such addresses must never be logged.
        std::string token;
        std::string userId;
        std::vector<std::string> permissions;

        template <class Me>
        static inline const Field<Me> fields[] = {
            {"token", &Me::token}, {"id", &Me::userId}, {"permissions", &Me::permissions}};
    };

    /// Loads the accounts that the player can choose from. `done` gets false if there are none.
    void init(Reply<bool> done);
    bool isInitialized() const { return !accounts.empty(); }

    /// Returns the player's social login, or nothing if they have none. It is stored on the device, so this
    /// also works offline.
    std::optional<AccessToken> currentToken() const;
    /// Lets the player choose an account, and pauses a running match during that time. `done` gets true if
    /// the login succeeded.
    void login(std::vector<std::string> permissions, Reply<bool> done);
    void logout();
    /// Undoes the last login. If it has replaced another login, that one is restored. Otherwise, the player
    /// is logged out.
    void undoLogin();

    /// Sends a GET request for a path such as "/me/friends". The player's token is added unless the path has
    /// one.
    void graph(std::string path, Reply<HttpResponse> done);
    void shareLink(const std::string& link, const std::string& title);

private:
    void loginAs(AccessToken newToken, Reply<bool> done);
    void store(const std::optional<AccessToken>& token);

    std::vector<SocialProfile> accounts;
    std::optional<AccessToken> previousToken;
    Ref<Object> picker;
};
