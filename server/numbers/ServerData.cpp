#include "server/numbers/ServerData.h"

#include "server/numbers/AccountData.h"
#include "server/numbers/AssetsData.h"
#include "server/numbers/AutomaticData.h"
#include "server/numbers/Check.h"
#include "server/numbers/CitiesData.h"
#include "server/numbers/ConfiguredData.h"
#include "server/numbers/HotWheelData.h"
#include "server/numbers/LeaguesData.h"
#include "server/numbers/MatchesData.h"
#include "server/numbers/RewardsData.h"
#include "server/numbers/ShopData.h"
#include "server/numbers/SocialAccount.h"
#include "server/numbers/TasksData.h"
#include "server/numbers/TrickShotsData.h"

#include <fstream>

/// Each function reads and checks one file. For example, `readAccount` reads account.json and is defined in
/// `AccountData.cpp`.
void readAccount(ServerData&, const Json&), readAssets(ServerData&, const Json&),
    readAutomatic(ServerData&, const Json&), readBets(ServerData&, const Json&),
    readCities(ServerData&, const Json&), readConfiguration(ServerData&, const Json&),
    readHotWheel(ServerData&, const Json&), readLeagues(ServerData&, const Json&),
    readMatches(ServerData&, const Json&), readProducts(ServerData&, const Json&),
    readRewards(ServerData&, const Json&), readSocial(ServerData&, const Json&),
    readTasks(ServerData&, const Json&), readTrickShots(ServerData&, const Json&);
void readSocialPictures(ServerData& data, const std::filesystem::path& folder);

namespace {

void readLevelFiles(ServerData& data, const std::filesystem::path& folder) {
    if (!std::filesystem::exists(folder)) return;
    for (auto& entry : std::filesystem::directory_iterator(folder)) {
        if (!entry.is_regular_file()) continue;
        std::ifstream file(entry.path(), std::ios::binary);
        std::string text(std::istreambuf_iterator<char>(file), {});
        auto levels = Json::parse(text, nullptr, false);
        if (!levels.is_array()) throw std::runtime_error(entry.path().string() + ": it is no JSON list");
        // Clients can report progress for twice as many levels as the longest known campaign has.
        data.mostLevels = std::max(data.mostLevels, 2 * levels.size());
        data.levelFiles[entry.path().filename().string()] = std::move(text);
    }
    // Otherwise, clients would never download the new campaign.
    auto* current = data.configuration.find("lf_name");
    bool isCurrentThere = current && data.levelFiles.contains(*current);
    if (!data.levelFiles.empty() && !isCurrentThere)
        throw std::runtime_error(folder.string() + ": it has no file \"" + (current ? *current : "") +
                                 "\", which lf_name in configuration.json names");
}

const std::pair<const char*, void (*)(ServerData&, const Json&)> files[] = {
    {"account.json", readAccount},
    {"assets.json", readAssets},
    {"automatic.json", readAutomatic},
    {"bets.json", readBets},
    {"cities.json", readCities}, // needs the bets and the items
    {"configuration.json", readConfiguration},
    {"hotwheel.json", readHotWheel},
    {"leagues.json", readLeagues}, // needs the cities
    {"match.json", readMatches},
    {"products.json", readProducts}, // needs the items, because some are sold
    {"rewards.json", readRewards},   // needs the items, the cities and the products
    {"social.json", readSocial},
    {"tasks.json", readTasks},
    {"trickshots.json", readTrickShots},
};

} // namespace

ServerData::ServerData() = default;
ServerData::ServerData(ServerData&&) = default;
ServerData& ServerData::operator=(ServerData&&) = default;
ServerData::~ServerData() = default;

const CityData* ServerData::findCity(std::string_view name) const {
    auto it = std::ranges::find(cities, name, &CityData::name);
    return it == cities.end() ? nullptr : &*it;
}

ServerData ServerData::read(const std::filesystem::path& folder,
                            std::span<const BetRoomItem> drawableCities) {
    ServerData data;
    data.drawableCities = drawableCities;
    for (auto [name, readFile] : files) try {
            std::ifstream file(folder / name);
            require(bool(file), "it can't be opened");
            readFile(data, Json::parse(file, nullptr, /*allow_exceptions=*/true, /*ignore_comments=*/true));
        } catch (const std::exception& problem) {
            throw std::runtime_error((folder / name).string() + ": " + problem.what());
        }
    readSocialPictures(data, folder);
    readLevelFiles(data, folder / "levels");
    return data;
}
