import QtQuick
import "qrc:/ui"
import "qrc:/ui/controls"

// The player's level, and a bar with the progress to the next level.
//   `node`: a C++ `PlayerGains`.
//   `badge`: the item with the number of the level.
//   `boosted`: true if a booster has doubled the experience.
Item {
    id: bar

    property var node
    property int level: node.level
    property bool boosted: false
    property bool isLoaded: false
    readonly property alias badge: badge

    height: 80
    Component.onCompleted: isLoaded = true
    onLevelChanged: if (isLoaded) bounce.restart() // bounces for a new level, but not when the screen opens

    NinePatch {
        id: track
        anchors.left: badge.right
        anchors.leftMargin: -26
        anchors.right: parent.right
        anchors.verticalCenter: parent.verticalCenter
        height: 58
        name: "track"
        slice: 21
        sourceHeight: 44

        NinePatch {
            anchors.left: parent.left
            visible: bar.node.xpProgress > 0
            width: badgeEnd + (parent.width - badgeEnd) * bar.node.xpProgress
            height: parent.height
            name: "fill-green"
            slice: 22
            sourceHeight: 44

            readonly property real badgeEnd: 44
        }
        UiText {
            anchors.fill: parent
            anchors.leftMargin: 34
            anchors.rightMargin: 12
            horizontalAlignment: Text.AlignHCenter
            control: bar.node.control("xp")
            size: Theme.small + 2
            bold: true
            style: Text.Raised
            styleColor: "#a0000000"
        }
    }
    Picture {
        id: badge
        anchors.left: parent.left
        anchors.verticalCenter: parent.verticalCenter
        width: 100
        height: width
        name: "ui/round-gold.png"

        UiText {
            anchors.centerIn: parent
            anchors.verticalCenterOffset: -2
            width: parent.width * 0.66
            height: parent.height * 0.6
            horizontalAlignment: Text.AlignHCenter
            text: bar.level
            size: Theme.heading
            bold: true
            color: Theme.textOnGold
        }
    }
    Doubled {
        anchors.right: parent.right
        y: parent.height - 18
        scale: 0.8
        visible: bar.boosted
    }
    SequentialAnimation {
        id: bounce
        NumberAnimation { target: badge; property: "scale"; to: 3; duration: 100 }
        NumberAnimation { target: badge; property: "scale"; to: 0.7; duration: 300 }
        NumberAnimation { target: badge; property: "scale"; to: 1; duration: 100 }
    }
}
