#include "records/Room.h"

#include <algorithm>

const char* Room::nodeOf(int kind) { return kind == Pair ? "T" : kind == Teams ? "TP" : "R"; }

int Room::kindOf(std::string_view node) { return node == "T" ? Pair : node == "TP" ? Teams : Duel; }

int Room::slotOf(std::string_view uid) const {
    auto it = uid.empty() ? p.end() : std::ranges::find(p, uid);
    return it == p.end() ? -1 : int(it - p.begin());
}

int Room::members() const {
    return int(std::ranges::count_if(p, [](auto& uid) { return !uid.empty(); }));
}

int Room::freeSlot(int kind, char team) const {
    for (int slot = 1; slot < slotsOf(kind); ++slot)
        if (p[size_t(slot)].empty() && (kind != Teams || team == 0 || (team == 'A') == (slot == 2)))
            return slot;
    return team ? freeSlot(kind) : -1; // if the friend's team is full, use the other team
}
