#pragma once

#include <string>
#include <string_view>

/// Pictures that were downloaded, in the data folder. `name` becomes a file's, so it never comes from
/// outside. What they give is an address that a `Picture` can show.
struct Pictures {
    /// Whether it is a whole PNG or JPEG of a size that can be shown: nothing else that was downloaded is
    /// worth keeping.
    static bool isPicture(std::string_view bytes);
    /// Gives the address of its file, or one that holds it whole where there can be none.
    static std::string keep(const std::string& name, const std::string& bytes);
    /// Empty where there is no such file, or only a damaged one, which goes.
    static std::string kept(const std::string& name);
    /// Removes all whose names begin with that folder.
    static void forget(const std::string& folder);
};
