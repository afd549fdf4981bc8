#include "economy/Table.h"

#include "economy/Gifts.h"
#include "economy/OwnServer.h"
#include "platform/Numbers.h"
#include "records/BetRoomItemList.h"
#include "server/account/Accounts.h"
#include "server/competition/Rivals.h"
#include "server/numbers/AccountData.h"
#include "server/numbers/AssetsData.h"
#include "server/numbers/ConfiguredData.h"
#include "server/numbers/HotWheelData.h"
#include "server/numbers/LeaguesData.h"
#include "server/numbers/RewardsData.h"
#include "server/numbers/ServerData.h"
#include "server/numbers/ShopData.h"
#include "server/rewards/Rewards.h"
#include "time/Spans.h"

#include <atomic>
#include <iostream>
#include <numeric>
#include <thread>

namespace {

using Span::Minute, Span::Day;

// --- Tables as text

std::string cell(std::string_view text) { return std::string(text); }
std::string cell(std::integral auto value) {
    auto text = std::to_string(value);
    for (int at = int(text.size()) - 3; at > 0; at -= 3) text.insert(size_t(at), 1, ',');
    return text;
}
std::string cell(double value) {
    char text[32];
    std::snprintf(text, sizeof text, "%.1f", value);
    return text;
}

struct Table {
    explicit Table(const std::vector<std::string>& titles) {
        add(titles);
        add(std::vector<std::string>(titles.size(), "---"));
    }
    void add(const std::vector<std::string>& cells) {
        for (auto& one : cells) text += "| " + one + " ";
        text += "|\n";
    }
    void addRow(const auto&... values) { add({cell(values)...}); }

