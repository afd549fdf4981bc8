import QtQuick

// The night sky behind the menus, or another picture of assets/art/back. It covers its parent, cut at the edges that
// are too long.
Picture {
    anchors.centerIn: parent
    width: parent ? Math.max(parent.width, parent.height * 9 / 16) : 0
    height: width * 16 / 9
    name: "back/night.jpg"
}
