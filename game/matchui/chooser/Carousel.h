#pragma once

#include "platform/Controls.h"

#include <vector>

/// A row of equal cards that always settles on one of them: by a finger's drag, by arrows, by a tap on a
/// neighbour, or told by code.
///
/// Its owner fills a list of cards and says how many there are. The picture moves the cards; here is which
/// one is selected, and how the way to it is to be.
class CardScrollRect : public Group {
public:
    enum Direction { LEFT = -1, RIGHT = 1 };

    CardScrollRect(Node& parent, const char* name);

    /// How the way to the selected card looks.
    enum class Way {
        Jump,
        Glide,
        Sweep,   ///< in `seconds`, past all between
        Entrance ///< from beside it, as when the row is seen for the first time
    };

    /// Whether each card has a tune, which takes the place of the home music.
    Prop<bool> doScaling{*this, "doScaling", false};
    /// The arrows stop at the first and the last card, as they do among cards with tunes.
    bool hasEnds = false;
    /// The city whose tune each card has, by its place in `BetRoomItemList`; without them a card has that of
    /// its place.
    std::vector<int> tunes;
    Prop<int> selectedCardIndex{*this, "selectedCardIndex", -1};
    Prop<Way> movement{*this, "movement", Way::Jump};
    Prop<double> seconds{*this, "seconds", 0};
    /// Grows with each way that code asks for.
    Prop<int> ways{*this, "ways", 0};

    Button LeftButton{*this, "LeftButton"}, RightButton{*this, "RightButton"};
    /// The cards beside the selected one: a tap brings one to the middle.
    Button LeftCard{*this, "LeftCard"}, RightCard{*this, "RightCard"};
    /// The finger on the cards: its value is the card under it.
    Slider drag{*this, "drag", 0, 0};

    /// Call it once the cards are there; selects the first and reports it.
    void SetupCardScroll(int cards);

    // --- Selected by code, which reports nothing

    void DirectSelectCard(int index) { go(index, Way::Jump); }
    /// Card 0 enters anew.
    void SelectCard(int index) { go(index, index == 0 ? Way::Entrance : Way::Glide); }
    /// The arrows and the neighbours rest meanwhile.
    void ScrollToCardInTime(int index, double seconds);
    /// Ends that at once, on the selected card.
    void BreakScrollToCardInTime();

    // --- Selected by the player

    /// A step to a side; past the end it begins anew at the other.
    void OnClickLeftRightBtn(Direction direction);
    /// A card was selected by hand, or is the first one.
    Signal<int> OnSelectedCardChange;

private:
    void go(int index, Way way, double seconds = 0);
    void settle();
    void SetupLeftRightButton();
    void PlayBetSound();

    int cardCount = 0;
    std::vector<int> selectedCountPerCard;
};
