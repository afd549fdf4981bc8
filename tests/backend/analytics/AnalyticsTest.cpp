/*
 * Checks what the analytics helper writes to its log file, and how a size-limited journal file
 * drops old lines. The fixture's tests log events or properties inside a `Game::In` scope, then
 * read the file back from disk, one JSON object per line. They read it right after the call in
 * some cases, so a line must be on disk when the logging call returns. The `JournalFile` tests
 * need no game and work directly in a scratch folder.
 */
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

/// Fixture with an app that logs its events to a file.
struct AnalyticsTest : World {
    // Must be declared before `file`, whose initializer reads the game's folder.
    Game& game = device(StoresData);
    fs::path file = fs::path(game.folder) / FireBaseAnalyticsHelper::FileName;

    using Event = std::pair<std::string, Json>; ///< name and parameters
    // Reads the whole file again on each call, so events of earlier runs are included. It expects
    // events only: a line for a property has no "event" or "parameters".
    std::vector<Event> loggedEvents() {
        std::vector<Event> events;
        for (auto& text : linesOf(file)) {
            auto line = Json::parse(text);
            events.emplace_back(line["event"], line["parameters"]);
        }
        return events;
    }
};

TEST_F(AnalyticsTest, EachKindOfEventHasItsParameters) {
    Game::In in(game);
    auto& analytics = *find<FireBaseAnalyticsHelper>();
    const struct {
        std::function<void()> log;
        Event event;
    } cases[] = {
        {[&] { analytics.logEvent("plain"); }, {"plain", Json::object()}},

        // An event has at most five parameters. All parameters after an empty one are left out.
        {[&] {
             analytics.logEvent("secondEmpty", {{"a", "1"}, {"b", ""}, {"c", "3"}});
         },
         {"secondEmpty", {{"a", "1"}}}},
        {[&] {
             analytics.logEvent("firstEmpty", {{"a", ""}, {"b", "2"}});
         },
         {"firstEmpty", Json::object()}},
        {[&] {
             analytics.logEvent("six",
                                {{"a", "1"}, {"b", "2"}, {"c", "3"}, {"d", "4"}, {"e", "5"}, {"f", "6"}});
         },
         {"six", {{"a", "1"}, {"b", "2"}, {"c", "3"}, {"d", "4"}, {"e", "5"}}}},
        {[&] {
             // The byte 0xFF can't occur in UTF-8, so U+FFFD replaces it. The line feed must be
             // escaped in the file, since a raw one would split the event into two lines.
             analytics.logEvent("invalidUtf8", {{"a", "x\n\xff"}});
         },
         {"invalidUtf8", {{"a", "x\n\uFFFD"}}}},

        {[&] { analytics.logScreen("League"); }, {"screen_view", {{"screen_name", "League"}}}},
        // The stage is the player's level, or 0 if it isn't loaded yet.
        {[&] { analytics.logRewardedEvent("rewarded_failed", "chestslot"); },
         {"rewarded_failed", {{"placement", "chestslot"}, {"stage", "0"}}}},
        {[&] {
             // The level stays 7 for the cases after this one, so the case that expects stage 0
             // must come first.
             onlineStats().level = 7;
             analytics.logRewardedEvent("rewarded_opt_in", "luckySpin");
         },
         {"rewarded_opt_in", {{"placement", "luckySpin"}, {"stage", "7"}}}},
        {[&] { analytics.logSpendVirtualCurrencyEvent("coins", 5'000'000'000, ""); },
         {"spend_virtual_currency", {{"virtual_currency_name", "coins"}, {"value", "5000000000"}}}},

        // These events keep empty parameters.
        {[&] { analytics.logEarnedVirtualCurrencyEvent("gems", 2, "", "ads"); },
         {"earn_virtual_currency",
          {{"virtual_currency_name", "gems"}, {"value", "2"}, {"placement", ""}, {"source", "ads"}}}},
        {[&] { analytics.SendLogEvent_For_Ads("9", "", "1", "u", "n"); },
         {"paid_ad_impression",
          {{"valuemicros", "9"}, {"currency", ""}, {"precision", "1"}, {"adunitid", "u"}, {"network", "n"}}}},
    };
    for (auto& [log, event] : cases) {
        log();
        EXPECT_EQ(loggedEvents().back(), event);
    }
    // A case that logs an extra event before the right one passes the comparison above, but not
    // this count.
    EXPECT_EQ(loggedEvents().size(), std::size(cases)) << "each call logs one event";
}

// A property describes the player, for example by their league.
TEST_F(AnalyticsTest, APropertyIsSetOnlyInAGameWithAdverts) {
    Game::In in(game);
    removeService<Ads>(); // the game then has no adverts
    find<FireBaseAnalyticsHelper>()->setProperty("league", "1");
    app().make<FakeAds>();
    find<FireBaseAnalyticsHelper>()->setProperty("league", "2");
    // The whole file is compared as text, so the first value, 1, must have left no line.
    EXPECT_THAT(linesOf(file),
                ElementsAre(R"({"time":)" + std::to_string(utc) + R"(,"property":"league","value":"2"})"));
}

TEST_F(AnalyticsTest, EventsAreAppendedToThoseOfEarlierRuns) {
    signIn(game);
    restart(game);
    Game::In in(game);
    matchByHand().GameType = GameTypeEnum::LOCAL;
    app().scenes().load("Game_Local");
    wait(1);
    const Event signIn{"Auth_success", {{"status", "Guest"}}}; // of the first run
    const Event matchStart{"GAME_BEGIN", {{"mode", "local"}, {"submode", "BW"}}};
    const Event matchScreen{"screen_view", {{"screen_name", "Local GamePlay"}}};
    EXPECT_THAT(loggedEvents(), testing::IsSupersetOf({signIn, matchStart, matchScreen}));
}

TEST_F(AnalyticsTest, NothingIsWrittenWithoutADataFolder) {
    Game::In in(device());
    find<Analytics>()->logEvent("plain");
    // The bare name is relative to the current folder, where the file would land if an empty
    // folder were joined with the name.
    EXPECT_FALSE(fs::exists(FireBaseAnalyticsHelper::FileName));
}

// A full file is renamed to "<name>.old", which replaces the previous one.
TEST(JournalFile, KeepsOnlyTheNewestLinesAlsoAcrossRuns) {
    constexpr size_t MaxBytes = 12; // three lines of three digits and a line feed
    ScratchFolder folder;
    auto path = folder.path / "journal", oldPath = folder.path / "journal.old";
    // Each line has a new `JournalFile`, which must take the size of the existing file into
    // account. 100 to 102 fill the 12 bytes, 103 starts a new file, and so does 106.
    for (int line = 100; line < 108; ++line) JournalFile(path, MaxBytes).append(std::to_string(line));
    EXPECT_THAT(linesOf(path), ElementsAre("106", "107"));

    JournalFile journal(path, MaxBytes);
    for (auto* line : {"108", "longer than the file may be", "109"}) journal.append(line);
    // 108 was the third line that fits. The overlong line is in neither file, and it hasn't pushed
    // these three lines out.
    EXPECT_THAT(linesOf(oldPath), ElementsAre("106", "107", "108"));
    EXPECT_THAT(linesOf(path), ElementsAre("109"));
}

TEST(JournalFile, DropsLinesUntilTheFileCanBeWritten) {
    ScratchFolder folder;
    // The folder "later" doesn't exist yet, so the first line can't be written. The same object
    // must try to open the file again for the next line.
    JournalFile journal(folder.path / "later/journal", 100);
    journal.append("lost");
    fs::create_directory(folder.path / "later");
    journal.append("kept");
    EXPECT_THAT(linesOf(folder.path / "later/journal"), ElementsAre("kept"));
}

} // namespace
