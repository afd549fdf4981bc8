#pragma once

#include "backend/cloud/Session.h"
#include "platform/Reply.h"

/// The makers' switches and numbers, by key. What was activated last is there from the start, also offline.
class RemoteConfig : public Object {
public:
    RemoteConfig(Object& parent, Session& session) : Object(parent), session(session) {}

    /// For keys that the server doesn't send.
    void setDefaults(TextMap<std::string> values) { defaults = std::move(values); }
    /// Answers whether there are values now. The server isn't asked while those here are younger than
    /// `cacheSeconds`, and its `numbers` still the same.
    void fetch(double cacheSeconds, const std::string& numbers, Reply<bool> done);
    /// Has the values fetched count. Says whether they differ from those before.
    bool activate();

    /// Empty for an unknown key.
    std::string text(std::string_view key);
    // Nothing for an unknown key, and for a text that is no such number.
    std::optional<int64_t> integer(std::string_view key);
    std::optional<double> number(std::string_view key);
    /// True for "1" and "true", in either case.
    bool flag(std::string_view key);
    /// Every key that has a value.
    TextMap<std::string> all();

private:
    struct Values {
        int64_t fetched = 0; ///< Unix milliseconds
        TextMap<std::string> byKey;
        std::string numbers; ///< the server's, by then

        template <class Me>
        static inline const Field<Me> fields[] = {
            {"fetched", &Me::fetched}, {"values", &Me::byKey}, {"numbers", &Me::numbers}};
    };
    Values& active();

    Session& session;
    TextMap<std::string> defaults;
    std::optional<Values> restored, fresh;
};
