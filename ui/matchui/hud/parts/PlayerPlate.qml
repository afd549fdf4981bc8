import QtQuick
import "qrc:/ui"
import "qrc:/ui/controls"

// One player beside the board: portrait with the turn's time, name, level, flag, what was potted, and hearts.
//   name, portrait, frame, level, flag (an emoji)    active: their turn    time: 1 down to 0
//   black, white: potted tokens, hidden under 0    queen    points: text in place of the tokens
//   hearts: 0 to 3, hidden under 0    atRight: the portrait stands on the right
Item {
    id: plate

    property string name: ""
    property string portrait: "avatars/tiger.png"
    property string frame: "brass"
    property string flag: ""
    property int level: -1
    property bool active: false
    property real time: 0
    property int black: -1
    property int white: -1
    property bool queen: false
    property string points: ""
    property int hearts: -1
    property bool atRight: false
    readonly property bool mirrored: atRight !== LayoutMirroring.enabled

    implicitWidth: 482
    implicitHeight: 220

    Card {
        x: plate.mirrored ? 0 : 56
        y: 16
        width: parent.width - 56
        height: parent.height - 32
        chosen: plate.active
    }
    Avatar {
        x: plate.mirrored ? parent.width - width : 0
        width: parent.height
        portrait: plate.portrait
        frame: plate.frame
        active: plate.active
        time: plate.time
        level: plate.level
    }
    Column {
        x: plate.mirrored ? 26 : parent.height + 10
        anchors.verticalCenter: parent.verticalCenter
        width: parent.width - parent.height - 34
        spacing: 6

        Row {
            width: parent.width
            height: 48
            spacing: 10
            layoutDirection: plate.atRight ? Qt.RightToLeft : Qt.LeftToRight

            UiText {
                anchors.verticalCenter: parent.verticalCenter
                width: parent.width - (flag.visible ? 58 : 0)
                height: 66 // some scripts have tall lines
                horizontalAlignment: plate.atRight ? Text.AlignRight : Text.AlignLeft
                text: plate.name
                size: 34
                strong: true
            }
            Text {
                id: flag
                visible: text !== ""
                anchors.verticalCenter: parent.verticalCenter
                text: plate.flag
                textFormat: Text.PlainText
                font.pixelSize: 36
            }
        }
        Row {
            anchors.left: plate.atRight ? undefined : parent.left
            anchors.right: plate.atRight ? parent.right : undefined
            height: 62
            spacing: 14

            component Bump: SequentialAnimation { // something has arrived
                id: bump
                property Item of
                NumberAnimation { target: bump.of; property: "scale"; to: 1.5; duration: 110; easing.type: Easing.OutCubic }
                NumberAnimation { target: bump.of; property: "scale"; to: 1; duration: 300; easing.type: Theme.spring }
            }
            component Potted: Row {
                property alias kind: face.kind
                property int count
                spacing: 8
                visible: count >= 0
                Item {
                    width: 50
                    height: 62
                    TokenFace {
                        id: face
                        x: 25
                        y: 31
                        diameter: 50
                    }
                }
                UiText {
                    id: number
                    height: 62
                    visible: parent.count > 0 || face.kind !== "queen"
                    text: parent.count
                    size: 40
                    strong: true
                    onTextChanged: counted.restart()
                    Bump { id: counted; of: number }
                }
            }
            UiText {
                id: total
                height: 62
                visible: plate.points !== ""
                text: plate.points
                size: 46
                strong: true
                color: Theme.gold
                onTextChanged: scored.restart()
                Bump { id: scored; of: total }
            }
            Potted { kind: "white"; count: plate.white }
            Potted { kind: "black"; count: plate.black }
            Potted { kind: "queen"; count: plate.queen ? 0 : -1 }
        }
        Rectangle { // how far the points are on the way to the win
            id: way

            readonly property var points: plate.points.split("/").map(Number)

            anchors.left: plate.atRight ? undefined : parent.left
            anchors.right: plate.atRight ? parent.right : undefined
            visible: plate.hearts < 0 && points.length === 2
            width: 221
            height: 21
            radius: height / 2
            color: "#60060b1a"
            border.color: Theme.edge
            border.width: 2

            Rectangle {
                anchors.left: plate.atRight ? undefined : parent.left
                anchors.right: plate.atRight ? parent.right : undefined
                visible: width > 0
                width: way.points[0] > 0 ? Math.max(height, parent.width * Math.min(1, way.points[0] / way.points[1])) : 0
                height: parent.height
                radius: height / 2
                color: Theme.gold
                border.color: Theme.brass
                border.width: 3
                Behavior on width { NumberAnimation { duration: Theme.calm; easing.type: Theme.easeIn } }
            }
        }
        Row { // a place for each token on the way to the win
            id: places

            readonly property int filled: Math.max(plate.black, plate.white)

            anchors.left: plate.atRight ? undefined : parent.left
            anchors.right: plate.atRight ? parent.right : undefined
            layoutDirection: plate.atRight ? Qt.RightToLeft : Qt.LeftToRight
            visible: plate.hearts < 0 && filled >= 0
            spacing: 4
            Repeater {
                model: 9
                Rectangle {
                    id: hole
                    required property int index
                    readonly property bool taken: index < places.filled
                    width: 21
                    height: width
                    radius: width / 2
                    color: "#60060b1a"
                    border.color: Theme.edge
                    border.width: 2
                    Rectangle {
                        anchors.fill: parent
                        radius: width / 2
                        color: Theme.gold
                        border.color: Theme.brass
                        border.width: 3
                        scale: hole.taken ? 1 : 0
                        Behavior on scale { NumberAnimation { duration: Theme.calm; easing.type: Theme.spring; easing.overshoot: 3 } }
                    }
                }
            }
        }
        Row {
            anchors.left: plate.atRight ? undefined : parent.left
            anchors.right: plate.atRight ? parent.right : undefined
            visible: plate.hearts >= 0
            spacing: 4
            Repeater {
                model: 3
                Picture {
                    required property int index
                    width: 36
                    height: width
                    name: index < plate.hearts ? "icons/heart-red.png" : "icons/heart-grey.png"
                }
            }
        }
    }
}
