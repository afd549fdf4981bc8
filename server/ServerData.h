#pragma once

#include "platform/Record.h"
#include "records/AssetConfig.h"
#include "records/BetDataClass.h"
#include "records/BetRoom.h"
#include "records/BetRoomItemList.h"
#include "records/DailySpinWheelConfig.h"
#include "records/GameTypes.h"
#include "records/GoldRoomData.h"
#include "records/LeagueRecords.h"
#include "records/LiveMatchConfig.h"
#include "records/PurchaseableItems.h"
#include "records/StrikerAttributes.h"
#include "server/rewards/HotWheelData.h"
#include "server/rewards/RewardsData.h"
#include "server/rewards/TasksData.h"
#include "server/rewards/TrickShotsData.h"

#include <filesystem>
#include <functional>

/// The numbers of the economy and all else that the makers tune: one file a subject in `server/data/`.
struct ServerData {
    /// Reads and checks all files. Throws a `std::runtime_error` that names the file and what is wrong.
    /// `drawn` are the cities that games can draw.
    static ServerData read(const std::filesystem::path& folder,
                           std::span<const BetRoomItem> drawn = BetRoomItemList::BetRoomItems);

    /// account.json: what a new player has.
    struct NewAccount {
        int64_t coins = 0, gems = 0;
        SocialBuddies slots;

        template <class Me>
        static inline const Field<Me> fields[] = {
            {"coins", &Me::coins}, {"gems", &Me::gems}, {"sf", &Me::slots}};
    } account;

    /// configuration.json: the game's remote configuration. Each value as text, also where the file has a
    /// tree.
    TextMap<std::string> configuration;
    /// Of its values, those that the server goes by itself.
    struct Configured {
        int fbGem = -1, total_buddy = -1, max_buddy_count = -1, max_recent_count = -1;
        int serach_time = 0;
        bool active_asset = false; ///< players show what they wear
        GoldRoomData goldCnf;
        LiveMatchConfig freestyleCnf, discpoolCnf, carromCnf2vs2, freestyleCnf2vs2, discpoolCnf2vs2;
        Strikers strikers;
        TextMap<int> XpMap;          ///< experience that leads to a level, by its number
        TextMap<int64_t> giftConfig; ///< coins
        struct VoiceCalls {
            bool status = false;
            int vc_rc = 0; ///< how often a player can be rung for in a match
            int calls = 0; ///< at a time

            template <class Me>
            static inline const Field<Me> fields[] = {
                {"status", &Me::status}, {"vc_rc", &Me::vc_rc}, {"calls", &Me::calls}};
        } voice_call;
        int daily_bonus = 0; ///< coins
        bool isDailyTaskActive = false;
        int DTLevelLock = 0; ///< the lowest level that gets daily tasks
        LeagueGemConfig League_config_data;
        DailySpinWheelConfig bData;
        /// The cities of each kind of match, by their bets: all, unless the file has a list for that kind.
        TextMap<std::string> bet_city, bet_carrom2vs2, bet_freestyle, bet_freestyle2vs2, bet_discpool,
            bet_discpool2vs2;
        const TextMap<std::string>& citiesOf(GameModeEnum variant, bool fourSeats) const {
            if (variant == GameModeEnum::FREESTYLE) return fourSeats ? bet_freestyle2vs2 : bet_freestyle;
            if (variant == GameModeEnum::DISCPOOL) return fourSeats ? bet_discpool2vs2 : bet_discpool;
            return fourSeats ? bet_carrom2vs2 : bet_city;
        }