    std::string text;
};

// --- Wheels

using Config = DailySpinWheelConfig;
constexpr const char* BumperSpin = "claimBumberSpinCoins";
constexpr int64_t NoInterval = 0;

/// Spins a wheel once for each prize in `prizes`, because the wheel pays each prize once in as many spins.
/// `interval` is the time until the next free spin. Returns the paid coins in ascending order.
std::vector<int64_t> simulateSpins(const ServerData& data, const char* claim, const std::vector<int>& prizes,
                                   int64_t interval) {
    OwnServer server(data, 1);
    // The bumper wheel needs a spin for each claim. The other wheels ignore these spins.
    server.change([&](Change& change) { change.set(Rewards::bumperSpinsOf(server.player), prizes.size()); });
    std::vector<int64_t> paid;
    for (size_t i = 0; i < prizes.size(); ++i, server.now += interval)
        paid.push_back(server.call(claim)["c"].get<int64_t>()); // "c": the coins of this spin
    std::ranges::sort(paid);
    return paid;
}

int64_t average(const std::vector<int64_t>& all) {
    return std::accumulate(all.begin(), all.end(), int64_t(0)) / int64_t(all.size());
}

/// Returns a table of how many coins a spin of each prize wheel pays.
std::string wheels(const ServerData& data) {
    Table table({"Coins of one spin", "average", "lowest", "median", "highest"});
    auto& config = data.configured->bData;
    auto add = [&](const char* name, const std::vector<int64_t>& paid) {
        table.addRow(name, average(paid), paid.front(), paid[paid.size() / 2], paid.back());
    };
    add("daily", simulateSpins(data, "claimDailyBonusCoins", config.dailyRewards, Day));
    add("lucky",
        simulateSpins(data, "claimSpinsCoins", config.luckyRewards, config.freeSpinMinutes * Minute));
    add("bumper", simulateSpins(data, BumperSpin, config.bumperRewards, NoInterval));
    return table.text;
}

/// Returns a table of what the hot wheel pays for a bet on each colour.
std::string hotWheel(const ServerData& data) {
    Table table({"Hot wheel", "pays", "pays back of 100 coins"});
    for (auto [color, name] : {std::pair{ColorCodeEnum::PURPLE, "purple"},
                               {ColorCodeEnum::GOLDEN, "golden"},
                               {ColorCodeEnum::PINK, "pink"}})
        table.addRow(name, data.hotWheel->bets.BettingCategory[size_t(color) - 1], // colours begin with 1
                     100 * data.hotWheel->averagePayout(color));
    return table.text;
}

/// Returns a table of the free rewards that a new player can claim on the first day.
std::string gifts(const ServerData& data) {
    Table table({"Free on the first day", "videos", "coins", "gems"});
    OwnServer server(data, 1);
    for (auto& gift : Gift::all(data)) {
        auto before = std::pair(server.statistic(Accounts::Coins), server.statistic(Accounts::Gems));
        gift.claim(server);
        auto coins = server.statistic(Accounts::Coins) - before.first;
        auto gems = server.statistic(Accounts::Gems) - before.second;
        size_t videos = gift.needsVideos ? gift.calls.size() : 0; // one for each call
        if (coins + gems) table.addRow(gift.name, videos, coins, gems);
    }
    return table.text;
}

/// Returns a table of the cities, with their fees and prizes, and the contents of the chests that can be won
/// there.
std::string cities(const ServerData& data) {
    Table table({"City", "fee", "prize", "chest", "hours", "coins", "gems", "pieces"});
    for (auto& [bet, cityIndex] : Month::citiesOf(data)) {
        auto* cityChests = data.assets->chests.find(std::to_string(cityIndex));
        auto kinds = "," + (cityChests ? cityChests->chestTypes : "") + ","; // such as ",p,e,"
        for (auto& [kind, chest] : data.rewards->chests) {
            if (kinds.find("," + kind + ",") == kinds.npos) continue;
            auto range = [](const ChestRewardRange& range, int times = 1) {
                return cell(times * range.lowerValue) + " to " + cell(times * range.uperValue);
            };
            // A chest has pieces of `assetCount` assets, and `chest.pieces` is the number for each asset.
            table.addRow(BetRoomItemList::BetRoomItems[cityIndex].itemName, bet.fee, bet.prize(), kind,
                         chest.config.lockTime / 60.0, range(chest.config.rewards.coins),
                         range(chest.config.rewards.gems), range(chest.pieces, chest.assetCount));
        }
    }
    return table.text;
}

// --- Products

struct Amounts {
    int64_t coins = 0, gems = 0;
};
/// Returns how many coins and gems a product contains, directly or in a piggy bank, a deal or the spin of a
/// wheel.
Amounts amountsIn(const ServerData& data, const ShopData::Product& product) {
    Amounts total;
    for (auto& [kind, amount] : product.goods) {
        if (kind == "coins") total.coins += amount;
        if (kind == "gems") total.gems += amount;
        if (kind == "bumperspin") {
            auto& prizes = data.configured->bData.bumperRewards;
            total.coins += amount * average(simulateSpins(data, BumperSpin, prizes, NoInterval));
        }
        // The amount of a piggy bank or a deal is its number.
        if (kind == "piggy") total.coins += data.rewards->banks[size_t(amount - 1)].capacity;
        if (kind != "deal") continue;
        auto& deal = data.rewards->deals[size_t(amount - 1)];
        total.coins += deal.coins;
        total.gems += deal.gems;
    }
    return total;
}

/// Converts a price such as "$1.99".
double inCents(const std::string& price) { return 100 * numberOf<double>(price.substr(1)).value(); }

/// Returns a table of what players get for their money in the store.
std::string packs(const ServerData& data) {
    Table table({"For money", "price", "coins", "gems", "coins for a cent", "gems for a cent"});
    for (auto& [id, product] : data.shop->products)
        if (auto [coins, gems] = amountsIn(data, product); coins || gems) {
            auto cents = inCents(product.price);
            table.addRow(id, product.price, coins, gems, double(coins) / cents, double(gems) / cents);
        }
    return table.text;
}

/// Prints which players are being simulated now, because the simulation of all players takes minutes.
void logProgress(const std::string& whose) { std::cerr << "a month of players " << whose << '\n'; }

} // namespace

int64_t EconomyTable::totalAssetPrice(const ServerData& data) {
    int64_t coins = 0;
    for (auto& [id, asset] : data.assets->catalogue)
        if (asset.assetCost.type == "c") coins += asset.assetCost.value;
    return coins;
}

double EconomyTable::coinsPerCent(const ServerData& data, const std::string& id) {
    auto& product = *data.shop->products.find(id);
    return double(amountsIn(data, product).coins) / inCents(product.price);
}

std::string EconomyTable::worth(const ServerData& data) {
    return "# The economy in numbers\n\n"
           "`carrom-economy server/data` computes this file from the other files in this folder. Run it "
           "after each "
           "change.\n\n"
           "A new player has " +
           cell(data.account->coins) + " coins and " + cell(data.account->gems) +
           " gems. All assets that are sold for coins cost " + cell(totalAssetPrice(data)) + ".\n\n" +
           wheels(data) + '\n' + hotWheel(data) + '\n' + gifts(data) + '\n' + cities(data) + '\n' +
           packs(data) + '\n';
}

