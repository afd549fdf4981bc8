#pragma once

#include "home/developer/DebugSceneScript.h"
#include "home/developer/GameToast.h"
#include "home/developer/RPCameraController.h"
#include "match/GameManager.h"
#include "online/replay/SimulatorScript.h"

/// For who works on the match, over one of friends at this device: moves its tokens by hand, says what
/// becomes of them, turns the picture, and shows the last shot once more. Its texts are English.
class BoardAids : public Screen {
public:
    explicit BoardAids(GameManager& match);

    /// Which token the others mean: 0 to 18.
    Input coin{*this, "coin"};
    /// Has it follow a way, written as "x,y,z,t x,y,z,t ...": places on the board and the seconds to each.
    /// Nothing is drawn of the height, y.
    DebugSceneScript::Entry posTimeList{*this, "posTimeList"};
    /// Pushes it, as the space key does: "x,z", in units a second.
    DebugSceneScript::Entry direction{*this, "direction"};
    Slider turn{*this, "turn", -180, 180};
    /// Plays one of the camera's ways in.
    Button introBtn{*this, "introBtn"};
    Toggle Camera3D{*this, "Camera3D"};
    /// The text of a banner to try.
    DebugSceneScript::Entry callout{*this, "callout"};
    /// Shows the last shot once more; the turn waits.
    Button replayBtn{*this, "replayBtn"};
    /// What has become of tokens lately, the last line first.
    Text TokenAnimEvent{*this, "TokenAnimEvent"};

private:
    void frame() override;
    void moveCoin();
    Routine move(CoinController& token, std::vector<std::array<double, 4>> way);
    void push();
    CoinController* chosen();
    void addLine(const std::string& line);

    void replay();

    GameManager& match;
    Board& board = match.board;
    RotateBoard camera{*this, "camera", board};
    RPCameraController freeLook{*this, "freeLook", board, camera};
    GameToast banner{*this, "banner"};
    RecorderScript recorder{*this, board};
    SimulatorScript simulator{*this, recorder};
    std::array<bool, BoardSheet::Tokens> inPlay{};
    std::vector<std::string> lines;
};

/// Opens them over each such match while the developer wants them.
class BoardAidsOpener : public Object {
private:
    void frame() override;
    Ref<BoardAids> aids;
};
