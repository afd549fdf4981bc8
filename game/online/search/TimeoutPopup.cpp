#include "online/search/TimeoutPopup.h"

#include "shared/session/ChosenMatch.h"

TimeoutPopup::TimeoutPopup(Reply<Answer> done) : PopupAnimation("TimeoutPopup"), done(std::move(done)) {
    message.term(chosenMatch().IsGame2VS2() ? "quickMatchRetry_new" : "quickMatchRetry");
    ContinueSearch.onClick = [this] { leave(Answer::ContinueSearch); };
    PlayWithBots.onClick = [this] { leave(Answer::PlayWithBots); };
    closeBtn.onClick = [this] { ClosePopup(); };
}

void TimeoutPopup::leave(Answer with) {
    answer = with;
    HideAnim();
}

void TimeoutPopup::destroyed() {
    PopupAnimation::destroyed();
    done(answer);
}
