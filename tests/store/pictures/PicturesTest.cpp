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
    const auto png = "assets/art/icons/chest.png", jpeg = "assets/art/cities/india.jpg";
    for (auto* file : {png, jpeg}) {
        SCOPED_TRACE(file);
        auto image = bytesOf(file);
        ASSERT_GT(image.size(), 1000u);
        EXPECT_TRUE(Pictures::isPicture(image));
        for (size_t size : {size_t(0), size_t(3), size_t(20), image.size() / 2, image.size() - 2})
            EXPECT_FALSE(Pictures::isPicture(image.substr(0, size))) << "only the first bytes: " << size;
        EXPECT_FALSE(Pictures::isPicture("<html>" + image));
    }
    auto damaged = bytesOf(png);
    damaged[damaged.size() / 2] ^= 1;
    EXPECT_FALSE(Pictures::isPicture(damaged));

    // Makes the JPEG image very high. Its height is in the frame's header, which begins with one of two
    // markers.
    auto huge = bytesOf(jpeg);
    auto frameHeader = huge.find("\xFF\xC0");
    if (frameHeader == huge.npos) frameHeader = huge.find("\xFF\xC2");
    ASSERT_NE(frameHeader, huge.npos);
    const size_t positionOfHeight = 5;
    huge[frameHeader + positionOfHeight] = '\x7F';
    EXPECT_FALSE(Pictures::isPicture(huge)) << "the image would use too much memory";
}

/// Fixture for images that the app downloads, and then keeps in files.
struct PicturesTest : World {
    Game& game = device(StoresData);
    Game::In in{game};
    FloatingWeb& web = app().make<FloatingWeb>();

    /// Returns the address of the image's file, which is downloaded if necessary. Empty if that fails.
    std::string download(const std::string& address) {
        Replies<std::string> file;
        imageDownloader().getCachedWWW(address, file);
        wait(1);
        return file.last();
    }
    std::string storedFile(const std::string& address) {
        return game.folder + "/pictures/" + ImageDownloader::fileNameOf(address);
    }
};

// A file's name is a hash of the image's address. If an update of the app changed the hash, it would download
// all images again.
TEST_F(PicturesTest, FileNamesMatchThoseOfEarlierVersions) {
    const struct {
        const char *address, *fileName;
    } cases[] = {
        {"", "0"}, {"abc", "-173450430466873266"}, {"https://a.example/π😀.png", "-8296567395534230135"}};
    for (auto& c : cases) EXPECT_EQ(ImageDownloader::fileNameOf(c.address), c.fileName) << c.address;
}

TEST_F(PicturesTest, ImagesAreDownloadedOnceUnlessDamaged) {
    Replies<std::string> first, second;
    for (auto* reply : {&first, &second}) imageDownloader().getCachedWWW(web.Address, *reply);
    wait(1);
    EXPECT_THAT(first.last(), StartsWith("file://"));
    EXPECT_EQ(second.last(), first.last());
    EXPECT_EQ(download(web.Address), first.last());
    EXPECT_EQ(web.requests.size(), 1u) << "for all three";

    std::filesystem::resize_file(storedFile(web.Address), 500);
    EXPECT_EQ(download(web.Address), first.last());
    EXPECT_EQ(web.requests.size(), 2u) << "the damaged file is replaced";
    EXPECT_EQ(bytesOf(storedFile(web.Address)), web.answer.body);
}

TEST_F(PicturesTest, InvalidImagesAndAddressesAreRejected) {
    const auto image = web.answer.body;
    for (auto& answer : {HttpResponse{.status = 404, .body = image}, HttpResponse{.status = 304},
                         HttpResponse{.status = 200, .body = "<html>"},
                         HttpResponse{.status = 200, .body = image.substr(0, 600)}, // incomplete
                         HttpResponse{.status = 0, .error = "no connection"}}) {
        web.answer = answer;
        EXPECT_EQ(download(web.Address), "") << answer.status;
        EXPECT_FALSE(std::filesystem::exists(storedFile(web.Address)));
    }
    web.requests.clear();
    for (auto* address : {"", "file:///etc/passwd", "/etc/passwd", "ftp://a.example/b.png"})
        EXPECT_EQ(download(address), "") << address;
    EXPECT_THAT(web.requests, IsEmpty());
}

} // namespace
