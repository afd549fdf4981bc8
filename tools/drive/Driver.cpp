#include "drive/Driver.h"

#include "ServerInGame.h"
#include "backend/cloud/Cloud.h"
#include "backend/hub/Addresses.h"
#include "drive/MatchByHand.h"
#include "match/GameManager.h"
#include "match/computer/ComputerPlayer.h"
#include "match/roles.h"
#include "match/striker/StrikerDragger.h"
#include "match/teamup/TeamUpHandler.h"
#include "online/link/FakeOnline.h"
#include "platform/Scenes.h"
#include "platform/Screen.h"
#include "shared/prefs/PrefsRow.h"
#include "shared/prefs/PrefsTables.h"
#include "shared/session/AdBreaks.h"
#include "shared/session/LocalStorage.h"
#include "shared/session/UserPrefs.h"
#include "shell/MatchOfScene.h"

#include <charconv>
#include <cmath>
#include <sstream>
#include <stdexcept>

/// Writes a position as a JSON array, [x, z].
void to_json(Json& json, Vec2 position) { json = {position.x, position.z}; }

namespace {

constexpr double LongestStep = 3600; ///< seconds
/// The value of `Command::needsScene` for commands that also work before the app has started.
constexpr bool NeedsNoScene = false;
constexpr size_t MostArguments = 99;

struct BadCommand : std::runtime_error {
    using std::runtime_error::runtime_error;
};

double number(const std::string& word) {
    double value = 0;
    auto [end, error] = std::from_chars(word.data(), word.data() + word.size(), value);
    if (error != std::errc() || end != word.data() + word.size() || !std::isfinite(value))
        throw BadCommand("\"" + word + "\" is no number");
    return value;
}

/// Reads a number of seconds that a command can let pass.
double duration(const std::string& word) {
    double seconds = number(word);
    if (seconds < 0) throw BadCommand("time goes only forward");
    if (seconds > LongestStep) throw BadCommand("a step is an hour at most: each of its frames is played");
    return seconds;
}

Json describe(const Node& node, bool deep) {
    Json json = {{"name", node.name()}, {"kind", node.kind()}, {"shown", node.shown()}};
    for (auto* field = node.fields(); field; field = field->next)
        json[field->name] = std::visit([](const auto& value) { return Json(value); }, field->read());
    if (deep)
        for (auto* inner : node.nodes()) json["nodes"].push_back(describe(*inner, true));
    return json;
}

GameManager* matchIn(Object* object) {
    if (auto* match = dynamic_cast<GameManager*>(object)) return match;
    if (object)
        for (auto* child : object->children())
            if (auto* match = matchIn(child)) return match;
    return nullptr;
}

GameManager& currentMatch() {
    auto* match = matchIn(app().scenes().root());
    if (!match) throw BadCommand("no match is running");
    return *match;
}

/// Returns the token's name in the start patterns, from "1C_B" to "19C_Q".
std::string nameOfToken(int token) {
    auto kind = Tokens::kindOf(token);
    char letter = kind == Tokens::Red ? 'Q' : kind == Tokens::Black ? 'B' : 'W';
    return std::to_string(token + 1) + "C_" + letter;
}

double rounded(double value) { return std::round(value * 1000) / 1000; }

void findAll(Node& parent, const std::string& name, std::vector<Node*>& found) {
    for (auto* node : parent.nodes()) {
        if (name == node->name()) found.push_back(node);
        findAll(*node, name, found);
    }
}

/// Splits a path into names: "GameUI.rows[1].name" becomes GameUI, rows, [1], name.
std::vector<std::string> split(const std::string& path) {
    std::vector<std::string> names{""};
    for (char c : path) {
        if (c == '.' || (c == '[' && !names.back().empty())) names.emplace_back();
        if (c != '.') names.back() += c;
    }
    return names;
}

constexpr std::string_view Blanks = " \t\r\n\v\f";

std::string_view trimmed(std::string_view text) {
    text.remove_prefix(std::min(text.find_first_not_of(Blanks), text.size()));
    return text.substr(0, text.find_last_not_of(Blanks) + 1);
}

/// Removes the first word from `line` and returns it. Words with blanks are in quotes: "two words" or
/// name="two words".
std::string takeWord(std::string_view& line) {
    auto end = std::min(line.find_first_of(Blanks), line.size());
    auto valueStart = line.starts_with('"') ? 0 : line.find('=') + 1; // 0 if there is no "="
    std::string word(line.substr(0, end));
    // Removes the quotes round a whole word or value, but keeps quotes in JSON.
    if (valueStart < end && line[valueStart] == '"') {
        auto quoteEnd = std::min(line.find('"', valueStart + 1), line.size());
        auto quoted = line.substr(valueStart + 1, quoteEnd - valueStart - 1);
        word = std::string(line.substr(0, valueStart)).append(quoted);
        end = std::min(quoteEnd + 1, line.size());
    }
    line = trimmed(line.substr(end));
    return word;
}

/// Splits a line into `maxWords` words at most. The last word is the whole rest of the line, so a text there
/// needs no quotes.
std::vector<std::string> takeWords(std::string_view line, size_t maxWords) {
    std::vector<std::string> words;
    while (!line.empty()) {
        bool isWholeRestQuoted =
            line.size() > 1 && line.front() == '"' && line.find('"', 1) == line.size() - 1;
        bool isLastWord = words.size() + 1 == maxWords;
        if (isLastWord && !isWholeRestQuoted) {
            words.emplace_back(line);
            break;
        }
        words.push_back(takeWord(line));
    }
    return words;
}

} // namespace

