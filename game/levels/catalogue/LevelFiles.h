#pragma once

#include <string>

/// Reads and writes level files. A downloaded file is named after its version number, such as "12.json".
/// `Prefs::FileVersion` is the version in use.
namespace LevelFiles {

std::string builtIn();
/// Returns the text of the downloaded file. Empty if the file is missing, or if the built-in levels are at
/// least as new.
std::string downloaded();
/// Stores `text` as the downloaded level file and makes `version` the version in use. If the file can't be
/// written, nothing changes.
void store(int version, const std::string& text);
/// Deletes level files of earlier versions, and files that are incomplete because the app was closed during a
/// write.
void deleteOldFiles();

} // namespace LevelFiles
