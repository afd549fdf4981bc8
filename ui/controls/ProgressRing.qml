import QtQuick

// A ring that fills clockwise from the top. It consists of two rotated images, one for each half.
//   `value`: 0 to 1.
//   `tint`: "green", "gold" or "red". By default, the colour changes to red as the value falls.
Item {
    id: ring

    property real value: 1
    property string tint: value > 0.5 ? "green" : value > 0.22 ? "gold" : "red"

    implicitWidth: 200
    implicitHeight: width

    component Half: Item {
        id: half
        property real angle
        property bool isRightHalf
        x: isRightHalf ? ring.width / 2 : 0
        // The left half overlaps by 2 pixels. Otherwise a thin line would be visible between the halves.
        width: ring.width / 2 + (isRightHalf ? 0 : 2)
        height: ring.height
        clip: true
        Picture {
            x: half.isRightHalf ? -ring.width / 2 : 0
            width: ring.width
            height: ring.height
            rotation: half.angle
            name: "ui/arc-" + ring.tint + ".png"
        }
    }
    Half {
        isRightHalf: true
        visible: ring.value > 0.01 // at smaller values, the longer end of the image would be visible
        angle: 360 * Math.max(0, Math.min(0.5, ring.value))
    }
    Half {
        visible: ring.value > 0.5
        angle: 360 * Math.max(0.5, Math.min(1, ring.value))
    }
}
