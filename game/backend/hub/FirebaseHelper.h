#pragma once

#include "backend/cloud/Cloud.h"
#include "backend/hub/Linking.h"
#include "backend/hub/SignInState.h"
#include "records/PlayerStatus.h"
#include "shared/services/Backend.h"

class Loading;
enum class GameModeEnum : int32_t;
struct DynamicLinkComponents;
struct Invitation;
struct PushMessage;

/// The answer of every sign-in: the account's user record as JSON text, or none.
using SuccessAction = Reply<std::string>;

/// What the server drops for a player, once.
struct EventData {
    struct PiggyBankEventData {
        int c = 0;     ///< coins that went into the piggy bank
        std::string i; ///< the match they came from, "<shard>/<match>"

        template <class Me> static inline const Field<Me> fields[] = {{"c", &Me::c}, {"i", &Me::i}};
    };
    std::optional<PiggyBankEventData> p;

    template <class Me> static inline const Field<Me> fields[] = {{"p", &Me::p}};
};

/// The role of who shows the result of a match that ended without the player, when its turn has come.
class AwayResults {
public:
    virtual ~AwayResults() = default;
    /// Terms, and the prize as it is to be shown.
    virtual void queue(const std::string& title, const std::string& message, const std::string& button,
                       const std::string& prize) = 0;
};

/// The hub of all that concerns the player's account. Each family of its operations has a source file of its
/// own.
///
/// Nothing here waits: who must, hands in an `ask`.
class FirebaseHelper : public Object, public Account, public Presence, public SignInGift {
public:
    FirebaseHelper();

    // --- Start-up: FirebaseHelper.cpp

    /// Opens the way to the server; with the first frame at the latest, and once.
    void init();
    bool isInitiated = false;
    /// The game is put away.
    bool isPause = false;

    std::string getCurrentUserId() const override;
    static DatabaseReference setDbUrl(std::string_view address) { return cloud().database(address); }

    /// Every half hour, while `isLogged`.
    Event<> onPartnerRefresh;

    // --- Who is signed in, and user records: UserRecord.cpp

    SignInState signInState() const;
    bool isUserLoggedIn() const { return signInState().isLoggedIn(); }
    bool isUserFbLoggedIn() const { return signInState().isWith(AuthUser::SocialNetwork); }
    bool isUserAppleLoggedIn() const { return signInState().isWith(AuthUser::Apple); }
    bool isUserGuestLoggedIn() const { return signInState().isGuest(); }
    /// Signed in, and no social login waits to be linked.
    bool isLogged() const;
    /// Of the stored record; a guest's without one.
    static std::string getProvider();

    /// Writes the signed-in player's record.
    void updtateUse(const AuthUser& userData, SuccessAction success);
    /// Edits the profile, here too once it is kept; answers whether it is.
    void updateUserInfo(const std::string& name, const std::string& imageUrl,
                        const std::string& selectedCountry, Reply<bool> done);
    // Of any player. Nothing where there is none, or it can't be had.
    void getUserInfo(const std::string& userId, Reply<std::optional<AuthUser>> done);
    void FetchUsersData(const std::string& uid, Reply<std::string> done);
    void getStatsWithUserId(const std::string& userId, Reply<std::optional<UserStats_Node>> done);

    /// The last sign-in has made the account's record; the home screen takes it back.
    bool isNewUser = false;
    bool isfirstSessionDone = true;
    void beginFirstSession() override { isfirstSessionDone = false; }

    // --- Signing in and out: SignIn.cpp

    /// Does at a start what `signInState().route()` asks, and goes on with it in the background; it changes
    /// no scene. A device that has never had an account gets a guest's, as soon as it has a line.
    ///
    /// Answers when the first try has ended. Who asks for that calls `resume`; else it is done here.
    void resumeSignIn(Reply<> tried = {});
    /// `onStartUp` for who is signed in, unless this run has had that or a fresh sign-in.
    void resume(bool isDsFetched);
    /// The player wants a guest's account: he gets it now, or when there is a line. Answers after the first
    /// try.
    void playAsGuest(Reply<> tried);
    void loginAnonymouslyAsync(SuccessAction success);
    /// What the caller of a sign-in does with its answer: stores it and runs `onAuthProcessCompletion`. Says
    /// whether there was a record.
    bool completeSignIn(const std::string& record, const std::string& provider);
    /// Bring all features up to date with the account, by the ranks `AfterSignIn` and `AfterReturn`.
    void onAuthProcessCompletion(const std::string& provider);
    void onStartUp(bool isDsFetched);

