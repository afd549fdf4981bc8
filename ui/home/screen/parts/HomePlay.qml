import QtQuick
import "qrc:/ui"
import "qrc:/ui/controls"

// The large golden Play button. It starts the first game mode of the home page.
//   `control`: a C++ `HomeEntry`.
//   `caption`: a C++ `Text` with the word "Play".
Item {
    id: play

    property var control
    property var caption

    NinePatch {
        anchors.fill: parent
        name: "button-gold"
        slice: 60
        sourceHeight: 150
    }
    Glint {
        visible: play.control.interactable
        delay: 1600
        duration: 900
        pause: 4200
        inset: 20
        corner: 56
        anchors.bottomMargin: 31 // excludes the button's shadow
    }
    UiText {
        anchors.horizontalCenter: parent.horizontalCenter
        y: 22
        width: parent.width - 120
        height: 116
        horizontalAlignment: Text.AlignHCenter
        control: play.caption
        size: Theme.huge - 16
        bold: true
        color: Theme.textOnGold
        style: Text.Raised
        styleColor: "#60fff4d0"
    }
    Row {
        anchors.horizontalCenter: parent.horizontalCenter
        y: 130
        height: 56
        spacing: 12
        opacity: 0.8

        Picture {
            anchors.verticalCenter: parent.verticalCenter
            width: 50
            height: width
            name: play.control.sign ? "signs/dark/" + play.control.sign + ".png" : ""
        }
        UiText {
            anchors.verticalCenter: parent.verticalCenter
            control: play.control.control("caption")
            color: Theme.textOnGold
        }
        Picture { // a microphone if this game mode has voice chat
            anchors.verticalCenter: parent.verticalCenter
            visible: play.control.voice
            width: 44
            height: width
            name: "signs/dark/microphone.png"
        }
    }
    HomeNote {
        anchors.right: parent.right
        anchors.rightMargin: 20
        y: -18
        showsDot: true
        control: play.control.control("players")
    }
    Touch { control: play.control }
}
