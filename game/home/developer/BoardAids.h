#pragma once

#include "home/developer/DebugSceneScript.h"
#include "home/developer/GameToast.h"
#include "home/developer/RPCameraController.h"
#include "match/GameManager.h"
#include "online/replay/SimulatorScript.h"

/// A developer tool that is shown over a local match. It moves tokens, reports which tokens enter or leave
/// the board, turns the view, and replays the last shot. Its texts are English.
class BoardAids : public Screen {
public:
    explicit BoardAids(GameManager& match);

    /// The number of the token that `posTimeList` moves and `direction` pushes, from 0 to 18.
    Input coin{*this, "coin"};
    /// Moves the token along a path, written as "x,y,z,t x,y,z,t ...": positions on the board and the seconds
    /// to reach each. The height y isn't drawn.
    DebugSceneScript::Entry posTimeList{*this, "posTimeList"};
    /// Pushes the token with a velocity "x,z" in board units a second. The space key does the same.
    DebugSceneScript::Entry direction{*this, "direction"};
    Slider turn{*this, "turn", -180, 180};
    /// Plays one of the camera's intro animations at random.
    Button introBtn{*this, "introBtn"};
    Toggle Camera3D{*this, "Camera3D"};
    /// Shows a banner with this text, to try it out.
    DebugSceneScript::Entry callout{*this, "callout"};
    /// Replays the last shot. The current turn is paused during the replay.
    Button replayBtn{*this, "replayBtn"};
    /// Messages about tokens that have entered or left the board, newest first.
    Text TokenAnimEvent{*this, "TokenAnimEvent"};

private:
    void frame() override;
    void moveCoin();
    Routine move(CoinController& token, std::vector<std::array<double, 4>> waypoints);
    void push();
    CoinController* chosenToken();
    void addLine(const std::string& line);

    void replay();

    GameManager& match;
    Board& board = match.board;
    RotateBoard camera{*this, "camera", board};
    RPCameraController freeLook{*this, "freeLook", board, camera};
    GameToast banner{*this, "banner"};
    RecorderScript recorder{*this, board};
    SimulatorScript simulator{*this, recorder};
    std::array<bool, BoardSheet::TokenCount> inPlay{};
    std::vector<std::string> lines;
};

/// Opens `BoardAids` over each local match while the developer has switched it on.
class BoardAidsOpener : public Object {
private:
    void frame() override;
    Ref<BoardAids> aids;
};
