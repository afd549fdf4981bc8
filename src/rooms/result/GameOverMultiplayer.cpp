/*
 * Plays the result of an online match as a list of timed cues. The constructor fills in both sides
 * and the texts; then Show works through the cues, some of which start routines that raise
 * received and grown from 0 to 1. setStatsInfo derives the visible coins and level from these two
 * and the account, so it can be called at any moment. Skipping plays the remaining cues at once.
 * Meanwhile SideChannels brings emoji and replay calls, and a change in an opponent's presence can
 * withdraw such a call.
 */
#include "rooms/result/GameOverMultiplayer.h"

#include "backend/hub/Addresses.h"
#include "backend/hub/FirebaseHelper.h"
#include "match/GameAudioHolder.h"
#include "online/hud/WayOut.h"
#include "online/link/RealTimeMultiplayer.h"
#include "online/talk/Emoji.h"
#include "shared/CommonUtill.h"
#include "shared/Formatter.h"
#include "shared/Seats.h"
#include "shared/XpBar.h"
#include "shared/prefs/OnlinePrefs.h"
#include "shared/prefs/SocialPrefs.h"
#include "shared/services/Analytics.h"
#include "shared/services/Clips.h"
#include "shared/services/RatingPrompt.h"
#include "shared/services/ShopRedirection.h"
#include "shared/session/LocalStorage.h"
#include "shared/session/UserPrefs.h"
#include "shell/SceneManager.h"

#include <algorithm>

// cues is computed from outcome, which must therefore stay declared before it in the class.
GameOverMultiplayer::GameOverMultiplayer(const GameManager& match, OnlineOutcome ended)
    : ResultScreen("GameOverMultiplayer"), outcome(std::move(ended)),
      cues(ResultShow::cues(outcome.hasWon, userPrefs().HasFourSeats(), outcome.isPrivate)) {
    userPrefs().IsGameRunning = false;
    Prefs::LastChatData = "";
    match.reports.completedOnline(outcome.hasWon, outcome.winAmount);

    newLevel.hide();
    skipBtn.onClick = [this] { endShow(); };
    ReplayBtn.onClick = [this] { outcome.isPrivate ? sharing.GenericShare() : ReplayBtn_OnClick(); };
    // The sides come first: announce takes names from them, and followOpponents needs the players
    // they register and the marks of those who left.
    showSide(golProfileI, outcome.winners, match);
    showSide(golProfileJ, outcome.losers, match);
    announce();
    setStatsInfo();
    offerEmoji();
    followOpponents();
    hub().set_Coin_Event.connect(this, [this] { setStatsInfo(); });
}

// with.seats must not be empty. Its first seat tells whose part of the match's outcome applies and
// becomes the side itself; another seat becomes the partner.
void GameOverMultiplayer::showSide(Side& side, const OnlineOutcome::Side& with, const GameManager& match) {
    auto potted = match.outcome().sides[match.rules.match.isBlackSeat(with.seats.front()) ? 0 : 1];
    potted.seats = with.seats;
    fill(side, potted, match.players);
    side.streak.term("Matches_won_in_a_row", {{"X", std::to_string(with.streak)}});
    side.streak.show(with.streak > 1);

    for (int seat : with.seats)
        players[size_t(seat)] = seat == with.seats.front() ? &static_cast<Player&>(side) : &side.partner;
    for (int seat : with.left) {
        auto& player = *players[size_t(seat)];
        player.Left_txt.show();
        auto& seats = localStorage().node_P;
        // Without four seats the records are numbered closer together: seat 2 has record 1.
        auto* record = seats ? seats->player(userPrefs().HasFourSeats() ? seat : seat / 2) : nullptr;
        if (record && record->total_heart >= ConstantsMp::HEARTS) player.Left_txt.term("out");
    }
}

