import QtQuick
import "qrc:/ui"
import "qrc:/ui/controls"
import "qrc:/ui/match/board/parts"

// The tray in a player's or a team's panel, with the number of pocketed tokens. If the tray is high enough,
// it also shows the progress towards the win.
//   `score`: the number of tokens, or the points and the points needed to win, such as "90/160".
//   `tokens`: the number of tokens that the player or the team has to pocket.
Tray {
    id: tray

    property string score: "0"
    property int tokens: 9
    readonly property bool showsProgress: height >= 200 && width > 380

    queenKind: Places.tokenLook("queen")
    count: Number(score.split("/")[0])
    goal: Number(score.split("/")[1] || 0)
    numberHeight: showsProgress ? height - 56 : height

    Loader {
        anchors.horizontalCenter: parent.horizontalCenter
        y: tray.height - 44 - height / 2
        active: tray.showsProgress
        sourceComponent: tray.kind === "" ? pointsBar : rack
    }
    Component {
        id: rack
        TokenRack {
            columns: tray.tokens
            hollows: tray.tokens
            tokenDistance: (tray.width - 32) / 9
            kind: tray.kind
            count: tray.count
        }
    }
    Component {
        id: pointsBar
        Rectangle {
            width: tray.width - 56
            height: 28
            radius: height / 2
            color: "#30602c08"
            border.color: "#58602c08"
            border.width: 2

            NinePatch {
                anchors.left: parent.left
                visible: tray.count > 0
                width: Math.max(2 * height, parent.width * Math.min(1, tray.count / Math.max(1, tray.goal)))
                height: parent.height
                name: "fill-green"
                slice: 22
                sourceHeight: 44
                Behavior on width { NumberAnimation { duration: Theme.longDuration; easing.type: Theme.easeIn } }
            }
        }
    }
}
