#pragma once

#include "platform/App.h"
#include "records/GameTypes.h"
#include "records/LockedDealsData.h"
#include "records/PiggyBankResponseData.h"
#include "records/UserStats_Node.h"
#include "shared/session/DailyCounts.h"
#include "shared/session/PlayerIdentity.h"

#include <optional>
#include <string>
#include <string_view>

template <class T> class Pref;

/// State of one run of the game that all screens share: the match chosen, flags, and decoded records.
///
/// Fields start at these values with each run and are never stored. Records are stored by their setters.
class UserPrefs : public PlayerIdentity, public DailyCounts {
public:
    /// A match or the search for one is on screen; popups from outside wait for its end.
    bool IsGameRunning = false;
    /// Power aims won for the next match, which takes them over.
    int Total_PowerAim = 0;
    /// The match's database says that it is connected.
    bool DbOnline = true;

    // --- Screens

    /// Page that the home screen opens on; 2 is home.
    int TabNumber = 2;
    /// Page that the shop opens on: 0 coins, 1 gems.
    int ShopType = 0;
    LeagueEnum LeagueType = LeagueEnum::LEAGUEBOARD;
    int MainMenuShownCount = 0;
    /// Whose turn it is on this visit to stand in the place they share at home: 0 the one-time offer's, 1 the
    /// locked deals', -1 nobody's, since there aren't both.
    int LastShownSaleOrLockedDeal = -1;
    bool isLeaguePopupShowing = false;
    bool OnlinePlayersCountDataReceivedSucessfully = false;
    /// How often this run has asked for the number of players online.
    int onlinePlayersCountRunThreshold = 0;

    // --- Adverts between matches; times in Unix milliseconds, 0 for none yet

    int64_t SessionStartTime = 0;
    int64_t LastInterstitialShown = 0;
    /// Least milliseconds between two adverts, and from the start to the first.
    int64_t InterstitialInterval = 60000;
    int64_t SessionInterstitialInterval = 45000;
    /// The next offline match may end with one.
    bool CanShowInterstitial = false;
    bool isFirstInterstitialShown = false;
    bool isRemoveAdsPopupShown = false;
    bool UserCameBackFromGAmeScreen = false;

    // --- Tutorials, the first and the second

    /// Whether it is still due: for players who have played nothing, until it is set to false.
    bool Tutorial();
    bool Tutorial2();
    /// One of them is due for a player who is not a developer. Unlike those two, asking changes nothing.
    bool isNewPlayer();
    void SetTutorial(bool due);
    void SetTutorial2(bool due);
    /// Developers get the tutorials once in this run, whatever they have played.
    bool enableTutorial_session = false;

    // --- App update found in the store

    bool IS_ANDROID_UPDATE_AVAILABLE = false;
    int UPDATE_VERSION = -1;

    // --- The player's statistics

    /// The record as last decoded or set; empty until somebody asks for it.
    std::optional<UserStats_Node> nodeY;
    /// The record. A new player's where none is stored, or an unreadable one.
    UserStats_Node& PlayerStats();
    /// Stores the record and keeps it. With nothing, the stored one is decoded anew next time.
    void SetPlayerStats(std::optional<UserStats_Node> stats);
    /// Stores it as it is, after a change in place.
    void StorePlayerStats();

    /// Experience that each level needs, by its number as text. The built-in table where the one received
    /// can't be read.
    static TextMap<int> XpList();

    // --- Piggy bank and locked deals: the server's last answers

    /// Null where none is stored, or an unreadable one.
    LockedDealsData* SavedLockedDealsData();
    void SetSavedLockedDealsData(std::optional<LockedDealsData> deals);
    void ResetLockedDealData();
    bool IsAllDealsClaimed();

    /// Null where none is stored, or an unreadable one.
    PiggyBankResponseData* SavedPiggyBankData();
    void SetSavedPiggyBankData(std::optional<PiggyBankResponseData> bank);
    bool IsAllPiggyBankClaimed();
    bool IsCurrentPiggyBankisFull();

    // --- Tools

    /// Sets a field of this class by its name: a number, true or false, a text, or the member of an enum by
    /// name. False, and nothing changed, for an unknown field or a value that it can't take.
    bool set(std::string_view field, std::string_view value);

private:
    bool hasPlayed();
    bool isTutorialDue(bool& shown, const Pref<bool>& stored);

    bool _tutorialShown = false, _tutorialShown2 = false;
    std::optional<LockedDealsData> savedlockedDealsData;
    std::optional<PiggyBankResponseData> savedPiggyBankData;
};

/// The session state of the running game.
inline UserPrefs& userPrefs() { return app().the<UserPrefs>(); }
