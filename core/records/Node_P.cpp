#include "records/Node_P.h"

const Node_P_ij* Node_P::player(int key) const {
    const std::optional<Node_P_ij>* players[] = {&player1, &player2, &player3, &player4};
    if (key < 0 || key >= 4) return nullptr;
    auto& found = *players[key];
    return found ? &*found : nullptr;
}

bool Node_P::hasLeft(std::string_view key) const {
    const int* left = UsersLeftStatus.find(key);
    return left && *left == 1;
}
