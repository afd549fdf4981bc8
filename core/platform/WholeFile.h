#pragma once

#include <filesystem>
#include <string>
#include <string_view>

/// Puts a file in place of the one before: a crash or power cut at any moment leaves the old one or the new
/// one, whole. Only its owner may read it. Returns when the disk has it; with what went wrong, if anything
/// did.
std::string writeWholeFile(const std::filesystem::path& path, std::string_view text);

/// Removes what games left behind beside that file that were killed while they wrote it.
void removeHalfWritten(const std::filesystem::path& path);
