import QtQuick
import "qrc:/ui/controls"

// A board, a set of tokens or a striker to choose, centred on its position.
//   piece: an `OfflineAssetsType`    look: its pictures' name    size    yaw: how far a striker has rolled
Loader {
    id: face

    property string piece
    property string look
    property real size
    property real yaw: 0
    readonly property string folder: look ? look + "/" : ""

    active: piece !== "STRIKER" || look !== "" // there is no usual one
    sourceComponent: ({ BOARD: board, TOKENS: tokens, STRIKER: striker })[piece]

    Component {
        id: board
        Item {
            Picture {
                anchors.centerIn: parent
                width: face.size
                height: width
                name: "board/" + face.folder + "small.png"
            }
        }
    }
    Component {
        id: tokens
        Item {
            TokenHeap {
                anchors.centerIn: parent
                width: face.size * 0.9
                folder: face.folder
            }
        }
    }
    Component {
        id: striker
        StrikerFace {
            diameter: face.size * 0.7
            look: face.look
            yaw: face.yaw
        }
    }
}
