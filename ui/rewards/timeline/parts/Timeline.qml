import QtQuick
import "qrc:/ui"
import "qrc:/ui/controls"

// The daily rewards for watching videos, as steps from bottom to top. The list scrolls to the next step
// automatically.
//   `board`: a C++ `RewardController`.
//   `paid(from, gems)`: signal to let a reward fly from the item `from` to the player's balance. `gems` is
//     false for coins.
Item {
    id: timeline

    property var board
    readonly property int watched: board.watched
    readonly property int calls: board.calls
    readonly property real length: list.scrollRange
    // Milliseconds for which an earned reward stays highlighted, before the highlight moves to the next step.
    readonly property int joy: 500
    signal paid(Item from, bool gems)

    function go(delay) {
        ride.stop()
        pause.duration = delay
        trip.to = Math.max(0, Math.min(list.scrollRange, hill.middle(Math.min(watched, steps.count - 1)) - list.height * 0.55))
        ride.start()
    }

    onWatchedChanged: go(joy)
    onCallsChanged: go(0)
    onLengthChanged: Qt.callLater(() => {
        go(0)
        ride.complete()
    })

    // The heading. The steps scroll behind it.
    NinePatch {
        id: head
        z: 1
        width: parent.width
        height: 110
        name: "card"
        slice: 66
        margin: 20

        Picture {
            id: sign
            anchors.left: parent.left
            anchors.leftMargin: 30
            anchors.verticalCenter: parent.verticalCenter
            width: 58
            height: width
            name: "signs/video.png"
        }
        UiText {
            anchors.left: sign.right
            anchors.right: left.left
            anchors.margins: 18
            height: parent.height
            control: timeline.board.control("title")
            size: Theme.heading - 4
            bold: true
            color: Theme.gold
        }
        UiText {
            id: left
            anchors.right: parent.right
            anchors.rightMargin: bell.visible ? 128 : 34
            width: Math.min(implicitWidth, head.width * 0.42)
            height: parent.height
            horizontalAlignment: Text.AlignRight
            control: timeline.board.control("left")
            size: Theme.small + 2
        }
        IconButton {
            id: bell
            anchors.right: parent.right
            anchors.rightMargin: 14
            anchors.verticalCenter: parent.verticalCenter
            width: 96
            sign: "bell"
            control: timeline.board.control("RewardNotifyButton")
        }
    }
    Scroller {
        id: list
        y: head.height - 8
        width: parent.width
        height: parent.height - y
        onMovingChanged: if (moving) ride.stop()

        Item {
            id: hill

            readonly property real each: 236
            readonly property real more: 94 // additional height of the highlighted step
            // Number of the highlighted step. It has fractions while the highlight moves to the next step.
            property real lit: timeline.watched

            // Returns the height from the bottom of the list to the top of a step.
            function rise(place) { return (place + 1) * each + more * Math.max(0, Math.min(1, place + 1 - lit)) }
            // Returns the y position that a step's centre has while the step is highlighted.
            function middle(place) { return height - 24 - (place + 0.5) * each - more / 2 }

            Behavior on lit {
                SequentialAnimation {
                    PauseAnimation { duration: timeline.joy }
                    NumberAnimation { duration: Theme.longDuration; easing.type: Easing.InOutCubic }
                }
            }

            width: list.width
            height: rise(steps.count - 1) + 48

            Repeater {
                id: steps
                model: timeline.board.control("steps").rows
                RewardStep {
                    required property int index
                    required property var node
                    y: hill.height - 24 - hill.rise(index)
                    z: index === timeline.watched ? 1 : 0
                    width: hill.width
                    height: hill.rise(index) - hill.rise(index - 1)
                    above: hill.rise(index + 1) - hill.rise(index)
                    light: Math.max(0, 1 - Math.abs(index - hill.lit))
                    step: node
                    board: timeline.board
                    place: index
                    onPaid: (from, gems) => timeline.paid(from, gems)
                }
            }
        }
    }

    // The scroll position while the list scrolls to a step automatically.
    property real place: 0

    onPlaceChanged: list.scrollTo(place)

    SequentialAnimation {
        id: ride
        PauseAnimation { id: pause }
        ScriptAction { script: timeline.place = list.scrollPosition }
        NumberAnimation {
            id: trip
            target: timeline
            property: "place"
            duration: Theme.longDuration
            easing.type: Easing.InOutCubic
        }
    }
}
