/*
 * Recounts the tokens still on the board by colour.
 */
#include "match/GameManager.h"

GameManager::GameManager(Board& board) : board(board) {}
GameManager::~GameManager() = default;

void GameManager::updateCoinsAvailable() {
    std::array<int, 3> left{};
    // Starts from zero each time, and an active token adds 1, so repeated calls can't count one
    // twice.
    for (auto& coin : board.coins) left[coin.coinType] += coin.isCoinActive();
    blackCoinsAvailable = left[CoinController::COIN_BLACK];
    whiteCoinsAvailable = left[CoinController::COIN_WHITE];
    queenCoinAvailable = left[CoinController::COIN_QUEEN];
}
