#include "rewards/chests/HomeSlot.h"

#include "rewards/chests/ChestCities.h"
#include "shared/GameTerms.h"
#include "shared/services/Clips.h"
#include "shared/time/Countdown.h"
#include "time/Spans.h"

void showSpan(Text& text, int minutes, const char* inHours, const char* inMinutes) {
    int halves = minutes / 30;
    if (minutes < 60 || minutes % 30)
        text.term(inMinutes, {{"X", std::to_string(minutes)}});
    else
        text.term(inHours, {{"X", std::to_string(halves / 2) + (halves % 2 ? ".5" : "")}});
}

HomeSlot::HomeSlot() { InitHomeSlot(nullptr, false); }

void HomeSlot::InitHomeSlot(const ChestSlotConfig* chest, bool isOneUnlocking) {
    int before = std::exchange(number, chest ? chest->number : 0);
    bool isSame = chest && before == chest->number;
    if (isSame && chest->num_video < videos) cuts += 1;
    if (isSame && isAwake() && chest->status == ChestSlotConfig::Ready && slotStatus != Status::Ready)
        playClip(Clip::ChestPromptHome);
    videos = chest ? chest->num_video : 0;

    slotStatus = chest ? Status(chest->status) : Status::Empty;
    for (auto* about : {&chestName, &city, &timer}) about->show(chest != nullptr);
    emptyText.show(!chest);
    adLoadingObj.show(isSame && adLoadingObj.IsActive());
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
        showSpan(buttonText, chest->reduceTime, "Skip", "Skip_minutes");
        chestButton.show(ChestSlots::canReduce(*chest));
        break;
    case ChestSlotConfig::Ready:
        buttonText.term("OPEN");
        chestButton.show();
        timer.hide();
    }
}

void HomeSlot::showTime(const ChestSlotConfig& chest) {
    auto left = ChestSlots::RemainTime(chest);
    if (chest.status == ChestSlotConfig::Locked)
        showSpan(timer, chest.lockTime, "X_hours", "X_minutes");
    else
        timer = timeLeftText(left, left < Span::Minute ? TimeForms::Largest : TimeForms::Minutes);
}
