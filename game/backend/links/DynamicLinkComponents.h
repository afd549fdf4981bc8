#pragma once

#include "platform/Record.h"

/// What a short link is asked for with: where it leads, and what happens on a phone without the game.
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

    std::string link;   ///< the invite link
    std::string prefix; ///< of the short one
    IOS iOS;
    Android android;
    std::string title, description; ///< of the preview in other apps

    template <class Me>
    static inline const Field<Me> fields[] = {
        {"link", &Me::link},       {"prefix", &Me::prefix}, {"iOS", &Me::iOS},
        {"android", &Me::android}, {"title", &Me::title},   {"description", &Me::description},
    };
};
