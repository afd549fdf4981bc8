#include "records/Node_P.h"

const Node_P_ij* Node_P::player(int key) const {
    const std::optional<Node_P_ij>* players[] = {&player1, &player2, &player3, &player4};
    return key >= 0 && key < 4 && *players[key] ? &**players[key] : nullptr;
}

bool Node_P::hasLeft(std::string_view key) const {
    const int* left = UsersLeftStatus.find(key);
    return left && *left == 1;
}
