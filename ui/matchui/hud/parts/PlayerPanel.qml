import QtQuick
import "qrc:/ui"
import "qrc:/ui/controls"
import "qrc:/ui/match/board/parts"

// The panel of one player beside the board. It reads all values from the match.
//   `node`: a C++ `PlayerUI`.
PlayerPlate {
    id: panel

    property var node
    readonly property var counters: ["blackCoinScore", "whiteCoinScore", "totalScoreValue"].map(name => node.control(name))
    readonly property var potted: ({
        black: counters[0].shown ? counters[0].value : -1,
        white: counters[1].shown ? counters[1].value : -1,
        points: counters[2].shown ? counters[2].text : "",
        queen: node.control("queenCoinScore").shown
    })
    // The values of `potted`, delayed until the pocketed tokens have flown to the panel.
    property var counted: potted

    visible: node.shown
    name: node.control("nameTxt").text
    portrait: node.control("avatarImg").source
    frame: node.control("frameImage").source
    flag: node.control("countryflag").shown ? node.control("countryflag").text : ""
    level: node.control("Levelvalue").shown ? Number(node.control("Levelvalue").text) : -1
    active: node.ActiveTurn
    time: node.ProgressUI
    black: counted.black
    white: counted.white
    tokens: node.tokens
    points: counted.points
    queen: counted.queen
    hearts: node.hearts

    Component.onCompleted: counted = potted
    onPottedChanged: landing.restart()
    SequentialAnimation {
        id: landing
        PauseAnimation { duration: 950 }
        onFinished: panel.counted = panel.potted
    }
    LeftMark {
        parent: panel.face
        reason: panel.node.control("Left_txt")
    }
    Badge { // warns the player at this device that they are out of the match
        parent: panel.face
        anchors.right: parent.right
        anchors.top: parent.top
        visible: panel.node.control("LeftTextWarning").shown
        text: "!"
        SequentialAnimation on scale {
            loops: Animation.Infinite
            NumberAnimation { to: 1.25; duration: 400; easing.type: Easing.InOutSine }
            NumberAnimation { to: 1; duration: 400; easing.type: Easing.InOutSine }
        }
    }
    Touch { // opens the player's profile card
        z: 1
        anchors.centerIn: panel.face
        width: panel.face.width
        height: width
        control: panel.node.control("ProfileBtn")
        visible: control.shown
        shrinks: null
    }
    SpeechBubble {
        z: 1
        node: panel.node.control("bubble")
        toRight: panel.mirrored
        large: Math.min(380, panel.face.width * 1.8)
        // A large emoji is drawn over the player's portrait. Below the panel, it would hide the board while
        // another player aims.
        readonly property point middle: Qt.point(panel.face.x + panel.face.width / 2, panel.face.y + panel.face.height / 2)
        x: node.isLarge && width > panel.width ? middle.x - width / 2
         : node.isLarge ? Math.max(0, Math.min(panel.width - width, middle.x - width / 2))
         : panel.mirrored ? panel.width - width : 0
        y: node.isLarge ? middle.y - height / 2 : panel.height + 10
    }
}
