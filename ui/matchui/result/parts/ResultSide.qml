import QtQuick
import "qrc:/ui"
import "qrc:/ui/controls"
import "qrc:/ui/matchui/hud/parts"

// One side of a result, a player or a team. It shows the portraits, the names, and a tray with the pocketed
// tokens.
//   `node`: a C++ `ResultScreen::Side`.
//   `isWinner`: true for the winner, whose portrait is larger.
//   `isCrowned`: true to drop a crown on the winner.
//   `showsNames`: true to show the names and the tokens.
//   `showsRays`: true to draw rays behind the winner.
//   `hasGlint`: true to move a light over the winner's card.
//   `hasQueen`: true if the match was played with the queen.
//   `footerHeight`: the height that is kept free at the lower end of the card.
Item {
    id: side

    property var node
    property bool isWinner: false
    property bool isCrowned: false
    property bool showsRays: true
    property bool showsNames: false
    property bool hasGlint: false
    property bool hasQueen: true
    property real footerHeight: 0
    readonly property var players: node.control("partner").shown ? [node, node.control("partner")] : [node]
    readonly property bool isTeam: players.length > 1
    readonly property real largestAvatar: Math.min(width * 0.88, (height - footerHeight) * 0.39)
    readonly property real avatarSize: Math.round((isTeam ? width * 0.46 : largestAvatar) * (isWinner ? 1 : 0.86))
    // The y coordinate of the card, which begins behind the portraits.
    readonly property real cardY: Math.round((isTeam ? width * 0.56 : largestAvatar) - 130)

    Radiance {
        anchors.centerIn: avatars
        visible: side.isWinner && side.showsRays
        hasRays: side.showsNames
    }
    Card {
        id: card
        y: side.cardY
        width: parent.width
        height: parent.height - y
        chosen: side.isWinner

        UiText {
            id: teamName
            x: names.x
            y: 130
            width: names.width
            height: 54
            horizontalAlignment: Text.AlignHCenter
            control: side.node.control("team")
            size: Theme.small
            color: Theme.secondaryText
            opacity: names.opacity
        }
        Row {
            id: names
            x: 28
            y: teamName.visible ? 166 : 138
            width: parent.width - 2 * x
            height: 84
            spacing: 20
            opacity: side.showsNames ? 1 : 0
            Behavior on opacity { NumberAnimation { duration: 400 } }

            Repeater {
                model: side.players
                UiText {
                    required property var modelData
                    width: side.isTeam ? (names.width - names.spacing) / 2 : names.width
                    height: names.height
                    horizontalAlignment: Text.AlignHCenter
                    text: modelData.control("name").text
                    size: side.isTeam ? Theme.body + 2 : Theme.heading + 6
                    bold: true
                    color: side.isWinner ? Theme.gold : Theme.text
                }
            }
        }
        StreakMark {
            id: streak
            x: names.x
            y: names.y + names.height - 8
            width: names.width
            height: 52
            node: side.node
            opacity: names.opacity
        }
        ResultTray {
            anchors.fill: parent
            anchors.margins: 20
            anchors.bottomMargin: 20 + side.footerHeight
            anchors.topMargin: (streak.visible ? streak.y + streak.height : names.y + names.height) + 4
            node: side.node
            hasQueenHollow: side.hasQueen
            showsTokens: side.showsNames
        }
        Glint {
            visible: side.isWinner && side.hasGlint
            duration: 800
            inset: 6
        }
    }
    Item {
        id: avatars
        anchors.horizontalCenter: parent.horizontalCenter
        y: side.cardY + 130 - height + bounceOffset
        width: side.avatarSize
        height: width

        property real bounceOffset: 0

        Repeater {
            model: [side.node, side.node.control("partner")]
            Avatar {
                required property int index
                required property var modelData
                visible: index === 0 || side.isTeam
                // -1 in right-to-left languages, where the first player is on the right.
                readonly property int direction: side.LayoutMirroring.enabled ? -1 : 1
                x: side.isTeam ? (index - 0.5) * direction * width * 0.82 : 0
                width: side.avatarSize
                portrait: modelData.control("avatar").source
                frame: modelData.control("frame").source || "brass"
                level: modelData.level
                z: bubble.visible ? 2 : modelData.control("Left_txt").shown ? 1 : 0

                LeftMark { reason: parent.modelData.control("Left_txt") }
                Touch { control: parent.modelData.control("ProfileBtn"); visible: control.shown }
                Picture { // shows that the player has left the result screen
                    x: parent.width * 0.02
                    y: parent.height * 0.7
                    width: Math.round(side.avatarSize * 0.27)
                    height: width
                    name: "ui/round-blue.png"
                    scale: parent.modelData.hasGone ? 1 : 0
                    Behavior on scale { NumberAnimation { duration: Theme.longDuration; easing.type: Theme.spring } }

                    Picture {
                        anchors.centerIn: parent
                        width: Math.round(parent.width * 0.56)
                        height: width
                        name: "signs/exit.png"
                        mirror: side.LayoutMirroring.enabled
                    }
                }
                SpeechBubble {
                    id: bubble
                    z: 1
                    node: parent.modelData.control("bubble")
                    x: (parent.width - width) / 2
                    // The speech bubble is at the lower end of the portrait, where it doesn't cover the name.
                    y: node.isLarge ? (parent.height - height) / 2 : parent.height - height + 8
                    tipX: width / 2
                    largeSize: parent.width * 1.25
                    openingDuration: 200
                }
                UiText {
                    x: parent.width * 0.76
                    y: parent.height * 0.74
                    control: parent.modelData.control("flag")
                    size: Math.round(side.avatarSize * 0.17)
                    fontSizeMode: Text.FixedSize
                }
            }
        }
    }
    Picture { // a crown that falls onto the portrait, bounces and becomes upright
        id: crown
        anchors.horizontalCenter: parent.horizontalCenter
        // The position of the crown on the portrait.
        readonly property real restY: avatars.y - avatars.bounceOffset - height * 0.62
        property real fallDistance: 1500
        y: restY - fallDistance + avatars.bounceOffset
        width: Math.max(170, Math.round(side.avatarSize * 0.52))
        height: width
        rotation: -10
        visible: side.isCrowned
        name: "icons/crown.png"
    }
    SequentialAnimation {
        running: side.isCrowned
        NumberAnimation { target: crown; property: "fallDistance"; from: 1500; to: 0; duration: 400; easing.type: Easing.InQuad }
        ParallelAnimation {
            NumberAnimation { target: avatars; property: "bounceOffset"; to: 36; duration: 90; easing.type: Easing.OutQuad }
            NumberAnimation { target: crown; property: "rotation"; to: 5; duration: 90 }
        }
        ParallelAnimation {
            NumberAnimation { target: avatars; property: "bounceOffset"; to: 0; duration: 300; easing.type: Easing.OutBack }
            NumberAnimation { target: crown; property: "rotation"; to: 0; duration: 260; easing.type: Easing.OutBack }
        }
    }
}
