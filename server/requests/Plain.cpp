#include "server/requests/Plain.h"

#include "server/account/Online.h"
#include "server/competition/Boards.h"
#include "server/competition/Leagues.h"
#include "server/numbers/ServerData.h"
#include "server/requests/Graph.h"
#include "server/requests/Links.h"
#include "server/requests/Relay.h"
#include "server/store/Products.h"

namespace {

PlainReply betTables(Change& change, const Caller&, const PlainRequest&) {
    return {.body = jsonText(
                {{"s", true}, {"betData", change.data.betData}, {"betDataCity", change.data.betDataCity}})};
}

PlainReply noContent(Change&, const Caller&, const PlainRequest&) { return {204}; }

/// Logs a report about a match, for developers.
PlainReply logRow(Change& change, const Caller& caller, const PlainRequest& request) {
    constexpr size_t LongestRow = 4096;
    if (request.body.size() > LongestRow) return {413};
    auto row = request.json();
    change.appendToLog("matches", {{"time", change.now},
                                   {"caller", caller.uid},
                                   {"infoType", Tree::member(row, "infoType")},
                                   {"data", Tree::member(row, "data")}});
    return {};
}

/// Returns the number of connected players, which clients show on the button for online matches.
PlainReply playersOnline(Change& change, const Caller&, const PlainRequest& request) {
    auto counts = Json::object();
    if (("," + request.parameter("modes") + ",").find(",live,") != std::string::npos)
        counts["live"] = int64_t(request.devicesOnline) + Online::playersElsewhere(change);
    return {.body = jsonText({{"status", true}, {"data", counts}, {"message", ""}})};
}

constexpr std::string_view LevelFiles = "/levels/";

PlainReply levelFile(Change& change, const Caller&, const PlainRequest& request) {
    auto* text = change.data.levelFiles.find(request.path.substr(LevelFiles.size()));
    return text ? PlainReply{.body = *text} : PlainReply{404};
}

/// Connects the path of a plain request with its handler. A path that ends in "/" matches all paths below it.
struct Route {
    enum { Get, Post } method;
    std::string_view path;
    PlainHandler* answer;
};

constexpr Route routes[] = {
    {Route::Post, "/ConfigServlet", betTables},
    {Route::Post, "/CarromNotification/", relayMessage},
    {Route::Post, "/links", shortenLink},
    {Route::Get, "/links/", longLink},
    {Route::Post, "/OvkShopSdkService/OvkShopServlet", Products::catalogue},
    {Route::Post, "/OvkShopSdkService/OvkShopServlet2;", Products::catalogues},
    {Route::Get, "/testStore", Products::prices},
    {Route::Get, "/generate_204", noContent},
    {Route::Get, "/playersOnline", playersOnline},
    {Route::Get, LevelFiles, levelFile},
    {Route::Post, "/league/Ldb", Leagues::list},
    {Route::Post, "/league/LdbRank", Leagues::rank},
    {Route::Get, "/ldb/win", Boards::listAll},
    {Route::Get, "/ldb/fof", Boards::listFriends},
    {Route::Post, "/ldb/fof", Boards::storeFriends},
    // The social network of test accounts
    {Route::Get, "/graph/", Graph::read},
    {Route::Post, "/graph/login", Graph::login},
    {Route::Post, "/graph/logout", Graph::logout},
    {Route::Post, "/CarromMatchDataLogger", logRow},
};

} // namespace

PlainReply answerPlain(Change& change, const Caller& caller, const PlainRequest& request) {
    for (auto& [method, path, answer] : routes) {
        bool isSameMethod = (method == Route::Post) == request.isPost;
        bool matchesPath = path.ends_with('/') ? request.path.starts_with(path) : request.path == path;
        if (isSameMethod && matchesPath) return answer(change, caller, request);
    }
    return {404};
}
