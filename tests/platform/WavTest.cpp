#include "platform/Wav.h"

#include <gmock/gmock.h>

#include <string>

using testing::ElementsAre;

namespace {

std::string little(unsigned value, int size) {
    std::string bytes;
    for (int i = 0; i < size; i++) bytes.push_back(char(value >> (8 * i)));
    return bytes;
}
std::string chunk(const std::string& name, const std::string& data) {
    return name + little(unsigned(data.size()), 4) + data;
}

std::string wav(unsigned coding, unsigned channels, unsigned bits, unsigned block,
                const std::string& chunks) {
    return "RIFF" + little(0, 4) + "WAVE" +
           chunk("fmt ", little(coding, 2) + little(channels, 2) + little(22050, 4) + little(0, 4) +
                             little(block, 2) + little(bits, 2)) +
           chunks;
}

TEST(Wav, ReadsPlainSamples) {
    auto sound = readWav(
        wav(1, 2, 16, 4,
            chunk("LIST", "odd") + std::string(1, '\0') + chunk("data", little(5, 2) + little(0xfffe, 2))));
    ASSERT_TRUE(sound);
    EXPECT_EQ(sound->rate, 22050);
    EXPECT_EQ(sound->frames(), 1u);
    EXPECT_THAT(sound->samples, ElementsAre(5, -2));
}

TEST(Wav, DecodesCompressedSamplesWithoutThePadding) {
    // The first sample is 100. Two 4-bit codes follow: 7 adds 11, and 15 subtracts 30.
    std::string block = little(100, 2) + little(0, 2) + little(0x000000f7, 4) + little(0, 4);
    auto sound = readWav(wav(0x11, 1, 4, 12, chunk("fact", little(3, 4)) + chunk("data", block)));
    ASSERT_TRUE(sound);
    EXPECT_THAT(sound->samples, ElementsAre(100, 111, 81));
}

TEST(Wav, RejectsUnsupportedFiles) {
    std::string data = chunk("data", little(5, 2));
    EXPECT_FALSE(readWav(""));
    EXPECT_FALSE(readWav("RIFFxxxxWAVEfmt "));
    EXPECT_FALSE(readWav(wav(1, 1, 16, 2, "")));
    EXPECT_FALSE(readWav(wav(1, 1, 24, 3, data)));
    EXPECT_FALSE(readWav(wav(1, 6, 16, 12, data)));
    EXPECT_FALSE(readWav(wav(0x11, 1, 4, 0, data))) << "blocks without a size would never end";
    auto cut = readWav(wav(1, 1, 16, 2, "data" + little(1000, 4) + little(5, 2)));
    ASSERT_TRUE(cut);
    EXPECT_EQ(cut->frames(), 1u);
}

} // namespace
