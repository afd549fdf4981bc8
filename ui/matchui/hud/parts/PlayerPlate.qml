import QtQuick
import "qrc:/ui"
import "qrc:/ui/controls"
import "qrc:/ui/match/board/parts"

// Draws the panel of one player beside the board: portrait, remaining time of the turn, name, level, flag,
// pocketed tokens and hearts. In a flat panel, the portrait is beside the rest. In a tall panel, it is above
// the rest. For a member of a team, the `TeamPlate` draws the background and the tray.
//   `name`, `portrait`, `frame`, `level`: the player, see `Avatar`.
//   `flag`: an emoji.
//   `hasTurn`: true during the player's turn.
//   `timeLeft`: the remaining time of the turn, from 1 to 0.
//   `black`, `white`: the number of pocketed tokens, or -1 if the player doesn't pocket this colour.
//   `hasQueen`: true if the player has the queen.
//   `tokens`: the number of tokens that the player has to pocket.
//   `points`: the player's points, shown instead of tokens.
//   `hearts`: the number of hearts left, 0 to 3, or -1 to show none.
//   `atRight`: true if the portrait is on the right.
//   `tray`: the item to which pocketed tokens fly.
//   `team`: the `TeamPlate` that contains this player, or null.
//   `turnScale`, `turnScaleDuration`: the factor by which the portrait grows at the player's turn, and the
//     duration in milliseconds.
Item {
    id: plate

    property string name: ""
    property string portrait: "avatars/tiger.png"
    property string frame: "brass"
    property string flag: ""
    property int level: -1
    property bool hasTurn: false
    property real timeLeft: 0
    property int black: -1
    property int white: -1
    property bool hasQueen: false
    property int tokens: 9
    property string points: ""
    property int hearts: -1
    property bool atRight: false
    property Item team: null
    property real turnScale: 1.14
    property int turnScaleDuration: 300
    readonly property bool mirrored: atRight !== LayoutMirroring.enabled
    readonly property bool isTall: height > 400
    readonly property alias tray: tray
    readonly property alias avatar: avatar
    readonly property alias card: card

    component Flag: Text {
        text: plate.flag
        textFormat: Text.PlainText
    }

    SideCard {
        id: card
        y: plate.isTall ? avatar.y + avatar.height * 0.42 : 0
        width: parent.width
        height: parent.height - y
        chosen: plate.hasTurn
        isTimeShort: avatar.isTimeShort
    }
    Avatar {
        id: avatar
        x: plate.isTall ? (parent.width - width) / 2 : plate.mirrored ? parent.width - width - 12 : 12
        y: plate.isTall ? 0 : (parent.height - height) / 2
        width: plate.isTall ? title.y : Math.min(parent.height - 20, parent.width * 0.42)
        portrait: plate.portrait
        frame: plate.frame
        hasTurn: plate.hasTurn
        timeLeft: plate.timeLeft
        level: plate.level
        // The portrait grows during the player's turn.
        scale: hasTurn ? 1 : 1 / plate.turnScale
        Behavior on scale { NumberAnimation { duration: plate.turnScaleDuration; easing.type: Theme.spring } }
    }
    Row {
        id: title
        x: tray.x + (tray.width - width) / 2
        y: tray.y - height
        spacing: 12
        height: plate.isTall ? 76 : Math.round(parent.height * 0.3)

        UiText {
            id: label
            width: Math.min(implicitWidth, (plate.team ? plate.width : tray.width) - (flag.visible ? flag.width + 12 : 0))
            height: parent.height
            horizontalAlignment: Text.AlignHCenter
            text: plate.name
            size: plate.isTall ? Theme.heading : Theme.body + 2
            bold: true
            color: plate.hasTurn ? Theme.gold : Theme.text
        }
        Flag {
            id: flag
            visible: text !== "" && plate.team === null
            anchors.verticalCenter: parent.verticalCenter
            font.pixelSize: 36
        }
    }
    Flag { // on the portrait, because there is no space beside the name in a team's panel
        parent: avatar
        visible: text !== "" && plate.team !== null
        x: avatar.width * 0.74
        font.pixelSize: Math.round(avatar.width * 0.24)
    }
    SideTray {
        id: tray
        x: plate.isTall || plate.mirrored ? 18 : parent.width - width - 18
        y: parent.height - height - 18
        width: parent.width - 36 - (plate.isTall ? 0 : avatar.width + 4)
        height: Math.round(plate.isTall ? parent.height * (parent.height > 560 ? 0.37 : 0.3) : parent.height * 0.7 - 24)
        kind: Places.tokenLook(plate.black >= 0 ? "black" : plate.white >= 0 ? "white" : "")
        score: plate.points || Math.max(0, plate.black, plate.white)
        tokens: plate.tokens
        showsQueen: plate.hasQueen
    }
    Row { // the player's hearts, on the lower edge of the panel
        anchors.horizontalCenter: tray.horizontalCenter
        y: parent.height - height / 2 - 4
        visible: plate.hearts >= 0
        spacing: 4
        Repeater {
            model: 3
            Picture {
                required property int index
                width: 44
                height: width
                name: index < plate.hearts ? "icons/heart-red.png" : "icons/heart-grey.png"
            }
        }
    }
    states: State { // layout for a member of a team, inside the team's panel
        when: plate.team !== null
        PropertyChanges { card.visible: false }
        PropertyChanges {
            tray {
                visible: false
                x: 0
                width: plate.width
            }
            avatar {
                x: (plate.width - avatar.width) / 2
                y: plate.team.avatarY
                width: plate.team.avatarSize
            }
            title {
                y: plate.team.avatarY + plate.team.avatarSize
                height: plate.team.nameHeight
            }
            label.size: plate.team.isTall ? Theme.body : Theme.small + 2
        }
    }
}
