#include "online/talk/SmileyCallout.h"

#include "online/talk/Emoji.h"
#include "records/TalkIndex.h"
#include "shared/Formatter.h"

SmileyCallout::SmileyCallout(bool hasPaid) : TalkPanel("SmileyCallout") {
    for (int i = 0; i < TalkIndex::FreeEmoji; ++i) add(free, 1 + i);
    if (!hasPaid) return;
    for (int i = 0; i < TalkIndex::PaidEmoji; ++i) add(paid, TalkIndex::FirstPaid + i);
}

SmileyCallout::Smiley::Smiley(int index, bool isOnResultScreen) : index(index) {
    picture.source = Emoji::picture(index);
    price.show(index >= TalkIndex::FirstPaid);
    if (!price.shown()) return;
    auto cost = Emoji::getCost(index, isOnResultScreen);
    price = Formatter::AbbreviateNumber(cost.amount);
    inGems = cost.inGems;
}

void SmileyCallout::add(List<Smiley>& list, int index) {
    list.add(index).button.onClick = [this, index] {
        hide();
        onChosen(index);
    };
}
