#include "competition/partner/KestroManager.h"

#include "competition/partner/KestroPopups.h"
#include "competition/partner/KestroTime.h"
#include "platform/Characters.h"
#include "platform/CleanLine.h"
#include "platform/Device.h"
#include "platform/Json.h"
#include "platform/Numbers.h"
#include "platform/Texts.h"
#include "records/MultiplayerStats_Node.h"
#include "shared/CommonUtill.h"
#include "shared/Url.h"
#include "shared/prefs/CompetitionPrefs.h"
#include "shared/services/Analytics.h"
#include "shared/services/Backend.h"
#include "shared/services/Toasts.h"
#include "shared/session/PlayerIdentity.h"
#include "shared/session/PlayerStats.h"
#include "shell/waiting/Ask.h"

namespace {

constexpr size_t MaxBytes = 2'000'000;
constexpr int Unauthorized = 401, TimedOut = 408, AlreadyJoined = 409, TooManyRequests = 429;

std::string currentUserId() {
    auto* account = find<Account>();
    return account ? account->getCurrentUserId() : "";
}

/// Removes the quotes around a text that is stored as JSON.
std::string unquoted(std::string text) {
    while (text.starts_with('"')) text.erase(0, 1);
    while (text.ends_with('"')) text.pop_back();
    return text;
}

constexpr bool ThrowErrors = false; // `Json::parse` then returns a discarded value if the text is invalid
Json parseJson(const HttpResponse& response) { return Json::parse(response.body, nullptr, ThrowErrors); }

/// Returns one value of a JSON response as JSON text; empty if the value is missing.
std::string valueIn(const HttpResponse& response, const char* key) {
    auto json = parseJson(response);
    if (!json.is_object() || !json.contains(key) || json[key].is_null() || json[key] == "") return "";
    return jsonText(json[key]);
}

bool isSuccess(const HttpResponse& response) {
    return response.error.empty() && (response.status == 200 || response.status == 201);
}

/// Returns true if the tournament partner has either accepted or rejected the request. Returns false after
/// other errors, such as a timeout.
bool isFinalAnswer(const HttpResponse& response) {
    bool isComplete = response.error.empty() || response.status >= 300; // rejections have an `error`, too
    bool isUnprocessed =
        std::ranges::count(std::array{Unauthorized, TimedOut, TooManyRequests}, response.status);
    return isComplete && !isUnprocessed && response.status >= 200 && response.status < 500;
}

/// Returns all valid records of a JSON list, and skips invalid ones.
template <class T> std::vector<T> recordsIn(const Json& list) {
    std::vector<T> records;
    if (list.is_array())
        for (auto& entry : list)
            if (auto record = readRecord<T>(entry)) records.push_back(std::move(*record));
    return records;
}

/// Reads the leaderboard from a response of the tournament partner. Returns an empty leaderboard after a
/// rejection, and nothing after other errors.
std::optional<KestroLeaderBoardResponse> readBoard(const HttpResponse& response) {
    auto json = parseJson(response);
    if (!isFinalAnswer(response)) return {};                      // for example after a timeout
    if (!isSuccess(response)) return KestroLeaderBoardResponse{}; // rejected
    if (!json.is_object()) return {};
    return KestroLeaderBoardResponse{
        .PricePool = numberOf<double>(unquoted(valueIn(response, "price_pool"))).value_or(0),
        .KestroLeaderboardDatas = recordsIn<KestroLeaderboardData>(json.value("leaderboard", Json())),
        .KestroWinnerDatas = recordsIn<KestroLeaderboardData>(json.value("winners", Json()))};
}

/// Returns the tournament partner's reason for a rejection, to show to the player. The response has it as a
/// JSON "message" or as plain text.
std::string reasonOf(const HttpResponse& response) {
    auto message = parseJson(response);
    if (message.is_object() && message.contains("message")) message = Json(message["message"]);
    if (message.is_string()) return message;
    bool isPlainText = message.is_discarded() && !response.body.starts_with('<'); // neither JSON nor HTML
    return isPlainText ? response.body : "";
}

void showRejection(const HttpResponse& response) {
    constexpr int MaxLength = 90;
    auto reason = cleanLine(firstCharacters(reasonOf(response), MaxLength));
    showGreenToast(reason.empty() ? "Try_After_sometime" : reason);
}

std::vector<std::pair<std::string, std::string>> headersOf(const KestroConfig& config) {
    auto& key = config.KESTRO_HEADER_KEY.empty() ? config.KESTRO_API_KEY : config.KESTRO_HEADER_KEY;
    return {{"apiKey", key}, {"Content-Type", "application/json"}};
}

} // namespace

