#pragma once

#include <filesystem>
#include <string>
#include <string_view>

/// Replaces a file completely. After a crash or power failure, either the old file or the new file exists,
/// never a part. Only the owner can read the file. Returns once the new file is safely on disk. The result is
/// an error message, or an empty text on success.
std::string writeWholeFile(const std::filesystem::path& path, std::string_view text);

/// Removes incomplete files next to `path`. The app leaves such files behind if it is killed while writing.
void removeHalfWritten(const std::filesystem::path& path);
