#include "matchui/chooser/Carousel.h"

#include "shared/services/Sound.h"

CardScrollRect::CardScrollRect(Node& parent, const char* name) : Group(parent, name) {
    for (auto* left : {&LeftButton, &LeftCard}) left->onClick = [this] { OnClickLeftRightBtn(LEFT); };
    for (auto* right : {&RightButton, &RightCard}) right->onClick = [this] { OnClickLeftRightBtn(RIGHT); };
    drag.onDown = [this] { BreakScrollToCardInTime(); }; // stops automatic scrolling
    drag.value.onChange.connect(this, [this](double card) {
        selectedCardIndex = int(card + 0.5); // the nearest card
        SetupLeftRightButton();
    });
    drag.onUp = [this] { finishDrag(); };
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

/// Selects a card and moves the row to it. `time` is the duration in seconds if the movement is a `Sweep`.
void CardScrollRect::moveTo(int index, Movement movementKind, double time) {
    cancel("ScrollToCardInTime");
    drag.value = index; // a drag starts from this card
    selectedCardIndex = index;
    seconds = time;
    movement = movementKind;
    ways += 1; // QML starts the movement when this number changes
    SetupLeftRightButton();
    if (movementKind == Movement::Jump || movementKind == Movement::Glide) PlayBetSound();
}

void CardScrollRect::ScrollToCardInTime(int index, double time) {
    moveTo(index, Movement::Sweep, time);
    for (auto* button : {&LeftButton, &RightButton, &LeftCard, &RightCard}) button->interactable = false;
    later("ScrollToCardInTime", time, [this] { SetupLeftRightButton(); });
}

void CardScrollRect::BreakScrollToCardInTime() {
    if (isPending("ScrollToCardInTime")) moveTo(selectedCardIndex, Movement::Jump);
}

void CardScrollRect::OnClickLeftRightBtn(Direction direction) {
    if (cardCount < 2) return;
    int next = selectedCardIndex + direction, wrapped = (next + cardCount) % cardCount;
    moveTo(wrapped, next == wrapped ? Movement::Glide : Movement::Jump);
    OnSelectedCardChange(wrapped);
}

void CardScrollRect::finishDrag() {
    OnSelectedCardChange(selectedCardIndex);
    PlayBetSound();
}

/// Decides which arrows and neighbouring cards the player can press.
void CardScrollRect::SetupLeftRightButton() {
    LeftCard.interactable = cardCount > 1 && selectedCardIndex > 0;
    RightCard.interactable = cardCount > 1 && selectedCardIndex < cardCount - 1;
    bool wrapsAround = cardCount > 1 && !doScaling && !hasEnds;
    LeftButton.interactable = wrapsAround || LeftCard.interactable;
    RightButton.interactable = wrapsAround || RightCard.interactable;
}

/// Plays the music of the selected card. The music is softer if the card was selected before.
void CardScrollRect::PlayBetSound() {
    auto* sound = find<Sound>();
    bool hasMusic = doScaling; // despite its name, `doScaling` is true if each card has its own music
    if (!hasMusic || !sound || selectedCardIndex < 0 || selectedCardIndex >= cardCount) return;
    sound->StopHomeMusic();
    size_t card = size_t(int(selectedCardIndex));
    int city = card < musicCities.size() ? musicCities[card] : int(card);
    bool isFirstTime = selectedCountPerCard[card]++ == 0;
    sound->PlayBetCityMusic(city, isFirstTime ? 1 : 0.2f);
}
