#include "server/numbers/ConfiguredData.h"

#include "platform/Crypto.h"
#include "platform/Numbers.h"
#include "records/XpMap.h"
#include "server/numbers/AccountData.h"
#include "server/numbers/Check.h"
#include "server/numbers/CitiesData.h"
#include "server/numbers/ServerData.h"
#include "time/DaySlots.h"

namespace {

/// Reads a price: "300~c" is 300 coins, "3~g" is 3 gems.
Price priceOf(std::string_view text) {
    auto amount = numberOf<int64_t>(text.substr(0, text.find('~')));
    require(amount && *amount > 0 && (text.ends_with("~c") || text.ends_with("~g")),
            std::string(text) + " is no price");
    return {*amount, text.ends_with("~g")};
}

void readPrices(ServerData& data, const Json& file) {
    for (auto [key, prices] : {std::pair{"emojiConfig", &data.configured->emoji},
                               {"gameover_emojiConfig", &data.configured->resultEmoji}})
        for (auto& [id, text] : readOrRefuse<TextMap<std::string>>(Tree::member(file, key)))
            (*prices)[id] = priceOf(text);
    // The prices of a match's first power aim, its second, and so on. They are always in gems ("~g").
    auto priceList = readOrRefuse<std::string>(Tree::member(file, "gem_use_list")) + ",";
    for (size_t at = 0, end; (end = priceList.find(',', at)) != priceList.npos; at = end + 1)
        data.configured->powerAims.push_back(priceOf(priceList.substr(at, end - at) + "~g").amount);
}

/// Reads the rewards for watched videos, "r1", "r2" and so on. In "500~c~1~2", the server needs only "500~c",
/// a reward of 500 coins.
void readTimeline(ServerData& data, const Json& steps) {
    for (int step = 1; steps.contains("r" + std::to_string(step)); ++step) {
        auto text = readOrRefuse<std::string>(steps["r" + std::to_string(step)]);
        auto end = text.find('~', text.find('~') + 1);
        data.configured->timeline.push_back(priceOf(std::string_view(text).substr(0, end)));
    }
    require(data.configured->timeline.size() == 8, "reward_timeline has not eight steps");
}

/// Adds the values that the file can leave out: the cities, and the experience needed for each level.
Json withDefaults(const ServerData& data, Json file) {
    TextMap<std::string> names;
    std::string bets;
    for (auto& city : data.cities) {
        auto bet = std::to_string(city.betId);
        names[bet] = city.name;
        bets += (bets.empty() ? "" : ",") + bet;
    }
    for (auto* kind : {"bet_city", "bet_carrom2vs2", "bet_freestyle", "bet_freestyle2vs2", "bet_discpool",
                       "bet_discpool2vs2"}) {
        if (!file.contains(kind)) file[kind] = recordJson(names);
        for (auto& [bet, name] : readOrRefuse<TextMap<std::string>>(file[kind]))
            require(data.findCity(name) && findBet(data.bets, numberOf<int>(bet).value_or(0)),
                    std::string(kind) + " has an unknown bet " + bet + ", or city " + name);
    }
    if (!file.contains("abri")) file["abri"] = bets; // the bets that clients offer for matches of two
    file["guest_bet"] = INT32_MAX; // older clients have a limit for guests, which no longer exists
    if (!file.contains("XpMap")) file["XpMap"] = Json::parse(DefaultXpMap);
    return file;
}

/// Checks the opening hours of a game mode. `name` is the key of its settings.
void requireHours(const std::string& name, const std::string& starts, const std::string& ends) {
    auto slots = DaySlot::ofDay(0, starts, ends); // is empty if the hours can't be read
    require(!slots.empty(), name + " has no hours that can be read");
    int64_t lastEnd = 0;
    for (auto& slot : slots) {
        require(slot.start < slot.end, name + " has hours that end before they begin: " + starts + " to " +
                                           ends +
                                           ". Divide them at midnight, such as 00:00:00,22:00:00 to "
                                           "02:00:00,23:59:59");
        require(lastEnd <= slot.start, name + " has hours that aren't in order: " + starts + " to " + ends);
        lastEnd = slot.end;
    }
}

} // namespace

void readConfiguration(ServerData& data, const Json& givenFile) {
    auto file = withDefaults(data, givenFile);
    auto& settings = *data.configured = readOrRefuse<ConfiguredData>(file);
    require(std::min({settings.fbGem, settings.total_buddy, settings.max_buddy_count,
                      settings.max_recent_count}) >= 0,
            "fbGem, total_buddy, max_buddy_count and max_recent_count must be 0 or more");
    require(settings.serach_time > 0, "serach_time must be above 0");
    if (auto& gold = settings.goldCnf; gold.goldModeActive) {
        requireHours("goldCnf", gold.goldStartNew, gold.goldEndNew);
        require(findBet(data.bets, gold.goldBetId),
                "goldCnf has an unknown bet " + std::to_string(gold.goldBetId));
    }
    // A variant needs opening hours if it is offered (`Active`), but not open at any time (`Live`).
    for (auto [name, variant] : {std::pair{"freestyleCnf", &settings.freestyleCnf},
                                 {"discpoolCnf", &settings.discpoolCnf},
                                 {"carromCnf2vs2", &settings.carromCnf2vs2},
                                 {"freestyleCnf2vs2", &settings.freestyleCnf2vs2},
                                 {"discpoolCnf2vs2", &settings.discpoolCnf2vs2}})
        if (variant->Active && !variant->Live) requireHours(name, variant->StartNew, variant->EndNew);
    auto& wheels = settings.bData;
    for (auto* list :
         {&wheels.dailyRewards, &wheels.luckyRewards, &wheels.bumperRewards, &wheels.streakBonuses,
          &wheels.dailySegments, &wheels.luckySegments, &wheels.bumperSegments})
        require(!list->empty() && std::ranges::min(*list) > 0, "bData has a wheel that pays nothing");
    for (auto& [friends, bonus] : wheels.friendBonuses)
        require(numberOf<int>(friends).has_value() && bonus > 0,
                "bData pays nothing for " + friends + " friends");
    require(wheels.freeSpinMinutes > 0 && wheels.videoSpins >= 0 && settings.daily_bonus > 0,
            "bData has no cooldown, or daily_bonus is 0");
    for (auto& [id, price] : settings.giftConfig) require(price > 0, "gift " + id + " has no price");
    require(settings.bet_city.contains(std::to_string(readOrRefuse<int>(Tree::member(file, "defualt_bet")))),
            "defualt_bet, the bet of a new player's first match, isn't offered in any city");
    readPrices(data, file);
    readTimeline(data, Tree::member(file, "reward_timeline"));
    auto& textsForClients = data.configuration;
    for (auto& [key, value] : file.items())
        textsForClients[key] = value.is_string() ? value.get<std::string>() : jsonText(value);
    // If this hash has changed, clients load the configuration again.
    settings.version = sha256Text(recordText(textsForClients) + data.betData).substr(0, 16);
}
