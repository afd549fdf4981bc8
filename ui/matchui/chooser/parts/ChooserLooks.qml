import QtQuick
import "qrc:/ui"
import "qrc:/ui/controls"

// Lets the player choose the board, the tokens and the striker for an offline match. A tab for each kind
// shows the item in use. Below the tabs is a row with all items of that kind. The player can use the item in
// the middle, or unlock it by watching videos.
//   `panel`: a C++ `ChooserDificultyPanel`.
Item {
    id: row

    property var panel
    readonly property var node: panel.control("cardScrollRect")
    readonly property var cards: panel.control("assets_Items")

    Segments {
        id: kinds
        width: parent.width

        Repeater {
            model: [{ tab: "boardTab", piece: "BOARD", size: 98 },
                    { tab: "tokensTab", piece: "TOKENS", size: 122 },
                    { tab: "strikerTab", piece: "STRIKER", size: 130 }]
            Segment {
                required property var modelData
                width: kinds.width / 3 - 3
                height: kinds.height
                control: row.panel.control(modelData.tab)

                Item {
                    width: 104
                    height: 104
                    LookFace {
                        x: 52
                        y: 52
                        piece: modelData.piece
                        look: control.picture
                        size: modelData.size
                    }
                }
            }
        }
    }
    Photo {
        id: line
        anchors.top: kinds.bottom
        anchors.topMargin: 20
        width: parent.width
        height: parent.height - y - 62
        name: "chooser/base-line.jpg"
        shadeOpacity: 0

        Item { // table cloths that match the boards, drawn behind them
            id: cloths
            anchors.fill: parent
            anchors.margins: 11
            clip: true
        }
        CardRow {
            id: list

            anchors.fill: parent
            anchors.margins: 12
            clip: true
            node: row.node
            pitch: 300
            neighbourSize: Qt.size(240, 280)
            model: row.cards.rows

            delegate: CardRow.Card {
                id: card
                readonly property bool isLocked: !node.reached("state", "Unlocked")

                Image {
                    readonly property bool isBoard: card.node.piece === "BOARD"
                    readonly property string cloth: card.node.picture ? "board/" + card.node.picture + "/table.jpg" : "back/felt.jpg"

                    parent: cloths
                    anchors.fill: parent
                    visible: opacity > 0
                    opacity: isBoard ? 2 - 2 * card.distanceFromMiddle : 0
                    source: isBoard ? Theme.imageUrl(cloth) : ""
                    sourceSize.width: Theme.devicePixels(600)
                    fillMode: Image.PreserveAspectCrop
                }
                LookFace {
                    x: parent.width / 2
                    y: parent.height / 2
                    piece: card.node.piece
                    look: card.node.picture
                    size: 350
                    yaw: card.offsetFromMiddle * list.pitch / 4 // the striker rolls while the row moves
                    scale: 1 - 0.38 * card.distanceFromMiddle
                }
                // A lock at the edge of an item, where it doesn't hide the picture.
                Picture {
                    anchors.centerIn: parent
                    anchors.horizontalCenterOffset: 122 * scale
                    anchors.verticalCenterOffset: -122 * scale
                    visible: card.isLocked
                    width: 104
                    height: width
                    scale: 1 - 0.38 * card.distanceFromMiddle
                    name: "ui/round-blue.png"
                    Picture {
                        anchors.centerIn: parent
                        width: 54
                        height: width
                        name: "signs/lock.png"
                    }
                }
            }
        }
        IconButton {
            anchors.left: parent.left
            anchors.leftMargin: line.width * 0.0726 - width / 2 + 1
            anchors.verticalCenter: parent.verticalCenter
            width: 112
            sign: "back"
            control: row.node.control("LeftButton")
        }
        IconButton {
            anchors.right: parent.right
            anchors.rightMargin: line.width * 0.0726 - width / 2 + 1
            anchors.verticalCenter: parent.verticalCenter
            width: 112
            sign: "forward"
            control: row.node.control("RightButton")
        }
    }
    // Buttons for the item in the middle: use it, or watch a video to unlock it. They are on the lower edge
    // of the frame.
    Repeater {
        model: row.cards.rows
        Item {
            id: buttons
            required property var node
            required property int index

            anchors.horizontalCenter: parent.horizontalCenter
            y: line.y + line.height - height / 2 - 4
            width: 260
            height: 124
            visible: index === list.currentIndex && list.currentItem !== null && list.currentItem.distanceFromMiddle < 0.3

            Picture {
                anchors.centerIn: parent
                visible: buttons.node.state === "InUse"
                width: 124
                height: width
                name: "ui/round-green.png"
                Picture {
                    anchors.centerIn: parent
                    width: 62
                    height: width
                    name: "signs/check.png"
                }
            }
            IconButton {
                anchors.centerIn: parent
                width: 124
                face: "gold"
                sign: "check"
                control: buttons.node.control("useBtn")

                SequentialAnimation on scale {
                    running: buttons.visible && buttons.node.state === "Unlocked"
                    loops: Animation.Infinite
                    NumberAnimation { to: 1.1; duration: 500; easing.type: Easing.InOutSine }
                    NumberAnimation { to: 1; duration: 500; easing.type: Easing.InOutSine }
                }
            }
            UiButton {
                anchors.centerIn: parent
                width: 240
                height: 120
                control: buttons.node.control("AdsBtn")
                caption: buttons.node.control("addCounterText")
                visible: control.shown && !buttons.node.control("adLoadingObj").shown
                style: Theme.secondary
                sign: "video"
            }
            Spinner {
                anchors.centerIn: parent
                width: 110
                visible: buttons.node.control("adLoadingObj").shown
            }
        }
    }
}
