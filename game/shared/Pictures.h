#pragma once

#include <string>
#include <string_view>

/// Caches downloaded images in the data folder. The functions return addresses that a `Picture` can show.
/// `name` becomes a file name, so it must never come from outside the game.
struct Pictures {
    /// Returns whether the data is a complete PNG or JPEG image of a supported size. Other downloads must not
    /// be stored.
    static bool isPicture(std::string_view bytes);
    /// Stores an image and returns the address of its file. If no file can be written, returns a data address
    /// that contains the whole image.
    static std::string keep(const std::string& name, const std::string& bytes);
    /// Returns the address of a stored image, or an empty text if there is none. A damaged file is deleted.
    static std::string kept(const std::string& name);
    /// Deletes all images in a folder.
    static void forget(const std::string& folder);
};
