import QtQuick

// A panel with a brass frame and a shadow. It doesn't arrange its children.
NinePatch {
    name: "panel"
    slice: 112
    margin: 48
}
