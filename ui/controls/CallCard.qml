import QtQuick
import "qrc:/ui"

// A card that slides in from the top when another player invites this player. The ring around the portrait
// shows the remaining time. In wide windows the card is flatter, so that it covers less of the board.
// Children are placed beside the portrait, with space for two lines of text.
//   `portrait`, `frame`: see `Avatar`.
//   `secondsToAnswer`: seconds until the invitation expires, or 0 for no limit.
//   `leaving`: the card slides out.
//   `slideDuration`: duration of sliding in or out, in milliseconds.
//   `acceptButton`, `acceptText`, `declineButton`, `declineText`: the C++ `Button` and `Text` objects for the
//     two answers.
//   `badge`: an item at the edge of the portrait.
Card {
    id: card

    default property alias content: words.data
    property alias badge: corner.data
    property string portrait
    property string frame: "brass"
    property real secondsToAnswer: 10
    property bool leaving: false
    property int slideDuration: 1000
    property var acceptButton
    property var acceptText
    property var declineButton
    property var declineText

    readonly property bool isFlat: parent.width > 1205
    property bool hasAppeared: false

    anchors.horizontalCenter: parent.horizontalCenter
    y: !hasAppeared || leaving ? -height - 60 : parent.width > 1100 ? 12 : 32
    width: isFlat ? Math.min(parent.width - 40, 1400) : 1000
    height: isFlat ? 216 : 318
    chosen: true
    Component.onCompleted: hasAppeared = true
    Behavior on y {
        NumberAnimation { duration: card.slideDuration; easing.type: card.leaving ? Easing.InBack : Easing.OutBack; easing.overshoot: 1 }
    }
    MultiPointTouchArea { anchors.fill: parent }

    Item {
        id: face
        anchors.left: parent.left
        anchors.leftMargin: card.isFlat ? 26 : 36
        anchors.verticalCenter: parent.verticalCenter
        width: card.isFlat ? 168 : 218
        height: width

        Avatar {
            anchors.fill: parent
            portrait: card.portrait
            frame: card.frame
            hasTurn: true
            NumberAnimation on timeLeft { running: card.secondsToAnswer > 0; from: 1; to: 0; duration: card.secondsToAnswer * 1000 }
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
        anchors.leftMargin: card.isFlat ? 22 : 32
        anchors.right: card.isFlat ? answers.left : parent.right
        anchors.rightMargin: card.isFlat ? 26 : 40
        y: card.isFlat ? 42 : 18
        height: 128
    }
    Row {
        id: answers
        readonly property bool hasTwoAnswers: card.declineButton.shown
        readonly property real buttonsWidth: width - (hasTwoAnswers ? spacing : 0)

        anchors.right: parent.right
        anchors.rightMargin: card.isFlat ? 28 : 40
        y: parent.height - height - (card.isFlat ? 32 : 24)
        width: card.isFlat ? 500 : parent.width - 326
        spacing: card.isFlat ? 16 : Theme.gap

        UiButton {
            width: answers.buttonsWidth * (answers.hasTwoAnswers ? 0.54 : 1)
            style: Theme.positive
            control: card.acceptButton
            caption: card.acceptText
        }
        UiButton {
            width: answers.buttonsWidth * 0.46
            style: Theme.secondary
            control: card.declineButton
            caption: card.declineText
        }
    }
}
