#include "online/search/TimeoutPopup.h"

#include "backend/login/LoginPopup.h"
#include "shared/Formatter.h"
#include "shared/prefs/RewardPrefs.h"

TimeoutPopup::TimeoutPopup(Reply<Answer> done) : PopupAnimation("TimeoutPopup"), done(std::move(done)) {
    message.term(chosenMatch().IsGame2VS2() ? "quickMatchRetry_new" : "quickMatchRetry");
    if (isPair) againText.term("HOME");
    ContinueSearch.onClick = [this] { leave(Answer::ContinueSearch); };
    PlayWithBots.onClick = [this] { leave(Answer::PlayWithBots); };
    LoginBtn.onClick = [this] { leave(Answer::SignIn); };
    LoginBtn.show(LoginPopup::isWorthOffering());
    Get_Gem.term("GET_FB_BONUS", {{"X", Formatter::AbbreviateNumber(Prefs::FB_Login_Gem)}});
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
