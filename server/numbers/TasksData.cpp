#include "server/numbers/TasksData.h"

#include "records/GameTypes.h"
#include "server/numbers/Check.h"
#include "server/numbers/ServerData.h"
#include "server/numbers/ShopData.h"

void readTasks(ServerData& data, const Json& file) {
    using enum GameTypeEnum;
    constexpr GameTypeEnum Counted[] = {MULTIPLAYER, PRIVATE, GOLD};
    auto& settings = *data.tasks = readOrRefuse<TasksData>(file);
    require(settings.midnight == "player" || settings.midnight == "UTC", "midnight is \"player\" or \"UTC\"");
    require(settings.chests.size() == RewardGroup::Chests, "there are three chests");
    // A chest needs all points that a player can get in `chest.days` days. `settings.days` is the time in
    // which the player can collect them.
    int previousDays = 0;
    for (auto& chest : settings.chests) {
        require(chest.days > previousDays && chest.days <= settings.days,
                "each chest takes more days, and none too many");
        require(chest.amount > 0 && (chest.type == "c" || chest.type == "g" || chest.type == "b"),
                "a chest holds coins \"c\", gems \"g\" or bumper spins \"b\"");
        previousDays = chest.days;
    }
    // The file calls a possible task a wish.
    for (auto& group : settings.groups)
        for (auto& [task, coins, gems] : group.possibleTasks) {
            // The first three kinds of `TaskEntity` need details: matches, collected rewards and messages.
            bool needsDetails = task.kind < TaskEntity::PowerAims;
            require(task.goal > 0 && (task.details || !needsDetails), "a wish has no amount or no details");
            if (task.kind == TaskEntity::Matches)
                require(std::ranges::count(Counted, GameTypeEnum(task.details->gameType)) > 0,
                        "a wish is for matches that the server doesn't count");
            if (task.kind == TaskEntity::Purchase && task.subKind() != TaskEntity::AnyPack)
                require(data.shop->products.contains(task.details->product), "a wish has an unknown product");
        }
}
