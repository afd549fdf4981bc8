#pragma once

#include "backend/cloud/Session.h"
#include "platform/App.h"
#include "records/BuddyRequest.h"
#include "shared/services/Friends.h"

/// The friend requests that the player has sent and received, as the server stores them. Shows a card for
/// each new request.
class Requests : public Object, public BuddyRequests {
public:
    Requests() { provide<BuddyRequests>(*this); }

    /// Follows the friend requests of the account that is signed in now.
    void listen();

    bool isRequestPending(const std::string& uid) const override;
    void Send_Buddy_Request(const std::string& uid, const std::string& name, const std::string& avatarId,
                            Reply<bool> done) override;
    void Buddy_Request_Accept_Reject(const std::string& uid, bool accept, Reply<bool> done) override;

private:
    void receiveRequests(const TextMap<BuddyRequest>& newRequests);
    /// Returns whether `reply` reports success. If not, shows the player the reason. `name` is the name of
    /// the other player.
    static bool checkReply(const Snapshot& reply, const std::string& name);
    static void announceNewBuddy(const std::string& uid, const std::string& name);

    TextMap<BuddyRequest> requests;
    Subscription requestsListener;
    std::string accountId;
    bool isFirstUpdate = true;
};
