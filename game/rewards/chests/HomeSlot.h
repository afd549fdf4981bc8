#pragma once

#include "platform/Controls.h"
#include "platform/List.h"
#include "rewards/chests/ChestSlots.h"
#include "shell/waiting/Loading.h"

/// One of the player's slots for chests. Shows the chest, the time that unlocking takes, and a button for the
/// next step.
class HomeSlot : public Row {
public:
    HomeSlot();

    /// Updates the slot. `chest` is null if the slot is empty. `isOneUnlocking` is true if a chest in any
    /// slot is being unlocked.
    void InitHomeSlot(const ChestSlotConfig* chest, bool isOneUnlocking);
    void showTime(const ChestSlotConfig& chest);

    /// State of the slot's chest, or `Empty`.
    enum class Status {
        Empty = -1,
        Locked = ChestSlotConfig::Locked,
        Unlocking = ChestSlotConfig::Unlocking,
        Ready = ChestSlotConfig::Ready,
    };
    Prop<Status> slotStatus{*this, "slotStatus", Status::Empty};
    Prop<std::string> chestType{*this, "chestType"};
    Text chestName{*this, "chestName"}, city{*this, "city"};
    /// True if the chest is new to the player.
    Prop<bool> Shine{*this, "Shine"};
    Text emptyText{*this, "emptyText", "Play_live_matches_to_win_chests"};
    /// Time that the unlocking takes, or the time left.
    Text timer{*this, "timer"};
    /// Increased each time a video has shortened the unlocking.
    Prop<int> cuts{*this, "cuts"};

    /// Covers the whole slot. Opens a popup with details of the chest.
    Button slot{*this, "slot"};
    /// Starts to unlock the chest, shortens the unlocking, or opens the chest.
    Button chestButton{*this, "chestButton"};
    Text buttonText{*this, "buttonText"};
    Loading adLoadingObj{*this, "adLoadingObj"};

private:
    int chestNumber = 0, videosLeft = 0;
};

/// Writes a duration to `text`, such as "20 min" or "1.5 h". `hoursTerm` and `minutesTerm` are the keys of
/// the translated texts.
void showDuration(Text& text, int minutes, const char* hoursTerm, const char* minutesTerm);
