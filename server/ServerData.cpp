#include "server/ServerData.h"

#include "board/TrickLayout.h"
#include "platform/Numbers.h"
#include "records/BuiltInAssets.h"
#include "records/BumperShop.h"
#include "records/GameTypes.h"
#include "records/XpMap.h"
#include "server/records/Change.h"
#include "server/store/Products.h"
#include "time/DaySlots.h"

#include <fstream>
#include <ranges>
#include <set>

namespace {

void require(bool holds, const std::string& what) {
    if (!holds) throw Refusal(what);
}

void readAccount(ServerData& data, const Json& file) {
    data.account = readOrRefuse<ServerData::NewAccount>(file);
    require(data.account.coins > 0 && data.account.gems >= 0, "a new player needs coins, and owes no gems");
}

/// "300~c" is 300 coins, "3~g" 3 gems.
ServerData::Price priceOf(std::string_view text) {
    auto amount = numberOf<int64_t>(text.substr(0, text.find('~')));
    require(amount && *amount > 0 && (text.ends_with("~c") || text.ends_with("~g")),
            std::string(text) + " is no price");
    return {*amount, text.ends_with("~g")};
}

void readPrices(ServerData& data, const Json& file) {
    for (auto [key, prices] :
         {std::pair{"emojiConfig", &data.emoji}, {"gameover_emojiConfig", &data.resultEmoji}})
        for (auto& [id, text] : readOrRefuse<TextMap<std::string>>(Tree::member(file, key)))
            (*prices)[id] = priceOf(text);
    auto ladder = readOrRefuse<std::string>(Tree::member(file, "gem_use_list")) + ",";
    for (size_t at = 0, end; (end = ladder.find(',', at)) != ladder.npos; at = end + 1)
        data.powerAims.push_back(priceOf(ladder.substr(at, end - at) + "~g").amount);
}

/// The steps "r1", "r2"... "500~c~1~1" has a picture, and whether it is shown, behind its price.
void readTimeline(ServerData& data, const Json& steps) {
    for (int step = 1; steps.contains("r" + std::to_string(step)); ++step) {
        auto text = readOrRefuse<std::string>(steps["r" + std::to_string(step)]);
        auto end = text.find('~', text.find('~') + 1);
        data.timeline.push_back(priceOf(std::string_view(text).substr(0, end)));
    }
    require(data.timeline.size() == 8, "reward_timeline has not eight steps");
}

/// With what the file leaves to others: the cities, and the levels that games begin with.
Json completed(const ServerData& data, Json file) {
    TextMap<std::string> names;
    std::string bets;
    for (auto& city : data.cities) {
        auto bet = std::to_string(city.bet);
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
    if (!file.contains("abri")) file["abri"] = bets;
    if (!file.contains("XpMap")) file["XpMap"] = Json::parse(DefaultXpMap);
    return file;
}

void readConfiguration(ServerData& data, const Json& read) {
    auto file = completed(data, read);
    auto& own = data.configured = readOrRefuse<ServerData::Configured>(file);
    require(std::min({own.fbGem, own.total_buddy, own.max_buddy_count, own.max_recent_count}) >= 0,
            "fbGem, total_buddy, max_buddy_count and max_recent_count must be 0 or more");
    require(own.serach_time > 0, "serach_time must be above 0");
    auto& gold = own.goldCnf;
    require(!gold.goldModeActive || !DaySlot::ofDay(0, gold.goldStartNew, gold.goldEndNew).empty(),
            "goldCnf has no hours that can be read");
    for (auto* hours : {&own.freestyleCnf, &own.discpoolCnf, &own.carromCnf2vs2, &own.freestyleCnf2vs2,
                        &own.discpoolCnf2vs2})
        require(hours->Live || !hours->Active || !DaySlot::ofDay(0, hours->StartNew, hours->EndNew).empty(),
                "a variant has no hours that can be read");
    auto& wheels = own.bData;
    for (auto* list :
         {&wheels.di, &wheels.si, &wheels.bi, &wheels.s, &wheels.dwval, &wheels.swval, &wheels.bwval})
        require(!list->empty() && std::ranges::min(*list) > 0, "bData has a wheel that pays nothing");
    for (auto& [friends, bonus] : wheels.f)
        require(numberOf<int>(friends).has_value() && bonus > 0,
                "bData pays nothing for " + friends + " friends");
    require(wheels.t > 0 && wheels.nv >= 0 && own.daily_bonus > 0,
            "bData has no cooldown, or daily_bonus is 0");
    for (auto& [id, price] : own.giftConfig) require(price > 0, "gift " + id + " has no price");
    readPrices(data, file);
    readTimeline(data, Tree::member(file, "reward_timeline"));
    for (auto& [key, value] : file.items())
        data.configuration[key] = value.is_string() ? value.get<std::string>() : jsonText(value);
}

void readBets(ServerData& data, const Json& file) {
    data.bets = readOrRefuse<Bets>(Tree::member(file, "betData"));
    require(!data.bets.empty(), "betData has no rooms");
    std::set<int> ids;
    for (auto& room : data.bets)
        require(ids.insert(room.i).second && room.a > 0 && room.d >= 0 && room.d < 100 &&
                    (room.t == 6 || room.t == 9),
                "room " + std::to_string(room.i) +
                    " is there twice, is free, keeps the whole prize, or has not 6 or 9 tokens");
    data.betData = jsonText(file["betData"]);
}

/// What can be found in several cities can be found in all that are dearer: "Singapore+".
void spreadAssets(ServerData& data) {
    auto fee = [&](const ServerData::City& city) { return findBet(data.bets, city.bet)->a; };
    for (auto& [id, asset] : data.assets.catalogue) {
        if (asset.betRoom.find(',') == asset.betRoom.npos) continue;
        auto known = asset;
        for (auto& city : data.cities)
            if (!known.isFoundIn(city.place) && std::ranges::any_of(data.cities, [&](auto& cheaper) {
                    return known.isFoundIn(cheaper.place) && fee(cheaper) < fee(city);
                }))
                asset.betRoom += "," + std::to_string(city.place);
    }
}

void readCities(ServerData& data, const Json& file) {
    Bets rooms;
    std::set<int> places, bets;
    for (auto& city : readOrRefuse<std::vector<ServerData::City>>(Tree::member(file, "cities"))) {
        city.place = BetRoomItemList::GetIndexbyName(city.name, data.drawn);
        require(city.place >= 0, "no game can draw \"" + city.name + "\": it has no row in BetRoomItemList");
        auto* room = findBet(data.bets, city.bet);
        require(room, city.name + " has no bet of bets.json");
        require(places.insert(city.place).second && bets.insert(city.bet).second,
                city.name + " is there twice, or has the bet of another city");
        require(!city.chests.empty(), city.name + " gives no chests");
        data.assets.chests[std::to_string(city.place)] = {city.chests, 1};
        rooms.push_back(*room);
        rooms.back().n = city.name;
        rooms.back().img = int(rooms.size());
        data.cities.push_back(std::move(city));
    }
    data.betDataCity = recordText(rooms);
    spreadAssets(data);
    for (auto& city : data.cities)
        require(std::ranges::any_of(data.assets.catalogue,
                                    [&](auto& entry) { return entry.second.isFoundIn(city.place); }),
                city.name + "'s chests have no pieces: assets.json has nothing that can be found there");
}

void readAssets(ServerData& data, const Json& file) {
    auto all = recordJson(builtInAssets());
    all.merge_patch(Tree::member(file, "changes"));
    data.assets.catalogue = readOrRefuse<Assets>(all);
    for (auto& [key, asset] : data.assets.catalogue) {
        auto id = numberOf<int>(key);
        require(id && asset.assetCost.value > 0, "asset " + key + " has no number or no price");
        asset.id = *id;
    }
    data.assets.videosADay = readOrRefuse<int>(Tree::member(file, "videosADay"));
    require(data.assets.videosADay > 0, "videosADay must be above 0");
}

void readProducts(ServerData& data, const Json& file) {
    data.shop = readOrRefuse<ServerData::Shop>(file);
    for (auto& [id, product] : data.shop.products) {
        require(!product.price.empty() && !product.gives.empty(), id + " has no price, or gives nothing");
        for (auto& [kind, amount] : product.gives)
            require(Products::isKind(kind) && amount > 0, id + " gives what can't be given");
        if (product.again.empty()) continue;
        auto* again = data.shop.products.find(product.again);
        require(again && again->again.empty() && again->price == product.price,
                id + " gives a second time what isn't sold for its price");
    }
    for (auto& [id, catalogue] : data.shop.catalogues)
        for (auto& [product, card] : catalogue.cards)
            require(data.shop.products.contains(product), "catalogue " + id + " has an unknown " + product);
    // Games show these where no store tells its prices.
    for (auto [key, kind] : {std::pair{"BSpinSKU", "bumperspin"}, {"bshot", "bumpershot"}}) {
        auto* text = data.configuration.find(key);
        auto told = text ? readRecordText<BumperShop>(*text).value_or(BumperShop{}) : BumperShop{};
        auto* product = data.shop.products.find(told.skuid);
        auto* given = product ? product->gives.find(kind) : nullptr;
        require(given && std::to_string(*given) == told.n && product->price == told.p,
                std::string("the configuration's ") + key + " is not what is sold");
    }
    for (auto& [id, asset] : data.assets.catalogue) {
        auto* product = data.shop.products.find(asset.skuid);
        auto* given = product ? product->gives.find("asset") : nullptr;
        require(asset.skuid.empty() || (given && *given == asset.id),
                "asset " + id + " is sold as a product that doesn't give it");
    }
}

bool isRange(const ChestRewardRange& range) {
    return range.lowerValue >= 0 && range.uperValue >= range.lowerValue;
}

void readRewards(ServerData& data, const Json& file) {
    auto& own = data.rewards = readOrRefuse<RewardsData>(file);
    auto& days = own.midnights;
    for (auto* midnight : {&days.dailySpin, &days.welcomeWeek, &days.gameLaunch, &days.freeSeries,
                           &days.timeline, &days.luckyVideos})
        require(*midnight == "player" || *midnight == "UTC",
                "each count needs its midnight: \"player\" or \"UTC\"");
    for (int id : own.welcomeWeek)
        require(data.assets.catalogue.contains(std::to_string(id)),
                "welcomeWeek gives the unknown asset " + std::to_string(id));
    require(own.deals.size() == 3 && own.banks.size() == 2, "there are three deals and two banks");
    auto gives = [&](const std::string& product, const char* kind, int64_t number) {
        auto* sold = data.shop.products.find(product);
        auto* given = sold ? sold->gives.find(kind) : nullptr;
        require(given && *given == number, "no " + product + " is sold, or it gives something else");
    };
    for (int i = 0; i < 3; ++i)
        if (own.deals[size_t(i)].t == "iap") gives(own.deals[size_t(i)].sku, "deal", i + 1);
    for (int i = 0; i < 2; ++i) gives(own.banks[size_t(i)].product, "piggy", i + 1);
    for (auto& [type, chest] : own.chests)
        require(chest.config.lockTime > 0 && chest.config.pricePurchase.value > 0 &&
                    isRange(chest.config.r.coins) && isRange(chest.config.r.gems) && isRange(chest.pieces),
                "a chest " + type + " opens at once, costs nothing, or holds less than nothing");
    for (auto& city : data.cities)
        for (auto code : std::views::split(city.chests, ',')) {
            std::string kind(code.begin(), code.end());
            require(own.chests.contains(kind), "there is no chest \"" + kind + "\" for " + city.name);
        }
}

void readTasks(ServerData& data, const Json& file) {
    auto& own = data.tasks = readOrRefuse<TasksData>(file);
    require(own.midnight == "player" || own.midnight == "UTC", "midnight is \"player\" or \"UTC\"");
    require(own.chests.size() == RewardGroup::Chests, "there are three chests");
    int before = 0;
    for (auto& chest : own.chests) {
        require(chest.days > before && chest.days <= own.days,
                "each chest takes more days, and none too many");
        require(chest.amount > 0 && (chest.type == "c" || chest.type == "g" || chest.type == "b"),
                "a chest holds coins \"c\", gems \"g\" or bumper spins \"b\"");
        before = chest.days;
    }
    for (auto& group : own.groups)
        for (auto& [task, coins, gems] : group.wishes)
            require(task.c > 0 && (task.s || task.a >= TaskEntity::PowerAims) &&
                        task.a != TaskEntity::Purchase &&
                        (task.a != TaskEntity::Collect || task.s->a != TaskEntity::BumperSpin),
                    "a wish says too little, or can't be done without money");
}

void readTrickShots(ServerData& data, const Json& file) {
    auto& own = data.trickShots = readOrRefuse<TrickShotsData>(file);
    require(own.midnight == "player" || own.midnight == "UTC", "midnight is \"player\" or \"UTC\"");
    require(!own.free.empty() && !own.bumper.empty() && !own.shots.empty(),
            "there are no shots, or no prizes");
    for (auto* prizes : {&own.free, &own.bumper})
        for (auto& circles : *prizes)
            for (int circle = 0; circle < SuperShotCircles::Count; ++circle)
                require(circles[circle].value > 0 &&
                            std::set<std::string>{"c", "g", "p"}.contains(circles[circle].type),
                        "a circle pays nothing, or what none can pay");
    for (size_t at = 0; at < own.shots.size(); ++at)
        require(TrickLayout::read(own.shots[at]).has_value(),
                "shot " + std::to_string(at) + " can't be laid out");
}

void readHotWheel(ServerData& data, const Json& file) {
    auto& own = data.hotWheel = readOrRefuse<HotWheelData>(file);
    require(own.bets.BetCards.size() == 3 && std::ranges::min(own.bets.BetCards) > 0,
            "there are three stakes, and none is nothing");
    require(own.bets.BettingCategory.size() == HotWheelSegments::Colors, "each of the three colours pays");
    for (int color = 1; color <= HotWheelSegments::Colors; ++color) {
        auto returned = own.returned(ColorCodeEnum(color));
        require(returned > 0 && returned < 1, "colour " + std::to_string(color) + " returns " +
                                                  std::to_string(int(returned * 100)) +
                                                  " % of what is bet on it");
    }
    // The game's countdown shows seconds alone, and its wheel and coins need their time.
    require(own.betSeconds >= 10 && own.betSeconds < 60 && own.turnSeconds >= 3 && own.turnSeconds < 50 &&
                own.resultSeconds >= 8 && own.resultSeconds < 60,
            "a lobby has no time for bets, for the wheel or for its result, or too much");
    auto minuteOfDay = [](const std::string& hours, const std::string& minutes) {
        return numberOf<int>(hours).value_or(-100) * 60 + numberOf<int>(minutes).value_or(-1000);
    };
    for (auto& [weekday, slots] : own.hours)
        for (auto& slot : slots) {
            int from = minuteOfDay(slot.startHours, slot.startMins),
                to = minuteOfDay(slot.endHours, slot.endMins);
            require(weekday.size() == 1 && weekday >= "0" && weekday <= "6" && from >= 0 && from < to &&
                        to <= 24 * 60,
                    "the hours of weekday \"" + weekday + "\" are none");
        }
}

void readMatches(ServerData& data, const Json& file) {
    data.matches = readOrRefuse<ServerData::OnlineMatches>(file);
    require(data.matches.protocol == 0 || data.matches.protocol == 1, "protocol must be 0 or 1");
    require(data.matches.joinSeconds > 5 && data.matches.friendsJoinSeconds > 5, "nobody can join so soon");
    for (auto* earned : {"win", "loss", "b", "c", "d", "e"})
        require(data.matches.xp.contains(earned) && data.matches.xp[earned] >= 0,
                std::string("xp says nothing of ") + earned);
    require(data.matches.easyCoins > 0, "easyCoins must be above 0");
}

void readAutomatic(ServerData& data, const Json& file) {
    auto& own = data.automatic = readOrRefuse<ServerData::AutomaticPlayers>(file);
    require(own.leastWait >= 0 && own.mostWait >= own.leastWait, "mostWait must be leastWait or more");
    for (int tier = int(AITier::EASY); tier <= int(AITier::HARD); ++tier)
        require(std::ranges::count(own.players, tier, &ServerData::AutomaticPlayers::Player::tier) >= 3,
                "three players of each tier from 2 to 4 are needed, for a match of four");
}

void readLeagues(ServerData& data, const Json& file) {
    auto& own = data.leagues = readOrRefuse<ServerData::Leagues>(file);
    require(own.preparingMinutes > 0 && own.keptWeeks > 0, "a week needs time for its result");
    require(own.tiers.size() == LeagueGemConfig::Tiers, "there are six tiers");
    for (auto& tier : own.tiers)
        require(tier.cities.size() == 2 && data.findCity(tier.cities[0]) && data.findCity(tier.cities[1]) &&
                    tier.wins.size() == 2 && tier.wins[0] > 0 && tier.wins[1] >= tier.wins[0],
                "a tier needs two cities, and the wins of the weakest and of the strongest");
    // So that whoever meets one this week doesn't meet him the next.
    require(own.rivals.size() >= 2 * own.GroupSize, "there are too few rivals");
    std::set<std::string> names;
    for (auto& person : own.rivals)
        require(names.insert(person.name).second, person.name + " is there twice");
    auto& config = data.configured.League_config_data;
    require(config.top > 0 && config.bottom > 0 && config.top + config.same + config.bottom == 100,
            "the configuration's League_config_data leaves out some of a group");
}

void readSocial(ServerData& data, const Json& file) {
    data.social = readOrRefuse<std::vector<ServerData::SocialAccount>>(Tree::member(file, "accounts"));
    std::set<std::string> ids;
    // Shorter ids are those of avatars.
    for (auto& [id, name, picture, friends] : data.social)
        require(ids.insert(id).second && id.size() > 6 && id.find_first_not_of("0123456789") == id.npos &&
                    !name.empty(),
                "account " + id + " is there twice, has no name, or no id of more than 6 digits");
    for (auto& account : data.social)
        for (auto& id : account.friends) require(ids.contains(id), "friend " + id + " has no account");
}

void readSocialPictures(ServerData& data, const std::filesystem::path& folder) {
    for (auto& account : data.social) {
        std::ifstream file(folder / account.picture, std::ios::binary);
        if (!file) throw std::runtime_error((folder / account.picture).string() + ": it can't be opened");
        account.picture.assign(std::istreambuf_iterator<char>(file), {});
    }
}

void readLevelFiles(ServerData& data, const std::filesystem::path& folder) {
    if (!std::filesystem::exists(folder)) return;
    for (auto& entry : std::filesystem::directory_iterator(folder)) {
        if (!entry.is_regular_file()) continue;
        std::ifstream file(entry.path(), std::ios::binary);
        std::string text(std::istreambuf_iterator<char>(file), {});
        if (!Json::parse(text, nullptr, false).is_array())
            throw std::runtime_error(entry.path().string() + ": it is no JSON list");
        data.levelFiles[entry.path().filename().string()] = std::move(text);
    }
}

const std::pair<const char*, void (*)(ServerData&, const Json&)> files[] = {
    {"account.json", readAccount},
    {"assets.json", readAssets},
    {"automatic.json", readAutomatic},
    {"bets.json", readBets},
    {"cities.json", readCities}, // after what is played for and won there
    {"configuration.json", readConfiguration},
    {"hotwheel.json", readHotWheel},
    {"leagues.json", readLeagues}, // after the cities, where rivals play
    {"match.json", readMatches},
    {"products.json", readProducts}, // after the assets, some of which are sold
    {"rewards.json", readRewards},   // after what it gives
    {"social.json", readSocial},
    {"tasks.json", readTasks},
    {"trickshots.json", readTrickShots},
};

} // namespace

const ServerData::City* ServerData::findCity(std::string_view name) const {
    auto it = std::ranges::find(cities, name, &City::name);
    return it == cities.end() ? nullptr : &*it;
}

ServerData ServerData::read(const std::filesystem::path& folder, std::span<const BetRoomItem> drawn) {
    ServerData data;
    data.drawn = drawn;
    for (auto [name, take] : files) try {
            std::ifstream file(folder / name);
            require(bool(file), "it can't be opened");
            take(data, Json::parse(file));
        } catch (const std::exception& problem) {
            throw std::runtime_error((folder / name).string() + ": " + problem.what());
        }
    readSocialPictures(data, folder);
    readLevelFiles(data, folder / "levels");
    return data;
}
