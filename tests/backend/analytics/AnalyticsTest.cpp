#include "FakeAds.h"
#include "backend/analytics/FireBaseAnalyticsHelper.h"
#include "drive/MatchByHand.h"
#include "platform/Scenes.h"
#include "records/MultiplayerStats_Node.h"
#include "server/World.h"
#include "shared/session/PlayerStats.h"

using testing::ElementsAre;
namespace fs = std::filesystem;

namespace {

std::vector<std::string> linesOf(const fs::path& file) {
    std::vector<std::string> lines;
    std::ifstream stream(file);
    for (std::string line; std::getline(stream, line);) lines.push_back(line);
    return lines;
}

struct AnalyticsTest : World {
    Game& game = device(true);
    fs::path file = fs::path(game.folder) / FireBaseAnalyticsHelper::FileName;

    /// Returns all logged events, each as its name and parameters.
    std::vector<std::string> events() {
        std::vector<std::string> all;
        for (auto& text : linesOf(file)) {
            auto line = Json::parse(text);
            all.push_back(line["event"].get<std::string>() + " " + line["parameters"].dump());
        }
        return all;
    }
};

TEST_F(AnalyticsTest, EachKindOfEventHasItsParameters) {
    Game::In in(game);
    auto& to = *find<FireBaseAnalyticsHelper>();
    const std::pair<std::function<void()>, std::string> cases[] = {
        {[&] { to.logEvent("plain"); }, "plain {}"},
        {[&] {
             to.logEvent("gap", {{"a", "1"}, {"b", ""}, {"c", "3"}});
         },
         R"(gap {"a":"1"})"},
        {[&] {
             to.logEvent("first", {{"a", ""}, {"b", "2"}});
         },
         "first {}"},
        {[&] {
             to.logEvent("six", {{"a", "1"}, {"b", "2"}, {"c", "3"}, {"d", "4"}, {"e", "5"}, {"f", "6"}});
         },
         R"(six {"a":"1","b":"2","c":"3","d":"4","e":"5"})"},
        {[&] {
             to.logEvent("odd", {{"a", "x\n\xff"}});
         },
         "odd {\"a\":\"x\\n\uFFFD\"}"},
        {[&] { to.logScreen("League"); }, R"(screen_view {"screen_name":"League"})"},
        {[&] { to.logRewardedEvent("rewarded_failed", "chestslot"); },
         R"(rewarded_failed {"placement":"chestslot","stage":"0"})"},
        {[&] {
             onlineStats().level = 7;
             to.logRewardedEvent("rewarded_opt_in", "luckySpin");
         },
         R"(rewarded_opt_in {"placement":"luckySpin","stage":"7"})"},
        {[&] { to.logSpendVirtualCurrencyEvent("coins", 5'000'000'000, ""); },
         R"(spend_virtual_currency {"virtual_currency_name":"coins","value":"5000000000"})"},
        {[&] { to.logEarnedVirtualCurrencyEvent("gems", 2, "", "ads"); },
         R"(earn_virtual_currency {"virtual_currency_name":"gems","value":"2","placement":"","source":"ads"})"},
        {[&] { to.SendLogEvent_For_Ads("9", "", "1", "u", "n"); },
         R"(paid_ad_impression {"valuemicros":"9","currency":"","precision":"1","adunitid":"u","network":"n"})"},
    };
    for (auto& [send, expected] : cases) {
        send();
        EXPECT_EQ(events().back(), expected);
    }
    EXPECT_EQ(events().size(), std::size(cases));
}

TEST_F(AnalyticsTest, APropertyIsSetOnlyInAGameWithAdverts) {
    Game::In in(game);
    dynamic_cast<Object&>(*find<Ads>()).destroy();
    find<FireBaseAnalyticsHelper>()->setProperty("league", "1");
    app().make<FakeAds>();
    find<FireBaseAnalyticsHelper>()->setProperty("league", "2");
    EXPECT_THAT(linesOf(file), ElementsAre(R"({"time":1767225600000,"property":"league","value":"2"})"));
}

TEST_F(AnalyticsTest, EventsAreAppendedToThoseOfEarlierRuns) {
    signIn(game);
    restart(game);
    Game::In in(game);
    matchByHand().GameType = GameTypeEnum::LOCAL;
    app().scenes().load("Game_Local");
    wait(1);
    EXPECT_THAT(events(), testing::IsSupersetOf({R"(Auth_success {"status":"Guest"})",
                                                 R"(GAME_BEGIN {"mode":"local","submode":"BW"})",
                                                 R"(screen_view {"screen_name":"Local GamePlay"})"}));
}

TEST_F(AnalyticsTest, NothingIsWrittenWithoutADataFolder) {
    Game::In in(device());
    find<Analytics>()->logEvent("plain");
    EXPECT_FALSE(fs::exists(FireBaseAnalyticsHelper::FileName));
}

TEST(JournalFile, KeepsOnlyTheNewestLinesAlsoAcrossRuns) {
    ScratchFolder folder;
    auto path = folder.path / "journal";
    for (int line = 100; line < 108; ++line) JournalFile(path, 12).append(std::to_string(line));
    EXPECT_THAT(linesOf(path), ElementsAre("106", "107"));

    JournalFile journal(path, 12);
    for (auto* line : {"108", "longer than it may be", "109"}) journal.append(line);
    EXPECT_THAT(linesOf(folder.path / "journal.old"), ElementsAre("106", "107", "108"));
    EXPECT_THAT(linesOf(path), ElementsAre("109"));
}

TEST(JournalFile, DropsLinesUntilTheFileCanBeWritten) {
    ScratchFolder folder;
    JournalFile journal(folder.path / "later/journal", 100);
    journal.append("lost");
    fs::create_directory(folder.path / "later");
    journal.append("kept");
    EXPECT_THAT(linesOf(folder.path / "later/journal"), ElementsAre("kept"));
}

} // namespace
