import QtQuick
import "qrc:/ui"

// A wooden tray with a large number: how many tokens a player or a team has pocketed. Children are placed
// below the number.
//   `kind`: the token drawn beside the number, or "" if the number is a score in points.
//   `goal`: the points needed to win, hidden at 0.
//   `showsQueen`: also draws the queen.
//   `queenKind`: see `TokenFace`.
//   `numberHeight`: the height of the line with the number.
//   `otherTokens`: more tokens to draw beside `kind`. By default, only the queen if `showsQueen` is true.
NinePatch {
    id: tray

    property string kind: ""
    property int count: 0
    property int goal: 0
    property bool showsQueen: false
    property string queenKind: "queen"
    property var otherTokens: showsQueen ? [queenKind] : []
    property real numberHeight: height
    // True if the tray is too narrow to show everything in one line. The token is then above the number, and
    // the goal below.
    readonly property bool isUpright: width < 1.2 * numberHeight
    // The width of the overlapping tokens, as a multiple of one token's width. At least two tokens fit.
    readonly property real tokensSpan: 1 + Math.max(1, otherTokens.length) / 2
    readonly property real tokenSize: Math.round(isUpright ? numberHeight * 0.3 : Math.min(numberHeight * 0.62, width * 0.465 / tokensSpan))
    // The width of the items beside the number: the tokens, or the goal of a score in points.
    readonly property real besideNumber: isUpright ? 0 : kind !== "" ? tokenSize * (tokensSpan + 0.2) : goal > 0 ? goalText.width + 8 : 0
    readonly property real numberWidth: width - (otherTokens.length > 0 ? 40 : 30) - besideNumber

    name: "tray"
    slice: 44

    onCountChanged: bump.restart()
    // The number swells when it changes.
    SequentialAnimation {
        id: bump
        NumberAnimation { target: number; property: "scale"; to: 1.3; duration: 110; easing.type: Easing.OutCubic }
        NumberAnimation { target: number; property: "scale"; to: 1; duration: 300; easing.type: Theme.spring }
    }
    Grid {
        anchors.horizontalCenter: parent.horizontalCenter
        y: (tray.numberHeight - height) / 2
        columns: tray.isUpright ? 1 : 3
        columnSpacing: tray.kind === "" ? 4 : tray.tokenSize * 0.18
        rowSpacing: 8
        horizontalItemAlignment: Grid.AlignHCenter
        verticalItemAlignment: tray.kind === "" ? Grid.AlignBottom : Grid.AlignVCenter
        LayoutMirroring.enabled: false
        LayoutMirroring.childrenInherit: true

        Item {
            visible: tray.kind !== ""
            width: tray.tokenSize * (1 + tray.otherTokens.length / 2)
            height: tray.tokenSize
            Behavior on width { NumberAnimation { duration: Theme.mediumDuration } }

            TokenFace {
                x: parent.width - tray.tokenSize / 2
                y: tray.tokenSize / 2
                diameter: tray.tokenSize
                kind: tray.kind || "black"
            }
            Repeater {
                model: tray.otherTokens
                TokenFace {
                    required property string modelData
                    required property int index
                    x: tray.tokenSize * (tray.otherTokens.length - index) / 2
                    y: tray.tokenSize / 2
                    diameter: tray.tokenSize
                    kind: modelData
                }
            }
        }
        Item { // as high as the digits, not as high as the text line
            width: number.width
            height: number.size * 0.76

            UiText {
                id: number
                anchors.centerIn: parent
                anchors.verticalCenterOffset: size * 0.01
                // A digit is 0.64 times as wide as the font size. A score in points has space for two digits,
                // so that the font size doesn't change at the tenth point.
                readonly property real digitsWidth: 0.64 * Math.max(tray.kind ? 1 : 2, text.length)
                text: tray.count
                size: Math.min(tray.numberHeight * (tray.isUpright ? 0.5 : 0.84), 190, tray.numberWidth / digitsWidth)
                bold: true
                color: Theme.textOnGold
                style: Text.Raised
                styleColor: "#90fff4d0"
            }
        }
        Item {
            visible: tray.goal > 0
            width: goalText.width
            height: goalText.size * 0.8

            UiText {
                id: goalText
                anchors.centerIn: parent
                text: "/" + tray.goal
                size: tray.width > 380 ? Theme.body + 4 : Theme.small
                bold: true
                color: Theme.secondaryTextOnWood
            }
        }
    }
}