// Each entry has the smallest and largest number of words after the command's name.
const std::map<std::string, Driver::Command> Driver::commands = {
    {"open", {1, MostArguments, &Driver::open, "open SCENE [name=value ...]", NeedsNoScene}},
    {"step", {1, 1, &Driver::stepTime, "step SECONDS"}},
    {"sleep", {1, 1, &Driver::sleepFor, "sleep SECONDS"}},
    {"screens", {0, 0, &Driver::screens, "screens"}},
    {"get", {1, 1, &Driver::get, "get CONTROL"}},
    {"press", {1, 1, &Driver::press, "press CONTROL"}},
    {"type", {2, 2, &Driver::type, "type CONTROL TEXT"}},
    {"slide", {2, 2, &Driver::slide, "slide CONTROL VALUE"}},
    {"back", {0, 0, &Driver::back, "back"}},
    {"match", {0, 0, &Driver::match, "match"}},
    {"shoot", {3, 3, &Driver::shoot, "shoot SLIDER ANGLE PULL"}},
    {"auto", {1, 1, &Driver::autoPlay, "auto OLD|EASY|MEDIUM|HARD|off", NeedsNoScene}},
    {"pref", {1, 2, &Driver::pref, "pref KEY [VALUE]", NeedsNoScene}},
    {"shot", {1, 1, &Driver::shot, "shot FILE.png"}},
    {"finger", {3, 4, &Driver::finger, "finger down|move|up X Y [NUMBER]"}},
    {"where", {1, 1, &Driver::where, "where CONTROL"}},
    {"pace", {1, 1, &Driver::pace, "pace PICTURES", NeedsNoScene}},
    {"line", {1, 2, &Driver::line, "line up|down|stall, or line slow SECONDS", NeedsNoScene}},
    {"server", {0, 0, &Driver::server, "server"}},
    {"fake", {1, 1, &Driver::fake, "fake BET|over|left"}},
    {"game", {1, 1, &Driver::game, "game NUMBER", NeedsNoScene}},
    {"kill", {0, 0, &Driver::kill, "kill", NeedsNoScene}},
};

Driver::Driver(App& app) : app(app), startUtc(app.utc()) {}

