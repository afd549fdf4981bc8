import QtQuick

// A token of each kind, as they are poured out of their box.
//   folder: their set in assets/art/discs, "azure/"; empty for the usual one
Item {
    id: heap

    property string folder: ""
    property bool asynchronous: false // read beside the frames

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
