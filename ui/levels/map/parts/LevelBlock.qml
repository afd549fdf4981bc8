import QtQuick
import "qrc:/ui"
import "qrc:/ui/controls"

// A block of the map: a header with level numbers and stars, a section of the road, 15 levels and a boss
// level.
//   `node`: a C++ `LevelHolder`.
//   `way`: the `LevelRoad`.
//   `lead`: how far the background image extends above the block.
//   `sightTop`, `sightHeight`: the part of the block that is on the screen.
//   `hurried`: true while the map scrolls. Images are then loaded in the background.
//   `shaded`: darkens everything except the map's first level.
Item {
    id: block

    required property var node
    property LevelRoad way
    property real lead: 0
    property bool isLast: false
    property real sightTop
    property real sightHeight
    property bool hurried: false
    property bool shaded: false

    readonly property int look: Math.max(0, node.index) % 10
    readonly property point boss: way.spots[15]
    readonly property real roadEnd: isLast ? boss.y : height
    readonly property real walked: node.won < 0 ? 0 : node.won < 16 ? way.spots[node.won].y : roadEnd

    // Returns whether an item is on the screen. `y` is the item's middle, `reach` half its height. Items
    // outside are hidden to save drawing time.
    function sees(y, reach) { return y + reach > sightTop && y - reach < sightTop + sightHeight }

    // A picture beside the map's road, in one of its bends. `bend` is the number of the bend, from 0 to 5.
    component Ornament: Picture {
        property int bend
        x: block.width / 2 + (bend % 2 ? 1 : -1) * Math.min(400, block.width * 0.29) - width / 2
        y: (bend + 0.5) * block.way.wave / 2 - height / 2
        height: width
        visible: block.sees(y + height / 2, height / 2)
        asynchronous: block.hurried
    }

    height: way.block
    visible: sees(height / 2, height / 2 + 200)

    LevelStrip {
        x: Math.round((block.width - width) / 2)
        y: -block.lead
        width: block.way.ground
        height: block.height + block.lead + 2
        name: "map/ground-" + block.look + ".jpg"
        step: 240
        copies: 16
        sightTop: block.sightTop - y
        sightHeight: block.sightHeight
        later: block.hurried
    }
    Ornament { bend: 0; width: 440; name: "map/landmark-" + block.look + ".png"; y: 110 }
    Ornament { bend: 1; width: 400; name: "map/rosette-" + block.look + ".png" }
    Ornament { bend: 2; width: 400; name: "map/rosette-" + block.look + ".png" }
    Ornament { bend: 3; width: 440; name: "map/landmark-" + block.look + ".png" }
    Repeater {
        model: 2
        LevelStrip { // the road ahead, and over it the part that the player has completed
            required property int index
            x: (block.width - width) / 2
            width: 840
            height: index ? block.walked : block.roadEnd
            visible: index ? block.walked > 0 && block.sightTop < block.walked
                           : block.walked < Math.min(block.roadEnd, block.sightTop + block.sightHeight)
            name: index ? "map/road-walked.png" : "map/road.png"
            step: block.way.wave
            copies: 3
            sightTop: index ? block.sightTop : Math.max(block.sightTop, block.walked)
            sightHeight: block.sightTop + block.sightHeight - sightTop
        }
    }
    Picture {
        x: (block.width - width) / 2
        y: block.boss.y - height / 2
        width: 700
        height: width
        visible: block.sees(block.boss.y, 350)
        name: "map/dais.png"
    }
    Item { // the header
        width: block.width
        visible: block.sees(0, 100)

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
            x: block.width / 2 + block.way.spots[index].x
            y: block.way.spots[index].y
            z: block.shaded && node.Index === 0 ? 2 : 0
            visible: block.sees(y, boss ? 420 : 200)
            boss: index === 15
        }
    }
    Rectangle {
        y: -200
        z: 1
        width: block.width
        height: block.height + 200
        visible: block.shaded
        color: Theme.screenDimming
    }
}
