#pragma once

#include "server/World.h"

#include <fstream>

/// Reads the server's data as if one of its files had this content. Throws the error that the server reports
/// at its start if the content is invalid.
inline ServerData readDataWith(const std::string& file, const std::string& content,
                               std::span<const BetRoomItem> drawableCities = BetRoomItemList::BetRoomItems) {
    ScratchFolder folder;
    std::filesystem::copy("server/data", folder.path, std::filesystem::copy_options::recursive);
    std::ofstream(folder.path / file) << content;
    return ServerData::read(folder.path, drawableCities);
}
inline Json readDataFile(const std::string& file) {
    constexpr bool AllowsExceptions = true, AllowsComments = true;
    return Json::parse(std::ifstream("server/data/" + file), nullptr, AllowsExceptions, AllowsComments);
}
