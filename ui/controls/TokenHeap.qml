import QtQuick

// One token of each kind, as they are poured out of their box.
//   look: a set of assets/art/discs; empty for the usual one
Item {
    id: heap

    property string look: ""

    height: width

    Repeater {
        model: [["queen", 0.5, 0.30], ["black", 0.29, 0.65], ["white", 0.71, 0.65]]
        TokenFace {
            required property var modelData
            x: heap.width * modelData[1]
            y: heap.width * modelData[2]
            kind: (heap.look ? heap.look + "/" : "") + modelData[0]
            diameter: heap.width * 0.47
        }
    }
}