struct KestroManager::Request {
    std::string path;
    std::string method = "GET", body = "", query = "";
    bool includesToken = true;
    /// If this is true and the access token has expired, the request is sent again with a new token.
    bool mayRenewToken = true;
};

KestroManager::KestroManager() {
    provide(*this);
    provide<Partner>(*this);
}

// --- Settings

const KestroConfig& KestroManager::KestroConfigClass() const {
    if (!settings)
        settings = readRecordText<KestroConfig>(Prefs::KestroConfig.get()).value_or(KestroConfig{});
    return *settings;
}

bool KestroManager::isOn() const {
    auto& config = KestroConfigClass();
    return config.KestroFeatureIsOn && isSafeForSecrets(config.KESTRO_URL);
}

Partner::Config KestroManager::config() const {
    auto& config = KestroConfigClass();
    return {isOn(), isOn() && config.KestroJoinPopup, config.GAME_PUBLISHER_HOME_PAGE_TOURNAMENT_ICON};
}

void KestroManager::acceptTerms() { Prefs::HasAcceptedKestroTerms = true; }

// --- Requests

/// Sends a request to the tournament partner. If the player's access token has expired, sends it again with a
/// new token.
void KestroManager::send(Request request, Reply<HttpResponse> done) {
    constexpr double Timeout = 30;
    auto* http = find<Http>();
    auto userId = currentUserId();
    if (!http || !isOn() || userId.empty() || !Prefs::HasAcceptedKestroTerms)
        return done({.error = "the tournament partner isn't available"});
    auto& config = KestroConfigClass();
    auto url = config.KESTRO_URL + request.path + "?apiKey=" + urlComponent(config.KESTRO_API_KEY);
    auto token = Prefs::KestroAccessToken.get();
    if (request.includesToken) url += "&token=" + urlComponent(unquoted(token)); // stored in quotes
    auto onReply = [this, request, done, userId, token](HttpResponse response) {
        if (userId != currentUserId()) return done({.error = "the account has changed"});
        bool hasExpired = response.status == Unauthorized && request.includesToken && request.mayRenewToken;
        if (!hasExpired) return done(std::move(response));
        auto retry = request;
        retry.mayRenewToken = false;
        auto onToken = [this, retry, done, response](bool isNew) {
            if (isNew)
                send(retry, done);
            else
                done(response);
        };
        renewToken(token, {this, onToken});
    };
    http->send({.url = url + request.query,
                .method = request.method,
                .headers = headersOf(config),
                .body = request.body,
                .mostBytes = MaxBytes},
               ask<HttpResponse>(this, {.seconds = Timeout}, onReply));
}

/// Requests a new access token from the tournament partner, at most once a minute. Without this limit, a
/// partner that rejects even new tokens would get endless requests.
void KestroManager::renewToken(const std::string& expiredToken, Reply<bool> done) {
    constexpr double MinInterval = 60;
    bool isAlreadyRenewed = !isJoining && Prefs::KestroAccessToken != expiredToken;
    if (isAlreadyRenewed) return done(true);
    if (!isJoining && app().realTime() >= nextRenewalTime) {
        nextRenewalTime = app().realTime() + MinInterval;
        KestroJoin(); // requests the token, and sets `isJoining` meanwhile
    }
    if (!isJoining) return done(false);
    tokenCallbacks.push_back(done); // `finishJoin` calls it
}

