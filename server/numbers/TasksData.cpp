#include "server/numbers/TasksData.h"

#include "server/numbers/Check.h"
#include "server/numbers/ServerData.h"

void readTasks(ServerData& data, const Json& file) {
    auto& own = *data.tasks = readOrRefuse<TasksData>(file);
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
