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

Vec2 rotated(Vec2 position, Vec2 pivot, float degrees) {
    Vec2 forward = directionOf(degrees), right{forward.z, -forward.x}, offset = position - pivot;
    return pivot + right * offset.x + forward * offset.z;
}

} // namespace

TokenController::TokenController(Board& board) : Node(board, "tokens"), board(board) { queenBubble.hide(); }

void TokenController::loadRotateToken() {
    std::ifstream file(app().options().assets + "/layouts/start.json");
    if (!file) return;
    // Developers can choose a pattern and an angle. For players, both are random.
    int chosenAngle = Prefs::TokenRotaionOffline;
    int pattern = chosenAngle ? int(Prefs::TokenSetNoOffline) : app().random().range(0, RandomPatterns);
    float angle = chosenAngle ? float(chosenAngle) : float(app().random().between(0, FullTurn));
    try {
        auto patterns = Json::parse(file).at("TokkenPattern");
        auto positionOf = [&](int patternIndex, const CoinController& coin) {
            auto& position = patterns.at(size_t(patternIndex)).at(nameOf(coin));
            return Vec2{position.at("x"), position.at("z")};
        };
        Vec2 pivot = positionOf(0, board.coins[Tokens::Queen]); // the queen lies in the middle
        std::vector<Vec2> positions;
        for (auto& coin : board.coins) positions.push_back(rotated(positionOf(pattern, coin), pivot, angle));
        for (auto& coin : board.coins) coin.place(positions[size_t(coin.coinIndex)], angle);
    } catch (const Json::exception& e) {
        logFailure(std::string("start patterns: ") + e.what());
    }
}

void TokenController::Start_Token_Shine(int coinType, bool hintsAtQueen) {
    QueenAnim = hintsAtQueen && checkFor_QueenGlint(coinType);
    cancel("Init_Shine");
    TokenShine(coinType);
}

void TokenController::Stop_Token_Shine() {
    cancel("Init_Shine");
    QueenAnim = false;
}

/// Lets a light pass over the tokens that the player may pocket, and repeats this every few seconds.
void TokenController::TokenShine(int coinType) {
    // Both colours shine if the player may pocket all tokens (`COIN_ALL`).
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
    int tokensLeft = 0;
    for (auto& coin : board.coins) {
        bool isQueen = coin.coinType == CoinController::COIN_QUEEN;
        bool isOfKind = coinType == CoinController::COIN_ALL || coin.coinType == coinType;
        if (coin.isCoinActive() && !isQueen && isOfKind) ++tokensLeft;
    }
    return tokensLeft == 1 && board.coins[Tokens::Queen].isCoinActive();
}

void TokenController::CalloutForQueen() {
    constexpr double BubbleSeconds = 2;
    if (!IsShowCallout || !QueenAnim) return;
    IsShowCallout = false; // only once in a match
    queenBubble.show();
    later("HideCallout", BubbleSeconds, [this] { queenBubble.hide(); });
}