template <class T> void KestroManager::getList(const char* path, Reply<std::optional<std::vector<T>>> done) {
    send({path}, {this, [done](HttpResponse response) {
                      if (!isFinalAnswer(response)) return done({});
                      done(isSuccess(response) ? recordsIn<T>(parseJson(response)) : std::vector<T>());
                  }});
}

/// Reports an action of the player to the tournament partner.
void KestroManager::SendEvent(const std::string& id) {
    auto& config = KestroConfigClass();
    auto* http = find<Http>();
    bool canSend = http && isOn() && isSafeForSecrets(config.KESTRO_EVENT_URL);
    bool hasAccount = Prefs::HasAcceptedKestroTerms && Prefs::KestroWalletAddress != "";
    if (!canSend || !hasAccount) return;
    // `unquoted` removes the quotes from an id that was stored as JSON text.
    http->send({.url = config.KESTRO_EVENT_URL + "?gameAccountId=" + urlComponent(config.KESTRO_ACCOUNT_ID) +
                       "&gameId=" + urlComponent(unquoted(Prefs::KestroGameUid)) +
                       "&eventId=" + urlComponent(unquoted(id)) +
                       "&timestamp=" + urlComponent(Dates::getCurrentDateTimeWhole()) +
                       "&platform=Android&gameEntry=CarromZelvar",
                .headers = headersOf(config),
                .mostBytes = MaxBytes},
               {});
}

void KestroManager::logAction(std::string KestroConfig::*eventId, const char* eventName) {
    SendEvent(KestroConfigClass().*eventId);
    logEvent(eventName);
}

// --- Signing in at the tournament partner

/// Signs the player in: requests an access token and then the address of the player's wallet.
void KestroManager::KestroJoin() {
    if (currentUserId().empty()) return;
    handleAccountChange();
    if (isJoining || !Prefs::HasAcceptedKestroTerms || !isOn()) return;
    isJoining = true;
    lastFetchTime = Dates::getCurrentDateTimeWhole(); // after half an hour, the home screen signs in again
    GetAccessToken({this, [this](bool hasToken) {
                        if (!hasToken) return finishJoin(false);
                        GetSeasonData({this, [this](bool hasWallet) { finishJoin(hasWallet); }});
                    }});
}

void KestroManager::finishJoin(bool hasJoined) {
    isJoining = false;
    for (auto& callback : std::exchange(tokenCallbacks, {})) callback(hasJoined);
    if (hasJoined) CheckKestroTournamentJoined({});
    JoiningCallback(hasJoined);
}

/// Requests an access token, which all other requests to the tournament partner need.
void KestroManager::GetAccessToken(Reply<bool> done) {
    auto name = PlayerIdentity::MyName();
    if (name.empty()) name.assign("na", 2); // not available
    KestroSeason request{.UserId = currentUserId(),
                         .DeviceId = CommonUtill::getAndroidId(),
                         .UserName = name,
                         .Level = onlineStats().level,
                         .Name = name}; // the request has two fields for the name
    auto onReply = [done](HttpResponse response) {
        auto token = isSuccess(response) ? valueIn(response, "token") : "";
        bool isRejected = isFinalAnswer(response) && !isSuccess(response);
        if (isRejected) {
            auto text = ::app().singleton<Texts>().translate("somethingWentWrong").value_or("");
            showGreenToast(text + ' ' + std::to_string(response.status));
        }
        if (!token.empty()) Prefs::KestroAccessToken = token;
        done(!token.empty());
    };
    send({.path = "/api/v1/session", .method = "POST", .body = recordText(request), .includesToken = false},
         {this, onReply});
}

/// Requests the address of the player's wallet.
void KestroManager::GetSeasonData(Reply<bool> done) {
    auto onReply = [done](HttpResponse response) {
        auto wallet = isSuccess(response) ? valueIn(response, "wallet_address") : "";
        if (!wallet.empty()) Prefs::KestroWalletAddress = wallet;
        done(!wallet.empty());
    };
    send({.path = "/api/v1/session", .mayRenewToken = false}, {this, onReply});
}