void GameOverMultiplayer::announce() {
    isCheerful = outcome.hasWon;
    WinnerTxt.term(outcome.hasWon ? "You_Win" : "You_Lose");
    WinAmount = Formatter::AbbreviateNumber(outcome.winAmount);
    Win_XP = "+" + std::to_string(outcome.winXP) + " XP";
    Win_XP.show(outcome.winXP > 0);

    sharing.replacesReplay = outcome.isPrivate;
    if (outcome.isPrivate) ReplayText.term("Share_Main_Menu");
    // A winner can share after either kind of match, a loser only after a private one and with
    // fewer buttons.
    if (outcome.hasWon)
        sharing.offer("Share_Link_By_Winner", {{"X_Name", golProfileJ.name.text()}});
    else if (outcome.isPrivate) {
        sharing.offer("I_just_played_a_match_against_X_Name_Lets_play_together_link",
                      {{"X_Name", golProfileI.name.text()}});
        sharing.FacebookBtn.hide();
        sharing.FbShareBtn.hide();
    }
}

// --- The show

Routine GameOverMultiplayer::Show() {
    playClip(Clip::Swoosh);
    const double begun = app().time();
    while (nextCue < cues.size()) {
        // Times count from the start of the show, so delays don't add up: a cue at 2.0 waits 0.7
        // when 1.3 seconds have passed.
        co_await seconds(begun + cues[nextCue].at - app().time());
        // nextCue moves on before the cue plays, so endShow takes up with the following one and
        // plays none twice.
        play(cues[nextCue++].what);
    }
}

void GameOverMultiplayer::play(ResultShow::Moment moment) {
    switch (moment) {
    case ResultShow::Sides:
        return enter(1);
    case ResultShow::Blow:
        return enter(2);
    case ResultShow::Crown:
        return enter(3);
    case ResultShow::Emoji:
        canTalk = true;
        return;
    case ResultShow::Coins:
        return run("collect", collect());
    case ResultShow::Experience:
        experienceFlies = true;
        return;
    case ResultShow::Growth:
        experienceFlies = false;
        return run("grow", grow());
    case ResultShow::Streak:
        if (!golProfileJ.streak.shown()) return;
        golProfileJ.isStreakBroken = true;
        return playClip(Clip::Swoosh);
    case ResultShow::End:
        // Show is still running during its own last cue, so the button follows the celebration
        // instead.
        skipBtn.show(newLevel.shown());
        return later("ShowRatingPopup", 1, [this] { ShowRatingPopup(); });
    }
}

/// All is at once as the show would leave it.
void GameOverMultiplayer::endShow() {
    endCelebration();
    stop("Show");
    while (nextCue < cues.size()) play(cues[nextCue++].what);
    // The cues just played may have started collect, so it is stopped after them and not before.
    stop("collect");
    coinsFly = false;
    received = 1;
    if (reached()) { // or it still grows when the account's record has come
        stop("grow");
        grown = 1;
    }
    // This may bring a new level and its celebration. skipBtn is then back, and the next tap ends
    // that.
    setStatsInfo();
}

/// The coins fly to the player's own, which count them.
Routine GameOverMultiplayer::collect() {
    constexpr double FirstArrives = 0.6, AllArrive = 0.7;
    coinsFly = true;
    // The count begins when the first coins arrive, so coinsFly lasts about 1.3 seconds in all.
    co_await seconds(FirstArrives);
    if (auto* sounds = find<GameAudioHolder>()) sounds->CoinCollect();
    co_await count(&GameOverMultiplayer::received, AllArrive);
    coinsFly = false;
}

Routine GameOverMultiplayer::grow() {
    // Until the new standing is known the old one stays on the screen, and grown stays 0.
    co_await until([this] { return reached().has_value(); });
    co_await count(&GameOverMultiplayer::grown, 0.9);
}

// Raises the given part evenly and redraws on each frame: after half the length it is 0.5. The min
// makes it end at exactly 1, and a part already there is left alone.
Routine GameOverMultiplayer::count(double GameOverMultiplayer::*part, double length) {
    for (double begun = app().time(); this->*part < 1;) {
        this->*part = std::min(1.0, (app().time() - begun) / length);
        setStatsInfo();
        co_await nextFrame();
    }
}

