import QtQuick
import "qrc:/ui/controls"

// The picture of a board, a set of tokens or a striker that the player can choose, centred on its position.
//   `piece`: the kind of item, an `OfflineAssetsType`.
//   `look`: the name of the item's images, or empty for the default item.
//   `size`: the width of the picture.
//   `yaw`: the rotation of a striker, in degrees.
Loader {
    id: face

    property string piece
    property string look
    property real size
    property real yaw: 0
    readonly property string folder: look ? look + "/" : ""

    active: piece !== "STRIKER" || look !== "" // there is no default striker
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
