#include "platform/Wav.h"

#include <gmock/gmock.h>

#include <string>

using testing::ElementsAre;

namespace {

std::string littleEndian(unsigned value, int size) {
    std::string bytes;
    for (int i = 0; i < size; i++) bytes.push_back(char(value >> (8 * i)));
    return bytes;
}
std::string sample(int value) { return littleEndian(unsigned(value), 2); }

/// A WAV file consists of chunks. Each has a name, the size of its data, and the data.
std::string chunk(const std::string& name, const std::string& data) {
    return name + littleEndian(unsigned(data.size()), 4) + data;
}

constexpr unsigned Plain = 1, Compressed = 0x11; // codes in the file for plain samples and for IMA ADPCM

struct WavFormat {
    unsigned coding = Plain, channels = 1, bits = 16;
    unsigned blockBytes = 2; ///< for plain samples: the size of a frame
};

std::string wavFile(WavFormat format, const std::string& chunks) {
    const unsigned rate = 22050, unused = 0;
    return "RIFF" + littleEndian(unused, 4) + "WAVE" +
           chunk("fmt ", littleEndian(format.coding, 2) + littleEndian(format.channels, 2) +
                             littleEndian(rate, 4) + littleEndian(unused, 4) +
                             littleEndian(format.blockBytes, 2) + littleEndian(format.bits, 2)) +
           chunks;
}

TEST(Wav, ReadsPlainSamples) {
    // A chunk with an odd size has one more byte. Readers must skip it.
    std::string otherChunk = chunk("LIST", "odd") + std::string(1, '\0');
    auto sound = readWav(
        wavFile({.channels = 2, .blockBytes = 4}, otherChunk + chunk("data", sample(5) + sample(-2))));
    ASSERT_TRUE(sound);
    EXPECT_EQ(sound->rate, 22050);
    EXPECT_EQ(sound->frames(), 1u);
    EXPECT_THAT(sound->samples, ElementsAre(5, -2));
}

TEST(Wav, DecodesCompressedSamplesWithoutThePadding) {
    // The first sample is 100. Two 4-bit codes follow: 7 adds 11, and 15 subtracts 30. The rest of the block
    // is padding, because the chunk "fact" says that there are three samples.
    std::string block = sample(100) + littleEndian(0, 2) + littleEndian(0x000000f7, 4) + littleEndian(0, 4);
    auto sound = readWav(wavFile({.coding = Compressed, .bits = 4, .blockBytes = unsigned(block.size())},
                                 chunk("fact", littleEndian(3, 4)) + chunk("data", block)));
    ASSERT_TRUE(sound);
    EXPECT_THAT(sound->samples, ElementsAre(100, 100 + 11, 100 + 11 - 30));
}

TEST(Wav, RejectsUnsupportedFiles) {
    std::string data = chunk("data", sample(5));
    EXPECT_FALSE(readWav(""));
    EXPECT_FALSE(readWav("RIFFxxxxWAVEfmt ")) << "ends before the format";
    EXPECT_FALSE(readWav(wavFile({}, ""))) << "no samples";
    EXPECT_FALSE(readWav(wavFile({.bits = 24, .blockBytes = 3}, data)));
    EXPECT_FALSE(readWav(wavFile({.channels = 6, .blockBytes = 12}, data)));
    EXPECT_FALSE(readWav(wavFile({.coding = Compressed, .bits = 4, .blockBytes = 0}, data)))
        << "blocks without a size would never end";

    const int promisedSize = 1000;
    auto cutFile = readWav(wavFile({}, "data" + littleEndian(promisedSize, 4) + sample(5)));
    ASSERT_TRUE(cutFile) << "the beginning of a file can be played";
    EXPECT_EQ(cutFile->frames(), 1u);
}

} // namespace
