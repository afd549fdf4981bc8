#pragma once

#include "backend/cloud/Snapshot.h"
#include "shared/services/Backend.h"

/// The status fields that the reply of every server function has.
struct FunctionReply {
    static constexpr int Done = 200, DoneBefore = 201;

    bool s = false;
    int m = 0;

    bool is(int code) const { return s && m == code; }

    template <class Me> static inline const Field<Me> fields[] = {{"s", &Me::s}, {"m", &Me::m}};
};

/// Returns the status of a server function's reply. A failed call or an unreadable reply is neither `Done`
/// nor `DoneBefore`.
inline FunctionReply outcomeOf(const Snapshot& reply) {
    return reply.as<FunctionReply>().value_or(FunctionReply{});
}

/// Calls server functions for modules that can't include `cloud/Cloud.h`.
class CloudFunctions : public Object, public CloudFunctionCaller {
public:
    CloudFunctions() { provide<CloudFunctionCaller>(*this); }
    void CallFunction(const std::string& name, const Json& arguments,
                      Reply<std::optional<Json>> done) override;

    /// Tells the server how many slots for buddies and recent players the player gets without paying.
    static void Call_BuddyNumberManager(bool isNewUser, bool isRCValueChanged, Reply<Snapshot> done = {});
    /// Updates the number of slots for friends that the player gets without paying, if it differs from the
    /// configured number.
    static void UpdateFreeSocialFdCount();
};
