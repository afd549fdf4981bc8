#pragma once

#include "platform/Reply.h"

#include <map>
#include <string>
#include <vector>

/// Pictures from the web or the game's own server, each of which is fetched once and kept. So the makers
/// change one by giving it another address.
class ImageDownloader : public Object {
public:
    static constexpr size_t MostBytes = 512 * 1024;
    static constexpr double Seconds = 30;

    ImageDownloader() { provide(*this); }

    /// Answers the address of a file that a `Picture` can show; empty where there is none to be had, and the
    /// picture before stays.
    void getCachedWWW(const std::string& address, Reply<std::string> done);
    /// The same of one that may have changed since.
    void getAnew(const std::string& address, Reply<std::string> done);
    /// What the file of that address is called, on devices that have it already.
    static std::string nameOf(const std::string& address);

private:
    /// Who waits for an address that is being fetched.
    std::map<std::string, std::vector<Reply<std::string>>> waiting;
};

inline ImageDownloader& imageDownloader() { return *find<ImageDownloader>(); }
