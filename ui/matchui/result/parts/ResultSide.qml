import QtQuick
import "qrc:/ui"
import "qrc:/ui/controls"

// One of the two in a result, a player or a team: portraits, names, and what was potted.
//   node: a side of the result's state    winner: larger, crowned once `crowned`    named: the name shows
Item {
    id: side

    property var node
    property bool winner: false
    property bool crowned: false
    property bool named: false
    readonly property var players: node.control("partner").shown ? [node, node.control("partner")] : [node]
    readonly property bool team: players.length > 1
    readonly property real portrait: team ? winner ? 232 : 196 : winner ? 400 : 310

    width: 480
    height: 700

    Image { // light behind the winner
        anchors.centerIn: face
        width: 960
        height: width
        source: Theme.art("ui/rays.png")
        visible: side.winner
        opacity: side.named ? 0.75 : 0
        Behavior on opacity { NumberAnimation { duration: Theme.calm } }
        RotationAnimation on rotation { from: 0; to: 360; duration: 40000; loops: Animation.Infinite; running: side.winner }
    }
    Image {
        anchors.centerIn: face
        width: 620
        height: width
        source: Theme.art("ui/glow-gold.png")
        visible: side.winner
        SequentialAnimation on scale {
            running: side.winner
            loops: Animation.Infinite
            NumberAnimation { from: 1; to: 1.1; duration: 1500; easing.type: Easing.InOutSine }
            NumberAnimation { from: 1.1; to: 1; duration: 1500; easing.type: Easing.InOutSine }
        }
    }
    Item {
        id: face
        anchors.horizontalCenter: parent.horizontalCenter
        y: 240 - height / 2 + dip
        width: side.portrait
        height: width

        property real dip: 0

        Repeater {
            model: side.players
            Avatar {
                required property int index
                required property var modelData
                // The first stands where reading begins, as their names do.
                readonly property int step: side.LayoutMirroring.enabled ? -1 : 1
                x: side.team ? (index - 0.5) * step * width * 0.82 : 0
                width: side.portrait
                portrait: modelData.control("avatar").source
                frame: modelData.control("frame").source
            }
        }
    }
    Picture { // falls, lands with a bounce, and straightens itself
        id: crown
        anchors.horizontalCenter: parent.horizontalCenter
        readonly property real seat: face.y - face.dip - 150
        property real above: 1500
        y: seat - above + face.dip
        width: 230
        height: width
        rotation: -10
        visible: side.crowned
        name: "icons/crown.png"
    }
    SequentialAnimation {
        running: side.crowned
        NumberAnimation { target: crown; property: "above"; from: 1500; to: 0; duration: 400; easing.type: Easing.InQuad }
        ParallelAnimation {
            NumberAnimation { target: face; property: "dip"; to: 36; duration: 90; easing.type: Easing.OutQuad }
            NumberAnimation { target: crown; property: "rotation"; to: 5; duration: 90 }
        }
        ParallelAnimation {
            NumberAnimation { target: face; property: "dip"; to: 0; duration: 300; easing.type: Easing.OutBack }
            NumberAnimation { target: crown; property: "rotation"; to: 0; duration: 260; easing.type: Easing.OutBack }
        }
    }

    Card {
        id: card
        anchors.horizontalCenter: parent.horizontalCenter
        y: 478
        width: side.winner ? 440 : 380
        height: 196
        chosen: side.winner

        Column {
            anchors.centerIn: parent
            width: parent.width - 56
            spacing: 10

            Row {
                id: names
                width: parent.width
                height: 56
                spacing: 20
                opacity: side.named ? 1 : 0
                Behavior on opacity { NumberAnimation { duration: 400 } }

                Repeater {
                    model: side.players
                    UiText {
                        required property var modelData
                        width: side.team ? (names.width - names.spacing) / 2 : names.width
                        height: 56
                        horizontalAlignment: Text.AlignHCenter
                        text: modelData.control("name").text
                        size: side.winner && !side.team ? Theme.heading : Theme.body
                        strong: true
                    }
                }
            }
            Row {
                anchors.horizontalCenter: parent.horizontalCenter
                height: 76
                spacing: 16

                component Potted: Item {
                    property alias kind: token.kind
                    width: 68
                    height: 76
                    TokenFace { id: token; x: 34; y: 38; diameter: 68 }
                }
                Potted {
                    visible: side.node.token !== ""
                    kind: side.node.token || "black"
                }
                UiText {
                    height: 76
                    text: side.node.control("count").text
                    size: Theme.title
                    strong: true
                    color: side.node.token === "" ? Theme.gold : Theme.text
                }
                Potted {
                    visible: side.node.control("queen").shown
                    kind: "queen"
                }
            }
        }
        Item { // a glint runs over the winner's card
            anchors.fill: parent
            anchors.margins: 6
            clip: true
            Rectangle {
                id: glint
                x: -200
                y: -100
                width: 90
                height: parent.height + 200
                rotation: 25
                visible: shine.running
                gradient: Gradient {
                    orientation: Gradient.Horizontal
                    GradientStop { position: 0; color: "#00ffffff" }
                    GradientStop { position: 0.5; color: "#66ffffff" }
                    GradientStop { position: 1; color: "#00ffffff" }
                }
                NumberAnimation on x {
                    id: shine
                    running: side.winner && side.named
                    from: -200
                    to: 520
                    duration: 800
                }
            }
        }
    }
}