Json Driver::run(const std::string& line) {
    App::Enter in(app);
    try {
        auto rest = trimmed(line);
        if (rest.empty()) throw BadCommand("no command");
        auto name = takeWord(rest);
        auto command = commands.find(name);
        if (command == commands.end()) throw BadCommand("no command is called \"" + name + "\"");
        // `act` is the function of the command, and `usage` explains its arguments.
        auto& [minWords, maxWords, act, usage, needsScene] = command->second;
        auto words = takeWords(rest, maxWords);
        if (words.size() < minWords || words.size() > maxWords)
            throw BadCommand(std::string("use: ") + usage);
        if (startApp && app.scenes().active().empty() && needsScene) {
            startApp();
            step(frameSeconds); // opens the first scene
        }
        Json answer = {{"ok", true}};
        answer.update((this->*act)(words));
        return answer;
    } catch (const std::exception& e) {
        return {{"ok", false}, {"error", e.what()}};
    }
}

void Driver::step(double seconds) {
    constexpr double RoundingError = 1e-9; // of the sums; it must not delay a frame to the next call
    for (unplayedTime += seconds; unplayedTime > frameSeconds - RoundingError; unplayedTime -= frameSeconds) {
        elapsed += frameSeconds;
        secondsSinceFrame += frameSeconds;
        if (!asleep) {
            letComputerPlay();
            if (beforeFrame) beforeFrame();
            app.tick(std::exchange(secondsSinceFrame, 0), utc());
        }
        if (onFrame) onFrame();
    }
}

int64_t Driver::utc() const { return startUtc + int64_t(std::llround(elapsed * 1000)); }

void Driver::sleep() {
    asleep = true;
    app.pause(true);
}

void Driver::wake() {
    asleep = false;
    app.pause(false);
}

void Driver::runFrame() {
    if (startApp && app.scenes().active().empty() && !asleep) startApp();
    step(frameSeconds);
}

Node& Driver::control(const std::string& path) const {
    auto names = split(path);
    // Begin with the topmost screen.
    for (size_t i = app.screens().size(); i-- > 0;) {
        Node* node = app.screens()[i];
        if (node->isDestroyed() || names[0] != node->name()) continue;
        for (size_t n = 1; node && n < names.size(); ++n) node = node->node(names[n]);
        if (node) return *node;
    }
    // If the path doesn't begin with the name of a screen, search all screens for the first name in the path.
    // There must be only one control with this name.
    std::vector<Node*> found;
    for (auto* screen : app.screens())
        if (!screen->isDestroyed()) findAll(*screen, names[0], found);
    if (found.size() > 1)
        throw BadCommand("\"" + names[0] + "\" is there " + std::to_string(found.size()) +
                         " times, first as " + found[0]->path());
    Node* node = found.empty() ? nullptr : found[0];
    for (size_t n = 1; node && n < names.size(); ++n) node = node->node(names[n]);
    if (!node) throw BadCommand("there is no \"" + path + "\" on the screen");
    return *node;
}

Json Driver::stepTime(const Words& words) {
    step(duration(words[0]));
    return {{"time", app.time()}};
}

Json Driver::sleepFor(const Words& words) {
    double seconds = duration(words[0]);
    sleep();
    step(seconds);
    wake();
    return Json::object();
}

Json Driver::screens(const Words&) {
    Json all = Json::array();
    for (auto* screen : app.screens())
        if (screen->isAwake() && !screen->isDestroyed()) all.push_back(describe(*screen, true));
    return {{"scene", app.scenes().active()}, {"screens", all}};
}

Json Driver::get(const Words& words) { return describe(control(words[0]), /*deep=*/true); }

Json Driver::press(const Words& words) {
    auto& node = control(words[0]);
    bool isPressed = false;
    if (auto* button = dynamic_cast<Button*>(&node))
        isPressed = button->press();
    else if (auto* toggle = dynamic_cast<Toggle*>(&node))
        isPressed = toggle->press();
    else if (auto* input = dynamic_cast<Input*>(&node))
        isPressed = input->press();
    else
        throw BadCommand("a " + std::string(node.kind()) + " can't be pressed");
    if (!isPressed) throw BadCommand("a finger can't press \"" + words[0] + "\" now");
    return Json::object();
}

