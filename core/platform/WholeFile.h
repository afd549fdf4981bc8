#pragma once

#include <filesystem>
#include <string>
#include <string_view>

/// Replaces a file, and waits until the new file is on disk. Returns an error message, or an empty text on
/// success.
///
/// After a crash or power failure, the file has either its old or its new content, never a part. Only the
/// user who runs the program can read the file.
std::string writeWholeFile(const std::filesystem::path& path, std::string_view text);

/// Removes incomplete files next to `path`. The app leaves such files behind if it is killed while writing.
void removeHalfWritten(const std::filesystem::path& path);
