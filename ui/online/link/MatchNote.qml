import QtQuick
import "qrc:/ui"
import "qrc:/ui/controls"
import "qrc:/ui/match/board/parts"

// What an online match is waiting for, over the middle of its board.
DesignSpace {
    BoardPlace { id: place }

    Toast {
        id: note
        anchors.centerIn: place
        control: screen.control("text")

        NumberAnimation on opacity { from: 0; to: 1; duration: Theme.calm }
    }
    Spinner {
        anchors.horizontalCenter: place.horizontalCenter
        anchors.top: note.bottom
        anchors.topMargin: 24
        width: 110
    }
}
