import QtQuick
import "qrc:/ui"
import "qrc:/ui/controls"

// The button below a prize wheel: spin, watch a video for a spin, or buy spins. While no spin is available, a
// countdown shows the time until the next free spin.
//   `control`: a C++ `Offer`.
Item {
    id: offer

    property var control

    component OfferButton: UiButton {
        id: button
        property string note
        anchors.horizontalCenter: parent.horizontalCenter
        anchors.bottom: parent.bottom
        anchors.bottomMargin: 10
        width: 640
        height: 164
        size: Theme.title

        Rectangle { // a red note at the button's corner
            anchors.horizontalCenter: parent.right
            anchors.horizontalCenterOffset: -50
            anchors.verticalCenter: parent.top
            anchors.verticalCenterOffset: 10
            visible: button.note !== ""
            width: Math.max(height, noteText.implicitWidth + 44)
            height: 66
            radius: height / 2
            color: Theme.red
            border.color: "#fff1dc"
            border.width: 4
            rotation: 5

            UiText {
                id: noteText
                anchors.centerIn: parent
                text: button.note
                size: Theme.body
                bold: true
            }
        }
    }

    visible: control.shown

    LiveNote {
        anchors.horizontalCenter: parent.horizontalCenter
        y: 0
        control: offer.control.control("timertext")
        sign: "clock"
    }
    OfferButton {
        id: spin
        control: offer.control.control("DailySpinBtn")
        caption: offer.control.control("spinTxt")
        note: offer.control.control("FreeSpin").shown ? offer.control.control("FreeSpin").text : offer.control.spins

        Glint { pause: 1800 }
        SequentialAnimation on scale {
            running: spin.visible
            loops: Animation.Infinite
            PauseAnimation { duration: 900 }
            NumberAnimation { to: 1.04; duration: 260; easing.type: Easing.InOutSine }
            NumberAnimation { to: 1; duration: 260; easing.type: Easing.InOutSine }
        }
    }
    OfferButton {
        style: Theme.positive
        sign: "video"
        size: Theme.heading
        control: offer.control.control("LuckySpinBtn")
        caption: offer.control.control("watchTxt")
        note: offer.control.noOfads

        Spinner {
            anchors.centerIn: parent
            visible: offer.control.control("adLoading").shown
        }
    }
    OfferButton {
        style: Theme.positive
        size: Theme.heading
        control: offer.control.control("BumperBtn")
        caption: offer.control.control("bumperTxt")
    }
}
