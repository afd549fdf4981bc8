#pragma once

#include "platform/Record.h"

/// social.json: the test accounts that stand in for a social network. Anybody may log in to any of them,
/// so a server that strangers can reach has none; without any there is no network.
struct SocialAccount {
    std::string id, name;
    std::string picture; ///< the file's name there, its bytes here
    std::vector<std::string> friends;

    template <class Me>
    static inline const Field<Me> fields[] = {
        {"id", &Me::id}, {"name", &Me::name}, {"picture", &Me::picture}, {"friends", &Me::friends}};
};
