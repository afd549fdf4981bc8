#pragma once

#include <string>
#include <string_view>

/// Caches downloaded images in the data folder. The functions return URLs that a `Picture` can show. `name`
/// becomes a file name, so it must never be a text that was received from a server or another player.
struct Pictures {
    /// Returns whether the data is a complete PNG or JPEG image of a supported size. The caller must check
    /// each download before it stores the image with `store`.
    static bool isPicture(std::string_view bytes);
    /// Stores an image and returns the URL of its file. If the file can't be written, returns a "data:" URL
    /// that contains the whole image.
    static std::string store(const std::string& name, const std::string& bytes);
    /// Returns the URL of a stored image, or an empty text if there is none. Deletes the file if it is
    /// damaged.
    static std::string storedUrl(const std::string& name);
    /// Deletes all images in a folder.
    static void deleteFolder(const std::string& folder);
};
