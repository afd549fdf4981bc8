#include "rewards/chests/HomeSlot.h"

#include "rewards/chests/ChestCities.h"
#include "shared/GameTerms.h"
#include "shared/services/Clips.h"
#include "shared/time/Countdown.h"
#include "time/Spans.h"

void showDuration(Text& text, int minutes, const char* hoursTerm, const char* minutesTerm) {
    int halfHours = minutes / 30;
    if (minutes < 60 || minutes % 30)
        text.term(minutesTerm, {{"X", std::to_string(minutes)}});
    else
        text.term(hoursTerm, {{"X", std::to_string(halfHours / 2) + (halfHours % 2 ? ".5" : "")}});
}

HomeSlot::HomeSlot() { InitHomeSlot(nullptr, false); }

void HomeSlot::InitHomeSlot(const ChestSlotConfig* chest, bool isOneUnlocking) {
    int previousNumber = std::exchange(chestNumber, chest ? chest->number : 0);
    bool isSameChest = chest && previousNumber == chest->number;
    if (isSameChest && chest->num_video < videosLeft) cuts += 1;
    if (isSameChest && isAwake() && chest->status == ChestSlotConfig::Ready && slotStatus != Status::Ready)
        playClip(Clip::ChestPromptHome);
    videosLeft = chest ? chest->num_video : 0;

    slotStatus = chest ? Status(chest->status) : Status::Empty;
    for (auto* detail : {&chestName, &city, &timer}) detail->show(chest != nullptr);
    emptyText.show(!chest);
    adLoadingObj.show(isSameChest && adLoadingObj.IsActive());
    if (!chest) {
        chestType = "";
        return chestButton.hide();
    }
    chestType = chest->chestType;
    chestName.term(chestTerm(chest->chestType));
    city.term(cityTerm(chest->betCountryname));
    showTime(*chest);

    switch (chest->status) {
    case ChestSlotConfig::Locked:
        buttonText.term("Unlock");
        chestButton.show(!isOneUnlocking);
        break;
    case ChestSlotConfig::Unlocking:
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
    auto timeLeft = ChestSlots::RemainTime(chest);
    if (chest.status == ChestSlotConfig::Locked)
        showDuration(timer, chest.lockTime, "X_hours", "X_minutes");
    else
        timer = timeLeftText(timeLeft, timeLeft < Span::Minute ? TimeForms::Largest : TimeForms::Minutes);
}
