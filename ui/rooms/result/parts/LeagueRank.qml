import QtQuick
import "qrc:/ui"
import "qrc:/ui/controls"

// The player's rank in their league, on the league's badge. A label shows how many ranks the match has moved
// the player up (green) or down (red). A tap opens the league.
//   `node`: a C++ `ResultGifts`.
Item {
    id: league

    property var node
    readonly property bool hasFallen: node.passed < 0

    visible: node.control("leagueBtn").shown
    width: 108
    height: 104

    Picture {
        id: badge
        anchors.horizontalCenter: parent.horizontalCenter
        y: -8
        width: 108
        height: width
        name: league.node.control("badge").source
    }
    Spinner {
        anchors.centerIn: badge
        visible: league.node.isRankComing
        width: 84
    }
    Rectangle {
        anchors.horizontalCenter: parent.horizontalCenter
        anchors.bottom: parent.bottom
        visible: !league.node.isRankComing
        width: Math.max(56, number.implicitWidth + 26)
        height: 44
        radius: 20
        color: Theme.surface
        border { color: Theme.gold; width: 3 }

        UiText {
            id: number
            anchors.centerIn: parent
            control: league.node.control("rank")
            size: Theme.small
            bold: true
        }
    }
    Rectangle {
        id: rankChange
        visible: !league.node.isRankComing
        anchors.right: parent.right
        anchors.rightMargin: -10
        y: -14
        width: arrow.width + count.width + 20
        height: 42
        radius: 20
        color: league.hasFallen ? Theme.red : Theme.green
        border { color: "#fff1dc"; width: 3 }

        Picture {
            id: arrow
            anchors.left: parent.left
            anchors.leftMargin: 8
            anchors.verticalCenter: parent.verticalCenter
            width: league.node.passed ? 22 : 0
            height: width
            rotation: league.hasFallen ? 0 : 180
            name: "signs/down.png"
        }
        UiText {
            id: count
            anchors.left: arrow.right
            anchors.leftMargin: 2
            height: parent.height
            text: Math.abs(league.node.passed) || "\u00b10"
            size: Theme.small - 4
            bold: true
        }
        SequentialAnimation on scale {
            running: rankChange.visible
            NumberAnimation { from: 0; to: 1; duration: 420; easing.type: Theme.spring; easing.overshoot: 3 }
        }
    }
    Touch {
        minimumSize: 110
        control: league.node.control("leagueBtn")
    }
}
