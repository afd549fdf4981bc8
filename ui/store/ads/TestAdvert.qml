import QtQuick
import "qrc:/ui"
import "qrc:/ui/controls"
import "parts"

// Test page that replaces a full-screen advert. It shows an animated shot with a tip for the player.
DesignSpace {
    id: view

    readonly property var timer: screen.control("Timer")

    Table { clothOffset: 40 }
    MultiPointTouchArea { anchors.fill: parent }

    Column {
        id: head
        anchors.horizontalCenter: parent.horizontalCenter
        y: 150
        width: 940
        spacing: 20

        UiText {
            width: parent.width
            height: 110
            horizontalAlignment: Text.AlignHCenter
            control: screen.control("title")
            size: Theme.huge
            bold: true
            color: Theme.gold
            style: Text.Raised
            styleColor: "#a0000000"
        }
        UiText {
            width: parent.width
            height: 130
            horizontalAlignment: Text.AlignHCenter
            wrapMode: Text.WordWrap
            control: screen.control("message")
            size: Theme.body + 4
        }
    }
    ShotScene {
        id: shot
        anchors.centerIn: parent
        anchors.verticalCenterOffset: 40
        width: 840
    }
    UiText {
        anchors.horizontalCenter: parent.horizontalCenter
        y: shot.y + shot.height + 24
        width: 900
        height: 110
        horizontalAlignment: Text.AlignHCenter
        wrapMode: Text.WordWrap
        control: screen.control("tip")
        size: Theme.body
        bold: true
        color: Theme.gold
    }
    Item {
        anchors.horizontalCenter: parent.horizontalCenter
        y: parent.height - 290
        width: 940
        height: 170

        ProgressRing {
            id: ring
            anchors.verticalCenter: parent.verticalCenter
            x: close.visible ? 60 : (parent.width - width) / 2
            width: 170
            visible: timer.shown
            tint: "gold"
            value: 1 - screen.progress

            UiText {
                anchors.fill: parent
                horizontalAlignment: Text.AlignHCenter
                control: timer
                size: Theme.title + 8
                bold: true
            }
        }
        UiButton {
            id: close
            anchors.verticalCenter: parent.verticalCenter
            x: 300
            width: 580
            control: screen.control("closeBtn")
            caption: screen.control("closeText")
            style: Theme.secondary
        }
        UiButton {
            anchors.centerIn: parent
            width: 580
            control: screen.control("finishBtn")
            caption: screen.control("finishText")
            style: Theme.positive
            sign: "check"
        }
    }
}
