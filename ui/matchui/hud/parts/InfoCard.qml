import QtQuick
import "qrc:/ui"
import "qrc:/ui/controls"
import "qrc:/ui/match/board/parts"

// A panel with information about the current match: the variant, the kind of match, the stakes, and the value
// of the tokens.
//   `node`: the C++ object `InfoPanel` of `LocalInfo`.
Panel {
    id: card

    property var node

    height: rows.height + 96
    visible: node.shown

    component Line: Row {
        property alias sign: mark.name
        property alias text: label.text
        spacing: 28

        Picture {
            id: mark
            width: 64
            height: width
        }
        UiText {
            id: label
            width: rows.width - 92
            height: 64
        }
    }
    Column {
        id: rows
        anchors.centerIn: parent
        width: parent.width - 120
        spacing: 26

        Line {
            readonly property string style: card.node.control("StyleType").text
            sign: "signs/board.png"
            text: card.node.control("Point").shown ? Theme.toCapitals(style) : style
        }
        Line { sign: "signs/friends.png"; text: card.node.control("ModeType").text }
        Line {
            visible: card.node.control("DifficultyType").shown
            sign: "signs/robot.png"
            text: card.node.control("DifficultyType").text
        }
        Line { visible: text !== ""; sign: "icons/coin.png"; text: card.node.control("EntryFee").shown ? card.node.control("EntryFee").text : "" }
        Line { visible: text !== ""; sign: "icons/cup.png"; text: card.node.control("PrizePool").shown ? card.node.control("PrizePool").text : "" }
        NinePatch { // the values of the tokens, on light wood so that the black token is visible
            visible: card.node.control("Point").shown
            width: parent.width
            height: 124
            name: "tray"
            slice: 44

            Row {
                anchors.centerIn: parent
                spacing: 44

                Repeater {
                    model: [["black", 10], ["white", 20], ["queen", 50]]
                    Item {
                        required property var modelData
                        width: 150
                        height: 80
                        TokenFace {
                            x: 35
                            y: 40
                            kind: Places.tokenLook(parent.modelData[0])
                            diameter: 70
                        }
                        UiText {
                            x: 84
                            height: 80
                            text: parent.modelData[1]
                            size: Theme.heading
                            bold: true
                            color: Theme.textOnGold
                        }
                    }
                }
            }
        }
    }
    ParallelAnimation {
        running: card.visible
        NumberAnimation { target: card; property: "opacity"; from: 0; to: 1; duration: Theme.shortDuration }
        NumberAnimation { target: card; property: "scale"; from: 0.85; to: 1; duration: Theme.longDuration; easing.type: Theme.spring }
    }
}
