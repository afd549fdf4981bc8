import QtQuick
import "qrc:/ui"
import "qrc:/ui/controls"
import "qrc:/ui/match/board/parts"

// A note over the slider below the board. It tells the player what an online match is waiting for.
DesignSpace {
    BoardPlace { id: place }

    Card {
        id: note
        anchors.horizontalCenter: parent.horizontalCenter
        y: (Places.fall > 0 ? place.buttonsY : place.y + place.height + place.sliderHeight / 2) - height / 2
        width: content.width + 96
        height: content.height + 72
        Behavior on y { NumberAnimation { duration: Theme.longDuration; easing.type: Theme.easeIn } }

        Row {
            id: content
            anchors.centerIn: parent
            spacing: 32

            Spinner {
                anchors.verticalCenter: parent.verticalCenter
                width: 84
            }
            UiText {
                anchors.verticalCenter: parent.verticalCenter
                width: Math.min(720, Math.ceil(implicitWidth))
                fontSizeMode: Text.FixedSize
                wrapMode: Text.WordWrap
                control: screen.control("text")
            }
        }
        SequentialAnimation on opacity { // appears after a delay, so that a short wait shows no note
            PropertyAction { value: 0 }
            PauseAnimation { duration: 600 }
            NumberAnimation { to: 1; duration: Theme.longDuration }
        }
        NumberAnimation on scale { from: 0.85; to: 1; duration: Theme.longDuration; easing.type: Theme.spring }
    }
}