Json Driver::type(const Words& words) {
    auto* input = dynamic_cast<Input*>(&control(words[0]));
    if (!input) throw BadCommand("\"" + words[0] + "\" takes no text");
    if (!input->type(words[1])) throw BadCommand("a finger can't reach \"" + words[0] + "\" now");
    return Json::object();
}

Json Driver::slide(const Words& words) {
    double value = number(words[1]);
    auto* slider = dynamic_cast<Slider*>(&control(words[0]));
    if (!slider) throw BadCommand("\"" + words[0] + "\" is no slider");
    if (!slider->grab()) throw BadCommand("a finger can't move \"" + words[0] + "\" now");
    slider->slide(value);
    slider->letGo();
    return {{"value", slider->value.get()}};
}

Json Driver::open(const Words& words) {
    auto& scene = words[0];
    if (!app.scenes().has(scene)) throw BadCommand("no scene is called \"" + scene + "\"");
    // An invalid command must change nothing. So remember everything that the arguments may change.
    auto session = std::tuple(chosenMatch(), userPrefs(), adBreaks());
    auto oldMatchToBetOn = sceneManager().matchToBetOn;
    std::vector<std::pair<const PrefRow*, PrefRow::Value>> oldPrefs;
    ChosenMatch match;
    bool definesMatch = false;
    bool hasGameType = false; // otherwise, the scene determines the type of the match
    try {
        for (size_t i = 1; i < words.size(); ++i) {
            auto separator = words[i].find('=');
            if (separator == std::string::npos) throw BadCommand("\"" + words[i] + "\" isn't name=value");
            auto name = words[i].substr(0, separator), value = words[i].substr(separator + 1);
            // An argument sets a field of the match or the session, or a preference. Each `set` returns false
            // if it has no such field or value.
            if (match.set(name, value)) {
                definesMatch = true;
                hasGameType |= name == "GameType";
                continue;
            }
            if (userPrefs().set(name, value) || adBreaks().set(name, value)) continue;
            auto* row = prefsTables().find(name);
            if (!row) throw BadCommand("\"" + name + "\" can't be set to \"" + value + "\"");
            oldPrefs.emplace_back(row, row->value());
            if (!prefsTables().setOverride(*row, value))
                throw BadCommand("\"" + value + "\" is no value for " + name);
        }
        if (!hasGameType) match = matchOfScene(scene, match);
        if (SceneManager::sceneOf(match) == scene) {
            bool isLeaving = sceneManager().isLeaving();
            if (!sceneManager().startMatch(match))
                throw BadCommand(isLeaving ? "another scene is on its way"
                                           : "no such match can be played there");
        } else {
            if (definesMatch) matchByHand() = sceneManager().matchToBetOn = match;
            if (!app.scenes().load(scene)) throw BadCommand(app.scenes().refusal(scene));
        }
    } catch (...) {
        std::tie(matchByHand(), userPrefs(), adBreaks()) = std::move(session);
        sceneManager().matchToBetOn = std::move(oldMatchToBetOn);
        while (!oldPrefs.empty()) { // backwards, because a preference may have been set twice
            oldPrefs.back().first->store(oldPrefs.back().second);
            oldPrefs.pop_back();
        }
        throw;
    }
    while (sceneManager().isLeaving()) step(frameSeconds);
    return {{"scene", app.scenes().active()}};
}

Json Driver::pref(const Words& words) {
    auto* row = prefsTables().find(words[0]);
    if (!row) throw BadCommand("no preference is called \"" + words[0] + "\"");
    if (words.size() == 2 && !prefsTables().setOverride(*row, words[1]))
        throw BadCommand("\"" + words[1] + "\" is no value for " + std::string(row->name));
    return {{"value", std::visit([](auto value) { return Json(value); }, row->value())}};
}

