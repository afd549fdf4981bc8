import QtQuick
import "qrc:/ui"

// A hollow in a tray for each token on the way to the win, and the potted ones in theirs.
//   kind    count    pitch: from one to the next    queen: she has a hollow too    hasQueen: and lies in it
//   queenKind: as a TokenFace has it
Grid {
    id: rack

    property string kind
    property int count: 0
    property real pitch: 48
    property bool queen: false
    property bool hasQueen: false
    property string queenKind: "queen"

    Repeater {
        model: rack.queen ? 10 : 9
        Item {
            id: place
            required property int index
            readonly property bool taken: index < 9 ? index < rack.count : rack.hasQueen

            width: rack.pitch
            height: width

            Rectangle {
                anchors.centerIn: parent
                width: rack.pitch * 0.74
                height: width
                radius: width / 2
                color: place.index < 9 ? "#24602c08" : "#30b01818"
                border.color: place.index < 9 ? "#48602c08" : "#70b01818"
                border.width: 2
            }
            TokenFace {
                x: rack.pitch / 2
                y: x
                diameter: rack.pitch * 0.9
                kind: place.index < 9 ? rack.kind : rack.queenKind
                visible: scale > 0
                scale: place.taken ? 1 : 0
                Behavior on scale { NumberAnimation { duration: Theme.calm; easing.type: Theme.spring; easing.overshoot: 3 } }
            }
        }
    }
}
