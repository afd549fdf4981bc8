#pragma once

#include "platform/Record.h"

/// social.json: test accounts that replace a social network. Anybody can log in to any of them, so a public
/// server must not have any. Without these accounts, no social network is available.
struct SocialAccount {
    std::string id, name;
    std::string picture; ///< the image's bytes; in the JSON file, the image's name
    std::vector<std::string> friends;

    template <class Me>
    static inline const Field<Me> fields[] = {
        {"id", &Me::id}, {"name", &Me::name}, {"picture", &Me::picture}, {"friends", &Me::friends}};
};