// Returns the state of the current match: whose turn it is, the scores, and the positions of all pieces.
Json Driver::match(const Words&) {
    auto& match = currentMatch();
    auto& board = match.board;
    Json scores = Json::array(), tokens = Json::array(), strikers = Json::array();
    // In a match of two teams, each seat has the score of its team.
    auto* teams = find<TeamUpHandler>(); // null in other matches
    for (int seat = 0; seat < BoardSheet::SeatCount; ++seat)
        scores.push_back(teams ? teams->rules.points(seat % 2) : match.scores.getPlayerScore(seat));
    constexpr int Nobody = -1, Draw = 4;
    auto outcome = match.outcome();
    int winner = Nobody;
    // In matches without an opponent, such as levels, the sides have no seats, and nobody is the winner.
    if (match.isGameOver && !outcome.sides[0].seats.empty())
        winner = outcome.winner == Outcome::Draw ? Draw : outcome.sides[size_t(outcome.winner)].seats.front();
    for (int i = 0; i < BoardSheet::TokenCount; ++i) {
        auto& coin = board.coins[size_t(i)];
        tokens.push_back({{"name", nameOfToken(i)},
                          {"kind", Tokens::nameOf(coin.coinType)},
                          {"x", rounded(coin.body().position().x)},
                          {"z", rounded(coin.body().position().z)},
                          {"active", coin.isCoinActive()}});
    }
    for (auto* dragger : match.draggers)
        if (dragger)
            strikers.push_back({{"seat", dragger->playerIndex},
                                {"x", rounded(dragger->striker.body().position().x)},
                                {"z", rounded(dragger->striker.body().position().z)},
                                {"shown", dragger->striker.shown()}});
    return {{"turn", match.currentPlayerTurn()},
            {"type", nameOf(chosenMatch().GameType)},
            {"mode", nameOf(chosenMatch().GameMode)},
            {"over", match.isGameOver},
            {"winner", winner},
            {"resting", board.isAtRest()},
            {"scores", scores},
            {"tokens", tokens},
            {"strikers", strikers}};
}

// Drags and releases the striker as a finger would, which takes several frames.
Json Driver::shoot(const Words& words) {
    double position = number(words[0]), angle = number(words[1]), pull = number(words[2]);
    if (std::abs(position) > BoardSheet::SliderRange)
        throw BadCommand("the base line ends at 1.35 to either side");
    if (pull < 0 || pull > 1.5) throw BadCommand("a pull is 0 to 1.5");
    auto& match = currentMatch();
    auto stepMatch = [this, matchRef = Ref(&match)](double seconds) {
        step(seconds);
        if (!matchRef) throw BadCommand("the match has ended meanwhile");
    };
    auto* dragger = match.dragger(match.currentPlayerTurn());
    if (!dragger) throw BadCommand("nobody is to shoot");
    auto& slider = *match.board.sliders[size_t(dragger->striker.index)];
    if (slider.shown()) { // without a slider, the striker is shot from its current position
        if (!slider.grab()) throw BadCommand("the striker can't be moved now");
        slider.slide(position);
        slider.letGo();
        stepMatch(0.5); // until the striker has moved to this position
    }

    auto& field = match.board.field;
    Vec2 from = dragger->striker.body().position();
    Vec2 pullDirection = -directionOf(BoardSheet::seatYaw(dragger->playerIndex) + float(angle));
    if (!field.touch(Surface::Press, from.x, from.z)) throw BadCommand("a finger can't reach the board now");
    constexpr int Moves = 12;
    for (int i = 1; i <= Moves; ++i) {
        Vec2 at = from + pullDirection * float(pull * i / Moves);
        field.touch(Surface::Move, at.x, at.z);
        stepMatch(frameSeconds);
    }
    Vec2 end = from + pullDirection * float(pull);
    field.touch(Surface::Release, end.x, end.z);
    stepMatch(frameSeconds);
    return {{"fired", !dragger->isStrikerRested()}};
}