// --- Players

std::vector<Month> EconomyTable::simulate(const ServerData& data, const Habits& habits, int players) {
    std::vector<Month> all{size_t(players)};
    std::atomic<size_t> next = 0;
    std::vector<std::jthread> workers;
    while (workers.size() < std::max(1u, std::thread::hardware_concurrency()))
        workers.emplace_back([&] {
            for (size_t number; (number = next++) < all.size();)
                all[number] = Month::simulate(data, habits, int(number), players);
        });
    workers.clear(); // waits until all threads have ended
    return all;
}

int64_t EconomyTable::quantile(const std::vector<Month>& all, double share,
                               const std::function<int64_t(const Month&)>& value) {
    std::vector<int64_t> values;
    for (auto& one : all) values.push_back(value(one));
    std::ranges::sort(values);
    return values[size_t(share * double(values.size() - 1) + 0.5)];
}

std::string EconomyTable::months(const ServerData& data, int players) {
    constexpr int Wins[] = {40, 50, 60, 75}, Matches[] = {0, 2, 5, 10}, UsualMatches = Habits{}.matches;
    constexpr double Quantiles[] = {0.1, 0.5, 0.9};
    constexpr int MoreLosers = 3; ///< factor for players who lose most matches: their results vary more
    using Evening = Month::Evening;

    std::vector<std::string> titles = {"Wins"};
    for (int matches : Matches) titles.push_back(matches ? cell(matches) + " a day" : "none");
    Table coinTable(titles);
    Table monthTable({"Wins", "day", "coins", "gems", "level", "assets"});
    titles = {"Wins"};
    for (auto& city : Month::citiesOf(data))
        titles.emplace_back(BetRoomItemList::BetRoomItems[city.cityIndex].itemName);
    Table cityTable(titles);

    for (bool videos : {false, true}) {
        std::string coinsWithoutMatches;
        for (int wins : Wins) {
            auto playerKind = std::to_string(wins) + " %" + (videos ? ", videos" : "");
            logProgress("who win " + playerKind);
            std::vector<std::string> coins = {playerKind};
            std::vector<Month> usualMonths;
            for (int matches : Matches) {
                // Without matches, the share of wins makes no difference. So simulate these players only
                // once.
                if (!matches && !coinsWithoutMatches.empty()) {
                    coins.push_back(coinsWithoutMatches);
                    continue;
                }
                auto all = simulate(data, {.winPercent = wins, .matches = matches, .watchesVideos = videos},
                                    wins < 50 ? players * MoreLosers : players);
                coins.push_back(cell(quantile(all, 0.5, Month::finalCoins)));
                if (!matches) coinsWithoutMatches = coins.back();
                if (matches == UsualMatches) usualMonths = std::move(all);
            }
            coinTable.add(coins);

            auto quantileText = [&](auto value, auto text) {
                std::string cells;
                for (double share : Quantiles)
                    cells += (cells.empty() ? "" : " / ") + text(quantile(usualMonths, share, value));
                return cells;
            };
            for (int day : {1, 7, 30}) {
                auto valueOnDay = [&](auto value) {
                    return [=](const Month& one) { return one.evenings[size_t(day - 1)].*value; };
                };
                monthTable.addRow(
                    playerKind, day,
                    quantileText(valueOnDay(&Evening::coins), [](auto coins) { return cell(coins); }),
                    quantile(usualMonths, 0.5, valueOnDay(&Evening::gems)),
                    quantile(usualMonths, 0.5, valueOnDay(&Evening::level)),
                    quantile(usualMonths, 0.5, valueOnDay(&Evening::assets)));
            }
            std::vector<std::string> days = {playerKind};
            for (size_t city = 0; city + 1 < titles.size(); ++city)
                days.push_back(
                    quantileText([=](auto& one) { return one.affordableFrom[city]; },
                                 [](auto day) { return day > Month::Days ? "later" : cell(day); }));
            cityTable.add(days);
        }
    }
    return "## Whether playing pays\n\n" + cell(players) + " players of each kind are simulated, or " +
           cell(MoreLosers * players) +
           " if they lose more than they win. They open the game at least three times a day, play in the "
           "cities "
           "that it proposes, take all "
           "free rewards and spend nothing else. The table shows the median of their coins after 30 days, by "
           "matches a day:\n\n" +
           coinTable.text + "\n## A month with " + cell(UsualMatches) +
           " matches a day\n\nThree numbers are the 10th, 50th and 90th percentile of the players. A single "
           "number is the median. Assets are those "
           "that "
           "chests have unlocked. Levels don't include the experience from good shots.\n\n" +
           monthTable.text +
           "\nThe day on which a player has three times a city's fee, so that the game proposes the "
           "city:\n\n" +
           cityTable.text;
}

