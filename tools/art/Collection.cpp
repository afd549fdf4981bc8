#include "Collection.h"

#include "Palette.h"

Pictures collectionPictures() {
    Pictures all;
    for (auto pictures :
         {collectionStrikers, collectionTokens, collectionBoards, collectionFrames, collectionAvatars})
        for (Picture& picture : pictures()) {
            // They are many: they have to be light. Only faces need all colours.
            if (picture.file.endsWith(".png") && !picture.file.startsWith("avatars/"))
                picture.make = [make = picture.make] { return inFewColours(make()); };
            all.push_back(std::move(picture));
        }
    return all;
}
