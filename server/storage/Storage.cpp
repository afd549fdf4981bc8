#include "server/storage/Storage.h"

#include <algorithm>
#include <iterator>
#include <utility>

void Storage::Results::add(Results&& newer) {
    auto appendAll = [](auto& all, auto& more) { std::ranges::move(more, std::back_inserter(all)); };
    if (newer.opened) opened = std::move(newer.opened);
    if (newer.committed) {
        committed = newer.committed;
        hasConflict = newer.hasConflict;
    }
    appendAll(loaded, newer.loaded);
    appendAll(deadlines, newer.deadlines);
    appendAll(unreadable, newer.unreadable);
    appendAll(changed, newer.changed);
    hasMissedChanges |= newer.hasMissedChanges;
    appendAll(problems, newer.problems);
}
