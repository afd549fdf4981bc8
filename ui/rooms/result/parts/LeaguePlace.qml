import QtQuick
import "qrc:/ui"
import "qrc:/ui/controls"

// The player's rank in their league, on the league's badge. A label shows how many ranks the match has moved
// the player up (green) or down (red). A tap opens the league.
//   `node`: a C++ `ResultGifts`.
Item {
    id: place

    property var node
    readonly property bool falls: node.passed < 0

    visible: node.control("leagueBtn").shown
    width: 108
    height: 104

    Picture {
        id: badge
        anchors.horizontalCenter: parent.horizontalCenter
        y: -8
        width: 108
        height: width
        name: place.node.control("badge").source
    }
    Spinner {
        anchors.centerIn: badge
        visible: place.node.isRankComing
        width: 84
    }
    Rectangle {
        anchors.horizontalCenter: parent.horizontalCenter
        anchors.bottom: parent.bottom
        visible: !place.node.isRankComing
        width: Math.max(56, number.implicitWidth + 26)
        height: 44
        radius: 20
        color: Theme.surface
        border { color: Theme.gold; width: 3 }

        UiText {
            id: number
            anchors.centerIn: parent
            control: place.node.control("rank")
            size: Theme.small
            bold: true
        }
    }
    Rectangle {
        id: step
        visible: !place.node.isRankComing
        anchors.right: parent.right
        anchors.rightMargin: -10
        y: -14
        width: up.width + count.width + 20
        height: 42
        radius: 20
        color: place.falls ? Theme.red : Theme.green
        border { color: "#fff1dc"; width: 3 }

        Picture {
            id: up
            anchors.left: parent.left
            anchors.leftMargin: 8
            anchors.verticalCenter: parent.verticalCenter
            width: place.node.passed ? 22 : 0
            height: width
            rotation: place.falls ? 0 : 180
            name: "signs/down.png"
        }
        UiText {
            id: count
            anchors.left: up.right
            anchors.leftMargin: 2
            height: parent.height
            text: Math.abs(place.node.passed) || "\u00b10"
            size: Theme.small - 4
            bold: true
        }
        SequentialAnimation on scale {
            running: step.visible
            NumberAnimation { from: 0; to: 1; duration: 420; easing.type: Theme.spring; easing.overshoot: 3 }
        }
    }
    Touch {
        minimumSize: 110
        control: place.node.control("leagueBtn")
    }
}