/// Where the match has brought the player, unless that isn't known yet.
std::optional<Standing> GameOverMultiplayer::reached() const {
    // Level 0 stands for unknown. If only the start is known, the account counts once the match is
    // booked in it; before that its old standing would pass for the new one.
    if (outcome.after.level) return outcome.after;
    auto& account = userPrefs().PlayerStats().multiplayerStats;
    if (outcome.before.level && !outcome.isBookedIn(account)) return {};
    return Standing{std::max(1, account.level), account.xp};
}

void GameOverMultiplayer::setStatsInfo() {
    auto& account = userPrefs().PlayerStats().multiplayerStats;
    auto won = outcome.hasWon ? outcome.winAmount : 0;
    // Say the player had 1000 and won 200. Once booked, the account has 1200, and with received at
    // 0.5 missing is 100, which shows 1100. Not yet booked it has 1000, missing is 100 - 200 =
    // -100, and again 1100 is shown. So the booking may come at any time without a jump.
    auto missing = int64_t(won * (1 - received)) - (outcome.isBookedIn(account) ? 0 : won);
    coins = Formatter::AbbreviateNumber(std::max<int64_t>(0, account.totalCoins - missing));
    gems = Formatter::AbbreviateNumber(std::max(0ll, account.totalGems));

    auto to = reached();
    // Shows the start while the end is unknown, a point between them when both are known, and the
    // end at once when there is no start.
    auto now = !to ? outcome.before : outcome.before.level ? onTheWay(outcome.before, *to, grown) : *to;
    XpBar bar(now.level, now.xp);
    level.xp = bar.text;
    level.xpProgress = bar.filled;
    // Compared before the level is overwritten. Filling it in for the first time, with grown still
    // 0, is no rise and isn't celebrated.
    bool hasRisen = grown > 0 && now.level > level.level;
    level.level = now.level;
    (outcome.hasWon ? golProfileI : golProfileJ).level = now.level;
    if (hasRisen) celebrate(now.level);
}

void GameOverMultiplayer::celebrate(int reached) {
    newLevel.level = reached;
    newLevel.show();
    skipBtn.show();
    playClip(Clip::LevelIngame);
    // Another level within the 2.5 seconds starts them anew, or the earlier call would hide it too
    // soon.
    cancel("endCelebration");
    later("endCelebration", 2.5, [this] { endCelebration(); });
}

void GameOverMultiplayer::endCelebration() {
    newLevel.hide();
    // While the show runs there is still something to skip, so the button stays.
    skipBtn.show(isRunning("Show"));
}

/// After a good match, unless there is something better to do: to enjoy a new level, or to play once more.
void GameOverMultiplayer::ShowRatingPopup() {
    bool isGoodMoment = outcome.hasWon && !outcome.isPrivate && !outcome.losers.hasLeft() &&
                        outcome.after.level == outcome.before.level && !isRematchWanted &&
                        ReplayBtn.interactable && !isLeaving;
    if (auto* prompt = find<RatingPrompt>(); prompt && isGoodMoment) prompt->ShowReviewPopup();
}

// --- What the players say to it

void GameOverMultiplayer::offerEmoji() {
    // The free ones are known to the oldest games.
    static constexpr int free[] = {1, 2, 5, 6, 3, 9}, paid[] = {31, 36, 35, 32, 34, 33};
    auto* talk = find<SideChannels>();
    emojiContainer.show(talk != nullptr);
    if (!talk) return;
    // One set is offered, not both. The paid one also needs canBeSeen to agree, whatever this
    // player has.
    bool arePaid = (Prefs::EmojiGo || userPrefs().HasFourSeats()) && talk->canBeSeen(SideChannels::FirstPaid);
    for (int index : arePaid ? paid : free)
        emojiContainer.add(index, true).button.onClick = [this, index] { OnEmojiClicked(index); };
    talk->onChat.connect(this, [this](int index, int seat) { ShowEmoji(index, seat); });
}

void GameOverMultiplayer::OnEmojiClicked(int index) {
    auto* talk = find<SideChannels>();
    // Tested before the paid path, so that nothing is paid for when there is no connection to send
    // it over.
    if (!talk || !talk->isConnected()) return;
    if (index < SideChannels::FirstPaid) return sendEmoji(index);
    Emoji::SendPaidEmoji(index, true, {this, [this, index] { sendEmoji(index); }});
}

