#pragma once

#include "platform/Record.h"

/// The request for a short link. It has the long link, and the download pages for phones without the game.
struct DynamicLinkComponents {
    struct IOS {
        std::string bundleId, fallbackUrl, iPadBundleId, iPadFallbackUrl;

        template <class Me>
        static inline const Field<Me> fields[] = {{"bundleId", &Me::bundleId},
                                                  {"fallback", &Me::fallbackUrl},
                                                  {"iPadBundleId", &Me::iPadBundleId},
                                                  {"iPadFallback", &Me::iPadFallbackUrl}};
    };
    struct Android {
        std::string package, fallbackUrl;
        int minimumVersion = 0;

        template <class Me>
        static inline const Field<Me> fields[] = {{"package", &Me::package},
                                                  {"fallback", &Me::fallbackUrl},
                                                  {"minimumVersion", &Me::minimumVersion}};
    };

    std::string link;   ///< the long invite link
    std::string prefix; ///< the beginning of the short link
    IOS iOS;
    Android android;
    std::string title, description; ///< title and text of the preview that other apps show

    template <class Me>
    static inline const Field<Me> fields[] = {
        {"link", &Me::link},       {"prefix", &Me::prefix}, {"iOS", &Me::iOS},
        {"android", &Me::android}, {"title", &Me::title},   {"description", &Me::description},
    };
};
