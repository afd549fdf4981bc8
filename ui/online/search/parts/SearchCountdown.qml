import QtQuick
import "qrc:/ui"
import "qrc:/ui/controls"

// Shows a countdown during the search for a match, and which kind of match the player has chosen. It is
// between the two sides of the versus screen.
//   `node`: a C++ `PreGameUI`.
Column {
    id: countdown

    property var node

    spacing: 18

    component Line: UiText {
        width: countdown.width
        height: 62
        horizontalAlignment: Text.AlignHCenter
        size: Theme.heading
        bold: true
        style: Text.Raised
        styleColor: "#90000000"
    }
    Line {
        control: countdown.node.control("GameTypeText")
        color: Theme.gold
        size: Theme.title
        height: 80
    }
    Item {
        anchors.horizontalCenter: parent.horizontalCenter
        width: 380
        height: width

        Rectangle {
            anchors.fill: parent
            anchors.margins: 18
            radius: width / 2
            color: "#60060b1a"
        }
        ProgressRing {
            width: parent.width
            value: countdown.node.timeLeft
        }
        UiText {
            anchors.centerIn: parent
            width: 260
            height: 140
            horizontalAlignment: Text.AlignHCenter
            control: countdown.node.control("timer")
            size: Theme.huge - 16
            bold: true
        }
    }
    Line { text: countdown.node.control("vsmode").text + " · " + countdown.node.control("GameModeText").text }
    Line {
        control: countdown.node.control("betAmountTxt")
        size: Theme.body + 4
        height: 50
    }
    Line { // shown if an opponent was found, but hasn't joined yet
        visible: countdown.node.beat !== "Search"
        text: countdown.node.control("searchingForPlayerTxt").text
        size: Theme.body + 4
    }
}
