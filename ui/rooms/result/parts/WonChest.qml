import QtQuick
import "qrc:/ui"
import "qrc:/ui/controls"

// The chest that the player has won. It drops into the middle of the screen, shines there, and moves to its
// place beside the other gifts.
//   `node`: a C++ `ResultGifts`.
//   `target`: the item at the chest's final place.
//   `progress`: the position of the chest, 0 in the middle of the screen and 1 at its final place.
Item {
    id: won

    property var node
    property Item target
    readonly property bool hasChest: node.chest !== ""
    readonly property bool isLarge: node.isChestLarge
    property real progress: hasChest && !isLarge ? 1 : 0
    readonly property point targetPoint: hasChest && progress < 1 ? mapFromItem(target, target.width / 2, target.height / 2) : Qt.point(0, 0)

    visible: hasChest && progress < 1
    onHasChestChanged: if (hasChest) sparks.start()
    Behavior on progress { NumberAnimation { duration: 420; easing.type: Easing.InOutCubic } }

    Rectangle {
        anchors.fill: parent
        color: Theme.screenDimming
        opacity: Math.max(0, 1 - won.progress * 2)
    }
    Radiance {
        anchors.centerIn: parent
        width: 1200
        opacity: Math.max(0, 1 - won.progress * 2)
    }
    Sparks {
        id: sparks
        anchors.centerIn: parent
        radius: 560
    }
    ChestLook {
        id: chest
        x: won.width / 2 + (won.targetPoint.x - won.width / 2) * won.progress - width / 2
        y: won.height / 2 + (won.targetPoint.y - won.height / 2) * won.progress - height / 2
        width: 440
        height: width * 104 / 116
        scale: (1 + (116 / width - 1) * won.progress) * dropAnimation.size
        kind: won.node.chest
    }
    Lettering {
        anchors.horizontalCenter: parent.horizontalCenter
        y: won.height / 2 + 230
        text: won.node.control("chestName").text
        size: Theme.huge
        maximumWidth: 900
        opacity: Math.max(0, 1 - won.progress * 3)
    }
    Touch { // covers the buttons under the dark overlay; a tap skips the animation
        control: screen.control("skipBtn")
        visible: won.isLarge && control.shown
        shrinks: null
    }
    NumberAnimation {
        id: dropAnimation
        property real size: 1
        running: won.isLarge
        target: dropAnimation
        property: "size"
        from: 0.2
        to: 1
        duration: 450
        easing.type: Theme.spring
        easing.overshoot: 2.5
    }
}
