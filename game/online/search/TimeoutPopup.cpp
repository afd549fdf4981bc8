#include "online/search/TimeoutPopup.h"

#include "backend/login/LoginPopup.h"
#include "shared/Formatter.h"
#include "shared/prefs/RewardPrefs.h"

TimeoutPopup::TimeoutPopup(Reply<Answer> onAnswer)
    : PopupAnimation("TimeoutPopup"), onAnswer(std::move(onAnswer)) {
    message.term(chosenMatch().IsGame2VS2() ? "quickMatchRetry_new" : "quickMatchRetry");
    if (isPair) againText.term("HOME"); // two friends can only start a new search together in their room
    ContinueSearch.onClick = [this] { closeWith(Answer::ContinueSearch); };
    PlayWithBots.onClick = [this] { closeWith(Answer::PlayWithBots); };
    LoginBtn.onClick = [this] { closeWith(Answer::SignIn); };
    LoginBtn.show(LoginPopup::canOfferLogin());
    Get_Gem.term("GET_FB_BONUS", {{"X", Formatter::AbbreviateNumber(Prefs::FB_Login_Gem)}});
    closeBtn.onClick = [this] { ClosePopup(); };
}

void TimeoutPopup::closeWith(Answer newAnswer) {
    answer = newAnswer;
    HideAnim();
}

void TimeoutPopup::destroyed() {
    PopupAnimation::destroyed();
    onAnswer(answer);
}
