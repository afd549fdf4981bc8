#include "rewards/chests/HomeSlot.h"

#include "rewards/chests/ChestCities.h"
#include "shared/GameTerms.h"
#include "shared/services/Clips.h"
#include "shared/time/Countdown.h"
#include "time/Spans.h"

void showDuration(Text& text, int minutes, const char* hoursTerm, const char* minutesTerm) {
    bool isWholeHalfHours = minutes >= 60 && minutes % 30 == 0;
    if (!isWholeHalfHours) return text.term(minutesTerm, {{"X", std::to_string(minutes)}});
    bool hasHalfHour = minutes % 60 == 30;
    text.term(hoursTerm, {{"X", std::to_string(minutes / 60) + (hasHalfHour ? ".5" : "")}});
}

HomeSlot::HomeSlot() {
    constexpr ChestSlotConfig* NoChest = nullptr;
    constexpr bool IsOneUnlocking = false;
    InitHomeSlot(NoChest, IsOneUnlocking);
}

void HomeSlot::InitHomeSlot(const ChestSlotConfig* chest, bool isOneUnlocking) {
    int previousNumber = std::exchange(chestNumber, chest ? chest->number : 0);
    bool isSameChest = chest && previousNumber == chest->number;
    // If a video was used up, it has shortened the unlocking.
    bool isShortened = isSameChest && chest->num_video < videosLeft;
    if (isShortened) cuts += 1; // QML then shows an animation
    bool hasBecomeReady =
        isSameChest && chest->status == ChestSlotConfig::Ready && slotStatus != Status::Ready;
    if (hasBecomeReady && isAwake()) playClip(Clip::ChestPromptHome);
    videosLeft = chest ? chest->num_video : 0;

    slotStatus = chest ? Status(chest->status) : Status::Empty;
    for (auto* detail : {&chestName, &city, &timer}) detail->show(chest != nullptr);
    emptyText.show(!chest);
    if (!isSameChest) adLoadingObj.hide(); // it belongs to the previous chest
    if (!chest) {
        chestType = "";
        buttonText = "";
        return chestButton.hide();
    }
    chestType = chest->chestType;
    chestName.term(chestTerm(chest->chestType));
    // Despite its name, `betCountryname` is the number of the city where the chest was won.
    city.term(cityTerm(chest->betCountryname));
    showTime(*chest);

    switch (chest->status) {
    case ChestSlotConfig::Locked:
        buttonText.term("Unlock");
        chestButton.show(!isOneUnlocking); // only one chest can be unlocked at a time
        break;
    case ChestSlotConfig::Unlocking:
        // The button starts a video that shortens the unlocking by `reduceTime` minutes.
        showDuration(buttonText, chest->reduceTime, "Skip", "Skip_minutes");
        chestButton.show(ChestSlots::canReduce(*chest));
        break;
    case ChestSlotConfig::Ready:
        buttonText.term("OPEN");
        chestButton.show();
        timer.hide();
    }
}

void HomeSlot::showTime(const ChestSlotConfig& chest) {
    if (chest.status == ChestSlotConfig::Locked)
        return showDuration(timer, chest.lockTime, "X_hours", "X_minutes");
    auto timeLeft = ChestSlots::RemainTime(chest);
    bool isLastMinute = timeLeft < Span::Minute;
    timer = timeLeftText(timeLeft, isLastMinute ? TimeForms::Largest : TimeForms::Minutes);
}
