import QtQuick

// Where the board lies on a page of a match: the players stand above it, the base-line slider and the buttons
// below. The same for every screen of a match.
Item {
    // What the base-line slider takes, above and below.
    readonly property int sliderHeight: 158

    anchors.centerIn: parent
    anchors.verticalCenterOffset: 20
    width: Math.min(parent.width - 16, parent.height - 840)
    height: width
}
