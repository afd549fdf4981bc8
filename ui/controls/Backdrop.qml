import QtQuick

// A full-screen background: the night sky, or another image in assets/art/back. The image covers its parent
// and is cropped to fit.
Picture {
    anchors.centerIn: parent
    width: parent ? Math.max(parent.width, parent.height * 9 / 16) : 0
    height: width * 16 / 9
    name: "back/night.jpg"
}
