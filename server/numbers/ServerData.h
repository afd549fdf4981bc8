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

/// The numbers of the economy and all else that the makers tune: one file a subject in `server/data/`. Each
/// has a header of its own, for who reads its numbers, with the checks beside it.
struct ServerData {
    /// Reads and checks all files. Throws a `std::runtime_error` that names the file and what is wrong.
    /// `drawn` are the cities that games can draw.
    static ServerData read(const std::filesystem::path& folder,
                           std::span<const BetRoomItem> drawn = BetRoomItemList::BetRoomItems);

    /// One subject's numbers, as constant as the whole. Who changes their fields compiles only those anew who
    /// read them.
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

    /// The game's remote configuration. Each value as text, also where the file has a tree.
    TextMap<std::string> configuration;
    /// Of its values, those that the server goes by itself.
    Part<ConfiguredData> configured;

    /// The bet rooms.
    Bets bets;
    std::string betData, betDataCity; ///< as JSON texts: all, and those of the cities
    std::vector<CityData> cities;
    const CityData* findCity(std::string_view name) const;
    std::span<const BetRoomItem> drawn; ///< the cities that games have pictures of

    /// The test accounts that stand in for a social network. Anybody may log in to any of them, so a server
    /// that strangers can reach has none; without any there is no network.
    std::vector<SocialAccount> social;
    /// The files in levels/, by their names: newer campaigns than the game's own, which "lf_v" and "lf_name"
    /// of the configuration announce. The folder may be missing.
    TextMap<std::string> levelFiles;
    /// Levels that a campaign may have: twice those of the game's own, or of the longest one there.
    size_t mostLevels = 320;

    // --- What no file says

    /// Automatic players take the places in leagues that nobody else has. For a server with one player.
    bool hasRivals = false;
    /// The test store's, whose receipts count then. Empty: nothing is sold.
    std::string testStoreKey;
    /// Who a token and its nonce prove to be at Apple; empty for nobody. Absent where Apple can't be asked.
    std::function<std::string(const std::string& token, const std::string& nonce)> appleIdOf;
};
