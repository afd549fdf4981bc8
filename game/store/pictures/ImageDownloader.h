#pragma once

#include "platform/Reply.h"

#include <map>
#include <string>
#include <vector>

/// Downloads pictures from the web or the app's own server, and stores them on the device.
class ImageDownloader : public Object {
public:
    static constexpr size_t MaxBytes = 512 * 1024;
    static constexpr double TimeoutSeconds = 30;

    ImageDownloader() { provide(*this); }

    /// Answers with the local URL of a stored picture, which a `Picture` can show. If the picture isn't
    /// stored yet, downloads it first. The answer is empty if the download fails.
    void getCachedWWW(const std::string& address, Reply<std::string> done);
    /// Downloads a picture even if it is already stored, because it may have changed. If that fails, the
    /// answer is empty, and the stored file stays.
    void download(const std::string& address, Reply<std::string> done);
    /// Returns the file name for a picture's URL. Must not change, because devices already have files with
    /// these names.
    static std::string fileNameOf(const std::string& address);

private:
    /// The callers that wait for a running download, by file name.
    std::map<std::string, std::vector<Reply<std::string>>> pendingCallbacks;
};

inline ImageDownloader& imageDownloader() { return *find<ImageDownloader>(); }
