pragma Singleton
import QtQuick

// What the board and the screen around it must know of each other's places. Whoever draws one enters it here.
QtObject {
    // The trays of the player at this device and of the other one.
    property Item tray1: null
    property Item tray2: null
    // Over everything around the board, and as large as its place: what flies is seen there.
    property Item sky: null
    // The side of the board on which a note covers the rail: 0 near, 2 far; -1 is none.
    property int noted: -1
}
