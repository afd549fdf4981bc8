import QtQuick
import "qrc:/ui"
import "qrc:/ui/controls"

// The reward of a spin. The parts of the reward appear one after another, and then the sum counts up.
//   `control`: a C++ `Gains`.
Item {
    id: gains

    property var control

    visible: control.shown

    Row {
        anchors.horizontalCenter: parent.horizontalCenter
        y: 6
        spacing: 20

        Repeater {
            model: [["SB", "wheel"], ["DB", "calendar"], ["FB", "friends"]]
            Rectangle {
                id: part
                required property var modelData
                required property int index
                readonly property bool isCounted: gains.control.counted > index

                visible: gains.control.control(modelData[0]).shown
                width: 290
                height: 96
                radius: 30
                color: "#c00a1226"
                border.color: isCounted ? Theme.gold : "#40fff0c0"
                border.width: isCounted ? 4 : 2
                opacity: isCounted ? 1 : 0.4
                scale: isCounted ? 1 : 0.9
                Behavior on scale { NumberAnimation { duration: Theme.mediumDuration; easing.type: Theme.spring; easing.overshoot: 4 } }

                Picture {
                    x: 24
                    anchors.verticalCenter: parent.verticalCenter
                    width: 60
                    height: width
                    name: "signs/" + part.modelData[1] + ".png"
                }
                UiText {
                    x: 96
                    width: parent.width - 112
                    height: parent.height
                    horizontalAlignment: Text.AlignHCenter
                    text: "+" + gains.control.control(part.modelData[0]).text
                    size: Theme.heading
                    bold: true
                }
            }
        }
    }
    Row {
        anchors.horizontalCenter: parent.horizontalCenter
        y: 118
        spacing: 20

        Picture {
            anchors.verticalCenter: parent.verticalCenter
            width: 150
            height: width
            name: "icons/coin.png"
        }
        Lettering {
            anchors.verticalCenter: parent.verticalCenter
            text: gains.control.control("TB").text
            size: 150
            maximumWidth: 760
        }
    }
    UiButton {
        anchors.horizontalCenter: parent.horizontalCenter
        anchors.bottom: parent.bottom
        anchors.bottomMargin: 10
        width: 640
        height: 164
        size: Theme.title
        style: Theme.positive
        control: gains.control.control("claimBtn")
        caption: gains.control.control("claimTxt")
        z: 1

        Glint { pause: 1600 }
    }
}
