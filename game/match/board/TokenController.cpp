#include "match/board/TokenController.h"

#include "match/board/Board.h"
#include "match/board/BoardPrefs.h"
#include "platform/Json.h"

#include <fstream>

namespace {

constexpr int RandomPatterns = 6;
constexpr float FullTurn = 360;
constexpr double ShineSeconds = 1, TimeDiff = 5;

/// Returns the token's name in the layout file: "1C_B" to "18C_W", and "19C_Q".
std::string nameOf(const CoinController& coin) {
    constexpr char Letters[] = {'B', 'W', 'Q'};
    return std::to_string(coin.coinIndex + 1) + "C_" + Letters[coin.coinType];
}

Vec2 turned(Vec2 spot, Vec2 pivot, float degrees) {
    Vec2 ahead = facing(degrees), right{ahead.z, -ahead.x}, from = spot - pivot;
    return pivot + right * from.x + ahead * from.z;
}

} // namespace

TokenController::TokenController(Board& board) : Node(board, "tokens"), board(board) { queenBubble.hide(); }

void TokenController::loadRotateToken() {
    std::ifstream file(app().options().assets + "/layouts/start.json");
    if (!file) return;
    // Developers can choose a pattern and an angle. For players, both are random.
    int chosen = Prefs::TokenRotaionOffline;
    int pattern = chosen ? int(Prefs::TokenSetNoOffline) : app().random().range(0, RandomPatterns);
    float turn = chosen ? float(chosen) : float(app().random().between(0, FullTurn));
    try {
        auto patterns = Json::parse(file).at("TokkenPattern");
        auto spotOf = [&](int in, const CoinController& coin) {
            auto& spot = patterns.at(size_t(in)).at(nameOf(coin));
            return Vec2{spot.at("x"), spot.at("z")};
        };
        Vec2 pivot = spotOf(0, board.coins[Tokens::Queen]);
        std::vector<Vec2> spots;
        for (auto& coin : board.coins) spots.push_back(turned(spotOf(pattern, coin), pivot, turn));
        for (auto& coin : board.coins) coin.place(spots[size_t(coin.coinIndex)], turn);
    } catch (const Json::exception& e) {
        logFailure(std::string("start patterns: ") + e.what());
    }
}

void TokenController::Start_Token_Shine(int coinType, bool hint) {
    QueenAnim = hint && checkFor_QueenGlint(coinType);
    cancel("Init_Shine");
    TokenShine(coinType);
}

void TokenController::Stop_Token_Shine() {
    cancel("Init_Shine");
    QueenAnim = false;
}

void TokenController::TokenShine(int coinType) {
    blackShine = coinType != CoinController::COIN_WHITE;
    whiteShine = coinType != CoinController::COIN_BLACK;
    cancel("shone");
    later("shone", ShineSeconds, [this] {
        blackShine = false;
        whiteShine = false;
    });
    later("Init_Shine", TimeDiff, [this, coinType] { TokenShine(coinType); });
}

/// True if only one token of this kind and the queen are left. The queen must be pocketed first then.
bool TokenController::checkFor_QueenGlint(int coinType) const {
    int left = 0;
    for (auto& coin : board.coins)
        left += coin.isCoinActive() && coin.coinType != CoinController::COIN_QUEEN &&
                (coinType == CoinController::COIN_ALL || coin.coinType == coinType);
    return left == 1 && board.coins[Tokens::Queen].isCoinActive();
}

void TokenController::CalloutForQueen() {
    constexpr double Seconds = 2;
    if (!IsShowCallout || !QueenAnim) return;
    IsShowCallout = false;
    queenBubble.show();
    later("HideCallout", Seconds, [this] { queenBubble.hide(); });
}
