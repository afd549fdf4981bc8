#include "server/World.h"

#include "server/records/Change.h"

void World::setServerValue(const std::string& place, Json value) {
    server->change([&](Change& change) { change.set(Path::parse(place), value); });
}
