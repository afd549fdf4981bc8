#pragma once

#include "backend/cloud/Session.h"
#include "platform/App.h"
#include "records/BuddyRequest.h"
#include "shared/services/Friends.h"

/// The requests that the player has sent and got, as the server keeps them. Each new one calls him.
class Requests : public Object, public BuddyRequests {
public:
    Requests() { provide<BuddyRequests>(*this); }

    /// Of who is signed in now.
    void open();

    bool isAsked(const std::string& uid) const override;
    void Send_Buddy_Request(const std::string& uid, const std::string& name, const std::string& avatarId,
                            Reply<bool> sent) override;
    void Buddy_Request_Accept_Reject(const std::string& uid, bool accept, Reply<bool> done) override;

private:
    void take(const TextMap<BuddyRequest>& now);
    /// If not, the player is told why.
    static bool isDone(const Snapshot& reply, const std::string& name);
    static void tellOfNewBuddy(const std::string& uid, const std::string& name);

    TextMap<BuddyRequest> all;
    Listening listening;
    std::string whose;
    bool isFirstLook = true;
};