    void doLogoutAuth(Reply<> signedOut);
    /// Forgets the account's records on this device, without signing out.
    void LogoutAllFromAllProvider();
    void signOutUser();

    void MarkePresence();
    void Current_Presence(int state) override;
    /// Shows the player as away.
    void CancelPresence();
    void UpdateFreeSocialFdCount();
    void SendLoginAnalyticsAndBigQuery(const std::string& provider);
    static void SendAppLaunchBigQueryData(const std::string& launchType);
    void SendGameLaunchBigQueryData();
    bool IsGameLaunchBigQueryDataSend = false;

    // --- Logins at the social network and at Apple: Linking.cpp

    /// Links the login to the account that is signed in, or signs in with it where there is none. When it
    /// leads to another account, the player may be asked which one he wants; no data when his own stays.
    void loginFacebookAsync(SuccessAction success, const std::string& accessToken);
    /// The same link for Apple, which tells the player's name only with the login.
    void linkApple(SuccessAction success, const Credential& credential, const AppleLogin& login);
    /// Leaves the account that is signed in, if it succeeds.
    void doSignInApple(const Credential& credential, SuccessAction success, const AppleLogin& login);

    /// Those of the user's logins that this device holds, as "1,2"; a guest's code for one that it doesn't.
    static std::string getAllProviders(const CloudUser& user, const std::string& provider);
    /// Makes or merges the record of who has just signed in or linked, and writes it.
    void onAuthSuccess(const CloudUser& user, SuccessAction success, const std::string& provider,
                       const std::string& userName = "");
    void writeNewUser(const AuthUser& userData, const CloudUser& user, SuccessAction success);
    static bool isLinkingToSameAccount(const std::string& providerUserId);

    /// Answers the account of an id at either provider; none where it has none, or that can't be read.
    void getUserIdFromMapping(const std::string& providerUserId, Reply<std::string> done);
    /// Writes those of the player's own that the server isn't known to have.
    void updateMapping();
    void mapUser();
    void ApplemapUser(const std::string& appleUserId);

    Linking linking{*this};

    // --- What a start does about those logins: Resuming.cpp

    /// With a second login the account goes on with that one; else the player is signed out.
    void signOutOrUnlinkFacebook();
    void signOrUnlinkFromApple();
    /// The device holds no Apple login any more.
    static void forgetApple();

    // --- The stats record: Stats.cpp

    /// Those of the account that is signed in have reached this device, in this run or an earlier one.
    bool areStatsLoaded() const;
    void checkIfStatsLoaded();
    void getAllStatsOnce() { loadStats(true); }
    /// Merges the server's record into the device's, and hands the server what the device has more of.
    void takeStats(const UserStats_Node& loaded);
    void AddStatsListener();
    void AddPassListener();

    void updateSoloModeStats() override;
    void updateChallengeModeStats() override;
    void UpdateWhatsNewValue(int value);
    void UpdateAssetsData();

    /// The account's record has been merged into the stored one.
    Event<> onStatsLoaded;
    /// Its balances, and its extras, are new there.
    Event<> set_Coin_Event, pass_Event;

    // --- Rewards and payments: Economy.cpp. The balances follow by `set_Coin_Event`.

    enum class Claim { Credited = 1, AlreadyClaimed, Failed };
    struct VideoReward {
        std::string message;
        Claim result = Claim::Failed;
        bool isGems = false;
    };
    /// `count` videos have been credited today. Answers within ten seconds; a later success still counts.
    void rewardVideoCompleted(Reply<VideoReward> done, int count);
    void DailyBonus(Reply<Claim> done);
    /// Answers the reply's code; 0 for a failed call.
    void ApplyPowerUp(Reply<int> done);
    /// Answers whether it is paid.
    void Call_EmojiClould(int index, const std::string& type, int go, Reply<bool> done);
    /// Answers a message and 200, 201 for one that was credited before, or 406.
    void PurchasedCoins(const Json& request, Reply<std::string, int> done);
    /// With the product's id: the store may be told that it is used up.
    Event<const std::string&> onPurchaseCredited;
    void Fire_GameXP(const Json& request);
    /// Gifts of a match, all of one kind. Answers whether they are paid.
    void onGiftsSent(const std::string& giftId, int count, Reply<bool> paid);

    void Add_FB_Gem_Listner(Reply<> known) override;
    void Claim_FB_Login_Gems(Reply<bool> granted) override;
    void UpdateNumberOfFacebookFriends(int friendsCount);

    // --- Messages between friends: Push.cpp. What waits, and who is challenged, is in `pushMessages()`.

