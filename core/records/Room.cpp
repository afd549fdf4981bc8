#include "records/Room.h"

#include <algorithm>

const char* Room::nodeOf(int kind) { return kind == Pair ? "T" : kind == Teams ? "TP" : "R"; }

int Room::kindOf(std::string_view node) { return node == "T" ? Pair : node == "TP" ? Teams : Duel; }

int Room::slotOf(std::string_view uid) const {
    auto it = uid.empty() ? uids.end() : std::ranges::find(uids, uid);
    return it == uids.end() ? -1 : int(it - uids.begin());
}

int Room::memberCount() const {
    return int(std::ranges::count_if(uids, [](auto& uid) { return !uid.empty(); }));
}

int Room::freeSlot(int kind, char team) const {
    for (int slot = 1; slot < slotCount(kind); ++slot) {
        bool isCreatorsTeam = slot == 2; // the creator has slot 0, and their partner slot 2
        bool isWanted = kind != Teams || team == 0 || isCreatorsTeam == (team == 'A');
        if (uids[size_t(slot)].empty() && isWanted) return slot;
    }
    return team ? freeSlot(kind) : -1; // if the friend's team is full, use the other team
}
