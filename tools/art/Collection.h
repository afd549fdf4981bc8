// What players can win and buy: strikers, boards, sets of tokens, frames and avatars. `collection.json`
// beside the pictures says which is which.
#pragma once

#include "Art.h"

Pictures collectionStrikers();
Pictures collectionTokens();
Pictures collectionBoards();
Pictures collectionFrames();
Pictures collectionAvatars();
