// Images of everything that players can win or buy: strikers, boards, sets of tokens, frames and avatars.
// `collection.json`, in the same folder as the images, lists them by id.
#pragma once

#include "Art.h"

Pictures collectionStrikers();
Pictures collectionTokens();
Pictures collectionBoards();
Pictures collectionFrames();
Pictures collectionAvatars();
