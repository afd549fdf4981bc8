import QtQuick
import "qrc:/ui"

// A card that slides in from the top when another player invites this player. The ring around the portrait
// shows the remaining time. In wide windows the card is flatter, so that it covers less of the board.
// Children are placed beside the portrait, with space for two lines of text.
//   `portrait`, `frame`: see `Avatar`.
//   `stay`: seconds until the invitation expires, or 0 for no limit.
//   `leaving`: the card slides out.
//   `slide`: duration of sliding in or out, in milliseconds.
//   `yes`, `yesText`, `no`, `noText`: the C++ `Button` and `Text` objects for the two answers.
//   `badge`: an item at the edge of the portrait.
Card {
    id: card

    default property alias content: words.data
    property alias badge: corner.data
    property string portrait
    property string frame: "brass"
    property real stay: 10
    property bool leaving: false
    property int slide: 1000
    property var yes
    property var yesText
    property var no
    property var noText

    readonly property bool low: parent.width > 1205
    property bool here: false

    anchors.horizontalCenter: parent.horizontalCenter
    y: !here || leaving ? -height - 60 : parent.width > 1100 ? 12 : 32
    width: low ? Math.min(parent.width - 40, 1400) : 1000
    height: low ? 216 : 318
    chosen: true
    Component.onCompleted: here = true
    Behavior on y {
        NumberAnimation { duration: card.slide; easing.type: card.leaving ? Easing.InBack : Easing.OutBack; easing.overshoot: 1 }
    }
    MultiPointTouchArea { anchors.fill: parent }

    Item {
        id: face
        anchors.left: parent.left
        anchors.leftMargin: card.low ? 26 : 36
        anchors.verticalCenter: parent.verticalCenter
        width: card.low ? 168 : 218
        height: width

        Avatar {
            anchors.fill: parent
            portrait: card.portrait
            frame: card.frame
            active: true
            NumberAnimation on time { running: card.stay > 0; from: 1; to: 0; duration: card.stay * 1000 }
        }
        Item {
            id: corner
            anchors.right: parent.right
            anchors.bottom: parent.bottom
            width: parent.width * 0.36
            height: width
        }
    }
    Item {
        id: words
        anchors.left: face.right
        anchors.leftMargin: card.low ? 22 : 32
        anchors.right: card.low ? answers.left : parent.right
        anchors.rightMargin: card.low ? 26 : 40
        y: card.low ? 42 : 18
        height: 128
    }
    Row {
        id: answers
        readonly property bool both: card.no.shown
        readonly property real room: width - (both ? spacing : 0)

        anchors.right: parent.right
        anchors.rightMargin: card.low ? 28 : 40
        y: parent.height - height - (card.low ? 32 : 24)
        width: card.low ? 500 : parent.width - 326
        spacing: card.low ? 16 : Theme.gap

        UiButton {
            width: answers.room * (answers.both ? 0.54 : 1)
            style: Theme.positive
            control: card.yes
            caption: card.yesText
        }
        UiButton {
            width: answers.room * 0.46
            style: Theme.secondary
            control: card.no
            caption: card.noText
        }
    }
}
