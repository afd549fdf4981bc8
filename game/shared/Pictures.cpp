#include "shared/Pictures.h"

#include "platform/App.h"
#include "platform/Crypto.h"
#include "shared/Url.h"

#include <array>
#include <filesystem>
#include <fstream>

namespace fs = std::filesystem;

namespace {

/// Returns the path of an image file. Empty if the app has no data folder.
fs::path fileOf(const std::string& name) {
    if (app().dataFolder().empty()) return {};
    return fs::absolute(app().dataFolder()) / "pictures" / name;
}

std::string fileUrl(const fs::path& file) {
    std::string url = "file://";
    for (auto& piece : file.relative_path()) url += "/" + urlComponent(piece.string());
    return url;
}

/// Reads big-endian numbers from the bytes of a file. Bytes after the end of the file are read as zeros.
struct ByteReader {
    std::string_view bytes;

    uint32_t readNumber(size_t offset, int size) const {
        uint32_t value = 0;
        for (size_t end = offset + size_t(size); offset < end; ++offset)
            value = value << 8 | (offset < bytes.size() ? uint8_t(bytes[offset]) : 0);
        return value;
    }
};

bool canBeShown(uint32_t width, uint32_t height) {
    constexpr uint32_t MaxLength = 4096; // because a small file can hold an image that fills the memory
    return width > 0 && height > 0 && width <= MaxLength && height <= MaxLength;
}

/// Calculates the checksum of a chunk in a PNG file (CRC-32).
uint32_t checksum(std::string_view bytes) {
    static const auto table = [] {
        std::array<uint32_t, 256> table;
        for (uint32_t i = 0; i < table.size(); ++i) {
            table[i] = i;
            for (int bit = 0; bit < 8; ++bit) table[i] = table[i] >> 1 ^ (table[i] & 1 ? 0xEDB88320u : 0);
        }
        return table;
    }();
    uint32_t sum = ~0u;
    for (char byte : bytes) sum = table[uint8_t(sum ^ uint8_t(byte))] ^ sum >> 8;
    return ~sum;
}

/// Returns whether the data is a complete PNG image. Verifies the checksum of each chunk.
bool isWholePng(std::string_view bytes) {
    constexpr std::string_view Signature = "\x89PNG\r\n\x1A\n";
    if (!bytes.starts_with(Signature)) return false;
    ByteReader reader{bytes};
    auto width = reader.readNumber(16, 4), height = reader.readNumber(20, 4); // in the first chunk
    if (!canBeShown(width, height)) return false;
    // A chunk consists of its length, type, data and checksum. All except the data have four bytes.
    constexpr size_t EmptyChunk = 12;
    for (size_t offset = Signature.size(); offset + EmptyChunk <= bytes.size();) {
        size_t length = reader.readNumber(offset, 4);
        if (length > bytes.size() - offset - EmptyChunk) return false;
        auto typeAndData = bytes.substr(offset + 4, length + 4);
        if (checksum(typeAndData) != reader.readNumber(offset + 8 + length, 4)) return false;
        if (typeAndData.starts_with("IEND")) return true;
        offset += length + EmptyChunk;
    }
    return false;
}

/// Returns whether the data is a complete JPEG image.
bool isWholeJpeg(std::string_view bytes) {
    constexpr uint32_t Start = 0xD8, End = 0xD9, Scan = 0xDA;
    ByteReader reader{bytes};
    if (reader.readNumber(0, 2) != (0xFF00 | Start)) return false;
    bool hasSize = false, hasScan = false;
    for (size_t offset = 2; offset + 2 <= bytes.size();) {
        auto marker = reader.readNumber(offset, 2) & 0xFF;
        // Image data can contain 0xFF, too, but only before 0 or a restart marker (0xD0 to 0xD7).
        bool isMarker =
            reader.readNumber(offset, 1) == 0xFF && marker != 0 && (marker < 0xD0 || marker > 0xD7);
        if (!isMarker) {
            if (!hasScan) return false;
            ++offset;
        } else if (marker == 0xFF) {
            ++offset; // a fill byte between two segments
        } else if (marker == End) {
            return hasSize && hasScan;
        } else {
            // A frame contains the size of the image. Three markers in this range have other uses.
            bool isFrame =
                marker >= 0xC0 && marker <= 0xCF && marker != 0xC4 && marker != 0xC8 && marker != 0xCC;
            auto height = reader.readNumber(offset + 5, 2), width = reader.readNumber(offset + 7, 2);
            if (isFrame && !canBeShown(width, height)) return false;
            hasSize = hasSize || isFrame;
            hasScan = hasScan || marker == Scan;
            offset += 2 + reader.readNumber(offset + 2, 2); // the marker, and the segment with its length
        }
    }
    return false;
}

} // namespace

bool Pictures::isPicture(std::string_view bytes) { return isWholePng(bytes) || isWholeJpeg(bytes); }

std::string Pictures::store(const std::string& name, const std::string& bytes) {
    if (auto file = fileOf(name); !file.empty()) {
        std::error_code error;
        fs::create_directories(file.parent_path(), error);
        auto temporaryPath = file.string() + ".new"; // renamed when it is complete
        if (std::ofstream(temporaryPath, std::ios::binary) << bytes << std::flush) {
            fs::rename(temporaryPath, file, error);
            if (!error) return fileUrl(file);
        }
    }
    // The file couldn't be written, so the URL contains the image itself. QML also displays a JPEG image that
    // is labelled as PNG.
    return "data:image/png;base64," + toBase64(bytes);
}

std::string Pictures::storedUrl(const std::string& name) {
    auto path = fileOf(name);
    std::ifstream file(path, std::ios::binary);
    if (path.empty() || !file) return "";
    if (isPicture(std::string(std::istreambuf_iterator(file), {}))) return fileUrl(path);
    std::error_code ignored;
    fs::remove(path, ignored); // the file is damaged
    return "";
}

void Pictures::deleteFolder(const std::string& folder) {
    std::error_code ignored;
    if (auto folderPath = fileOf(folder); !folderPath.empty()) fs::remove_all(folderPath, ignored);
}