        template <class Me>
        static inline const Field<Me> fields[] = {{"fbGem", &Me::fbGem},
                                                  {"total_buddy", &Me::total_buddy},
                                                  {"max_buddy_count", &Me::max_buddy_count},
                                                  {"max_recent_count", &Me::max_recent_count},
                                                  {"serach_time", &Me::serach_time},
                                                  {"active_asset", &Me::active_asset},
                                                  {"goldCnf", &Me::goldCnf},
                                                  {"freestyleCnf", &Me::freestyleCnf},
                                                  {"discpoolCnf", &Me::discpoolCnf},
                                                  {"carromCnf2vs2", &Me::carromCnf2vs2},
                                                  {"freestyleCnf2vs2", &Me::freestyleCnf2vs2},
                                                  {"discpoolCnf2vs2", &Me::discpoolCnf2vs2},
                                                  {"strikers", &Me::strikers},
                                                  {"XpMap", &Me::XpMap},
                                                  {"giftConfig", &Me::giftConfig},
                                                  {"voice_call", &Me::voice_call},
                                                  {"daily_bonus", &Me::daily_bonus},
                                                  {"isDailyTaskActive", &Me::isDailyTaskActive},
                                                  {"DTLevelLock", &Me::DTLevelLock},
                                                  {"League_config_data", &Me::League_config_data},
                                                  {"bData", &Me::bData},
                                                  {"bet_city", &Me::bet_city},
                                                  {"bet_carrom2vs2", &Me::bet_carrom2vs2},
                                                  {"bet_freestyle", &Me::bet_freestyle},
                                                  {"bet_freestyle2vs2", &Me::bet_freestyle2vs2},
                                                  {"bet_discpool", &Me::bet_discpool},
                                                  {"bet_discpool2vs2", &Me::bet_discpool2vs2}};
    } configured;
    struct Price {
        int64_t amount = 0;
        bool inGems = false;
    };
    /// Paid emoji, "c1" to "c6": in a match, and over its result.
    TextMap<Price> emoji, resultEmoji;
    /// Gems for the first power aim of a match, the second, and so on; from the end on the last.
    std::vector<int64_t> powerAims;
    /// What the videos of a day pay on the timeline, step by step.
    std::vector<Price> timeline;

    /// bets.json: the bet rooms.
    Bets bets;
    std::string betData, betDataCity; ///< as JSON texts: all, and those of the cities

    /// cities.json: where online matches are played. All that the server and the games' configuration say of
    /// a city follows from its row.
    struct City {
        std::string name;
        int bet = 0;        ///< its room
        std::string chests; ///< the kinds that a win there can bring, with commas
        int place = -1;     ///< in `BetRoomItemList`

        template <class Me>
        static inline const Field<Me> fields[] = {
            {"name", &Me::name}, {"bet", &Me::bet}, {"chests", &Me::chests}};
    };
    std::vector<City> cities;
    const City* findCity(std::string_view name) const;
    std::span<const BetRoomItem> drawn; ///< the cities that games have pictures of

    /// assets.json: what can be owned. The game's own catalogue, with what has changed since.
    struct StoreAssets {
        Assets catalogue;
        BetDataClass chests; ///< that a win in each city can bring
        int videosADay = 0;  ///< that count for a player's assets; nobody can tell whether one was watched
    } assets;

    /// products.json: what is sold for money.
    struct Product {
        std::string price;      ///< at the test store, as the player reads it
        TextMap<int64_t> gives; ///< amounts by the kinds in `server/store/Products.cpp`
        std::string again;      ///< of what can be had once: the product that any further one gives

        template <class Me>
        static inline const Field<Me> fields[] = {
            {"price", &Me::price}, {"gives", &Me::gives}, {"again", &Me::again, WhenEmpty::LeftOut}};
    };
    /// What a shop or a sale offers.
    struct ShopCatalogue {
        int hours = -1;          ///< how long a limited sale lasts
        std::string header_link; ///< its banner
        TextMap<int> cards;      ///< the cards' numbers by their products, in the order they are shown

        template <class Me>
        static inline const Field<Me> fields[] = {
            {"hours", &Me::hours}, {"header_link", &Me::header_link}, {"cards", &Me::cards}};
    };
    struct Shop {
        TextMap<Product> products;
        TextMap<ShopCatalogue> catalogues; ///< by the configuration ids that games ask for

