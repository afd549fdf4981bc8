import QtQuick
import "qrc:/ui"
import "qrc:/ui/controls"

// What a player is found by. A tap copies it.
//   card: a PlayerCard's state
Item {
    id: number

    property var card

    visible: card.control("CopyToClipboard_Btn").shown
    width: line.width
    height: 52

    Row {
        id: line
        spacing: 14

        UiText {
            height: number.height
            text: "ID " + number.card.control("playerIdStats").text
            size: Theme.small - 2
            color: Theme.quiet
        }
        Picture {
            anchors.verticalCenter: parent.verticalCenter
            width: 34
            height: width
            opacity: 0.7
            name: "signs/copy.png"
        }
    }
    Touch { // no higher than its line: buttons lie close by
        reach: 0
        moves: null
        control: number.card.control("CopyToClipboard_Btn")
    }
}