void KestroManager::handleAccountChange() {
    if (Prefs::KestroPlayer == currentUserId()) return;
    ResetKestro();
    Prefs::KestroPlayer = currentUserId();
}

void KestroManager::ResetKestro() {
    for (auto* preference :
         {&Prefs::KestroWalletAddress, &Prefs::KestroAccessToken, &Prefs::KestroGameUid,
          &Prefs::KestroActiveTournamentList, &Prefs::KestroCurrentTournamentId,
          &Prefs::KestroLastTournamentId, &Prefs::KestroTournamentStartTime, &Prefs::KestroTournamentEndTime})
        *preference = "";
    Prefs::KestroWalletBalance = 0;
    Prefs::UserHasJoinedKestroTournamentId = false;
    Prefs::KestroResultPopupShown = false;
    FirstTimeFetch = TournamentJoinPopupShown = false;
}

// --- Wallet and tournaments

/// Loads the balance of the player's wallet.
void KestroManager::GetWalletData(Reply<bool> done) {
    send({"/api/v1/wallet/balance"},
         {this, [done](HttpResponse response) {
              auto amount =
                  isSuccess(response) ? numberOf<float>(unquoted(valueIn(response, "amount"))) : std::nullopt;
              if (amount) Prefs::KestroWalletBalance = *amount;
              done(amount.has_value());
          }});
}

void KestroManager::CheckForJoinedTournament(Reply<std::optional<std::vector<std::string>>> done) {
    send({"/api/v1/tournaments/_session"},
         {this, [done](HttpResponse response) {
              auto list = parseJson(response);
              bool isValid = list.is_array() || list.is_null(); // null: the player has joined no tournament
              if (!isFinalAnswer(response) || !isValid) return done({});
              std::vector<std::string> ids;
              for (auto& id : list)
                  if (id.is_string()) ids.push_back(id);
              done(std::move(ids));
          }});
}

void KestroManager::CheckKestroTournamentJoined(Reply<std::optional<bool>> done) {
    GetWalletData({}); // updates the stored balance
    CheckForJoinedTournament({this, [this, done](std::optional<std::vector<std::string>> ids) {
                                  if (!ids) return done({});
                                  // The newest tournament is the first. The second is the previous one.
                                  if (ids->size() > 1) Prefs::KestroLastTournamentId = (*ids)[1];
                                  if (!ids->empty()) return enterIfRunning(ids->front(), done);
                                  FetchAndSaveActiveTournamentList();
                                  done(false);
                              }});
}

void KestroManager::enterIfRunning(const std::string& id, Reply<std::optional<bool>> done) {
    auto onReply = [this, id, done](HttpResponse response) {
        if (!isFinalAnswer(response)) return done({});
        auto tournament = readRecord<KestroTournamentDataList>(parseJson(response));
        auto end = tournament ? parseIsoTime(tournament->ends_at_timestamp) : std::nullopt;
        if (end && !IsTournamentEnded(*end)) {
            tournament->tournament_uid = id; // the response needn't contain the id
            enterTournament(*tournament);
            return done(true);
        }
        if (end) Prefs::KestroLastTournamentId = id; // the tournament is over
        FetchAndSaveActiveTournamentList();
        done(false);
    };
    send({"/api/v1/tournaments/" + urlComponent(id)}, {this, onReply});
}

void KestroManager::GetActiveTournamentList(
    Reply<std::optional<std::vector<KestroTournamentDataList>>> done) {
    send({"/api/v1/tournaments/_active"}, {this, [done](HttpResponse response) {
                                               if (!isSuccess(response)) return done({});
                                               done(openTournaments(response.body));
                                           }});
}

