import QtQuick
import ".."
import "../controls"

// Every control once, to look at while drawing them.
DesignSpace {
    id: gallery

    Backdrop {}
    Column {
        x: 40
        y: 40
        width: parent.width - 80
        spacing: 18

        Row {
            spacing: 50
            Counter { width: 330; text: "12,450"; more: true }
            Counter { text: "86"; icon: "icons/gem.png" }
            IconButton { width: 110; sign: "bell"; count: 3 }
            IconButton { width: 110; sign: "settings" }
        }
        Row {
            spacing: 24
            UiButton { text: "Play"; sign: "play" }
            UiButton { text: "Friends"; style: Theme.secondary; sign: "friends" }
            UiButton { text: "Leave"; style: Theme.danger }
        }
        Row {
            spacing: 24
            UiButton { text: "Accept"; style: Theme.positive; sign: "check" }
            UiButton { width: 300; text: "Spielzug bestätigen"; style: Theme.secondary }
            UiButton { width: 330; text: "خروج"; style: Theme.primary; sign: "exit" }
        }
        Row {
            spacing: 24
            IconButton { sign: "sound" }
            IconButton { sign: "replay"; face: "gold" }
            IconButton { sign: "check"; face: "green" }
            IconButton { sign: "close"; face: "red" }
            IconButton { icon: "icons/chest.png"; count: 120 }
            IconButton { sign: "gift"; enabled: false }
        }
        Row {
            spacing: 40
            UiToggle { anchors.verticalCenter: parent.verticalCenter; on: true }
            UiToggle { anchors.verticalCenter: parent.verticalCenter }
            UiSlider { width: 560; value: 0.6 }
        }
        Row {
            spacing: 30
            Avatar { portrait: "avatars/meera.png"; active: true; time: 0.7; level: 24 }
            Avatar { portrait: "avatars/owl.png"; frame: "silver"; active: true; time: 0.4 }
            Avatar { portrait: "avatars/lion.png"; frame: "royal"; active: true; time: 0.15 }
            Avatar { portrait: "avatars/leo.png"; frame: "laurel"; level: 3 }
        }
        UiInput { width: parent.width; hint: "Your name" }
        Row {
            spacing: 24
            Card {
                width: 480
                height: 170
                UiText { anchors.centerIn: parent; text: "A card" }
            }
            Card {
                width: 480
                height: 170
                chosen: true
                UiText { anchors.centerIn: parent; text: "The chosen card" }
            }
        }
        Toast { text: "Not enough coins for this table"; icon: "icons/coin.png" }
        Row {
            spacing: 36
            Spinner { width: 100 }
            UiText { height: 100; text: "Title"; size: Theme.title; strong: true; color: Theme.gold }
            UiText { height: 100; text: "quiet"; color: Theme.quiet }
            UiText { height: 100; text: "नमस्ते مرحبا Привет"; size: Theme.heading }
        }
    }
    TabBar {
        anchors.bottom: parent.bottom
        width: parent.width
        current: 2
        tabs: [{ sign: "shop", text: "Shop" }, { sign: "gift", text: "Rewards", count: 2 }, { sign: "home", text: "Home" },
               { sign: "friends", text: "Friends" }, { sign: "board", text: "Strikers" }]
    }
}
