#pragma once

#include "board/Tokens.h"
#include "platform/Controls.h"
#include "platform/List.h"

/// The tokens of a level, counted by their kinds.
class TokenCounts : public Group {
public:
    explicit TokenCounts(Node& parent) : Group(parent, "tokenCounts") {
        for (int first : {9, 0, Tokens::Queen}) kinds.add(first);
    }

    struct Kind : Row {
        explicit Kind(int first) : first(first) { look = Tokens::nameOf(Tokens::kindOf(first)); }
        const int first; ///< one of them
        /// As a `TokenFace` has it.
        Prop<std::string> look{*this, "look"};
        Prop<int> count{*this, "count"};
    };
    List<Kind> kinds{*this, "kinds"};
    /// How many kinds there are.
    Prop<int> kindCount{*this, "kindCount"};

    void count(const Tokens::Board& tokens) {
        int there = 0;
        for (auto& each : kinds) {
            each.count = tokens.count(Tokens::kindOf(each.first));
            there += each.count > 0;
        }
        kindCount = there;
    }
};