std::vector<KestroTournamentDataList> KestroManager::openTournaments(const std::string& list) {
    // `ThrowErrors` is false, so an invalid text gives an empty list.
    auto tournaments = recordsIn<KestroTournamentDataList>(Json::parse(list, nullptr, ThrowErrors));
    std::erase_if(tournaments, [](auto& tournament) {
        auto start = parseIsoTime(tournament.starts_at_timestamp),
             end = parseIsoTime(tournament.ends_at_timestamp);
        bool isValid = !tournament.tournament_uid.empty() && tournament.buy_in_price >= 0 && start && end &&
                       *end > *start;
        return !isValid || IsTournamentEnded(*end);
    });
    return tournaments;
}

/// Loads the current tournaments, of which the home screen offers the first. Does nothing if the player is in
/// a tournament, or if this function was already called for this account since the app's start.
void KestroManager::FetchAndSaveActiveTournamentList() {
    bool wasFetched = FirstTimeFetch;
    FirstTimeFetch = true;
    if (wasFetched || Prefs::UserHasJoinedKestroTournamentId) return;
    GetActiveTournamentList(
        {this, [](std::optional<std::vector<KestroTournamentDataList>> tournaments) {
             constexpr size_t MaxStored = 10; // several, because the first may end before it is offered
             auto list = Json::array();
             for (auto& tournament : tournaments.value_or(std::vector<KestroTournamentDataList>()))
                 if (list.size() < MaxStored) list.push_back(recordJson(tournament));
             if (!list.empty()) Prefs::KestroActiveTournamentList = jsonText(list);
         }});
}

// --- Joining, scores and results

void KestroManager::JoinTournament(const KestroTournamentDataList& tournament, Reply<bool> done) {
    if (isPaying) return done(false);
    isPaying = true;
    Reply<bool> finish{this, [this, tournament, done](bool hasJoined) {
                           isPaying = false;
                           if (hasJoined) enterTournament(tournament);
                           done(hasJoined);
                       }};
    // Checks first whether the player is in the tournament already, so that they don't pay twice. They may
    // have joined on another device, or in an attempt whose answer was lost.
    CheckForJoinedTournament(
        {this, [=, this, userId = currentUserId()](std::optional<std::vector<std::string>> ids) {
             if (userId != currentUserId()) return finish(false);
             if (!ids) {
                 showToast("Try_After_sometime");
                 return finish(false);
             }
             bool hasJoined = std::ranges::count(*ids, tournament.tournament_uid) > 0;
             if (hasJoined)
                 finish(true);
             else
                 payAndJoin(tournament, finish);
         }});
}

/// Joins a tournament. The partner takes the fee from the player's wallet.
void KestroManager::payAndJoin(const KestroTournamentDataList& tournament, Reply<bool> done) {
    auto onReply = [this, id = tournament.tournament_uid, done](HttpResponse response) {
        if (isSuccess(response) || response.status == AlreadyJoined) return done(true);
        if (isFinalAnswer(response)) {
            showRejection(response);
            return done(false);
        }
        // The answer was lost, so only the partner's list shows whether the player has paid and joined.
        auto onList = [id, done](std::optional<std::vector<std::string>> ids) {
            bool hasJoined = ids && std::ranges::count(*ids, id) > 0;
            if (!hasJoined) showToast("partner_join_unsure");
            done(hasJoined);
        };
        CheckForJoinedTournament({this, onList});
    };
    send({.path = "/api/v1/tournaments/" + urlComponent(tournament.tournament_uid) + "/_join",
          .method = "POST",
          .body = recordText(KestroTournamentData{.joiningStake = tournament.buy_in_price}),
          .query = "&gamerId=" + urlComponent(currentUserId())},
         {this, onReply});
}

/// Stores which tournament the player is in. No other function does this.
void KestroManager::enterTournament(const KestroTournamentDataList& tournament) {
    Prefs::KestroTournamentStartTime = storedTime(parseIsoTime(tournament.starts_at_timestamp).value_or(0));
    Prefs::KestroTournamentEndTime = storedTime(parseIsoTime(tournament.ends_at_timestamp).value_or(0));
    Prefs::KestroCurrentTournamentId = tournament.tournament_uid;
    Prefs::KestroGameUid = tournament.game_uid;
    Prefs::KestroResultPopupShown = false;
    Prefs::KestroActiveTournamentList = "";
    Prefs::UserHasJoinedKestroTournamentId = true;
}

