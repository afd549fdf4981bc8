import QtQuick
import "qrc:/ui"
import "qrc:/ui/controls"
import "qrc:/ui/match/board/parts"
import "parts"

// The popup of a level on the map. It shows the most stars that the player has earned in the level, a preview
// of the board, and the button to play. For a locked level, only a message.
DesignSpace {
    PopupFrame {
        titleControl: screen.control("headingTxt")
        closeControl: screen.control("closeBtn")
        emblem: screen.locked ? "lock" : screen.boss ? "" : "target"
        panelWidth: 900

        Column {
            width: parent.width
            spacing: 28

            Item {
                visible: !screen.locked
                width: parent.width
                height: 136

                LevelStars { x: parent.width / 2; y: 76; count: screen.stars; size: 140; arcHeight: -22 }
            }
            Item {
                visible: !screen.locked
                width: parent.width
                height: 620

                Rectangle { // red background behind the board of a boss level
                    anchors.fill: parent
                    anchors.margins: -14
                    visible: screen.boss
                    radius: Theme.radius
                    border { color: Theme.gold; width: 3 }
                    gradient: Gradient {
                        GradientStop { position: 0; color: "#8e0f24" }
                        GradientStop { position: 1; color: "#3a0610" }
                    }
                }
                BoardFace {
                    id: board
                    anchors.centerIn: parent
                    width: screen.boss ? 590 : 620

                    Repeater { // lightens the board's middle, so that its lines don't hide the pieces
                        model: 8
                        Rectangle {
                            required property int index
                            anchors.centerIn: parent
                            width: board.unit * (3.8 + 0.1 * index)
                            height: width
                            radius: board.unit * 0.05 * index
                            color: "#15e6bd82"
                        }
                    }
                    Repeater {
                        model: screen.control("obstacles").rows
                        Obstacle {
                            x: board.width / 2 + node.x * board.unit
                            y: board.height / 2 - node.z * board.unit
                            unit: board.unit
                        }
                    }
                    Repeater {
                        model: screen.control("tokens").rows
                        TokenFace {
                            required property var node
                            x: board.width / 2 + node.x * board.unit
                            y: board.height / 2 - node.z * board.unit
                            diameter: 2 * node.radius * board.unit
                            kind: node.look
                        }
                    }
                }
            }
            Row { // the number of tokens
                anchors.horizontalCenter: parent.horizontalCenter
                visible: number.control.shown
                spacing: 16
                LayoutMirroring.enabled: false
                LayoutMirroring.childrenInherit: true

                Row { // one token of each kind
                    spacing: -40
                    Repeater {
                        model: screen.control("tokens").rows
                        Item {
                            required property var node
                            required property int index
                            width: 84
                            height: width
                            // The tokens are sorted by kind. Only the first token of each kind is visible.
                            readonly property var previous: index > 0 ? screen.control("tokens").control("[" + (index - 1) + "]") : null
                            visible: previous === null || previous.look !== node.look
                            TokenFace { x: 42; y: x; diameter: 84; kind: parent.node.look }
                        }
                    }
                }
                UiText { height: 84; text: "\u00d7"; size: Theme.title }
                UiText { id: number; height: 84; control: screen.control("tokenText"); size: Theme.title; bold: true }
            }
            UiText {
                width: parent.width
                height: 170
                horizontalAlignment: Text.AlignHCenter
                wrapMode: Text.WordWrap
                control: screen.control("msgTxt")
                size: Theme.heading
            }
            Rectangle {
                visible: failed.control.shown
                width: parent.width
                height: 116
                radius: Theme.radius
                color: Theme.deep

                UiText {
                    id: failed
                    anchors { fill: parent; margins: 6; leftMargin: 24; rightMargin: 24 }
                    horizontalAlignment: Text.AlignHCenter
                    wrapMode: Text.WordWrap
                    control: screen.control("dataText")
                    color: Theme.secondaryText
                }
            }
            UiButton {
                anchors.horizontalCenter: parent.horizontalCenter
                width: 620
                height: 160
                sign: "play"
                size: Theme.title
                control: screen.control("saveBtn")
                caption: screen.control("saveText")
            }
        }
        Item { // the crown overlaps the panel's upper edge; its parent has no size, so the panel doesn't grow
            x: parent.width / 2
            visible: screen.boss && !screen.locked

            Picture { x: -width / 2; y: -336; width: 220; height: width; name: "icons/crown.png" }
        }
    }
}
