#include "Collection.h"

Pictures collectionPictures() {
    Pictures all;
    for (auto pictures : {collectionStrikers, collectionTokens})
        for (Picture& picture : pictures()) all.push_back(std::move(picture));
    return all;
}
