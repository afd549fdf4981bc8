#pragma once

#include "platform/Record.h"

/// Requests to the server's push relay, which delivers messages between players. Requests to the shop have
/// the same format.
namespace Relay {

/// Ids of the requested shop catalogues: a single id, or several separated by commas.
struct Config {
    int configId = 0;
    std::string configIds = {};

    template <class Me>
    static inline const Field<Me> fields[] = {{"configId", &Me::configId},
                                              {"configIds", &Me::configIds, WhenEmpty::Null}};
};

struct Request {
    using Text = std::optional<std::string>;

    Text callName = {}, appName = {};
    Text uid = {};   ///< the sender's user id
    Text token = {}; ///< the friend's push token
    Text avtar = {}, roomId = {};
    Text matchFee = {}; ///< a bet id
    Text userName = {}, freindUid = {}, Coins = {}, mode = {};
    std::optional<Config> extra_params = {};

    template <class Me>
    static inline const Field<Me> fields[] = {
        {"callName", &Me::callName, WhenEmpty::Null},
        {"appName", &Me::appName, WhenEmpty::Null},
        {"uid", &Me::uid, WhenEmpty::Null},
        {"token", &Me::token, WhenEmpty::Null},
        {"avtar", &Me::avtar, WhenEmpty::Null},
        {"roomId", &Me::roomId, WhenEmpty::Null},
        {"matchFee", &Me::matchFee, WhenEmpty::Null},
        {"userName", &Me::userName, WhenEmpty::Null},
        {"freindUid", &Me::freindUid, WhenEmpty::Null},
        {"Coins", &Me::Coins, WhenEmpty::Null},
        {"mode", &Me::mode, WhenEmpty::Null},
        {"extra_params", &Me::extra_params, WhenEmpty::Null},
    };
};

struct Response {
    /// Result code if the friend's push token has changed.
    static constexpr int StaleToken = 400;

    bool status = false;
    int code = 0;

    template <class Me>
    static inline const Field<Me> fields[] = {{"status", &Me::status}, {"code", &Me::code}};
};

} // namespace Relay
