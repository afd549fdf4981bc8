import QtQuick
import "qrc:/ui"
import "qrc:/ui/controls"

// The upper part of a player's card: the portrait on the player's own board, the name, and the progress to
// the next level. Child items are placed below.
//   `card`: a C++ `PlayerCard`.
//   `avatarSize`: the width of the portrait.
//   `boardHeight`: the height of the visible part of the board.
//   `nameSize`: the font size of the name.
Column {
    id: head

    property var card
    property real avatarSize: 272
    property real boardHeight: 372
    property real nameSize: Theme.title
    readonly property string tokenFolder: card.tokens ? card.tokens + "/" : ""
    // Diameter of each of the twelve tokens around the portrait.
    readonly property real tokenSize: avatarSize * 0.348
    // Outer radius of the ring of tokens.
    readonly property real ringRadius: avatarSize * 0.5 + tokenSize * 1.06
    // The queen and the striker are in the space beside the ring. `sideOffset` is their distance from the
    // middle.
    readonly property real sideOffset: (ringRadius + width / 2 - 16) / 2
    readonly property real sideWidth: width / 2 - 16 - ringRadius

    Item {
        id: scene
        width: parent.width
        height: head.boardHeight

        Item {
            id: field
            anchors.fill: parent
            anchors.margins: 11
            clip: true

            Picture {
                anchors.centerIn: parent
                width: Math.max(1300, field.width)
                height: width
                name: "board/" + (head.card.board ? head.card.board + "/" : "") + "field.jpg"
            }
            Rectangle { // darkens the board, so that the portrait stands out
                anchors.fill: parent
                gradient: Gradient {
                    GradientStop { position: 0; color: "#30060b1a" }
                    GradientStop { position: 0.5; color: "#00060b1a" }
                    GradientStop { position: 1; color: "#70060b1a" }
                }
            }
            Repeater {
                model: 12
                TokenFace {
                    required property int index
                    readonly property real angle: (index + 0.5) * Math.PI / 6
                    readonly property real distance: head.ringRadius - diameter / 2
                    x: field.width / 2 + distance * Math.sin(angle)
                    y: field.height / 2 - distance * Math.cos(angle)
                    diameter: head.tokenSize
                    kind: head.tokenFolder + (index % 2 ? "white" : "black")
                }
            }
            TokenFace {
                x: field.width / 2 - head.sideOffset
                y: field.height / 2
                diameter: Math.min(head.tokenSize, head.sideWidth * 0.8)
                kind: head.tokenFolder + "queen"
            }
            StrikerFace {
                x: field.width / 2 + head.sideOffset
                y: field.height / 2
                diameter: Math.min(head.tokenSize * 1.3, head.sideWidth * 0.9)
                thick: true
                look: head.card.striker || "sapphire"
            }
            Glint {
                inset: 0
                delay: 900
                duration: 1100
                pause: 6000
            }
        }
        NinePatch {
            anchors.fill: parent
            name: "picture"
            slice: 70
            margin: 20
        }
        Rectangle { // label with the player's league
            readonly property var league: head.card.control("league")
            x: 34
            y: 34
            visible: league.shown
            width: tier.width + 92
            height: 60
            radius: height / 2
            color: "#d0101c3a"
            border { color: Theme.gold; width: 2 }

            Picture {
                x: 14
                anchors.verticalCenter: parent.verticalCenter
                width: 46
                height: width
                name: "league/" + Math.max(1, head.card.tier) + ".png"
            }
            UiText {
                id: tier
                x: 68
                height: parent.height
                control: parent.league
                size: Theme.small
            }
        }
        Avatar {
            anchors.centerIn: parent
            width: head.avatarSize
            portrait: head.card.control("Opponent_Profile").source
            frame: head.card.control("FrameImage").source || "brass"
            level: Number(head.card.control("OppStatsLevel").text) || -1
        }
    }
    Item {
        width: parent.width
        height: head.nameSize * 1.7

        Row {
            anchors.centerIn: parent
            spacing: 18

            UiText {
                id: name
                width: Math.min(measure.advanceWidth + 4, head.width - (flag.visible ? flag.width + 18 : 0))
                height: head.nameSize * 1.5
                control: head.card.control("Name")
                size: head.nameSize
                bold: true
                TextMetrics {
                    id: measure
                    text: name.text
                    font.family: name.font.family
                    font.weight: name.font.weight
                    font.pixelSize: head.nameSize
                }
            }
            UiText {
                id: flag
                height: name.height
                control: head.card.control("flag")
                size: head.nameSize * 0.8
            }
        }
    }
    Item { // progress to the next level
        anchors.horizontalCenter: parent.horizontalCenter
        width: 600
        height: 60

        NinePatch {
            anchors.fill: parent
            anchors.topMargin: 6
            anchors.bottomMargin: 6
            name: "track"
            slice: 21
            sourceHeight: 44
        }
        NinePatch { // bar that fills up when the card opens
            id: bar
            property real shownProgress: 0
            readonly property real goal: head.card.xpProgress
            // Delayed, because the animation `grow` gets the new value only after this handler.
            onGoalChanged: Qt.callLater(grow.restart)
            NumberAnimation { id: grow; target: bar; property: "shownProgress"; from: 0; to: bar.goal; duration: 2000 * bar.goal }
            anchors.left: parent.left
            y: 6
            visible: shownProgress > 0
            width: height + (parent.width - height) * shownProgress
            height: parent.height - 12
            name: "fill-green"
            slice: 22
            sourceHeight: 44
        }
        UiText {
            anchors.fill: parent
            horizontalAlignment: Text.AlignHCenter
            control: head.card.control("xp")
            size: Theme.small
            style: Text.Raised
            styleColor: "#a0000000"
        }
        Rectangle {
            anchors.right: parent.right
            anchors.rightMargin: -14
            anchors.verticalCenter: parent.verticalCenter
            visible: nextLevel.text !== ""
            width: Math.max(height, nextLevel.implicitWidth + 28)
            height: 60
            radius: 28
            color: Theme.surface
            border { color: Theme.border; width: 3 }

            UiText {
                id: nextLevel
                anchors.centerIn: parent
                control: head.card.control("Level")
                size: Theme.small
                color: Theme.secondaryText
            }
        }
    }
}
