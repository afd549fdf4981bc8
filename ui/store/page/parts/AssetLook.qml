import QtQuick
import "qrc:/ui"
import "qrc:/ui/controls"

// A small picture of a store item, such as a striker, for cards. Its images are loaded in the background,
// because loading them would delay the frames of a scrolling list.
//   `offer`: a C++ `AssetOffer`.
Item {
    id: face

    property var offer
    readonly property string kind: offer.look.split("/")[0]

    // Removes `folder` from the path in `offer.look`. Returns "" if the path is in another folder, which
    // happens for a moment when `offer` changes.
    function nameIn(folder) { return offer.look.startsWith(folder) ? offer.look.slice(folder.length) : "" }

    height: width

    // An image with its centre at `center`. `center` and `relativeWidth` are fractions of the width of the
    // whole `AssetLook`.
    component Part: Picture {
        property point center: Qt.point(0.5, 0.5)
        property real relativeWidth: 1

        x: Math.round(face.width * center.x - width / 2)
        y: Math.round(face.width * center.y - width / 2)
        width: Math.round(face.width * relativeWidth)
        height: width
        asynchronous: true
    }
    Loader {
        sourceComponent: ({ strikers: striker, board: board, discs: tokens, frames: portrait })[face.kind] || unknown
    }
    Component {
        id: striker
        Item {
            Part { relativeWidth: 1.2; asynchronous: false; name: "discs/shadow.png" }
            Part { relativeWidth: 0.78; name: "strikers/" + (face.nameIn("strikers/") || "sapphire") + ".png" }
            Part { relativeWidth: 0.78; asynchronous: false; name: "strikers/gloss.png" }
        }
    }
    Component {
        id: board
        Part { name: "board/" + face.nameIn("board/") + "small.png" }
    }
    Component {
        id: tokens
        TokenHeap { width: face.width; asynchronous: true; folder: face.nameIn("discs/") }
    }
    Component { // portrait in a frame, with the same proportions as in `Avatar`
        id: portrait
        Item {
            Image {
                x: Math.round(face.width * 0.15)
                y: x
                width: Math.round(face.width * 0.7)
                height: width
                sourceSize.width: Theme.devicePixels(width)
                asynchronous: true
                source: Theme.imageUrl(face.offer.portrait)
            }
            Part { name: "frames/" + (face.nameIn("frames/") || "brass") + ".png" }
        }
    }
    Component {
        id: unknown
        Part { relativeWidth: 0.5; opacity: 0.7; name: "signs/help.png" }
    }
}
