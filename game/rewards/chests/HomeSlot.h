#pragma once

#include "platform/Controls.h"
#include "platform/List.h"
#include "rewards/chests/ChestSlots.h"
#include "shell/waiting/Loading.h"

/// A place for a chest on their page: which one lies there, how long it still takes, and the one thing to do
/// about it.
class HomeSlot : public Row {
public:
    HomeSlot();

    /// Shows what is there now; null for no chest.
    void InitHomeSlot(const ChestSlotConfig* chest, bool isOneUnlocking);
    void showTime(const ChestSlotConfig& chest);

    /// That of its chest, if there is one.
    enum class Status {
        Empty = -1,
        Locked = ChestSlotConfig::Locked,
        Unlocking = ChestSlotConfig::Unlocking,
        Ready = ChestSlotConfig::Ready,
    };
    Prop<Status> slotStatus{*this, "slotStatus", Status::Empty};
    Prop<std::string> chestType{*this, "chestType"};
    Text chestName{*this, "chestName"}, city{*this, "city"};
    /// The last match has brought it.
    Prop<bool> Shine{*this, "Shine"};
    Text emptyText{*this, "emptyText", "Play_live_matches_to_win_chests"};
    /// How long its unlocking takes, or is still to take.
    Text timer{*this, "timer"};
    /// So often has a video shortened that.
    Prop<int> cuts{*this, "cuts"};

    /// The whole place: more about the chest.
    Button slot{*this, "slot"};
    /// Unlocks it, shortens that, or opens it.
    Button chestButton{*this, "chestButton"};
    Text buttonText{*this, "buttonText"};
    Loading adLoadingObj{*this, "adLoadingObj"};

private:
    int number = 0, videos = 0;
};

/// Says some minutes as people do, by the one term or the other: "20 min", "1.5 h".
void showSpan(Text& text, int minutes, const char* inHours, const char* inMinutes);
