#pragma once

#include <algorithm>
#include <string_view>

/// Measures a JSON text before it is parsed, so that callers can refuse texts that are too deep or have too
/// many keys. Such trees are dangerous, because code walks them by recursion and searches their keys one by
/// one.
struct JsonShape {
    int depth = 0; ///< depth of the innermost list or object
    int keys = 0;

    explicit JsonShape(std::string_view text) {
        int open = 0;
        bool inText = false;
        for (size_t i = 0; i < text.size(); ++i) {
            char c = text[i];
            if (c == '"') inText = !inText;
            if (inText) {
                if (c == '\\') ++i; // skip the escaped character, which may be a quote
                continue;
            }
            open += (c == '{' || c == '[') - (c == '}' || c == ']');
            depth = std::max(depth, open);
            if (c == ':') ++keys;
        }
    }
};