Json Driver::autoPlay(const Words& words) {
    auto tier = words[0] == "off" ? AITier::UNDEFINED : valueOf<AITier>(words[0]);
    if (!tier || (*tier == AITier::UNDEFINED && words[0] != "off"))
        throw BadCommand("no computer plays at \"" + words[0] + "\"");
    giveBack();
    autoTier = *tier;
    return Json::object();
}

/// Lets the computer play for the person whose turn it is, if `autoTier` is set.
void Driver::letComputerPlay() {
    auto* computer = app.find<ComputerPlayer>();
    if (!computer || autoTier == AITier::UNDEFINED) return;
    App::Enter in(app);
    // In an online match, a person can't play while the connection is lost either.
    if (auto* link = app.find<MatchLink>(); link && !(link->isConnected() && link->isOwnTurn()))
        return giveBack();
    int seat = currentMatch().currentPlayerTurn();
    auto* shooter =
        currentMatch().dragger(seat); // null while two teams' shared striker moves to the next seat
    if (!shooter || shooter->isCpu || !currentMatch().isLocalPlayer(seat)) return;
    bool isNewMatch = helper.get() != computer; // each match has a `ComputerPlayer` of its own
    if (isNewMatch) computerSeats.reset();
    helper = computer;
    computerSeats.set(size_t(seat)); // so that `giveBack` can return the seat to the person
    computer->takeOver(seat, autoTier);
}

// Lets the people play again whose seats the computer has taken over.
void Driver::giveBack() {
    for (int seat = 0; helper && seat < BoardSheet::SeatCount; ++seat)
        if (computerSeats[size_t(seat)] && currentMatch().dragger(seat)) helper->giveBack(seat);
    computerSeats.reset();
}

Json Driver::back(const Words&) { return {{"taken", app.back()}}; }

Json Driver::shot(const Words& words) {
    if (!saveScreenshot) throw BadCommand("no pictures can be drawn here");
    if (!saveScreenshot(words[0])) throw BadCommand("can't write \"" + words[0] + "\"");
    return {{"file", words[0]}};
}

Json Driver::finger(const Words& words) {
    if (!touch) throw BadCommand("no pictures can be drawn here");
    auto& phase = words[0];
    if (phase != "down" && phase != "move" && phase != "up")
        throw BadCommand("a finger comes down, moves or goes up");
    Vec2 at{float(number(words[1])), float(number(words[2]))};
    int fingerNumber = words.size() > 3 ? int(number(words[3])) : 1;
    touch(phase, fingerNumber, at);
    return Json::object();
}

Json Driver::where(const Words& words) {
    if (!positionOf) throw BadCommand("no pictures can be drawn here");
    auto position = positionOf(control(words[0]));
    if (!position) throw BadCommand("nothing draws \"" + words[0] + "\"");
    return {{"x", position->x}, {"y", position->z}};
}

Json Driver::pace(const Words& words) {
    double pictures = number(words[0]);
    if (pictures < 1 || pictures > 240) throw BadCommand("a second has 1 to 240 pictures");
    frameSeconds = 1 / pictures;
    return Json::object();
}

// --- The server

// Sets the state of the device's network. Each command replaces the state that an earlier one has set.
Json Driver::line(const Words& words) {
    auto& state = words[0];
    bool isSlow = state == "slow";
    if (!isSlow && state != "up" && state != "down" && state != "stall")
        throw BadCommand("a line is up, down or slow, or it stalls");
    if (isSlow != (words.size() == 2)) throw BadCommand("only a slow line has a number of seconds");
    double latency = isSlow ? duration(words[1]) : 0;
    auto* connector = find<ServerConnector>();
    if (!connector) throw BadCommand("this game has no server");
    if (!network && (isSlow || state == "stall")) throw BadCommand("this game has no simulated network");
    // A game's time stands still while it waits for a server outside this process, see `ServerWait`. So a
    // delayed message would never arrive.
    bool isServerInProcess = find<LocalConnector>() != nullptr;
    if (isSlow && !isServerInProcess) throw BadCommand("only the line to the server inside can be slow");
    connector->isOffline = state == "down";
    if (network) {
        network->isStalled = state == "stall";
        network->latency = latency;
        if (state == "down") ++network->cuts; // messages on their way are lost
    }
    return Json::object();
}

