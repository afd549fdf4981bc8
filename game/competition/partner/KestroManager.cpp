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

constexpr size_t MostBytes = 2'000'000;
constexpr int Unauthorized = 401, TimedOut = 408, AlreadyJoined = 409, TooMany = 429;

std::string player() {
    auto* account = find<Account>();
    return account ? account->getCurrentUserId() : "";
}

/// Removes the quotes around a text that is stored as JSON.
std::string unquoted(std::string text) {
    while (text.starts_with('"')) text.erase(0, 1);
    while (text.ends_with('"')) text.pop_back();
    return text;
}

Json parsed(const HttpResponse& response) { return Json::parse(response.body, nullptr, false); }

/// Returns one value of a JSON response as JSON text; empty if the value is missing.
std::string valueIn(const HttpResponse& response, const char* key) {
    auto all = parsed(response);
    if (!all.is_object() || !all.contains(key) || all[key].is_null() || all[key] == "") return "";
    return jsonText(all[key]);
}

bool isGood(const HttpResponse& response) {
    return response.error.empty() && (response.status == 200 || response.status == 201);
}

/// Returns true if the tournament partner has either accepted or rejected the request. Returns false after
/// other errors, such as a timeout.
bool isAnswer(const HttpResponse& response) {
    bool isWhole = response.error.empty() || response.status >= 300; // rejections have an `error`, too
    bool isUnheard = std::ranges::count(std::array{Unauthorized, TimedOut, TooMany}, response.status);
    return isWhole && !isUnheard && response.status >= 200 && response.status < 500;
}

/// Returns all valid records of a JSON list, and skips invalid ones.
template <class T> std::vector<T> recordsIn(const Json& list) {
    std::vector<T> all;
    if (list.is_array())
        for (auto& one : list)
            if (auto record = readRecord<T>(one)) all.push_back(std::move(*record));
    return all;
}

/// Reads the leaderboard from a response of the tournament partner. Returns an empty leaderboard after a
/// rejection, and nothing after other errors.
std::optional<KestroLeaderBoardResponse> boardIn(const HttpResponse& response) {
    auto all = parsed(response);
    if (!isAnswer(response) || (isGood(response) && !all.is_object())) return {};
    if (!isGood(response)) return KestroLeaderBoardResponse{};
    return KestroLeaderBoardResponse{
        .PricePool = numberOf<double>(unquoted(valueIn(response, "price_pool"))).value_or(0),
        .KestroLeaderboardDatas = recordsIn<KestroLeaderboardData>(all.value("leaderboard", Json())),
        .KestroWinnerDatas = recordsIn<KestroLeaderboardData>(all.value("winners", Json()))};
}

/// Returns the tournament partner's reason for a rejection, to show to the player. The response has it as a
/// JSON "message" or as plain text.
std::string reasonOf(const HttpResponse& response) {
    auto said = parsed(response);
    if (said.is_object() && said.contains("message")) said = Json(said["message"]);
    if (said.is_string()) return said;
    return said.is_discarded() && !response.body.starts_with('<') ? response.body : "";
}

void tellRefusal(const HttpResponse& response) {
    constexpr int Longest = 90;
    auto words = cleanLine(firstCharacters(reasonOf(response), Longest));
    showGreenToast(words.empty() ? "Try_After_sometime" : words);
}

std::vector<std::pair<std::string, std::string>> headersOf(const KestroConfig& config) {
    auto& key = config.KESTRO_HEADER_KEY.empty() ? config.KESTRO_API_KEY : config.KESTRO_HEADER_KEY;
    return {{"apiKey", key}, {"Content-Type", "application/json"}};
}

} // namespace

