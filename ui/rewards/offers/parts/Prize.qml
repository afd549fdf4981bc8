import QtQuick
import "qrc:/ui"
import "qrc:/ui/controls"

// A picture of coins or gems that the player can win, with the amount in large letters.
//   `amount`: a C++ `Text`.
//   `note`: a C++ `Text` with the number of videos that the player can still watch.
//   `size`: the font size of the amount.
Photo {
    id: prize

    property string picture
    property var amount
    property var note: null
    property int size: Theme.huge

    function startSparks() { sparks.start() }

    name: picture
    decodedWidth: 900

    Glint { pause: 2600; inset: 14 }
    Lettering {
        anchors.horizontalCenter: parent.horizontalCenter
        anchors.bottom: parent.bottom
        anchors.bottomMargin: prize.size * 0.3
        text: prize.amount.text
        size: prize.size
        maximumWidth: parent.width - 60
    }
    LiveNote {
        anchors.right: parent.right
        anchors.top: parent.top
        anchors.margins: 24
        control: prize.note
        sign: "video"
    }
    Sparks {
        id: sparks
        anchors.centerIn: parent
        radius: 420
    }
}
