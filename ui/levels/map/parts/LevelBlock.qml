import QtQuick
import "qrc:/ui"
import "qrc:/ui/controls"

// A block of the map: a header with level numbers and stars, a section of the road, 15 levels and a boss
// level.
//   `node`: a C++ `LevelHolder`.
//   `road`: the `LevelRoad`.
//   `topSpace`: how far the background image extends above the block.
//   `visibleTop`, `visibleHeight`: the part of the block that is on the screen.
//   `isScrolling`: true while the map scrolls. Images are then loaded in the background.
//   `isDimmed`: darkens everything except the map's first level.
Item {
    id: block

    required property var node
    property LevelRoad road
    property real topSpace: 0
    property bool isLast: false
    property real visibleTop
    property real visibleHeight
    property bool isScrolling: false
    property bool isDimmed: false

    readonly property int scenery: Math.max(0, node.index) % 10
    readonly property point bossPosition: road.levelPositions[15]
    readonly property real roadEnd: isLast ? bossPosition.y : height
    // Length of the road up to the next level to play. `node.won` is the number of levels won, or -1 if the
    // player hasn't reached this block.
    readonly property real completedHeight: node.won < 0 ? 0 : node.won < 16 ? road.levelPositions[node.won].y : roadEnd

    // Returns whether an item is on the screen. `y` is the item's middle, `halfHeight` half its height. Items
    // outside are hidden to save drawing time.
    function isOnScreen(y, halfHeight) { return y + halfHeight > visibleTop && y - halfHeight < visibleTop + visibleHeight }

    // A picture beside the map's road, in one of its bends. `bend` is the number of the bend, from 0 to 5.
    component Ornament: Picture {
        property int bend
        x: block.width / 2 + (bend % 2 ? 1 : -1) * Math.min(400, block.width * 0.29) - width / 2
        y: (bend + 0.5) * block.road.wavelength / 2 - height / 2
        height: width
        visible: block.isOnScreen(y + height / 2, height / 2)
        asynchronous: block.isScrolling
    }

    height: road.blockHeight
    visible: isOnScreen(height / 2, height / 2 + 200)

    LevelStrip {
        x: Math.round((block.width - width) / 2)
        y: -block.topSpace
        width: block.road.groundWidth
        height: block.height + block.topSpace + 2
        name: "map/ground-" + block.scenery + ".jpg"
        copyHeight: 240
        copies: 16
        visibleTop: block.visibleTop - y
        visibleHeight: block.visibleHeight
        asynchronous: block.isScrolling
    }
    Ornament { bend: 0; width: 440; name: "map/landmark-" + block.scenery + ".png"; y: 110 }
    Ornament { bend: 1; width: 400; name: "map/rosette-" + block.scenery + ".png" }
    Ornament { bend: 2; width: 400; name: "map/rosette-" + block.scenery + ".png" }
    Ornament { bend: 3; width: 440; name: "map/landmark-" + block.scenery + ".png" }
    Repeater {
        model: 2
        LevelStrip { // the road ahead, and over it the part that the player has completed
            required property int index
            readonly property bool isCompletedPart: index === 1
            x: (block.width - width) / 2
            width: 840
            height: isCompletedPart ? block.completedHeight : block.roadEnd
            visible: isCompletedPart ? block.completedHeight > 0 && block.visibleTop < block.completedHeight
                                     : block.completedHeight < Math.min(block.roadEnd, block.visibleTop + block.visibleHeight)
            name: isCompletedPart ? "map/road-walked.png" : "map/road.png"
            copyHeight: block.road.wavelength
            copies: 3
            visibleTop: isCompletedPart ? block.visibleTop : Math.max(block.visibleTop, block.completedHeight)
            visibleHeight: block.visibleTop + block.visibleHeight - visibleTop
        }
    }
    Picture {
        x: (block.width - width) / 2
        y: block.bossPosition.y - height / 2
        width: 700
        height: width
        visible: block.isOnScreen(block.bossPosition.y, 350)
        name: "map/dais.png"
    }
    Item { // the header
        width: block.width
        visible: block.isOnScreen(0, 100)

        Rectangle {
            y: -22
            width: parent.width
            height: 70
            gradient: Gradient {
                GradientStop { position: 0; color: "#f4c566" }
                GradientStop { position: 0.07; color: "#8a5a20" }
                GradientStop { position: 0.09; color: "#70300f" }
                GradientStop { position: 0.54; color: "#2c0f06" }
                GradientStop { position: 0.56; color: "#e0ac58" }
                GradientStop { position: 0.62; color: "#6b451a" }
                GradientStop { position: 0.64; color: "#90000000" }
                GradientStop { position: 1; color: "#00000000" }
            }
        }
        Card {
            anchors.centerIn: parent
            width: 560
            height: 136
            chosen: block.node.won >= 0

            UiText {
                x: 30
                width: 260
                height: parent.height
                horizontalAlignment: Text.AlignHCenter
                control: block.node.control("range")
                size: Theme.title
                bold: true
                color: block.node.won >= 0 ? Theme.gold : Theme.secondaryText
            }
            Picture {
                x: 312
                y: 30
                width: 72
                height: width
                name: block.node.won >= 0 ? "icons/star-gold.png" : "icons/star-grey.png"
            }
            UiText {
                x: 388
                width: 148
                height: parent.height
                horizontalAlignment: Text.AlignHCenter
                control: block.node.control("starsText")
                size: Theme.body + 4
                color: block.node.won >= 0 ? Theme.text : Theme.secondaryText
            }
        }
    }
    Repeater {
        model: block.node.control("levels").rows
        LevelToken {
            required property int index
            x: block.width / 2 + block.road.levelPositions[index].x
            y: block.road.levelPositions[index].y
            z: block.isDimmed && node.Index === 0 ? 2 : 0
            visible: block.isOnScreen(y, isBoss ? 420 : 200)
            isBoss: index === 15
        }
    }
    Rectangle {
        y: -200
        z: 1
        width: block.width
        height: block.height + 200
        visible: block.isDimmed
        color: Theme.screenDimming
    }
}
