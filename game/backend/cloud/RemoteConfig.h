#pragma once

#include "backend/cloud/Session.h"
#include "platform/Reply.h"

/// `RemoteConfig` has the settings that developers change on the server, by key. The values that were
/// activated last are available from the start, even offline.
class RemoteConfig : public Object {
public:
    RemoteConfig(Object& parent, Session& session) : Object(parent), session(session) {}

    /// Sets the values of keys that the server doesn't send.
    void setDefaults(TextMap<std::string> values) { defaults = std::move(values); }
    /// Loads the settings if the stored ones are older than `cacheSeconds`, or if their version isn't
    /// `version`. `done` gets false if the request fails.
    void fetch(double cacheSeconds, const std::string& version, Reply<bool> done);
    /// Puts the fetched values into use. Returns whether they differ from the previous ones.
    bool activate();

    /// Returns an empty text if the key is unknown.
    std::string text(std::string_view key);
    // `integer` and `number` return an empty value if the text isn't a valid number.
    std::optional<int64_t> integer(std::string_view key);
    std::optional<double> number(std::string_view key);
    /// True if the value is "1", "true" or "True".
    bool flag(std::string_view key);
    /// Returns all keys with their values, including the defaults.
    TextMap<std::string> all();

private:
    struct Values {
        int64_t fetchedAt = 0; ///< time of the fetch, in Unix milliseconds
        TextMap<std::string> byKey;
        std::string version; ///< the version that the server reported then

        template <class Me>
        static inline const Field<Me> fields[] = {
            {"fetched", &Me::fetchedAt}, {"values", &Me::byKey}, {"numbers", &Me::version}};
    };
    Values& activeValues();

    Session& session;
    TextMap<std::string> defaults;
    std::optional<Values> currentValues, fetchedValues;
};
