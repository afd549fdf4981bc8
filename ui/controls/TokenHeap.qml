import QtQuick

// A small heap of three tokens: a queen, a black and a white one.
//   `folder`: the token set in assets/art/discs, such as "azure/", or empty for the standard set.
Item {
    id: heap

    property string folder: ""
    property bool asynchronous: false // loads the images in the background

    height: width

    Repeater {
        model: [["queen", 0.5, 0.30], ["black", 0.30, 0.63], ["white", 0.70, 0.63]]
        TokenFace {
            required property var modelData
            x: heap.width * modelData[1]
            y: heap.width * modelData[2]
            kind: heap.folder + modelData[0]
            asynchronous: heap.asynchronous
            diameter: Math.round(heap.width * 0.47)
        }
    }
}
