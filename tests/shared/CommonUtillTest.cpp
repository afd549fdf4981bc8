#include "shared/CommonUtill.h"

#include "FakePhone.h"
#include "records/AuthUser.h"
#include "shared/NativeShareScript.h"
#include "shared/prefs/AccountPrefs.h"
#include "shared/prefs/RoomPrefs.h"
#include "shared/prefs/ShopPrefs.h"

#include <gmock/gmock.h>

#include <filesystem>
#include <fstream>
#include <unistd.h>

using testing::HasSubstr;

namespace {

constexpr int64_t Start = 1'718'313'330'000; // 13 June 2024, 21:15:30 UTC

class CommonUtillTest : public testing::Test {
protected:
    struct Folder {
        Folder() { std::filesystem::create_directories(path); }
        ~Folder() { std::filesystem::remove_all(path); }
        std::string path = testing::TempDir() + "CommonUtillTest" + std::to_string(::getpid());
    } folder;
    App game{{.data = folder.path, .assets = "assets", .utc = Start}};
    App::Enter in{game};
    FakePhone& phone = game.make<FakePhone>();

    void run(double seconds) {
        for (double t = 0; t < seconds; t += 0.02) game.tick(0.02, game.utc() + 20);
    }
};

TEST_F(CommonUtillTest, EntryFeeOfAnUnknownRoomIsEmptyNotZero) {
    Prefs::Bets = R"([{"i":3,"a":500},{"i":3,"a":900},{"i":4,"a":0}])"; // ids and fees
    EXPECT_EQ(CommonUtill::getCoinFromBetId(3), 500) << "the first room with this id";
    EXPECT_EQ(CommonUtill::getCoinFromBetId(4), 0);
    EXPECT_EQ(CommonUtill::getCoinFromBetId(5), std::nullopt);

    Prefs::Bets = R"([{"i":3,)"; // unreadable
    EXPECT_EQ(CommonUtill::getCoinFromBetId(3), std::nullopt);
}

TEST_F(CommonUtillTest, RoomIdsHaveEightRandomDigits) {
    std::set<std::string> ids;
    for (int i = 0; i < 20; ++i) ids.insert(CommonUtill::generateRoomId());
    EXPECT_THAT(ids, testing::Each(testing::MatchesRegex("[0-9]{8}")));
    EXPECT_GT(ids.size(), 15u) << "nearly all of the 20 ids differ";
}

TEST_F(CommonUtillTest, NumbersAreFormattedAndConverted) {
    // At most two decimals, and no zeros at the end.
    EXPECT_EQ(CommonUtill::Get_RoundValue(45), "45");
    EXPECT_EQ(CommonUtill::Get_RoundValue(45.5f), "45.5");
    EXPECT_EQ(CommonUtill::Get_RoundValue(45.678f), "45.68");
    EXPECT_EQ(CommonUtill::Get_RoundValue(100), "100");
    EXPECT_EQ(CommonUtill::Get_RoundValue(-0.001f), "0");

    EXPECT_EQ(CommonUtill::GetCommaSeprateText("12,500"), "12.5K") << "the short form of an amount";
    EXPECT_EQ(CommonUtill::GetCommaSeprateText("12,5x"), std::nullopt);
    EXPECT_EQ(CommonUtill::GetCommaSeprateText(""), std::nullopt);

    EXPECT_FLOAT_EQ(CommonUtill::Map(3, 0, 2, 10, 20), 25) << "from the range 0 to 2 to the range 10 to 20";
}

TEST_F(CommonUtillTest, AdvertsComeBackWhenTheTimeIsOver) {
    game.device().utcOffsetNow = 5 * 3600; // has no effect, because the end is stored in UTC
    EXPECT_FALSE(CommonUtill::isAdsRemoved());
    Prefs::RemoveAdsTime = "2024-06-13 21:15:31"; // one second after the start
    EXPECT_TRUE(CommonUtill::isAdsRemoved());
    run(1);
    EXPECT_FALSE(CommonUtill::isAdsRemoved());
    Prefs::RemoveAdsTime = "soon";
    EXPECT_FALSE(CommonUtill::isAdsRemoved()) << "no valid time";

    // Earlier versions stored the end of the time without adverts in the date format of the device's
    // language.
    for (auto* end : {"13.06.2024 21:15:33", "06/13/2024 9:15:33 PM", "1718313333000"}) {
        Prefs::RemoveAdsTime = end;
        EXPECT_TRUE(CommonUtill::isAdsRemoved()) << end;
    }
}

// A feedback mail is a link with the subject and the text. In such a link, "&" begins another header. So a
// player's name must be encoded.
TEST_F(CommonUtillTest, NamesCannotAddHeadersToAMail) {
    Prefs::PlayerInfo = recordText(AuthUser{.name = "A&cc=x@y.z#\né"});
    CommonUtill::SendFeedback();
    ASSERT_EQ(phone.openedLinks.size(), 1u);
    const auto& mail = phone.openedLinks[0];
    EXPECT_THAT(mail, testing::StartsWith(
                          "mailto:" + std::string(CommonUtill::CONTACT_US_EMAIL) +
                          "?subject=CARROM%20ZELVAR%3A%20Feedback&body=Feedback%3A%20%0A%0AModel%3A"));
    EXPECT_THAT(
        mail, HasSubstr("%0AUser%20Name%3AA%26cc%3Dx%40y.z%23%0A%C3%A9%0ALast%20Level%200%0ALast%20GameId"));
    EXPECT_EQ(std::ranges::count(mail, '&'), 1) << "only between the subject and the text";
}

TEST_F(CommonUtillTest, SharesAScreenshotAndNotifiesWhenThePlayerReturns) {
    auto& share = game.make<NativeShareScript>();
    int returns = 0;
    share.ShareScreenshotInAnroid("Won", "Look", [&] { ++returns; });
    game.focus(false); // the player is in the other app
    run(1);
    ASSERT_EQ(phone.shared.size(), 1u);
    EXPECT_EQ(phone.shared[0].file, folder.path + "/current_screenshot.png");
    EXPECT_EQ(returns, 0);
    game.focus(true);
    run(1);
    EXPECT_EQ(returns, 1);

    // A mail to the developers has a file that describes the player's issue.
    share.AndroidSendMailWithText("Feedback 1.0", "", "Stuck at 50%");
    std::ifstream attachment(phone.shared.back().file);
    std::string firstLine;
    std::getline(attachment, firstLine);
    EXPECT_EQ(firstLine, "Issue: Stuck at 50%");
}

} // namespace
