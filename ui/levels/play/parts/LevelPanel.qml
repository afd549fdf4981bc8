import QtQuick
import "qrc:/ui"
import "qrc:/ui/controls"
import "qrc:/ui/match/board/parts"

// The panel above the board of a level: the level's name, the shots and tokens left, and the progress towards
// the stars.
//   `node`: the C++ `GameUI_Level`.
NinePatch {
    id: panel

    property var node
    readonly property alias shotRack: shotRack
    readonly property bool isFlat: height < 300
    readonly property real inset: isFlat ? 18 : 24
    readonly property var failed: node.control("failedDataText")
    // The kinds of tokens that are left on the board.
    readonly property var kinds: [node.hasBlack && "black", node.hasWhite && "white", node.hasQueen && "queen"].filter(Boolean)

    name: node.isBoss ? "card-boss-level" : "card"
    slice: 66
    margin: 20

    Item {
        id: head
        anchors.left: parent.left
        anchors.leftMargin: panel.inset + 10
        y: 8
        width: panel.isFlat ? parent.width * 0.34 : parent.width - 2 * anchors.leftMargin
        height: panel.isFlat ? 132 : Math.round(parent.height * 0.25)

        Row {
            id: title

            readonly property real availableWidth: panel.isFlat || !panel.failed.shown ? head.width : head.width * 0.58

            anchors.left: parent.left
            anchors.leftMargin: availableWidth < head.width ? 0 : (availableWidth - width) / 2
            height: panel.isFlat && panel.failed.shown ? 72 : parent.height
            spacing: 12

            Picture {
                id: crown
                anchors.verticalCenter: parent.verticalCenter
                visible: panel.node.isBoss
                width: visible ? words.size * 1.35 : 0
                height: width
                name: "icons/crown.png"
            }
            Lettering {
                id: words
                anchors.verticalCenter: parent.verticalCenter
                text: panel.node.control("levelNumber").text
                size: panel.isFlat ? 52 : head.height > 120 ? 72 : Theme.title
                maximumWidth: title.availableWidth - crown.width - title.spacing
                textColor: panel.node.isBoss ? "#ffcf4a" : Theme.text
                outlineColor: panel.node.isBoss ? "#24030b" : Theme.night
            }
        }
        UiText {
            anchors.right: parent.right
            anchors.bottom: parent.bottom
            width: panel.isFlat ? parent.width : parent.width * 0.4
            height: panel.isFlat ? 64 : parent.height
            horizontalAlignment: panel.isFlat ? Text.AlignHCenter : Text.AlignRight
            wrapMode: Text.WordWrap
            lineHeight: 0.82
            control: panel.failed
            size: Theme.small + (panel.isFlat ? -2 : 2)
            color: panel.node.isBoss ? "#f0c9b4" : Theme.secondaryText
        }
    }
    ShotRack {
        id: shotRack
        anchors.left: panel.isFlat ? head.right : parent.left
        anchors.leftMargin: panel.inset
        anchors.right: tokens.left
        anchors.rightMargin: 16
        y: tokens.y
        height: tokens.height
        node: panel.node
    }
    Tray {
        id: tokens
        anchors.right: parent.right
        anchors.rightMargin: panel.inset
        y: panel.isFlat ? panel.inset : head.y + head.height
        width: Math.max(panel.isFlat ? 222 : 270, height * 1.21)
        height: panel.isFlat ? parent.height - 2 * y : bar.y - y - 6
        kind: Places.tokenLook(panel.kinds[0])
        otherTokens: panel.kinds.slice(1).map(Places.tokenLook)
        count: panel.node.totalCoins
    }
    StarBar {
        id: bar
        anchors.left: head.left
        y: parent.height - height - 12
        width: head.width
        height: panel.isFlat ? 68 : Math.round(parent.height * 0.21)
        value: panel.node.progressValue
        marks: panel.node.starMarks
        earned: panel.node.starsEarned
    }
}
