#pragma once

#include "platform/Device.h"
#include "platform/Record.h"

/// Somebody at the social network.
struct SocialProfile {
    std::string id, name;

    template <class Me> static inline const Field<Me> fields[] = {{"id", &Me::id}, {"name", &Me::name}};
};

/// How the network lists people.
struct SocialProfiles {
    std::optional<std::vector<SocialProfile>> data;

    template <class Me> static inline const Field<Me> fields[] = {{"data", &Me::data}};
};

/// What a phone has of a social network: its login, and requests in the player's name. Here the network is
/// the test accounts of the game's own server. Only `FacebookHandler` talks to it.
class SocialSdk : public Object {
public:
    explicit SocialSdk(Object& parent) : Object(parent) {}

    struct AccessToken {
        std::string token; ///< a secret: it stands in addresses, so none of those is ever logged
        std::string userId;
        std::vector<std::string> permissions;

        template <class Me>
        static inline const Field<Me> fields[] = {
            {"token", &Me::token}, {"id", &Me::userId}, {"permissions", &Me::permissions}};
    };

    /// Answers whether there is a network. Without a line that is what it was the last time in this run.
    void init(Reply<bool> done);
    bool isInitialized() const { return !accounts.empty(); }

    /// The login that the device holds for this server. It is known from the start, also offline, and ends
    /// only by a logout or when the network says that it doesn't know it.
    std::optional<AccessToken> currentToken() const;
    /// Lets the player pick an account, while the game is held. Answers whether he is logged in to it.
    void login(std::vector<std::string> permissions, Reply<bool> done);
    void logout();
    /// Goes back to the login that the last one has replaced, or to none.
    void undoLogin();

    /// A GET of a path such as "/me/friends"; the player's token is added unless it has one.
    void graph(std::string path, Reply<HttpResponse> done);
    void shareLink(const std::string& link, const std::string& title);

private:
    void loginAs(AccessToken wanted, Reply<bool> done);
    void store(const std::optional<AccessToken>& token);

    std::vector<SocialProfile> accounts;
    std::optional<AccessToken> replaced;
    Ref<Object> picker;
};
