/*
 * Makes the private-room manager, which registers itself under two types.
 */
#include "rooms/friends/PrivateModeManager.h"

void installFriendsRooms(App& app) { app.make<PrivateModeManager>(); }
