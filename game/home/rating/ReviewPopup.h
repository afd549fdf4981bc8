#pragma once

#include "shell/popups/PopupAnimation.h"

/// Five stars to choose from, and a face that shows how the game takes it. They lie on a card above a
/// result's sides: its ways on stay open.
class ReviewPopup : public PopupAnimation {
public:
    /// `callback` gets 1 for four stars or five and 0 for fewer; nothing when the popup is closed before.
    explicit ReviewPopup(Reply<int> callback);

    struct Star : Row {
        Button pickBtn{*this, "pickBtn"};
    };

    Text title{*this, "title", "rating_title"};
    /// Asks for a star, and then answers it.
    Text SelectedFeedbackText{*this, "SelectedFeedbackText", "rating_message"};
    List<Star> stars{*this, "stars"};
    /// 1 to 5; -1 until a star is picked.
    Prop<int> selectedRating{*this, "selectedRating", -1};
    Button CloseBtn{*this, "CloseBtn"};

private:
    void onClickStar(int index);

    Reply<int> callback;
};
