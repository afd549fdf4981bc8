import QtQuick
import "qrc:/ui"
import "qrc:/ui/controls"

// The player's id, by which others can find the player. A tap copies the id.
//   `card`: a C++ `PlayerCard`.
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
            color: Theme.secondaryText
        }
        Picture {
            anchors.verticalCenter: parent.verticalCenter
            width: 34
            height: width
            opacity: 0.7
            name: "signs/copy.png"
        }
    }
    Touch { // only as high as the text, because other buttons are close
        minimumSize: 0
        shrinks: null
        control: number.card.control("CopyToClipboard_Btn")
    }
}
