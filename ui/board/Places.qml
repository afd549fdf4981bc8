pragma Singleton
import QtQuick

// Places of other screens that something on the board flies to. Whoever draws them enters them here.
QtObject {
    // The trays of the player at this device and of the other one.
    property Item tray1: null
    property Item tray2: null
    // Over everything around the board, and as large as its place: what flies is seen there.
    property Item sky: null
}
