import QtQuick
import "qrc:/ui"
import "qrc:/ui/controls"

// What an asset looks like, as small as on a card.
//   offer: an AssetOffer's state
Item {
    id: face

    property var offer
    // Asked for in one go: what has changed its kind is never looked for in another one's folder.
    function named(folder) { return offer.look.startsWith(folder) ? offer.look.slice(folder.length) : "" }

    height: width

    Loader {
        anchors.fill: parent
        sourceComponent: ({ strikers: striker, board: board, discs: tokens, frames: portrait })[face.offer.look.split("/")[0]] || unknown
    }
    Component {
        id: striker
        Item {
            StrikerFace {
                x: parent.width / 2
                y: x
                diameter: parent.width * 0.78
                look: face.named("strikers/") || "sapphire"
            }
        }
    }
    Component {
        id: board
        Picture { name: "board/" + face.named("board/") + "small.png" }
    }
    Component {
        id: tokens
        TokenHeap { folder: face.named("discs/") }
    }
    Component {
        id: portrait
        Avatar {
            portrait: face.offer.portrait
            frame: face.named("frames/") || "brass"
        }
    }
    Component {
        id: unknown
        Item {
            Picture {
                anchors.centerIn: parent
                width: parent.width * 0.5
                height: width
                opacity: 0.7
                name: "signs/help.png"
            }
        }
    }
}
