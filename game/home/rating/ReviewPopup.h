#pragma once

#include "shell/popups/PopupAnimation.h"

/// Asks the player to rate the game with one to five stars. The player can ignore the popup, and still use
/// the screen below it.
class ReviewPopup : public PopupAnimation {
public:
    /// `callback` receives 1 for four or five stars, and 0 for fewer. It isn't called if the player closes
    /// the popup without a rating.
    explicit ReviewPopup(Reply<int> callback);

    struct Star : Row {
        Button pickBtn{*this, "pickBtn"};
    };

    Text title{*this, "title", "rating_title"};
    /// Asks for a rating. When the player has picked a star, this text changes to a reply.
    Text SelectedFeedbackText{*this, "SelectedFeedbackText", "rating_message"};
    List<Star> stars{*this, "stars"};
    /// From 1 to 5; -1 until the player picks a star.
    Prop<int> selectedRating{*this, "selectedRating", -1};
    Button CloseBtn{*this, "CloseBtn"};

private:
    void onClickStar(int index);

    Reply<int> callback;
};
