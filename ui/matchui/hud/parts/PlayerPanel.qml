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
        hasQueen: node.control("queenCoinScore").shown
    })
    // The values of `potted`, delayed until the pocketed tokens have flown to the panel.
    property var shownPotted: potted

    visible: node.shown
    name: node.control("nameTxt").text
    portrait: node.control("avatarImg").source
    frame: node.control("frameImage").source
    flag: node.control("countryflag").shown ? node.control("countryflag").text : ""
    level: node.control("Levelvalue").shown ? Number(node.control("Levelvalue").text) : -1
    hasTurn: node.ActiveTurn
    timeLeft: node.ProgressUI
    black: shownPotted.black
    white: shownPotted.white
    tokens: node.tokens
    points: shownPotted.points
    hasQueen: shownPotted.hasQueen
    hearts: node.hearts

    Component.onCompleted: shownPotted = potted
    onPottedChanged: flightDelay.restart()
    SequentialAnimation {
        id: flightDelay
        PauseAnimation { duration: 950 }
        onFinished: panel.shownPotted = panel.potted
    }
    LeftMark {
        parent: panel.avatar
        reason: panel.node.control("Left_txt")
    }
    Badge { // warns the player at this device that they are out of the match
        parent: panel.avatar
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
        anchors.centerIn: panel.avatar
        width: panel.avatar.width
        height: width
        control: panel.node.control("ProfileBtn")
        visible: control.shown
        shrinks: null
    }
    SpeechBubble {
        z: 1
        node: panel.node.control("bubble")
        toRight: panel.mirrored
        largeSize: Math.min(380, panel.avatar.width * 1.8)
        // A large emoji is drawn over the player's portrait. Below the panel, it would hide the board while
        // another player aims.
        readonly property point middle: Qt.point(panel.avatar.x + panel.avatar.width / 2, panel.avatar.y + panel.avatar.height / 2)
        // A large emoji stays inside the panel if it isn't wider than the panel.
        readonly property real largeX: width > panel.width ? middle.x - width / 2
                                       : Math.max(0, Math.min(panel.width - width, middle.x - width / 2))
        x: node.isLarge ? largeX : panel.mirrored ? panel.width - width : 0
        y: node.isLarge ? middle.y - height / 2 : panel.height + 10
    }
}
