#pragma once

#include "shell/popups/PopupAnimation.h"

/// Nobody was found to play with: what now?
class TimeoutPopup : public PopupAnimation {
public:
    enum class Answer { Closed, ContinueSearch, PlayWithBots };
    explicit TimeoutPopup(Reply<Answer> done = {});

    Text TitleText{*this, "TitleText", "serachTimeOut"}, message{*this, "message"};
    Text againText{*this, "againText", "Search_again"}, botsText{*this, "botsText", "Play_with_computer"};
    Button ContinueSearch{*this, "ContinueSearch"}, PlayWithBots{*this, "PlayWithBots"};
    Button closeBtn{*this, "closeBtn"};

private:
    void leave(Answer with);
    void destroyed() override;

    const Reply<Answer> done;
    Answer answer = Answer::Closed;
};
