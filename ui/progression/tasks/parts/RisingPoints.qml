import QtQuick
import "qrc:/ui"
import "qrc:/ui/controls"

// The points that the player has just collected. They rise from their task and fade out.
Lettering {
    id: points

    property point from
    property real progress: 0

    // Starts the animation at the centre of `origin`.
    function rise(origin, gain) {
        from = parent.mapFromItem(origin, origin.width / 2, origin.height / 2)
        text = gain
        flight.restart()
    }

    x: Math.min(from.x - width / 2, parent.width - width - Theme.gap)
    y: from.y - height / 2 - progress * parent.height / 4
    visible: flight.running
    size: Theme.huge

    SequentialAnimation {
        id: flight
        PropertyAction { target: points; property: "progress"; value: 0 }
        NumberAnimation { target: points; property: "opacity"; from: 0; to: 1; duration: 200 }
        PauseAnimation { duration: 100 }
        ParallelAnimation {
            NumberAnimation { target: points; property: "progress"; to: 1; duration: 1500; easing.type: Easing.OutQuad }
            NumberAnimation { target: points; property: "opacity"; to: 0; duration: 1200 }
        }
    }
}
