/*
 * Registers a step that gives a home screen its counter, owned by `lifetimeOwner()`.
 */
#include "home/counter/OnlinePlayersCounter.h"
#include "shared/Ranks.h"

void installCounter(App&) {
    homeBuild().add(HomeBuild::PlayersOnline,
                    [](HomeScreen& home) { home.lifetimeOwner().make<OnlinePlayersCounter>(home); });
}
