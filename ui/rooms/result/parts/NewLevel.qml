import QtQuick
import "qrc:/ui"
import "qrc:/ui/controls"

// A level that was reached: its badge bursts in over the result, and goes again.
//   node: the player's gains
Item {
    id: feast

    property var node
    readonly property var news: node.control("newLevel")
    readonly property bool shown: news.shown

    visible: opacity > 0
    opacity: shown ? 1 : 0
    Behavior on opacity { NumberAnimation { duration: Theme.swift } }
    onShownChanged: if (shown) sparks.start()

    Rectangle {
        anchors.fill: parent
        color: Theme.veil
        Touch {
            control: feast.news.control("closeBtn")
            moves: null
        }
    }
    Radiance {
        anchors.centerIn: badge
        width: 1300
    }
    Sparks {
        id: sparks
        anchors.centerIn: badge
        reach: 620
    }
    Picture {
        id: badge
        anchors.centerIn: parent
        anchors.verticalCenterOffset: -90
        width: 380
        height: width
        name: "ui/round-gold.png"

        UiText {
            anchors.centerIn: parent
            anchors.verticalCenterOffset: -6
            width: parent.width * 0.7
            height: parent.height
            horizontalAlignment: Text.AlignHCenter
            text: feast.node.level
            size: 230
            strong: true
            color: Theme.dark
            style: Text.Raised
            styleColor: "#90fff4d0"
        }
    }
    Lettering {
        anchors.horizontalCenter: parent.horizontalCenter
        anchors.top: badge.bottom
        anchors.topMargin: 30
        text: feast.news.control("title").text
        size: Theme.huge * 1.3
        widest: 960
    }
    NumberAnimation {
        running: feast.shown
        target: badge
        property: "scale"
        from: 0.2
        to: 1
        duration: 500
        easing.type: Theme.spring
        easing.overshoot: 3
    }
}