        template <class Me>
        static inline const Field<Me> fields[] = {{"products", &Me::products},
                                                  {"catalogues", &Me::catalogues}};
    } shop;
    /// The test store's, whose receipts count then. Empty: nothing is sold.
    std::string testStoreKey;

    RewardsData rewards;
    TasksData tasks;
    TrickShotsData trickShots;
    HotWheelData hotWheel;

    /// match.json: online matches.
    struct OnlineMatches {
        int protocol = -1; ///< 1, or 0 for the older way of sending turns
        /// How long a match waits for its players. Their games show them to each other for about five seconds
        /// first.
        int joinSeconds = 0, friendsJoinSeconds = 0;
        /// Experience for a "win", a "loss", and what a seat has done in the match: "b" to "e".
        TextMap<int> xp;
        /// Coins that a player can win in a day from friends, and from opponents who leave before they have
        /// played. One such match counts whatever its bet is.
        int easyCoins = 0;

        template <class Me>
        static inline const Field<Me> fields[] = {{"protocol", &Me::protocol},
                                                  {"joinSeconds", &Me::joinSeconds},
                                                  {"friendsJoinSeconds", &Me::friendsJoinSeconds},
                                                  {"xp", &Me::xp},
                                                  {"easyCoins", &Me::easyCoins}};
    } matches;

    /// automatic.json: who keeps a player company where nobody else is.
    struct AutomaticPlayers {
        struct Player {
            std::string name, country, avatar;
            int tier = 0;           ///< an AITier
            std::vector<int> wears; ///< assets, one of a kind

            template <class Me>
            static inline const Field<Me> fields[] = {{"name", &Me::name},
                                                      {"country", &Me::country},
                                                      {"avatar", &Me::avatar},
                                                      {"tier", &Me::tier},
                                                      {"wears", &Me::wears}};
        };
        double leastWait = 0, mostWait = 0; ///< seconds until one comes
        std::vector<Player> players;

        template <class Me>
        static inline const Field<Me> fields[] = {
            {"leastWait", &Me::leastWait}, {"mostWait", &Me::mostWait}, {"players", &Me::players}};
    } automatic;

    /// leagues.json: the weekly leagues.
    struct Leagues {
        static constexpr int GroupSize = 50;

        int preparingMinutes = 0; ///< after a week's end, in which matches that run still count
        int keptWeeks = 0;        ///< for so long a player who stays away is told how he did
        /// How strong automatic players are in a tier, from the lowest.
        struct Tier {
            std::vector<std::string> cities; ///< two: where they play most, and where else
            std::vector<double> wins;        ///< a day, of the weakest and the strongest
            /// They are ahead of who joins late in a week by so many hours at most.
            int ahead = 0;

            template <class Me>
            static inline const Field<Me> fields[] = {
                {"cities", &Me::cities}, {"wins", &Me::wins}, {"ahead", &Me::ahead}};
        };
        std::vector<Tier> tiers;
        struct Person {
            std::string name, country, avatar;

            template <class Me>
            static inline const Field<Me> fields[] = {
                {"name", &Me::name}, {"country", &Me::country}, {"avatar", &Me::avatar}};
        };
        std::vector<Person> rivals; ///< in each tier there is one of each

        template <class Me>
        static inline const Field<Me> fields[] = {{"preparingMinutes", &Me::preparingMinutes},
                                                  {"keptWeeks", &Me::keptWeeks},
                                                  {"tiers", &Me::tiers},
                                                  {"rivals", &Me::rivals}};
    } leagues;
    /// Automatic players take the places in leagues that nobody else has. For a server with one player.
    bool hasRivals = false;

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
    std::vector<SocialAccount> social;

    /// The files in levels/, by their names: newer campaigns than the game's own, which "lf_v" and "lf_name"
    /// of the configuration announce. The folder may be missing.
    TextMap<std::string> levelFiles;

    /// Who a token and its nonce prove to be at Apple; empty for nobody. Absent where Apple can't be asked.
    std::function<std::string(const std::string& token, const std::string& nonce)> appleIdOf;
};
