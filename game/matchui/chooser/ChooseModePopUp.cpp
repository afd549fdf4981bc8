#include "matchui/chooser/ChooseModePopUp.h"

#include "matchui/chooser/ChooserInfo.h"
#include "records/Room.h"
#include "shared/GameTerms.h"
#include "shared/prefs/FirstGamesPrefs.h"
#include "shared/services/Backend.h"
#include "shared/services/Toasts.h"
#include "shell/SceneManager.h"

using enum GameTypeEnum;
using enum GameModeEnum;

namespace {

constexpr double PageTurnSeconds = 0.1;

struct Heading {
    const char *term, *icon;
};

Heading headingOf(const ChosenMatch& match, bool isLocalChooser) {
    if (isLocalChooser && match.IsTeamUpMode()) return {"TEAMS", "team"};
    if (isLocalChooser || match.IsLocalType()) return {"LOCAL_Main_Menu", "friends"};
    if (match.GameType == MULTIPLAYER) return {"LIVE_MATCH_Main_Menu", "globe"};
    if (match.GameType != PRIVATE) return {"COMPUTER", "robot"};
    if (match.IsGame2VS2() && match.PrivateRoomType == Room::Pair) return {"2vs2", "team"};
    return {"PLAY_WITH_FRIENDS_PrivateRoom", "friends"};
}

} // namespace

ChooseModePopUp::ChooseModePopUp() : PopupAnimation("ChooseModePopUp") {
    panel1.CarromBWBtn.onClick = [this] { chooseVariant(BW); };
    panel1.FreeStyleBtn.onClick = [this] { chooseVariant(FREESTYLE); };
    panel1.DiscPoolBtn.onClick = [this] { chooseVariant(DISCPOOL); };
    panel1.togglesBtn.onChange = [this] {
        resetTimers();
        SetupHeader();
    };
    closeBtn.onClick = [this] { ClosePopup(); };
    infoBtn.onClick = [this] {
        bool hasTeamsPage = type == Local; // explains the team matches at one device, too
        parent()->make<ChooserInfo>(hasTeamsPage);
    };
}

void ChooseModePopUp::ShowPopup(int chooserType, ChosenMatch newMatch, Reply<ChosenMatch> callback,
                                std::optional<ChosenMatch> interruptedMatch) {
    Callback = std::move(callback);
    interrupted = std::move(interruptedMatch); // a private match that the player was setting up
    match = std::move(newMatch);
    Prefs::TutorialSession = false; // stops logging the first matches of a new player
    type = chooserType;
    panel1.togglesBtn.selectTab(type);
    dificultyPopup.hide();
    panel1.show();
    resetTimers();
    SetupHeader();
}

void ChooseModePopUp::SetupHeader() {
    auto heading = headingOf(match, type != Usual);
    title.term(heading.term);
    emblem = heading.icon;
    variant = match.GameMode;
    TXT_ComputerAlt.term(variantTerm(match.GameMode));
    sizeText = match.IsTeamUpMode() ? "2 vs 2" : "1 vs 1";
}

/// Shows beside each variant when it can next be played online, or until when.
void ChooseModePopUp::resetTimers() {
    auto* timers = find<LiveMatchTimers>();
    bool isPair = match.GameType == PRIVATE && match.PrivateRoomType == Room::Pair;
    bool isOnline = match.GameType == MULTIPLAYER || isPair;
    std::pair<GameModeEnum, VariantHours*> rows[] = {
        {BW, &panel1.BWMode}, {FREESTYLE, &panel1.FreestyleMode}, {DISCPOOL, &panel1.DiscpoolMode}};
    for (auto [variant, text] : rows) {
        // Classic carrom for two players can be played online at any hour, so no hours are shown for it.
        bool hasHours = timers && isOnline && (variant != BW || match.IsGame2VS2());
        text->show(hasHours);
        if (hasHours) timers->ResetUI(variant, match.GameVsType, *text);
    }
}

// --- A variant

void ChooseModePopUp::chooseVariant(GameModeEnum variant) {
    match.GameMode = variant;
    if (match.GameType == PRIVATE) return choosePrivate();
    if (match.GameType == MULTIPLAYER) return chooseLive();
    showPage(dificultyPopup);
}

void ChooseModePopUp::choosePrivate() {
    if (!hasInternet()) return showToast("check_your_internet_and_try_again");
    if (match.PrivateRoomType != Room::Pair) {
        // If the screen that opened this popup waits for the match, pass the match to it. Otherwise, open the
        // screen that creates a private room.
        HideAnim([match = match, callback = Callback] {
            auto* screens = find<PrivateMatchScreens>();
            if (callback.isWanted())
                callback(match);
            else if (screens)
                screens->Show_RoomCreatorPanel(match);
        });
        return;
    }
    // Two friends can play classic carrom as a team only at certain hours, but other variants at any hour.
    bool ignoresHours = match.GameMode != BW;
    if (!checkAvailable(match, ignoresHours)) return;
    HideAnim([match = match] {
        if (auto* screens = find<PrivateMatchScreens>()) screens->ShowTeamupModeScreen(match);
    });
}

void ChooseModePopUp::chooseLive() {
    if (!hasInternet()) return showToast("check_your_internet_and_try_again");
    if (checkAvailable(match)) sceneManager().GoToBetScene(match);
}

bool ChooseModePopUp::checkAvailable(const ChosenMatch& match, bool ignoresHours) {
    auto variant = match.GameMode;
    auto seats = match.GameVsType;
    if (variant == BW && !match.IsGame2VS2()) return true; // open at any hour
    auto* timers = find<LiveMatchTimers>();
    if (!timers || !timers->Active(variant, seats)) // the variant isn't offered at all
        showToast("Coming_Soon!");
    else if (!ignoresHours && !timers->GameModeStarted(variant, seats)) // closed at this hour
        timers->ShowGameModeWarningPopup(variant, seats);
    else
        return true;
    return false;
}

// --- Pages, and closing the popup

bool ChooseModePopUp::takesTouches() const {
    return !turning && app().time() >= ignoresTouchesUntil && PopupAnimation::takesTouches();
}

void ChooseModePopUp::showPage(Group& page) {
    turning = true;
    later("turn", PageTurnSeconds, [this, &page] {
        panel1.show(&page == &panel1);
        dificultyPopup.show(&page == &dificultyPopup);
        SetupHeader();
        turning = false;
        // Ignore touches for a moment. Otherwise the second tap of a double tap could start something on the
        // new page.
        ignoresTouchesUntil = app().time() + Show_Time;
    });
}

void ChooseModePopUp::ClosePopup() {
    if (!dificultyPopup.shown()) return HidePopup();
    dificultyPopup.ResetAnimation();
    showPage(panel1);
}

/// Closes the popup. If the player was setting up a private match, and then opened this popup for a local
/// match instead, they return to the private one.
void ChooseModePopUp::HidePopup() {
    if (!interrupted || !hasInternet()) return HideAnim();
    if (match.IsLocalType()) { // the first tab is still selected
        match = *interrupted;
        return choosePrivate(); // opens the private match, as if the player had just chosen it
    }
    // The player has switched to the tab for teams. Open the first screen of private matches instead.
    HideAnim([] {
        if (auto* screens = find<PrivateMatchScreens>()) screens->PrivateMatchBtn_OnClick();
    });
}
