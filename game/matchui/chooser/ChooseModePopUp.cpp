#include "matchui/chooser/ChooseModePopUp.h"

#include "matchui/chooser/ChooserInfo.h"
#include "shared/GameTerms.h"
#include "shared/prefs/FirstGamesPrefs.h"
#include "shared/services/Backend.h"
#include "shared/services/Toasts.h"
#include "shared/session/ChosenMatch.h"
#include "shell/SceneManager.h"

using enum GameTypeEnum;
using enum GameModeEnum;

namespace {

constexpr double TurnTime = 0.1;

struct Heading {
    const char *term, *sign;
};

Heading headingOf(bool isLocalChooser) {
    auto& chosen = chosenMatch();
    if (isLocalChooser && chosen.IsTeamUpMode()) return {"TEAMS", "team"};
    if (isLocalChooser || chosen.IsLocalType()) return {"LOCAL_Main_Menu", "friends"};
    if (chosen.GameType == MULTIPLAYER) return {"LIVE_MATCH_Main_Menu", "globe"};
    if (chosen.GameType != PRIVATE) return {"COMPUTER", "robot"};
    if (chosen.IsGame2VS2() && chosen.PrivateRoomType == 1) return {"2vs2", "team"};
    return {"PLAY_WITH_FRIENDS_PrivateRoom", "friends"};
}

} // namespace

ChooseModePopUp::ChooseModePopUp() : PopupAnimation("ChooseModePopUp") {
    panel1.CarromBWBtn.onClick = [this] { choose(BW); };
    panel1.FreeStyleBtn.onClick = [this] { choose(FREESTYLE); };
    panel1.DiscPoolBtn.onClick = [this] { choose(DISCPOOL); };
    panel1.togglesBtn.onChange = [this] {
        resetTimers();
        SetupHeader();
    };
    closeBtn.onClick = [this] { ClosePopup(); };
    infoBtn.onClick = [this] { parent()->make<ChooserInfo>(type == Local); };
}

void ChooseModePopUp::ShowPopup(int chooserType, bool ignortype, Reply<> callback) {
    auto& chosen = chosenMatch();
    Callback = std::move(callback);
    Prefs::TutorialSession = false;
    fromPrivate = chosen.GameType == PRIVATE;
    if (!ignortype) chosen.GameType = chooserType == Usual ? COMPUTER : LOCAL;
    type = chooserType;
    panel1.togglesBtn.open(type);
    dificultyPopup.hide();
    panel1.show();
    resetTimers();
    SetupHeader();
}

void ChooseModePopUp::SetupHeader() {
    auto& chosen = chosenMatch();
    auto head = headingOf(type != Usual);
    title.term(head.term);
    emblem = head.sign;
    variant = chosen.GameMode;
    TXT_ComputerAlt.term(termOf(chosen.GameMode));
    sizeText = chosen.IsTeamUpMode() ? "2 vs 2" : "1 vs 1";
}

void ChooseModePopUp::resetTimers() {
    auto& chosen = chosenMatch();
    auto* timers = find<LiveMatchTimers>();
    bool isOnline =
        chosen.GameType == MULTIPLAYER || (chosen.GameType == PRIVATE && chosen.PrivateRoomType == 1);
    std::pair<GameModeEnum, VariantHours*> rows[] = {
        {BW, &panel1.BWMode}, {FREESTYLE, &panel1.FreestyleMode}, {DISCPOOL, &panel1.DiscpoolMode}};
    for (auto [variant, text] : rows) {
        // Classic carrom of two players is always open.
        bool timed = timers && isOnline && (variant != BW || chosen.IsGame2VS2());
        text->show(timed);
        if (timed) timers->ResetUI(variant, *text);
    }
}

// --- A variant

void ChooseModePopUp::choose(GameModeEnum variant) {
    auto& chosen = chosenMatch();
    chosen.GameMode = variant;
    if (chosen.GameType == PRIVATE) return choosePrivate(variant);
    if (chosen.GameType == MULTIPLAYER) return chooseLive(variant);
    if (type == Usual) return turnTo(dificultyPopup);
    StartMatch();
}

void ChooseModePopUp::choosePrivate(GameModeEnum variant) {
    auto& chosen = chosenMatch();
    chosen.RoomMode = variant;
    if (!isInternetThere()) return showToast("check_your_internet_and_try_again");
    if (chosen.PrivateRoomType != 1) {
        HideAnim([callback = Callback] {
            auto* roads = find<PrivateMatchRoads>();
            if (callback.isWanted())
                callback();
            else if (roads)
                roads->Show_RoomCreatorPanel();
        });
        return;
    }
    if (!isOpen(variant)) return;
    HideAnim([] {
        if (auto* roads = find<PrivateMatchRoads>()) roads->ShowTeamupModeScreen();
    });
}

void ChooseModePopUp::chooseLive(GameModeEnum variant) {
    if (!isInternetThere()) return showToast("check_your_internet_and_try_again");
    if (isOpen(variant)) sceneManager().GoToBetScene();
}

bool ChooseModePopUp::isOpen(GameModeEnum variant) {
    if (variant == BW && !chosenMatch().IsGame2VS2()) return true;
    auto* timers = find<LiveMatchTimers>();
    if (!timers || !timers->Active(variant))
        showToast("Coming_Soon!");
    else if (!timers->GameModeStarted(variant))
        timers->ShowGameModeWarningPopup(variant);
    else
        return true;
    return false;
}

void ChooseModePopUp::StartMatch() {
    if (!isStarting) isStarting = ChooserDificultyPanel::LoadGamePlay();
}

// --- Pages, and the way out

bool ChooseModePopUp::takesTouches() const {
    return !turning && app().time() >= touchableFrom && PopupAnimation::takesTouches();
}

void ChooseModePopUp::turnTo(Group& page) {
    turning = true;
    later("turn", TurnTime, [this, &page] {
        panel1.show(&page == &panel1);
        dificultyPopup.show(&page == &dificultyPopup);
        SetupHeader();
        turning = false;
        // The second tap of a hurried finger finds nothing to start here.
        touchableFrom = app().time() + Show_Time;
    });
}

void ChooseModePopUp::ClosePopup() {
    if (!dificultyPopup.shown()) return HidePopup();
    dificultyPopup.ResetAnimation();
    turnTo(panel1);
}

/// A choice that interrupted a private match leads back to it.
void ChooseModePopUp::HidePopup() {
    auto& chosen = chosenMatch();
    if (type == Usual || !fromPrivate || !isInternetThere()) return HideAnim();
    if (chosen.IsLocalType()) {
        chosen.GameType = PRIVATE;
        chosen.GameMode = chosen.RoomMode;
        return choosePrivate(chosen.RoomMode);
    }
    HideAnim([] {
        if (auto* roads = find<PrivateMatchRoads>()) roads->PrivateMatchBtn_OnClick();
    });
}
