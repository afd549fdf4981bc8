import QtQuick
import "qrc:/ui"
import "qrc:/ui/controls"

// A niche for a chest on the home screen. It shows what the player can do with the chest now.
//   `slot`: a C++ `HomeSlot`.
//   `leaving`: the chest flies to the position where it will be opened.
Item {
    id: niche

    property var slot
    property bool leaving: false
    // Progress of the chest's flight, from 0 to 1.
    property real flightProgress: 0
    property point flightOffset // from the niche to the position where the chest is opened
    readonly property bool isEmpty: slot.slotStatus === "Empty"
    readonly property bool isUnlocking: slot.slotStatus === "Unlocking"
    readonly property bool isReady: slot.slotStatus === "Ready"

    onLeavingChanged: {
        const middle = mapFromItem(null, Window.width / 2, Window.height * 0.52)
        flightOffset = Qt.point(middle.x - width / 2, middle.y - chest.y - chest.height / 2)
        flightProgress = 0
    }
    NumberAnimation on flightProgress {
        running: niche.leaving
        from: 0
        to: 1
        duration: 980
        easing.type: Easing.InOutQuad
    }
    width: 348
    height: 640

    // The lamp is on while the chest is being unlocked or is ready to open.
    Picture {
        width: 348
        height: 640
        name: niche.isUnlocking || niche.isReady ? "chests/niche.png" : "chests/niche-dark.png"
        asynchronous: true // loaded in the background, so that the swipe to this page doesn't stutter
    }
    Item {
        x: 28
        y: 34
        visible: (niche.isReady || niche.slot.Shine) && !niche.leaving
        width: 292
        height: 400
        clip: true

        Radiance { anchors.centerIn: parent; anchors.verticalCenterOffset: 40; width: 560; largestScale: 1.25; pulseDuration: 900 }
    }
    Item {
        id: content
        z: niche.leaving ? 1 : 0
        width: parent.width
        height: parent.height

        ChestLook {
            id: chest
            anchors.horizontalCenter: parent.horizontalCenter
            y: 176
            visible: !niche.isEmpty && niche.flightProgress < 1
            width: 236
            height: width
            scale: 1 + niche.flightProgress
            kind: niche.slot.chestType
            rattles: niche.isReady && !niche.leaving
            asynchronous: true

            transform: Translate { x: niche.flightProgress * niche.flightOffset.x; y: niche.flightProgress * niche.flightOffset.y }
        }
        Picture {
            anchors.horizontalCenter: parent.horizontalCenter
            y: 170
            visible: niche.isEmpty
            width: 120
            height: width
            name: "signs/chest.png"
            opacity: 0.28
        }
        UiText {
            x: 44
            y: 292
            width: parent.width - 88
            height: 112
            horizontalAlignment: Text.AlignHCenter
            wrapMode: Text.WordWrap
            control: niche.slot.control("emptyText")
            size: Theme.small
            lineHeight: 0.9
        }
    }
    Touch {
        control: niche.slot.control("slot")
        shrinks: content
    }
    Rectangle {
        anchors.horizontalCenter: parent.horizontalCenter
        y: 70
        visible: city.control.shown
        width: 208
        height: 54
        radius: 27
        color: "#c80a0a14"

        UiText {
            id: city
            x: 12
            width: parent.width - 24
            height: parent.height
            horizontalAlignment: Text.AlignHCenter
            control: niche.slot.control("city")
            size: Theme.small
            color: Theme.gold
        }
    }
    Rectangle { // time until the chest is unlocked
        id: time
        readonly property var control: niche.slot.control("timer")
        anchors.horizontalCenter: parent.horizontalCenter
        y: niche.slot.control("chestButton").shown ? 396 : 536
        visible: control.shown
        width: 236
        height: 58
        radius: 29
        color: "#e60a1226"
        border { color: niche.isUnlocking ? Theme.gold : Theme.border; width: 3 }

        Picture {
            x: 16
            anchors.verticalCenter: parent.verticalCenter
            width: 34
            height: width
            name: niche.isUnlocking ? "signs/clock.png" : "signs/lock.png"
        }
        UiText {
            x: 54
            width: parent.width - 68
            height: parent.height
            horizontalAlignment: Text.AlignHCenter
            control: time.control
            size: Theme.body - 2
            bold: true
        }
        SequentialAnimation { // shakes the time after a video has shortened it
            id: shake
            PauseAnimation { duration: 1000 }
            SequentialAnimation {
                loops: 2
                NumberAnimation { target: time; property: "rotation"; to: -25; duration: 110 }
                NumberAnimation { target: time; property: "rotation"; to: 25; duration: 220 }
                NumberAnimation { target: time; property: "rotation"; to: 0; duration: 110 }
            }
        }
        Connections {
            target: niche.slot
            function onCutsChanged() { shake.restart() }
        }
    }
    UiText {
        x: 40
        y: 452
        width: parent.width - 80
        height: 60
        horizontalAlignment: Text.AlignHCenter
        control: niche.slot.control("chestName")
        size: Theme.body
        bold: true
    }
    UiButton {
        anchors.horizontalCenter: parent.horizontalCenter
        y: 506
        width: 300
        height: 124
        size: Theme.body
        control: niche.slot.control("chestButton")
        caption: niche.slot.control("buttonText")
        opacity: niche.leaving ? 0 : 1
        style: niche.isReady ? Theme.primary : niche.isUnlocking ? Theme.secondary : Theme.positive
        sign: niche.isUnlocking ? "video" : ""

        Glint { visible: niche.isReady; pause: 1600 }
    }
    Spinner {
        anchors.horizontalCenter: parent.horizontalCenter
        y: 230
        visible: niche.slot.control("adLoadingObj").shown
    }
}