void GameOverMultiplayer::sendEmoji(int index) {
    if (auto* talk = find<SideChannels>()) talk->sendChatUpdates(index);
    logEvent("emojis_go_count", {{"count", std::to_string(++totatEmojiSend)}});
    // The player sees his own emoji directly, without the channel bringing it back.
    ShowEmoji(index, localStorage().online_me_playerIndex);
}

void GameOverMultiplayer::ShowEmoji(int index, int seat) {
    // seat must be 0 to 3, or at throws. A seat without a player is null and passed over.
    if (auto* player = players.at(size_t(seat))) Emoji::say(player->bubble, index);
}

// --- Opponents: who goes home, and who wants to play once more

/// After a private match everybody goes home, and nobody waits.
void GameOverMultiplayer::followOpponents() {
    if (outcome.isPrivate) return;
    if (auto* talk = find<SideChannels>()) {
        talk->onReplayCall.connect(this, [this] { ShowReplayCall(); });
        // A call made before this screen was connected is known only from the flag.
        if (talk->isReplayWanted) ShowReplayCall();
    }
    static constexpr int InAMatch = 2;
    for (int seat = 0; seat < 4; ++seat) {
        auto* player = players[size_t(seat)];
        auto key = Seats::getPlayerId_ToString(seat, userPrefs().HasFourSeats());
        auto uid = localStorage().get_Oppenent_UserId(key);
        // Seats without a player, with one who has already left or without a user id have no
        // presence to follow.
        if (!player || player->Left_txt.shown() || uid.empty()) continue;
        auto place = hub().setDbUrl(addresses().PresenceUrl) / "P" / uid;
        presences.push_back(place.listen(this, [this, player](const Snapshot& presence) {
            // A failed reading tells nothing about the player, so his last known state stays.
            if (!presence.ok()) return;
            // enterLobby reports the same 2 for this player. Any other value, or none, counts as
            // gone.
            player->hasGone = presence.as<int>() != InAMatch;
            if (player->hasGone) endReplayCall();
        }));
    }
}

void GameOverMultiplayer::ShowReplayCall() {
    (outcome.hasWon ? golProfileJ : golProfileI).bubble.showChat("Wants_to_play_again", 6);
    ReplayText.term("Rematch");
    isRematchWanted = true;
    // So long he looks for a match.
    cancel("endReplayCall");
    // A repeated call cancels the earlier end and gets the full time again.
    later("endReplayCall", Prefs::SearchTime, [this] { endReplayCall(); });
}

// May run without a call to end. After a private match nothing leads here, so the button keeps its
// Share_Main_Menu.
void GameOverMultiplayer::endReplayCall() {
    ReplayText.term("REPLAY");
    isRematchWanted = false;
}

// --- Ways out

void GameOverMultiplayer::goHome() {
    if (isLeaving) return;
    isLeaving = true;
    // A replay chosen less than a second ago would otherwise still open a match on the way home.
    cancel("ReplayContinue");
    if (auto* link = find<RealTimeMultiplayer>()) link->UserLeftGame();
    auto* way = find<WayOut>();
    (way ? *way : make<WayOut>()).GotoHome();
}

void GameOverMultiplayer::ReplayBtn_OnClick() {
    if (isLeaving) return;
    auto fee = CommonUtill::getCoinFromBetId(Prefs::Selected_BetID).value_or(0);
    if (!canPay(ShopRedirection::Currency::Coins, fee)) return;
    // Disabled for the second of waiting, so that another tap can't ask for a second replay.
    ReplayBtn.interactable = false;
    if (auto* talk = find<SideChannels>()) talk->MarkReplay();
    // The opponent should have a moment to see it.
    later("ReplayContinue", 1, [this] { ReplayContinue(); });
}

void GameOverMultiplayer::ReplayContinue() {
    // If the match can't be opened, both ways out work again.
    isLeaving = sceneManager().GoToOnlineMatch();
    ReplayBtn.interactable = !isLeaving;
}