std::string EconomyTable::bets(const ServerData& data, int players) {
    Table table({"Stake", "coins after 30 days", "days without a match"});
    auto addStake = [&](auto name, std::optional<int> stake) {
        logProgress("who bet " + cell(name));
        auto all = simulate(data, {.stake = stake}, players);
        table.addRow(name,
                     cell(quantile(all, 0.1, Month::finalCoins)) + " / " +
                         cell(quantile(all, 0.5, Month::finalCoins)) + " / " +
                         cell(quantile(all, 0.9, Month::finalCoins)),
                     quantile(all, 0.9, [](auto& one) { return one.idleDays; }));
    };
    addStake("none", {});
    auto& stakes = data.hotWheel->bets.BetCards;
    for (size_t i = 0; i < stakes.size(); ++i) addStake(stakes[i], int(i));
    return "\n## Players who bet on the hot wheel\n\nThey win half of their " + cell(Habits{}.matches) +
           " matches a day, and bet " + cell(Habits::Bets) + " times every evening, if they can pay it:\n\n" +
           table.text;
}

// --- Leagues

int64_t EconomyTable::coinsAtRank(const ServerData& data, int tier, int rank) {
    constexpr int Week = 2922; // any week, counted from 1970
    std::vector<int64_t> coins;
    for (int index = 0; index < LeaguesData::GroupSize - 1; ++index) // the last place is for the player
        coins.push_back(
            Rival::inGroup(data, Week, tier, index).wonBetween(Week * 7 * Day, (Week + 1) * 7 * Day));
    std::ranges::sort(coins, std::greater());
    return coins[size_t(rank - 1)];
}

std::string EconomyTable::leagues(const ServerData& data, int players) {
    Table table({"Wins", "tiers after each week", "last rank", "gems of a month"});
    for (int wins : {40, 50, 60, 75}) {
        logProgress("in leagues, who win " + std::to_string(wins) + " %");
        auto all = simulate(data, {.winPercent = wins}, players);
        std::string tiers;
        for (size_t week = 0; week < all[0].weeks.size(); ++week)
            tiers += (week ? ", " : "") +
                     cell(quantile(all, 0.5, [=](auto& one) { return one.weeks[week].tier; }));
        auto gems = [](const Month& month) {
            int64_t sum = 0;
            for (auto& week : month.weeks) sum += week.gems;
            return sum;
        };
        table.addRow(std::to_string(wins) + " %", tiers,
                     quantile(all, 0.5, [](auto& one) { return one.weeks.back().rank; }),
                     cell(quantile(all, 0.1, gems)) + " / " + cell(quantile(all, 0.5, gems)) + " / " +
                         cell(quantile(all, 0.9, gems)));
    }
    Table tiers({"Tier", "to go up", "to stay", "gems of the ranks 1 / 2 / 6"});
    auto& config = data.configured->League_config_data;
    constexpr int LastPromoted = 10, LastStaying = 40; // ranks
    for (int tier = 1; tier <= config.Tiers; ++tier)
        tiers.addRow(tier, coinsAtRank(data, tier, LastPromoted), coinsAtRank(data, tier, LastStaying),
                     cell(config.gemsFor(tier, 1)) + " / " + cell(config.gemsFor(tier, 2)) + " / " +
                         cell(config.gemsFor(tier, 6)));
    return "\n## Leagues\n\nPlayers compete with the automatic players of the server inside the game. They "
           "play as often as above, and "
           "the "
           "first week begins on a Thursday:\n\n" +
           table.text + "\nCoins that a player who starts on Monday must win in a week:\n\n" + tiers.text;
}

ServerData EconomyTable::read(const std::string& folder) {
    auto data = ServerData::read(folder);
    data.hasRivals = true;
    return data;
}
