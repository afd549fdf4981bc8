#include "matchui/chooser/Carousel.h"

#include "shared/services/Sound.h"

CardScrollRect::CardScrollRect(Node& parent, const char* name) : Group(parent, name) {
    for (auto* left : {&LeftButton, &LeftCard}) left->onClick = [this] { OnClickLeftRightBtn(LEFT); };
    for (auto* right : {&RightButton, &RightCard}) right->onClick = [this] { OnClickLeftRightBtn(RIGHT); };
    drag.onDown = [this] { BreakScrollToCardInTime(); };
    drag.value.onChange.connect(this, [this](double card) {
        selectedCardIndex = int(card + 0.5);
        SetupLeftRightButton();
    });
    drag.onUp = [this] { settle(); };
    SetupLeftRightButton();
}

void CardScrollRect::SetupCardScroll(int cards) {
    cardCount = cards;
    selectedCountPerCard.assign(size_t(cards), 0);
    drag.max = std::max(0, cards - 1);
    if (cards > 1) selectedCardIndex = 0;
    SetupLeftRightButton();
    OnSelectedCardChange(selectedCardIndex);
}

void CardScrollRect::go(int index, Way how, double time) {
    cancel("ScrollToCardInTime");
    drag.value = index; // a drag starts from this card
    selectedCardIndex = index;
    seconds = time;
    movement = how;
    ways += 1;
    SetupLeftRightButton();
    if (how == Way::Jump || how == Way::Glide) PlayBetSound();
}

void CardScrollRect::ScrollToCardInTime(int index, double time) {
    go(index, Way::Sweep, time);
    for (auto* step : {&LeftButton, &RightButton, &LeftCard, &RightCard}) step->interactable = false;
    later("ScrollToCardInTime", time, [this] { SetupLeftRightButton(); });
}

void CardScrollRect::BreakScrollToCardInTime() {
    if (isPending("ScrollToCardInTime")) go(selectedCardIndex, Way::Jump);
}

void CardScrollRect::OnClickLeftRightBtn(Direction direction) {
    if (cardCount < 2) return;
    int next = selectedCardIndex + direction, inside = (next + cardCount) % cardCount;
    go(inside, next == inside ? Way::Glide : Way::Jump);
    OnSelectedCardChange(inside);
}

void CardScrollRect::settle() {
    OnSelectedCardChange(selectedCardIndex);
    PlayBetSound();
}

void CardScrollRect::SetupLeftRightButton() {
    LeftCard.interactable = cardCount > 1 && selectedCardIndex > 0;
    RightCard.interactable = cardCount > 1 && selectedCardIndex < cardCount - 1;
    bool goesRound = cardCount > 1 && !doScaling && !hasEnds;
    LeftButton.interactable = goesRound || LeftCard.interactable;
    RightButton.interactable = goesRound || RightCard.interactable;
}

/// Plays the music of the selected card. The music is softer if the card was selected before.
void CardScrollRect::PlayBetSound() {
    auto* sound = find<Sound>();
    if (!doScaling || !sound || selectedCardIndex < 0 || selectedCardIndex >= cardCount) return;
    sound->StopHomeMusic();
    size_t card = size_t(int(selectedCardIndex));
    int city = card < tunes.size() ? tunes[card] : int(card);
    sound->PlayBetCityMusic(city, selectedCountPerCard[card]++ == 0 ? 1 : 0.2f);
}