    /// Gives this device a new token; friends' games learn of it when their next message is turned down.
    void UpdateFCM_Token();
    void OnTokenReceived(const std::string& token);
    void SendFcmToken(const std::string& token);
    /// Renews an old token, and sends one that the server hasn't got.
    void UpdateTokenAfterCertainDays();

    /// Answers when it is dealt with: false when the player joins a room, true when he stays.
    void showFcmMessages(const PushMessage& message, Reply<bool> stays = {});
    static void LoadFriendList();

    /// Reads it into `FriendTokens`.
    void FetchFriendsFcmToken(const std::string& uid, Reply<bool> known = {});
    // Nothing is sent to a friend whose token isn't known. They answer whether the relay has taken it.
    void SendOnlinePresenceFCM(const std::string& friendsId, Reply<bool> sent = {});
    void SendFriendRequestFCM(const std::string& friendsId, Reply<bool> sent = {});
    void SendChallengeCancelFCM(const std::string& friendsId, const std::string& roomId,
                                Reply<bool> sent = {});
    /// To the player's room, or to the side of it that `roomId` names.
    void ChallengedTo(const std::string& friendsId, Reply<bool> sent = {}, const std::string& roomId = {});

    // --- Invite links: Links.cpp. They come in, and wait, in `deepLinks()`.

    static DynamicLinkComponents CreateDynamicLinkComponents(const std::string& roomId, int betId,
                                                             GameModeEnum mode);
    /// Answers the link to share; an empty one when it can't be had.
    void CreateAndDisplayUnguessableShortLinkAsync(const std::string& roomId, int betId, GameModeEnum mode,
                                                   Reply<std::string> done);
    /// The home screen hands in its spinner at each of its starts.
    void fcmToken(Loading* spinner);
    void onDynamicLinkProcessing(const Invitation& invitation);
    /// Follows a link or a challenge.
    void joinRoom(const std::string& roomId, int privateRoomType);

    // --- Reminders of the gold room: GoldReminders.cpp

    /// With the place of the opening time in its list behind it.
    static constexpr const char* Gold_ChannelId = "GoldMode";
    /// The home screen has been reached; no reminder is scheduled before.
    bool isStartSetNotification = false;
    /// One for each time that the room still opens today, in place of the earlier ones. With `dateCheck`,
    /// only once a day.
    void SendGoldMode_Notification(bool dateCheck);
    void SendLocalNotificationSendGoldMode(int64_t fireTime, const std::string& channelId);

    // --- The match that the player is in, and events: Status.cpp

    DatabaseReference psNode() const;
    void getPsNodeData(Reply<Snapshot> done);
    /// Answers when it is removed or can't be; offline that may never be.
    void deletePsNode(Reply<> done = {});
    void ReConnectToOldGame(const PlayerStatus& ps);
    /// Of a private room; `kind` as in `UserPrefs::PrivateRoomType`.
    static DatabaseReference roomNode(int kind, std::string_view roomId);
    /// Forgets the private room that the player made last, and removes it where it still is.
    void removeRoomData();
    void showGameOverPopup(const std::optional<PlayerStatus>& ps);

    void AddEventListener();
    void RemoveEventListener() { _eventRef.stop(); }
    void ClearEventData(const std::string& child);
    Event<const EventData&> EventCallback;

private:
    void started() override { init(); }
    void paused(bool on) override;
    Routine FetchKestroData();
    void PostRequest(const std::string& address);
    void accountChanged();
    void connected();

    /// The player's own place in a database: `<node>/<uid>`. Nobody's is no place.
    DatabaseReference own(std::string_view database, std::string_view node) const;
    DatabaseReference ownStats() const;

    void becomeGuest();
    void writePresence();
    bool isGuestWanted = false, isGuestAsked = false;
    std::vector<Reply<>> guestAskers;
    std::optional<int> presence;

    friend class Linking;
    void followRoute();
    void endResuming();
    void resumeSocialSignIn();
    void OnCredentialState(std::optional<AppleSignIn::CredentialState> state);
    void keepOnly(const char* provider, std::function<void()> dropOther);
    Reply<> resumeAsker;
    bool isResumed = false;

    void loadStats(bool mayUpgrade);
    void updateStatastoNewVerion();
    void sendStats(bool campaign);
    Listening statsRef, passRef;
    int statsUnderWay[2] = {};

    void listenToGemStatus();
    Listening FBGEMSTATUS_Ref;
    std::vector<Reply<>> gemStatusAskers;
    std::vector<Reply<bool>> gemClaimers;

    Listening _eventRef;
    Listening connection;
};

/// That of the running game.
inline FirebaseHelper& hub() { return *find<FirebaseHelper>(); }