struct KestroManager::Request {
    std::string path;
    std::string method = "GET", body = "", query = "";
    bool hasToken = true;
    /// If this is true and the access token has expired, the request is sent again with a new token.
    bool mayRenew = true;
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

void KestroManager::send(Request request, Reply<HttpResponse> done) {
    constexpr double Patience = 30;
    auto* http = find<Http>();
    auto asker = player();
    if (!http || !isOn() || asker.empty() || !Prefs::HasAcceptedKestroTerms)
        return done({.error = "the tournament partner isn't available"});
    auto& config = KestroConfigClass();
    auto url = config.KESTRO_URL + request.path + "?apiKey=" + urlComponent(config.KESTRO_API_KEY);
    auto token = Prefs::KestroAccessToken.get();
    if (request.hasToken) url += "&token=" + urlComponent(unquoted(token));
    auto take = [this, request, done, asker, token](HttpResponse response) {
        if (asker != player()) return done({.error = "the account has changed"});
        bool hasExpired = response.status == Unauthorized && request.hasToken && request.mayRenew;
        if (!hasExpired) return done(std::move(response));
        auto again = request;
        again.mayRenew = false;
        renewToken(token, {this, [this, again, done, response](bool isNew) {
                               isNew ? send(again, done) : done(response);
                           }});
    };
    http->send({.url = url + request.query,
                .method = request.method,
                .headers = headersOf(config),
                .body = request.body,
                .mostBytes = MostBytes},
               ask<HttpResponse>(this, {.seconds = Patience}, take));
}

/// Requests a new access token from the tournament partner, at most once a minute. Without this limit, a
/// partner that rejects even new tokens would get endless requests.
void KestroManager::renewToken(const std::string& expired, Reply<bool> done) {
    constexpr double AtMostEvery = 60;
    if (!isJoining && Prefs::KestroAccessToken != expired) return done(true);
    if (!isJoining && app().realTime() >= nextRenewal) {
        nextRenewal = app().realTime() + AtMostEvery;
        KestroJoin();
    }
    isJoining ? awaitingToken.push_back(done) : done(false);
}

template <class T> void KestroManager::getList(const char* path, Reply<std::optional<std::vector<T>>> done) {
    send({path}, {this, [done](HttpResponse response) {
                      if (!isAnswer(response)) return done({});
                      done(isGood(response) ? recordsIn<T>(parsed(response)) : std::vector<T>());
                  }});
}

void KestroManager::SendEvent(const std::string& id) {
    auto& config = KestroConfigClass();
    auto* http = find<Http>();
    if (!http || !isOn() || !isSafeForSecrets(config.KESTRO_EVENT_URL) || !Prefs::HasAcceptedKestroTerms ||
        Prefs::KestroWalletAddress == "")
        return;
    http->send({.url = config.KESTRO_EVENT_URL + "?gameAccountId=" + urlComponent(config.KESTRO_ACCOUNT_ID) +
                       "&gameId=" + urlComponent(unquoted(Prefs::KestroGameUid)) +
                       "&eventId=" + urlComponent(unquoted(id)) +
                       "&timestamp=" + urlComponent(Dates::getCurrentDateTimeWhole()) +
                       "&platform=Android&gameEntry=CarromZelvar",
                .headers = headersOf(config),
                .mostBytes = MostBytes},
               {});
}

void KestroManager::tell(std::string KestroConfig::*hit, const char* event) {
    SendEvent(KestroConfigClass().*hit);
    logEvent(event);
}

// --- Signing in at the tournament partner

void KestroManager::KestroJoin() {
    if (player().empty()) return;
    followAccount();
    if (isJoining || !Prefs::HasAcceptedKestroTerms || !isOn()) return;
    isJoining = true;
    lastFetch = Dates::getCurrentDateTimeWhole();
    GetAccessToken({this, [this](bool hasToken) {
                        if (!hasToken) return endJoin(false);
                        GetSeasonData({this, [this](bool hasWallet) { endJoin(hasWallet); }});
                    }});
}

void KestroManager::endJoin(bool hasJoined) {
    isJoining = false;
    for (auto& waiting : std::exchange(awaitingToken, {})) waiting(hasJoined);
    if (hasJoined) CheckKestroTournamentJoined({});
    JoiningCallback(hasJoined);
}

void KestroManager::GetAccessToken(Reply<bool> done) {
    auto name = PlayerIdentity::MyName();
    if (name.empty()) name.assign("na", 2);
    KestroSeason asker{.UserId = player(),
                       .DeviceId = CommonUtill::getAndroidId(),
                       .UserName = name,
                       .Level = onlineStats().level,
                       .Name = name};
    auto take = [done](HttpResponse response) {
        auto token = isGood(response) ? valueIn(response, "token") : "";
        if (isAnswer(response) && !isGood(response)) {
            auto text = ::app().the<Texts>().translate("somethingWentWrong").value_or("");
            showGreenToast(text + ' ' + std::to_string(response.status));
        }
        if (!token.empty()) Prefs::KestroAccessToken = token;
        done(!token.empty());
    };
    send({.path = "/api/v1/session", .method = "POST", .body = recordText(asker), .hasToken = false},
         {this, take});
}

void KestroManager::GetSeasonData(Reply<bool> done) {
    auto take = [done](HttpResponse response) {
        auto wallet = isGood(response) ? valueIn(response, "wallet_address") : "";
        if (!wallet.empty()) Prefs::KestroWalletAddress = wallet;
        done(!wallet.empty());
    };
    send({.path = "/api/v1/session", .mayRenew = false}, {this, take});
}

void KestroManager::followAccount() {
    if (Prefs::KestroPlayer == player()) return;
    ResetKestro();
    Prefs::KestroPlayer = player();
}

void KestroManager::ResetKestro() {
    for (auto* text :
         {&Prefs::KestroWalletAddress, &Prefs::KestroAccessToken, &Prefs::KestroGameUid,
          &Prefs::KestroActiveTournamentList, &Prefs::KestroCurrentTournamentId,
          &Prefs::KestroLastTournamentId, &Prefs::KestroTournamentStartTime, &Prefs::KestroTournamentEndTime})
        *text = "";
    Prefs::KestroWalletBalance = 0;
    Prefs::UserHasJoinedKestroTournamentId = false;
    Prefs::KestroResultPopupShown = false;
    FirstTimeFetch = TournamentJoinPopupShown = false;
}

// --- Wallet and tournaments

void KestroManager::GetWalletData(Reply<bool> done) {
    send({"/api/v1/wallet/balance"},
         {this, [done](HttpResponse response) {
              auto amount =
                  isGood(response) ? numberOf<float>(unquoted(valueIn(response, "amount"))) : std::nullopt;
              if (amount) Prefs::KestroWalletBalance = *amount;
              done(amount.has_value());
          }});
}

void KestroManager::CheckForJoinedTournament(Reply<std::optional<std::vector<std::string>>> done) {
    send({"/api/v1/tournaments/_session"},
         {this, [done](HttpResponse response) {
              auto list = parsed(response);
              if (!isAnswer(response) || !(list.is_array() || list.is_null())) return done({});
              std::vector<std::string> ids;
              for (auto& id : list)
                  if (id.is_string()) ids.push_back(id);
              done(std::move(ids));
          }});
}

void KestroManager::CheckKestroTournamentJoined(Reply<std::optional<bool>> done) {
    GetWalletData({});
    CheckForJoinedTournament({this, [this, done](std::optional<std::vector<std::string>> ids) {
                                  if (!ids) return done({});
                                  if (ids->size() > 1) Prefs::KestroLastTournamentId = (*ids)[1];
                                  if (!ids->empty()) return follow(ids->front(), done);
                                  FetchAndSaveActiveTournamentList();
                                  done(false);
                              }});
}

void KestroManager::follow(const std::string& id, Reply<std::optional<bool>> done) {
    auto take = [this, id, done](HttpResponse response) {
        if (!isAnswer(response)) return done({});
        auto tournament = readRecord<KestroTournamentDataList>(parsed(response));
        auto end = tournament ? instantOfIso(tournament->ends_at_timestamp) : std::nullopt;
        if (end && !IsTournamentEnded(*end)) {
            tournament->tournament_uid = id;
            enter(*tournament);
            return done(true);
        }
        if (end) Prefs::KestroLastTournamentId = id;
        FetchAndSaveActiveTournamentList();
        done(false);
    };
    send({"/api/v1/tournaments/" + urlComponent(id)}, {this, take});
}

void KestroManager::GetActiveTournamentList(
    Reply<std::optional<std::vector<KestroTournamentDataList>>> done) {
    send({"/api/v1/tournaments/_active"}, {this, [done](HttpResponse response) {
                                               if (!isGood(response)) return done({});
                                               done(openTournaments(response.body));
                                           }});
}

std::vector<KestroTournamentDataList> KestroManager::openTournaments(const std::string& list) {
    auto all = recordsIn<KestroTournamentDataList>(Json::parse(list, nullptr, false));
    std::erase_if(all, [](auto& one) {
        auto start = instantOfIso(one.starts_at_timestamp), end = instantOfIso(one.ends_at_timestamp);
        return one.tournament_uid.empty() || one.buy_in_price < 0 || !start || !end || *end <= *start ||
               IsTournamentEnded(*end);
    });
    return all;
}

void KestroManager::FetchAndSaveActiveTournamentList() {
    if (std::exchange(FirstTimeFetch, true) || Prefs::UserHasJoinedKestroTournamentId) return;
    GetActiveTournamentList({this, [](std::optional<std::vector<KestroTournamentDataList>> open) {
                                 constexpr size_t Most =
                                     10; // only the first tournament is offered to the player
                                 auto list = Json::array();
                                 for (auto& one : open.value_or(std::vector<KestroTournamentDataList>()))
                                     if (list.size() < Most) list.push_back(recordJson(one));
                                 if (!list.empty()) Prefs::KestroActiveTournamentList = jsonText(list);
                             }});
}

// --- Joining, scores and results

void KestroManager::JoinTournament(const KestroTournamentDataList& tournament, Reply<bool> done) {
    if (std::exchange(isPaying, true)) return done(false);
    Reply<bool> end{this, [this, tournament, done](bool hasJoined) {
                        isPaying = false;
                        if (hasJoined) enter(tournament);
                        done(hasJoined);
                    }};
    // Checks first whether the player is in the tournament already, so that they don't pay twice. They may
    // have joined on another device, or in an attempt whose answer was lost.
    CheckForJoinedTournament({this, [=, this, payer = player()](std::optional<std::vector<std::string>> ids) {
                                  if (payer != player()) return end(false);
                                  if (ids && !std::ranges::count(*ids, tournament.tournament_uid))
                                      return pay(tournament, end);
                                  if (!ids) showToast("Try_After_sometime");
                                  end(ids.has_value());
                              }});
}

void KestroManager::pay(const KestroTournamentDataList& tournament, Reply<bool> done) {
    auto take = [this, id = tournament.tournament_uid, done](HttpResponse response) {
        if (isGood(response) || response.status == AlreadyJoined) return done(true);
        if (isAnswer(response)) {
            tellRefusal(response);
            return done(false);
        }
        CheckForJoinedTournament({this, [id, done](std::optional<std::vector<std::string>> ids) {
                                      bool hasJoined = ids && std::ranges::count(*ids, id);
                                      if (!hasJoined) showToast("partner_join_unsure");
                                      done(hasJoined);
                                  }});
    };
    send({.path = "/api/v1/tournaments/" + urlComponent(tournament.tournament_uid) + "/_join",
          .method = "POST",
          .body = recordText(KestroTournamentData{.joiningStake = tournament.buy_in_price}),
          .query = "&gamerId=" + urlComponent(player())},
         {this, take});
}

// Stores which tournament the player is in. No other function does this.

void KestroManager::enter(const KestroTournamentDataList& tournament) {
    Prefs::KestroTournamentStartTime = storedTime(instantOfIso(tournament.starts_at_timestamp).value_or(0));
    Prefs::KestroTournamentEndTime = storedTime(instantOfIso(tournament.ends_at_timestamp).value_or(0));
    Prefs::KestroCurrentTournamentId = tournament.tournament_uid;
    Prefs::KestroGameUid = tournament.game_uid;
    Prefs::KestroResultPopupShown = false;
    Prefs::KestroActiveTournamentList = "";
    Prefs::UserHasJoinedKestroTournamentId = true;
}

void KestroManager::leave(const std::string& id) {
    Prefs::KestroLastTournamentId = id;
    if (Prefs::KestroCurrentTournamentId != id) return;
    Prefs::KestroResultPopupShown = true;
    Prefs::UserHasJoinedKestroTournamentId = false;
}

// Sends the result of a match to the tournament partner. If no answer arrives, the result isn't sent again,
// because the partner would count it as a second match.
void KestroManager::SubmitScore(bool hasWon) {
    auto start = instantOfStored(Prefs::KestroTournamentStartTime),
         end = instantOfStored(Prefs::KestroTournamentEndTime);
    if (!isOn() || !Prefs::UserHasJoinedKestroTournamentId || Prefs::KestroGameUid == "" || !start || !end ||
        !IsTournamentStarted(*start) || IsTournamentEnded(*end))
        return;
    SubmitScoreClass told{.metadata = {.playerId = player(),
                                       .tournamentId = Prefs::KestroCurrentTournamentId,
                                       .gameId = Prefs::KestroGameUid,
                                       .level = onlineStats().level},
                          .payload = {.score = KestroValue{hasWon}}};
    send({.path = "/api/v1/eventing", .method = "POST", .body = recordText(told)},
         {this, [](HttpResponse response) {
              if (!isGood(response))
                  isAnswer(response) ? tellRefusal(response) : showToast("partner_score_lost");
          }});
}

void KestroManager::GetLeaderBoardData(const std::string& id,
                                       Reply<std::optional<KestroLeaderBoardResponse>> done) {
    if (id.empty()) return done(KestroLeaderBoardResponse{});
    send({"/api/v1/leaderboards/_byTournament/" + urlComponent(unquoted(id))},
         {this, [done](HttpResponse response) { done(boardIn(response)); }});
}

void KestroManager::GetLastWeekResult(const std::string& start, const std::string& end,
                                      Reply<std::optional<KestroLeaderBoardResponse>> done) {
    auto from = isoDay(start), to = isoDay(end);
    if (from.empty() || to.empty()) return done({});
    send({.path = "/api/v1/leaderboards/_byDateRange", .query = "&startDate=" + from + "&endDate=" + to},
         {this, [done](HttpResponse response) { done(boardIn(response)); }});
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
                auto open = openTournaments(Prefs::KestroActiveTournamentList);
                bool isOffered = !open.empty() && !Prefs::UserHasJoinedKestroTournamentId;
                return isOffered ? &scene.make<KestroTournamentJoinPopup>(open.front()) : nullptr;
            }};
}
