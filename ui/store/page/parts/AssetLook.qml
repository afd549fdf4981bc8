import QtQuick
import "qrc:/ui"
import "qrc:/ui/controls"

// What an asset looks like, as small as on a card. Its pictures are read beside the game's frames: in a list that is
// flung there is no time for it.
//   offer: an AssetOffer's state
Item {
    id: face

    property var offer
    readonly property string kind: offer.look.split("/")[0]

    // Asked for in one go: what has changed its kind is never looked for in another one's folder.
    function named(folder) { return offer.look.startsWith(folder) ? offer.look.slice(folder.length) : "" }

    height: width

    // A picture around a place, both in widths of this item.
    component Part: Picture {
        property point at: Qt.point(0.5, 0.5)
        property real wide: 1

        x: Math.round(face.width * at.x - width / 2)
        y: Math.round(face.width * at.y - width / 2)
        width: Math.round(face.width * wide)
        height: width
        asynchronous: true
    }
    Loader {
        sourceComponent: ({ strikers: striker, board: board, discs: tokens, frames: portrait })[face.kind] || unknown
    }
    Component {
        id: striker
        Item {
            Part { wide: 1.2; asynchronous: false; name: "discs/shadow.png" }
            Part { wide: 0.78; name: "strikers/" + (face.named("strikers/") || "sapphire") + ".png" }
            Part { wide: 0.78; asynchronous: false; name: "strikers/gloss.png" }
        }
    }
    Component {
        id: board
        Part { name: "board/" + face.named("board/") + "small.png" }
    }
    Component {
        id: tokens
        TokenHeap { width: face.width; asynchronous: true; folder: face.named("discs/") }
    }
    Component { // as `Avatar` puts them together
        id: portrait
        Item {
            Image {
                x: Math.round(face.width * 0.15)
                y: x
                width: Math.round(face.width * 0.7)
                height: width
                sourceSize.width: Theme.sharp(width)
                asynchronous: true
                source: Theme.art(face.offer.portrait)
            }
            Part { name: "frames/" + (face.named("frames/") || "brass") + ".png" }
        }
    }
    Component {
        id: unknown
        Part { wide: 0.5; opacity: 0.7; name: "signs/help.png" }
    }
}
