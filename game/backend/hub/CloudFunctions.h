#pragma once

#include "backend/cloud/Snapshot.h"
#include "shared/services/Backend.h"

/// The status fields that the reply of every server function has.
struct FunctionReply {
    static constexpr int Done = 200, AlreadyDone = 201;

    bool isSuccess = false;
    int statusCode = 0;

    bool is(int code) const { return isSuccess && statusCode == code; }

    template <class Me>
    static inline const Field<Me> fields[] = {{"s", &Me::isSuccess}, {"m", &Me::statusCode}};
};

/// Returns the status fields of a server function's reply. If the call has failed, the status code is none of
/// the defined ones.
inline FunctionReply outcomeOf(const Snapshot& reply) {
    return reply.as<FunctionReply>().value_or(FunctionReply{});
}

/// Lets modules call server functions without including `cloud/Cloud.h`.
class CloudFunctions : public Object, public CloudFunctionCaller {
public:
    CloudFunctions() { provide<CloudFunctionCaller>(*this); }
    void CallFunction(const std::string& name, const Json& arguments,
                      Reply<std::optional<Json>> done) override;

    /// Tells the server how many slots for buddies and recent players are free of charge. `isRCValueChanged`
    /// is true if the remote configuration has changed these numbers.
    static void Call_BuddyNumberManager(bool isNewUser, bool isRCValueChanged, Reply<Snapshot> done = {});
    /// Updates the player's free slots for friends if their configured number has changed.
    static void UpdateFreeSocialFdCount();
};
