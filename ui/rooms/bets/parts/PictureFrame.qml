import QtQuick

// A picture frame made of lines. While a card moves, lines are drawn faster than an image of a frame.
Item {
    id: frame

    component Line: Rectangle {
        property int inset
        anchors.fill: parent
        anchors.margins: inset
        color: "transparent"
        radius: 30 - inset
    }
    Line { inset: 0; border { width: 12; color: "#7c3622" } }
    Line { inset: 1; border { width: 2; color: "#914431" } }
    Line { inset: 10; border { width: 3; color: "#dba650" } }
}
