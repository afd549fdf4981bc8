import QtQuick
import "qrc:/ui"
import "qrc:/ui/controls"
import "qrc:/ui/matchui/chooser/parts"

// Screen for a missing internet connection. It offers the modes that can be played offline.
DesignSpace {
    MultiPointTouchArea { anchors.fill: parent } // blocks touches on the screens below
    Backdrop {}

    Column {
        id: page

        readonly property real extraHeight: parent.height - 1920
        readonly property real cardHeight: levels.visible ? 440 + Math.min(extraHeight * 0.25, 120) : 600

        anchors.centerIn: parent
        width: Math.min(parent.width - 2 * Theme.margin, 1240)
        spacing: Theme.gap + 8

        Item {
            width: parent.width
            height: cloud.height - 20

            Picture {
                anchors.centerIn: parent
                width: 900
                height: width
                opacity: 0.22
                name: "ui/glow-gold.png"
            }
            Picture {
                id: cloud
                anchors.horizontalCenter: parent.horizontalCenter
                width: levels.visible ? 500 : 600
                height: width
                name: "icons/sleeping-cloud.png"

                SequentialAnimation on y { // the cloud moves up and down slowly
                    running: cloud.visible
                    loops: Animation.Infinite
                    NumberAnimation { from: 0; to: -18; duration: 1900; easing.type: Easing.InOutSine }
                    NumberAnimation { from: -18; to: 0; duration: 1900; easing.type: Easing.InOutSine }
                }
            }
        }
        UiText {
            width: parent.width
            height: 130
            horizontalAlignment: Text.AlignHCenter
            control: screen.control("title")
            size: Theme.title + 20
            bold: true
            color: Theme.gold
        }
        UiText {
            anchors.horizontalCenter: parent.horizontalCenter
            width: 880
            height: 170
            horizontalAlignment: Text.AlignHCenter
            verticalAlignment: Text.AlignTop
            wrapMode: Text.WordWrap
            control: screen.control("message")
            size: Theme.body + 4
            color: Theme.secondaryText
        }
        ChooserVariant {
            width: parent.width
            height: page.cardHeight
            control: screen.control("practiceMode")
            caption: screen.control("practiceText")
            photo: "discpool"
        }
        ChooserVariant {
            id: levels
            visible: control.shown
            width: parent.width
            height: page.cardHeight
            control: screen.control("levelMode")
            caption: screen.control("levelText")
            photo: "levels"
            delay: 70
        }
    }
    IconButton {
        anchors.left: parent.left
        anchors.top: parent.top
        anchors.margins: Theme.margin
        width: 120
        control: screen.control("backBtn")
        sign: "back"
    }
}
