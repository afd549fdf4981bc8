#include "server/World.h"

#include "server/records/Change.h"

void World::setServerValue(const std::string& path, Json value) {
    server->change([&](Change& change) { change.set(Path::parse(path), value); });
}
