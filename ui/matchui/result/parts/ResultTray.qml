import QtQuick
import "qrc:/ui"
import "qrc:/ui/controls"
import "qrc:/ui/match/board/parts"

// The tray of one side in a result. It shows the total, and below it the pocketed tokens or the points for
// each colour.
//   `node`: a C++ `ResultScreen::Side`.
//   `withQueen`: true if the match was played with the queen.
//   `laidOut`: true to let the tokens appear one by one.
Tray {
    id: tray

    property var node
    property bool withQueen
    property bool laidOut
    readonly property bool hasQueen: node.control("queen").times > 0
    readonly property bool points: node.token === ""
    // A high tray has larger tokens, in three rows.
    readonly property int rows: height > 1.35 * width && !points ? 3 : 2
    readonly property int columns: Math.ceil((node.tokens + (withQueen ? 1 : 0)) / rows)
    readonly property real pitch: Math.floor(Math.min((width - 36) / columns, height * (rows === 3 ? 0.18 : 0.25)))
    // Progress of the animation in which the tokens appear, from 0 to 1.
    property real part: laidOut ? 1 : 0
    Behavior on part { NumberAnimation { duration: 900 } }

    count: Number(node.control("count").text)
    numberHeight: height - rows * pitch - 24 - height * 0.03

    TokenRack {
        anchors.horizontalCenter: parent.horizontalCenter
        y: tray.numberHeight
        visible: !tray.points
        columns: tray.columns
        tokenDistance: tray.pitch
        kind: Places.tokenLook(tray.node.token || "black")
        queenKind: Places.tokenLook("queen")
        count: Math.min(tray.count, Math.floor(tray.part * 10))
        hollows: tray.node.tokens
        hasQueenHollow: tray.withQueen
        hasQueen: tray.hasQueen && tray.part === 1
    }
    Row {
        anchors.horizontalCenter: parent.horizontalCenter
        y: tray.numberHeight

        Repeater {
            model: tray.points ? ["black", "white", "queen"] : []
            Item {
                required property string modelData
                required property int index
                readonly property var potted: tray.node.control(modelData)

                width: (tray.width - 36) / 3
                height: 2 * tray.pitch
                opacity: potted.times > 0 ? 1 : 0.35
                scale: tray.part > index / 3 ? 1 : 0
                Behavior on scale { NumberAnimation { duration: Theme.longDuration; easing.type: Theme.spring } }

                TokenFace {
                    x: parent.width / 2
                    y: tray.pitch * 0.62
                    diameter: Math.min(tray.pitch * 1.2, parent.width - 16)
                    kind: Places.tokenLook(parent.modelData)
                }
                UiText {
                    anchors.bottom: parent.bottom
                    width: parent.width
                    height: tray.pitch * 0.7
                    horizontalAlignment: Text.AlignHCenter
                    text: parent.potted.times + " × " + parent.potted.worth
                    bold: true
                    color: Theme.textOnGold
                }
            }
        }
    }
}
