import QtQuick
import "qrc:/ui"
import "qrc:/ui/controls"

// The daily rewards for watching videos, as steps from bottom to top. The list scrolls to the next step
// automatically.
//   `controller`: a C++ `RewardController`.
//   `paid(from, gems)`: signal to let a reward fly from the item `from` to the player's balance. `gems` is
//     false for coins.
Item {
    id: timeline

    property var controller
    readonly property int watched: controller.watched
    readonly property int calls: controller.calls
    readonly property real scrollRange: list.scrollRange
    // Milliseconds for which an earned reward stays highlighted, before the highlight moves to the next step.
    readonly property int highlightDuration: 500
    signal paid(Item from, bool gems)

    function scrollToStep(delay) {
        autoScroll.stop()
        pause.duration = delay
        const stepCenterY = stepArea.highlightedCenterY(Math.min(watched, steps.count - 1))
        scrollAnimation.to = Math.max(0, Math.min(list.scrollRange, stepCenterY - list.height * 0.55))
        autoScroll.start()
    }

    onWatchedChanged: scrollToStep(highlightDuration)
    onCallsChanged: scrollToStep(0)
    onScrollRangeChanged: Qt.callLater(() => {
        scrollToStep(0)
        autoScroll.complete()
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
            control: timeline.controller.control("title")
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
            control: timeline.controller.control("left")
            size: Theme.small + 2
        }
        IconButton {
            id: bell
            anchors.right: parent.right
            anchors.rightMargin: 14
            anchors.verticalCenter: parent.verticalCenter
            width: 96
            sign: "bell"
            control: timeline.controller.control("RewardNotifyButton")
        }
    }
    Scroller {
        id: list
        y: head.height - 8
        width: parent.width
        height: parent.height - y
        onMovingChanged: if (moving) autoScroll.stop()

        Item {
            id: stepArea

            readonly property real stepHeight: 236
            readonly property real extraHeight: 94 // additional height of the highlighted step
            // Number of the highlighted step. It has fractions while the highlight moves to the next step.
            property real highlightedStep: timeline.watched

            // Returns the height from the bottom of the list to the top of a step.
            function heightUpTo(index) {
                const highlightedPart = Math.max(0, Math.min(1, index + 1 - highlightedStep))
                return (index + 1) * stepHeight + extraHeight * highlightedPart
            }
            // Returns the y position that a step's centre has while the step is highlighted.
            function highlightedCenterY(index) { return height - 24 - (index + 0.5) * stepHeight - extraHeight / 2 }

            Behavior on highlightedStep {
                SequentialAnimation {
                    PauseAnimation { duration: timeline.highlightDuration }
                    NumberAnimation { duration: Theme.longDuration; easing.type: Easing.InOutCubic }
                }
            }

            width: list.width
            height: heightUpTo(steps.count - 1) + 48

            Repeater {
                id: steps
                model: timeline.controller.control("steps").rows
                RewardStep {
                    required property int index
                    required property var node
                    y: stepArea.height - 24 - stepArea.heightUpTo(index)
                    z: index === timeline.watched ? 1 : 0
                    width: stepArea.width
                    height: stepArea.heightUpTo(index) - stepArea.heightUpTo(index - 1)
                    heightAbove: stepArea.heightUpTo(index + 1) - stepArea.heightUpTo(index)
                    highlight: Math.max(0, 1 - Math.abs(index - stepArea.highlightedStep))
                    step: node
                    controller: timeline.controller
                    stepNumber: index
                    onPaid: (from, gems) => timeline.paid(from, gems)
                }
            }
        }
    }

    // The scroll position while the list scrolls to a step automatically.
    property real autoScrollPosition: 0

    onAutoScrollPositionChanged: list.scrollTo(autoScrollPosition)

    SequentialAnimation {
        id: autoScroll
        PauseAnimation { id: pause }
        ScriptAction { script: timeline.autoScrollPosition = list.scrollPosition }
        NumberAnimation {
            id: scrollAnimation
            target: timeline
            property: "autoScrollPosition"
            duration: Theme.longDuration
            easing.type: Easing.InOutCubic
        }
    }
}
