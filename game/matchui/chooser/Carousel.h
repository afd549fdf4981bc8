#pragma once

#include "platform/Controls.h"

#include <vector>

/// A carousel: a row of cards with the selected card in the middle. The player drags the row, or taps an
/// arrow or a neighbouring card.
///
/// This class knows which card is selected. QML draws and moves the cards.
class CardScrollRect : public Group {
public:
    enum Direction { LEFT = -1, RIGHT = 1 };

    CardScrollRect(Node& parent, const char* name);

    /// How the row moves to the selected card.
    enum class Movement {
        Jump,
        Glide,
        Sweep,   ///< in `seconds`, past all cards between
        Entrance ///< from the side, as if the row were new
    };

    /// Despite its name, true if each card has its own music, which replaces the music of the home screen.
    Prop<bool> doScaling{*this, "doScaling", false};
    /// True if the arrows stop at the first and the last card. If `doScaling` is true, they always do.
    bool hasEnds = false;
    /// The city whose music each card plays, as an index in `BetRoomItemList`. If empty, the card's own index
    /// is used.
    std::vector<int> musicCities;
    Prop<int> selectedCardIndex{*this, "selectedCardIndex", -1};
    Prop<Movement> movement{*this, "movement", Movement::Jump};
    Prop<double> seconds{*this, "seconds", 0};
    /// Increases with each movement of the row that isn't a drag. QML animates the movement then.
    Prop<int> ways{*this, "ways", 0};

    Button LeftButton{*this, "LeftButton"}, RightButton{*this, "RightButton"};
    /// The cards beside the selected one. A tap selects them.
    Button LeftCard{*this, "LeftCard"}, RightCard{*this, "RightCard"};
    /// Lets the player drag the row. The value is the index of the card in the middle.
    Slider drag{*this, "drag", 0, 0};

    /// Sets the number of cards, once the list is filled. Selects the first card and emits
    /// `OnSelectedCardChange`.
    void SetupCardScroll(int cards);

    // --- Selection by code, without `OnSelectedCardChange`

    void DirectSelectCard(int index) { moveTo(index, Movement::Jump); }
    /// Scrolls to a card. For card 0, the whole row slides in from the side instead.
    void SelectCard(int index) { moveTo(index, index == 0 ? Movement::Entrance : Movement::Glide); }
    /// Scrolls to a card in the given time. Arrows and neighbouring cards are disabled meanwhile.
    void ScrollToCardInTime(int index, double seconds);
    /// Ends the timed scrolling at once, on the selected card.
    void BreakScrollToCardInTime();

    // --- Selection by the player

    /// Selects the card to the left or right. After the last card comes the first one.
    void OnClickLeftRightBtn(Direction direction);
    /// Emitted when the player has selected a card, and for the first card of a new row.
    Signal<int> OnSelectedCardChange;

private:
    void moveTo(int index, Movement movementKind, double seconds = 0);
    void finishDrag();
    void SetupLeftRightButton();
    void PlayBetSound();

    int cardCount = 0;
    std::vector<int> selectedCountPerCard;
};
