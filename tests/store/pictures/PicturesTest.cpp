#include "store/pictures/ImageDownloader.h"

#include "home/floating/FloatingWeb.h"
#include "server/World.h"
#include "shared/Pictures.h"

using testing::IsEmpty;
using testing::StartsWith;

namespace {

std::string bytesOf(const std::string& file) {
    std::ifstream stream(file, std::ios::binary);
    return {std::istreambuf_iterator<char>(stream), {}};
}

TEST(Pictures, OnlyCompleteImagesAreValid) {
    for (auto* name : {"assets/art/icons/chest.png", "assets/art/cities/india.jpg"}) {
        auto whole = bytesOf(name);
        ASSERT_GT(whole.size(), 1000u) << name;
        EXPECT_TRUE(Pictures::isPicture(whole)) << name;
        for (size_t size : {size_t(0), size_t(3), size_t(20), whole.size() / 2, whole.size() - 2})
            EXPECT_FALSE(Pictures::isPicture(whole.substr(0, size))) << name << " " << size;
        EXPECT_FALSE(Pictures::isPicture("<html>" + whole));
    }
    auto changed = bytesOf("assets/art/icons/chest.png");
    changed[changed.size() / 2] ^= 1;
    EXPECT_FALSE(Pictures::isPicture(changed));
    auto huge = bytesOf("assets/art/cities/india.jpg");
    auto frame = huge.find("\xFF\xC0"); // the image's height and width follow
    if (frame == huge.npos) frame = huge.find("\xFF\xC2");
    ASSERT_NE(frame, huge.npos);
    huge[frame + 5] = '\x7F';
    EXPECT_FALSE(Pictures::isPicture(huge)) << "the image would use too much memory";
}

struct PicturesTest : World {
    Game& game = device(true);
    Game::In in{game};
    FloatingWeb& web = app().make<FloatingWeb>();

    std::string get(const std::string& address) {
        Replies<std::string> picture;
        imageDownloader().getCachedWWW(address, picture);
        wait(1);
        return picture.last();
    }
    std::string fileOf(const std::string& address) {
        return game.folder + "/pictures/" + ImageDownloader::fileNameOf(address);
    }
};

TEST_F(PicturesTest, FileNamesMatchThoseOfEarlierVersions) {
    const std::pair<const char*, const char*> names[] = {
        {"", "0"}, {"abc", "-173450430466873266"}, {"https://a.example/π😀.png", "-8296567395534230135"}};
    for (auto& [address, name] : names) EXPECT_EQ(ImageDownloader::fileNameOf(address), name) << address;
}

TEST_F(PicturesTest, ImagesAreDownloadedOnceUnlessDamaged) {
    Replies<std::string> both[2];
    for (auto& one : both) imageDownloader().getCachedWWW(web.Address, one);
    wait(1);
    for (auto& one : both) EXPECT_THAT(one.last(), StartsWith("file://"));
    EXPECT_EQ(get(web.Address), both[0].last());
    EXPECT_EQ(web.requests.size(), 1u);

    std::filesystem::resize_file(fileOf(web.Address), 500);
    EXPECT_EQ(get(web.Address), both[0].last());
    EXPECT_EQ(web.requests.size(), 2u);
    EXPECT_EQ(bytesOf(fileOf(web.Address)), web.answer.body);
}

TEST_F(PicturesTest, InvalidImagesAndAddressesAreRejected) {
    const auto good = web.answer;
    for (auto& bad : {HttpResponse{404, "", good.body}, HttpResponse{304}, HttpResponse{200, "", "<html>"},
                      HttpResponse{200, "", good.body.substr(0, 600)}, HttpResponse{0, "no line"}}) {
        web.answer = bad;
        EXPECT_EQ(get(web.Address), "") << bad.status;
        EXPECT_FALSE(std::filesystem::exists(fileOf(web.Address)));
    }
    web.requests.clear();
    for (auto* address : {"", "file:///etc/passwd", "/etc/passwd", "ftp://a.example/b.png"})
        EXPECT_EQ(get(address), "") << address;
    EXPECT_THAT(web.requests, IsEmpty());
}

} // namespace
