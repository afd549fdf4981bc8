#pragma once

#include <string>
#include <string_view>

/// Pictures that were downloaded, in the data folder. `name` becomes a file's, so it never comes from
/// outside. What they give is an address that a `Picture` can show.
struct Pictures {
    /// Whether it begins as a PNG or a JPEG does.
    static bool isPicture(std::string_view bytes);
    /// Gives the address of its file, or one that holds it whole where there can be none.
    static std::string keep(const std::string& name, const std::string& bytes);
    /// Empty where there is no such file.
    static std::string kept(const std::string& name);
};