void KestroManager::leaveTournament(const std::string& id) {
    Prefs::KestroLastTournamentId = id;
    if (Prefs::KestroCurrentTournamentId != id) return;
    Prefs::KestroResultPopupShown = true;
    Prefs::UserHasJoinedKestroTournamentId = false;
}

// Sends the result of a match to the tournament partner. If no answer arrives, the result isn't sent again,
// because the partner would count it as a second match.
void KestroManager::SubmitScore(bool hasWon) {
    auto start = parseStoredTime(Prefs::KestroTournamentStartTime),
         end = parseStoredTime(Prefs::KestroTournamentEndTime);
    bool isRunning = start && end && IsTournamentStarted(*start) && !IsTournamentEnded(*end);
    if (!isOn() || !Prefs::UserHasJoinedKestroTournamentId || Prefs::KestroGameUid == "" || !isRunning)
        return;
    int score = hasWon ? 1 : 0;
    SubmitScoreClass result{.metadata = {.playerId = currentUserId(),
                                         .tournamentId = Prefs::KestroCurrentTournamentId,
                                         .gameId = Prefs::KestroGameUid,
                                         .level = onlineStats().level},
                            .payload = {.score = KestroValue{score}}};
    send({.path = "/api/v1/eventing", .method = "POST", .body = recordText(result)},
         {this, [](HttpResponse response) {
              if (isSuccess(response)) return;
              if (isFinalAnswer(response))
                  showRejection(response);
              else
                  showToast("partner_score_lost");
          }});
}

void KestroManager::GetLeaderBoardData(const std::string& id,
                                       Reply<std::optional<KestroLeaderBoardResponse>> done) {
    if (id.empty()) return done(KestroLeaderBoardResponse{});
    send({"/api/v1/leaderboards/_byTournament/" + urlComponent(unquoted(id))},
         {this, [done](HttpResponse response) { done(readBoard(response)); }});
}

void KestroManager::GetLastWeekResult(const std::string& start, const std::string& end,
                                      Reply<std::optional<KestroLeaderBoardResponse>> done) {
    auto from = isoDay(start), to = isoDay(end);
    if (from.empty() || to.empty()) return done({});
    send({.path = "/api/v1/leaderboards/_byDateRange", .query = "&startDate=" + from + "&endDate=" + to},
         {this, [done](HttpResponse response) { done(readBoard(response)); }});
}

void KestroManager::GetUserStats(Reply<std::optional<std::vector<KestroStatsData>>> done) {
    getList("/api/v1/statistics/_summary", done);
}

void KestroManager::GetHistoryData(Reply<std::optional<std::vector<KestroWalletHistoryData>>> done) {
    getList("/api/v1/statistics/_historic", done);
}

// --- Popups

HomePopupData KestroManager::KestroJoinPopupData() {
    return {HomePopupType::KestroJoinPopup, [](Object& scene) { return &scene.make<KestroJoinPopup>(); }};
}

HomePopupData KestroManager::KestroWinLossPopupData() {
    return {HomePopupType::KestroWinLossPopup,
            [](Object& scene) { return &scene.make<KestroWinLossPopup>(); }};
}

HomePopupData KestroManager::KestroTournamentJoinPopupData() {
    return {HomePopupType::KestroTournamentJoinPopup, [](Object& scene) -> PopupAnimation* {
                auto tournaments = openTournaments(Prefs::KestroActiveTournamentList);
                bool isOffered = !tournaments.empty() && !Prefs::UserHasJoinedKestroTournamentId;
                return isOffered ? &scene.make<KestroTournamentJoinPopup>(tournaments.front()) : nullptr;
            }};
}
