import QtQuick

// A picture frame for a card. It is drawn with lines, because an image would be slower while the card moves.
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
