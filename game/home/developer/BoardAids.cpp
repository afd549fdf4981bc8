#include "home/developer/BoardAids.h"

#include "match/striker/StrikerDragger.h"
#include "platform/Numbers.h"
#include "platform/Scenes.h"
#include "shared/session/ChosenMatch.h"
#include "shared/session/DeveloperSwitches.h"

#include <sstream>

namespace {

/// Parses exactly `Count` numbers separated by ",". Returns nothing if the text is anything else.
template <size_t Count> std::optional<std::array<double, Count>> numbersOf(const std::string& text) {
    std::array<double, Count> numbers;
    std::istringstream in(text);
    std::string piece;
    for (double& value : numbers) {
        auto number = std::getline(in, piece, ',') ? numberOf<double>(piece) : std::nullopt;
        if (!number) return {};
        value = *number;
    }
    return in.eof() ? std::optional(numbers) : std::nullopt;
}

/// An easing curve from 0 to 1 that bounces at its beginning. It consists of four parabolas, with the numbers
/// of the common function `easeInBounce`.
double bounceIn(double progress) {
    double remaining = 1 - progress, bow = 7.5625;
    for (auto [end, middle, low] : {std::array{1.0, 0.0, 0.0}, {2.0, 1.5, 0.75}, {2.5, 2.25, 0.9375}})
        if (remaining < end / 2.75)
            return 1 - (bow * (remaining - middle / 2.75) * (remaining - middle / 2.75) + low);
    return 1 - (bow * (remaining - 2.625 / 2.75) * (remaining - 2.625 / 2.75) + 0.984375);
}

} // namespace

/// Fills the developer's panel over a match with example values, and connects its buttons.
BoardAids::BoardAids(GameManager& match) : Screen("BoardAids", Layer::Popup), match(match) {
    coin.text = "18";                                    // the number of the token to move or push
    posTimeList.text = "1,0,1,0.8 -1,0,1,0.8 0,0,0,0.8"; // three positions x,y,z, each with its seconds
    direction.text = "0,4";                              // the velocity x,z of a push
    callout.text = app().singleton<Texts>().translate("FANTASTIC").value_or("");
    posTimeList.applyBtn.onClick = [this] { moveCoin(); };
    direction.applyBtn.onClick = [this] { push(); };
    callout.applyBtn.onClick = [this] { banner.ShowToast(callout.text); };
    turn.value = board.turn.get();
    turn.value.onChange.connect(this, [this](double degrees) { this->board.turn = degrees; });
    introBtn.onClick = [this] {
        Camera3D.isOn = false;
        camera.StartAnimation();
    };
    Camera3D.isOn.onChange.connect(this, [this](bool on) {
        if (on)
            camera.SwitchTo3DCamera();
        else
            camera.SwitchToNormalCamera();
    });
    match.onShot.connect(this, [this] { // records the shot for `replay`
        recorder.startRecording(this->match.dragger(this->match.currentPlayerTurn())->striker.index);
    });
    replayBtn.onClick = [this] { replay(); };
    for (auto& token : board.coins) inPlay[size_t(token.coinIndex)] = token.isCoinActive();
}

/// Replays the last shot, and stops the current turn meanwhile.
void BoardAids::replay() {
    auto* shooter = match.dragger(match.currentPlayerTurn());
    bool canReplay = !match.isGameOver && !match.timer.isTimerPaused && shooter &&
                     shooter->isStrikerRested() && !shooter->isMouseDown() &&
                     !shooter->strikerAnim_running() && board.isAtRest();
    if (!canReplay || recorder.shotFired_data.empty()) return addLine("no shot can be replayed now");
    match.timer.pauseTimer();
    shooter->strikerBaseMover.hideSliderBaseMover();
    board.field.interactable = false;
    simulator.showViews = [this, shooter] { // called when the replay has ended
        board.field.interactable = true;
        shooter->strikerBaseMover.showSliderBaseMover();
        match.timer.unpauseTimer();
    };
    simulator.simulateCoins();
}

CoinController* BoardAids::chosenToken() {
    auto number = numberOf<int>(coin.text.get());
    bool isValid = number && *number >= 0 && *number < BoardSheet::TokenCount;
    if (isValid && board.coins[size_t(*number)].isCoinActive()) return &board.coins[size_t(*number)];
    addLine("there is no token " + coin.text.get() + " on the board");
    return nullptr;
}

/// Moves a token along the path that the developer has entered.
void BoardAids::moveCoin() {
    std::vector<std::array<double, 4>> waypoints;
    std::istringstream list(posTimeList.text.get());
    for (std::string entry; list >> entry;) {
        auto waypoint = numbersOf<4>(entry);
        if (!waypoint) return addLine("not a position and time: " + entry);
        waypoints.push_back(*waypoint);
    }
    if (auto* token = chosenToken()) run("move", move(*token, waypoints));
}

/// Moves a token from point to point. Each point has a position and the seconds in which the token gets
/// there.
Routine BoardAids::move(CoinController& token, std::vector<std::array<double, 4>> waypoints) {
    for (auto& [x, y, z, time] : waypoints) {
        Vec2 from = token.position(), to{float(x), float(z)};       // the height `y` has no effect
        double startTime = app().time(), seconds = time - time / 8; // arrives a little early
        for (double progress = 0; progress < 1 && token.isCoinActive();) {
            co_await nextFrame();
            progress = seconds > 0 ? std::min(1.0, (app().time() - startTime) / seconds) : 1;
            token.place(from + (to - from) * float(bounceIn(progress)));
        }
    }
}

/// Pushes a token with the velocity that the developer has entered.
void BoardAids::push() {
    auto velocity = numbersOf<2>(direction.text.get());
    if (!velocity) return addLine("not a direction: " + direction.text.get());
    auto* token = chosenToken();
    if (token)
        token->body().applyImpulse(Vec2{float((*velocity)[0]), float((*velocity)[1])} *
                                   token->body().material().mass);
}

/// Reports each token that has entered or left the board since the last frame.
void BoardAids::frame() {
    for (auto& token : board.coins) {
        bool& wasInPlay = inPlay[size_t(token.coinIndex)];
        bool isInPlay = token.isCoinActive();
        if (isInPlay == wasInPlay) continue;
        wasInPlay = isInPlay;
        const char* kinds[] = {"black", "white", "queen"};
        addLine(std::to_string(token.coinIndex) + " (" + kinds[token.coinType] + ") " +
                (isInPlay ? "is in play" : "has left the board"));
    }
}

void BoardAids::addLine(const std::string& line) {
    constexpr size_t MaxLines = 3;
    lines.insert(lines.begin(), line);
    if (lines.size() > MaxLines) lines.pop_back();
    std::string text;
    for (auto& one : lines) text += one + "\n";
    TokenAnimEvent = text;
}

void BoardAidsOpener::frame() {
    if (!developerSwitches().showBoardAids || aids || !chosenMatch().IsLocalType()) return;
    if (auto* match = find<GameManager>()) aids = &app().scenes().root()->make<BoardAids>(*match);
}
