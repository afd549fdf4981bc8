import QtQuick
import "qrc:/ui"
import "qrc:/ui/controls"

// The steps of the day: they climb from below, and the next one is brought into sight.
//   board: a RewardController's state    signal paid(from, gems)
Item {
    id: timeline

    property var board
    readonly property int watched: board.watched
    readonly property int calls: board.calls
    signal paid(Item from, bool gems)

    function go(atOnce) {
        const next = steps.itemAt(Math.min(watched, steps.count - 1))
        if (!next) return
        ride.stop()
        const goal = Math.max(0, Math.min(list.way, next.y + next.height / 2 - list.height * 0.55))
        if (atOnce) return list.scrollTo(goal)
        ride.from = list.scrolled
        ride.to = goal
        ride.restart()
    }

    // On the way to a step, how far it has come.
    property real place: 0

    onPlaceChanged: list.scrollTo(place)
    onWatchedChanged: Qt.callLater(go)
    onCallsChanged: go()
    Component.onCompleted: Qt.callLater(go, true)

    NinePatch {
        id: head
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
            strong: true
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
        y: head.height + 8
        width: parent.width
        height: parent.height - y
        onMovingChanged: if (moving) ride.stop()

        Item {
            id: hill
            readonly property real each: 200
            readonly property real dueHeight: 300
            // From below up to the step of that place, the next one's height included.
            function rise(place) { return (place + 1) * each + (place >= timeline.watched ? dueHeight - each : 0) }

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
                    height: index === timeline.watched ? hill.dueHeight : hill.each
                    above: index + 1 === timeline.watched ? hill.dueHeight : hill.each
                    step: node
                    board: timeline.board
                    place: index
                    onPaid: (from, gems) => timeline.paid(from, gems)
                }
            }
        }
    }
    NumberAnimation {
        id: ride
        target: timeline
        property: "place"
        duration: Theme.calm
        easing.type: Easing.InOutCubic
    }
}
