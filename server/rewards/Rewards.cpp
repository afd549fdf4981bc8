#include "server/rewards/Rewards.h"

const Json& Rewards::zoneIn(const Json& arguments) {
    auto& zone = Tree::member(arguments, "tz");
    return zone.is_null() ? Tree::member(arguments, "z") : zone;
}

Json Rewards::doneBefore(Json with) {
    with["s"] = true;
    with["m"] = 201;
    return with;
}
