import QtQuick
import "qrc:/ui"

// A row of hollows for the tokens that a player must pocket. Pocketed tokens fill the hollows.
//   `count`: the number of pocketed tokens.
//   `hollows`: the number of hollows.
//   `tokenDistance`: the distance between two hollows.
//   `hasQueenHollow`: adds a hollow for the queen.
//   `hasQueen`: the queen is in her hollow.
//   `kind`, `queenKind`: the tokens, see `TokenFace`.
Grid {
    id: rack

    property string kind
    property int count: 0
    property int hollows: 9
    property real tokenDistance: 48
    property bool hasQueenHollow: false
    property bool hasQueen: false
    property string queenKind: "queen"

    Repeater {
        model: rack.hollows + (rack.hasQueenHollow ? 1 : 0)
        Item {
            id: hollow
            required property int index
            readonly property bool isForQueen: index === rack.hollows
            readonly property bool isFilled: isForQueen ? rack.hasQueen : index < rack.count

            width: rack.tokenDistance
            height: width

            Rectangle {
                anchors.centerIn: parent
                width: rack.tokenDistance * 0.74
                height: width
                radius: width / 2
                color: hollow.isForQueen ? "#30b01818" : "#24602c08"
                border.color: hollow.isForQueen ? "#70b01818" : "#48602c08"
                border.width: 2
            }
            TokenFace {
                x: rack.tokenDistance / 2
                y: x
                diameter: rack.tokenDistance * 0.9
                kind: hollow.isForQueen ? rack.queenKind : rack.kind
                visible: scale > 0
                scale: hollow.isFilled ? 1 : 0
                Behavior on scale { NumberAnimation { duration: Theme.longDuration; easing.type: Theme.spring; easing.overshoot: 3 } }
            }
        }
    }
}
