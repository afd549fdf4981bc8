#pragma once

#include <algorithm>
#include <string_view>

/// What a JSON text would become, known before a tree is built of it: trees are walked by recursion, and
/// their keys are searched one by one.
struct JsonShape {
    int depth = 0; ///< of the innermost list or object
    int keys = 0;

    explicit JsonShape(std::string_view text) {
        int open = 0;
        bool inText = false;
        for (size_t i = 0; i < text.size(); ++i) {
            char c = text[i];
            if (c == '"') inText = !inText;
            if (inText) {
                i += c == '\\';
                continue;
            }
            open += (c == '{' || c == '[') - (c == '}' || c == ']');
            depth = std::max(depth, open);
            keys += c == ':';
        }
    }
};
