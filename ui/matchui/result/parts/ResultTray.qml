import QtQuick
import "qrc:/ui"
import "qrc:/ui/controls"
import "qrc:/ui/match/board/parts"

// The tray of one side in a result. It shows the total, and below it the pocketed tokens or the points for
// each colour.
//   `node`: a C++ `ResultScreen::Side`.
//   `hasQueenHollow`: true if the match was played with the queen.
//   `showsTokens`: true to let the tokens appear one by one.
Tray {
    id: tray

    property var node
    property bool hasQueenHollow
    property bool showsTokens
    readonly property bool hasQueen: node.control("queen").times > 0
    readonly property bool showsPoints: node.token === ""
    // A high tray has larger tokens, in three rows.
    readonly property int rows: height > 1.35 * width && !showsPoints ? 3 : 2
    readonly property int columns: Math.ceil((node.tokens + (hasQueenHollow ? 1 : 0)) / rows)
    readonly property real tokenDistance: Math.floor(Math.min((width - 36) / columns, height * (rows === 3 ? 0.18 : 0.25)))
    // Progress of the animation in which the tokens appear, from 0 to 1.
    property real progress: showsTokens ? 1 : 0
    Behavior on progress { NumberAnimation { duration: 900 } }

    count: Number(node.control("count").text)
    numberHeight: height - rows * tokenDistance - 24 - height * 0.03

    TokenRack {
        anchors.horizontalCenter: parent.horizontalCenter
        y: tray.numberHeight
        visible: !tray.showsPoints
        columns: tray.columns
        tokenDistance: tray.tokenDistance
        kind: Places.tokenLook(tray.node.token || "black")
        queenKind: Places.tokenLook("queen")
        count: Math.min(tray.count, Math.floor(tray.progress * 10))
        hollows: tray.node.tokens
        hasQueenHollow: tray.hasQueenHollow
        hasQueen: tray.hasQueen && tray.progress === 1
    }
    Row {
        anchors.horizontalCenter: parent.horizontalCenter
        y: tray.numberHeight

        Repeater {
            model: tray.showsPoints ? ["black", "white", "queen"] : []
            Item {
                required property string modelData
                required property int index
                readonly property var potted: tray.node.control(modelData)

                width: (tray.width - 36) / 3
                height: 2 * tray.tokenDistance
                opacity: potted.times > 0 ? 1 : 0.35
                scale: tray.progress > index / 3 ? 1 : 0
                Behavior on scale { NumberAnimation { duration: Theme.longDuration; easing.type: Theme.spring } }

                TokenFace {
                    x: parent.width / 2
                    y: tray.tokenDistance * 0.62
                    diameter: Math.min(tray.tokenDistance * 1.2, parent.width - 16)
                    kind: Places.tokenLook(parent.modelData)
                }
                UiText {
                    anchors.bottom: parent.bottom
                    width: parent.width
                    height: tray.tokenDistance * 0.7
                    horizontalAlignment: Text.AlignHCenter
                    text: parent.potted.times + " × " + parent.potted.worth
                    bold: true
                    color: Theme.textOnGold
                }
            }
        }
    }
}
