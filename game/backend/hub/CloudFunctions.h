#pragma once

#include "backend/cloud/Snapshot.h"
#include "shared/services/Backend.h"

/// What every function's reply says of how it went.
struct FunctionReply {
    static constexpr int Done = 200, DoneBefore = 201;

    bool s = false;
    int m = 0;

    bool is(int code) const { return s && m == code; }

    template <class Me> static inline const Field<Me> fields[] = {{"s", &Me::s}, {"m", &Me::m}};
};

/// A failed call, and a reply that can't be read, are neither done nor done before.
inline FunctionReply outcomeOf(const Snapshot& reply) {
    return reply.as<FunctionReply>().value_or(FunctionReply{});
}

/// Calls functions for those who lie below the cloud.
class CloudFunctions : public Object, public CloudFunctionCaller {
public:
    CloudFunctions() { provide<CloudFunctionCaller>(*this); }
    void CallFunction(const std::string& name, const Json& arguments,
                      Reply<std::optional<Json>> done) override;

    /// Asks for the free places for buddies and recent players.
    static void Call_BuddyNumberManager(bool isNewUser, bool isRCValueChanged, Reply<Snapshot> done = {});
    /// The same where a player's places aren't those that the configuration says.
    static void UpdateFreeSocialFdCount();
};
