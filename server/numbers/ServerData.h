#pragma once

#include "records/BetRoom.h"
#include "records/BetRoomItemList.h"

#include <filesystem>
#include <functional>
#include <memory>

struct AccountData;
struct AssetsData;
struct AutomaticData;
struct CityData;
struct ConfiguredData;
struct HotWheelData;
struct LeaguesData;
struct MatchesData;
struct RewardsData;
struct ShopData;
struct SocialAccount;
struct TasksData;
struct TrickShotsData;

/// All settings that developers tune, such as prices and rewards. Each subject has a file in `server/data/`
/// and a header. For example, match.json is read into `MatchesData`.
struct ServerData {
    /// Reads and checks all files. Throws a `std::runtime_error` that names the file and the problem.
    /// `drawableCities` lists the cities for which clients have images.
    static ServerData read(const std::filesystem::path& folder,
                           std::span<const BetRoomItem> drawableCities = BetRoomItemList::BetRoomItems);

    /// A pointer to the settings of one subject. Only code that uses these settings has to include their
    /// header.
    template <class T> class Part {
    public:
        Part() : held(std::make_shared<T>()) {}
        T* operator->() { return held.get(); }
        const T* operator->() const { return held.get(); }
        T& operator*() { return *held; }
        const T& operator*() const { return *held; }

    private:
        std::shared_ptr<T> held;
    };
    ServerData();
    ServerData(ServerData&&);
    ServerData& operator=(ServerData&&);
    ~ServerData();

    Part<AccountData> account;
    Part<AssetsData> assets;
    Part<AutomaticData> automatic;
    Part<HotWheelData> hotWheel;
    Part<LeaguesData> leagues;
    Part<MatchesData> matches;
    Part<RewardsData> rewards;
    Part<ShopData> shop;
    Part<TasksData> tasks;
    Part<TrickShotsData> trickShots;

    /// The remote configuration of the clients. All values are texts, even if the file has a JSON object.
    TextMap<std::string> configuration;
    /// The values of the remote configuration that the server uses itself.
    Part<ConfiguredData> configured;

    /// The bet rooms, which define the fees and prizes of matches.
    Bets bets;
    std::string betData, betDataCity; ///< JSON texts of all bet rooms, and of those in cities
    std::vector<CityData> cities;
    const CityData* findCity(std::string_view name) const;
    std::span<const BetRoomItem> drawableCities; ///< the cities for which clients have images

    /// Test accounts that replace a social network. Anybody can log in to any of them, so a public server
    /// must not have any. If the list is empty, no social network is available.
    std::vector<SocialAccount> social;
    /// Campaigns that clients can download, by file name. "lf_name" in the configuration names the current
    /// one.
    TextMap<std::string> levelFiles;
    /// The server accepts a player's progress for at most this many levels. That is twice the length of the
    /// longest known campaign.
    size_t mostLevels = 320;

    // --- Settings that aren't in the files

    /// Adds automatic players to leagues and leaderboards. For a server with only one person.
    bool hasRivals = false;
    /// Key of the test store. The server accepts only receipts that are signed with this key. If the key is
    /// empty, nothing can be bought.
    std::string testStoreKey;
    /// Returns the Apple user id that a token and its nonce prove, or an empty text if they are invalid. The
    /// function itself is empty if the server can't ask Apple.
    std::function<std::string(const std::string& token, const std::string& nonce)> appleIdOf;
};
