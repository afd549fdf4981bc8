#pragma once

#include "platform/Reply.h"

#include <string>

/// Pictures from the web, each of which is fetched once and kept.
class ImageDownloader : public Object {
public:
    ImageDownloader() { provide(*this); }

    /// Answers the address of a file that a `Picture` can show; empty where there is none to be had, and the
    /// picture before stays.
    void getCachedWWW(const std::string& address, Reply<std::string> done);
};

inline ImageDownloader& imageDownloader() { return *find<ImageDownloader>(); }