/// Reports an online match against an automatic player of this device to the server: its start, its end, or
/// that the player has left. The first argument is a bet's id, "over" or "left".
Json Driver::fake(const Words& words) {
    if (!find<Cloud>()) throw BadCommand("this game has no server");
    if (words[0] == "over") {
        auto last = localStorage().tokensFinalPosition.value_or(TokensFinalPosition{});
        FakeOnline::fakeOnlineGameOver(Json::parse(recordText(last)));
    } else if (words[0] == "left") {
        FakeOnline::fakeOnlineLeftBot();
    } else {
        localStorage().fakeBetId = int(number(words[0]));
        FakeOnline::startFakeOnline();
    }
    return {{"bet", localStorage().fakeBetId}};
}

// Returns the server's records about the player.
Json Driver::server(const Words&) {
    auto* user = find<Cloud>() ? cloud().auth.user() : nullptr;
    if (!user) throw BadCommand("nobody is signed in");
    auto uid = user->uid;
    auto& urls = addresses();
    // Most records are in a table with a one-letter name, below the player's user id.
    std::vector<std::pair<const char*, Path>> paths = {
        {"user", {urls.DEFAULT_DB_URL, "E", uid}},
        {"stats", {urls.DEFAULT_DB_URL, "Y", uid}},
        {"presence", {urls.PresenceUrl, "P", uid}},
        {"status", {urls.LOBBY_GAME_INAPP_DBURL, "S", uid}},
        {"gemStatus", {urls.FB_GEM_STATUS_DBURL, "F", uid}},
        {"economy", {urls.FB_GEM_STATUS_DBURL, "S", uid}},
        {"event", {urls.EventURL, "E", uid}},
        {"pushToken", {"documents", "T", uid}},
    };
    Json records = {{"uid", uid}};
    if (auto* connector = find<LocalConnector>(); connector && connector->server())
        for (auto& [name, path] : paths) records[name] = connector->server()->read(path);
    else
        records.update(askServer(paths));
    return records;
}

// Reads records from a server on the network. Game time is paused until the answers arrive.
Json Driver::askServer(const std::vector<std::pair<const char*, Path>>& paths) {
    constexpr int MaxFrames = 8; // enough to connect again
    auto answers = std::make_shared<std::map<std::string, Snapshot>>();
    for (auto& [name, path] : paths)
        cloud().session.request({{"op", "get"}, {"at", path.text()}}, Session::Kind::Read,
                                [answers, name = name](auto& answer) { (*answers)[name] = answer; });
    for (int frame = 0; answers->size() < paths.size(); ++frame) {
        if (frame == MaxFrames) throw BadCommand("the server doesn't answer");
        app.tick(0, app.utc()); // processes messages without advancing the time
    }
    Json records;
    for (auto& [name, path] : paths) {
        auto& answer = answers->at(name);
        if (!answer.ok()) throw BadCommand("the server can't be asked: " + answer.error());
        records[name] = answer.value();
    }
    return records;
}

Json Driver::game(const Words& words) {
    if (!switchApp) throw BadCommand("there is only one game here");
    double appNumber = number(words[0]);
    if (appNumber < 1 || appNumber > MostGames || words[0] != std::to_string(int(appNumber)))
        throw BadCommand("there are the games 1 to " + std::to_string(MostGames));
    switchApp(int(appNumber));
    return {{"game", int(appNumber)}};
}

Json Driver::kill(const Words&) {
    if (!killApp) throw BadCommand("this game stores nothing, so it can't be started again");
    killApp();
    return Json::object();
}
