pragma Singleton
import QtQuick

// The game's colours, sizes and fonts. All lengths are in design pixels, which `DesignSpace` scales to the
// window.
QtObject {
    id: theme

    // Device pixels per design pixel, set by `Main.qml`. With this scale, images are decoded at exactly the
    // size at which they are drawn.
    property real scale: 1

    // --- Colours

    readonly property color night: "#0a1226"       // behind everything
    readonly property color deep: "#101c3a"        // wells, fields to type in
    readonly property color surface: "#1a2a52"     // panels
    readonly property color raised: "#26396b"      // cards and rows on a panel
    readonly property color border: "#3d5591"
    readonly property color text: "#fff6e4"
    readonly property color secondaryText: "#aab7d6"
    readonly property color textOnGold: "#2a1604"    // also for text on light wood
    readonly property color secondaryTextOnWood: "#7a5124"
    readonly property color gold: "#f4c566"
    readonly property color brass: "#b98236"
    readonly property color green: "#35c07c"
    readonly property color red: "#ea4a43"
    readonly property color blue: "#4c8df5"
    readonly property color screenDimming: "#b8060b1a" // below a popup

    // --- Font sizes

    // The font families for Chinese, Japanese and Korean are defined by `addFallbackFonts` in
    // app/GameWindow.cpp.
    readonly property string font: medium.name === "" ? "Noto Sans"
                                   : ["ja", "ko", "zh"].includes(game?.language) ? medium.name + " []" + game.language
                                   : medium.name
    readonly property int huge: 96
    readonly property int title: 60
    readonly property int heading: 46
    readonly property int body: 36
    readonly property int small: 28

    // Converts a text to capital letters in the player's language. In Turkish, the capital letter of "i" has
    // a dot, too.
    function toCapitals(words) { return (game.language === "tr" ? words.replace(/i/g, "İ") : words).toUpperCase() }

    // --- Spacing

    readonly property int touchSize: 150 // usual minimum width and height of a touch area
    readonly property int margin: 40
    readonly property int gap: 24
    readonly property int radius: 28
    // Returns the height of the wooden table edge at the bottom of a page. `height` is the height of the
    // page. Rows of buttons are placed on this edge.
    function railHeight(height) { return Math.min(320, 208 + Math.round((height - 1920) * 0.12)) }

    // --- Durations of animations, in milliseconds, and their easing curves

    readonly property int shortDuration: 120
    readonly property int mediumDuration: 220
    readonly property int longDuration: 380
    readonly property int easeIn: Easing.OutCubic   // for items that appear
    readonly property int easeOut: Easing.InCubic   // for items that disappear
    readonly property int spring: Easing.OutBack

    // --- Styles of buttons

    readonly property var primary: ({ picture: "gold", ink: textOnGold })
    readonly property var secondary: ({ picture: "blue", ink: text })
    readonly property var positive: ({ picture: "green", ink: text })
    readonly property var danger: ({ picture: "red", ink: text })

    // --- Images

    // Icons that point in the reading direction. They are mirrored in right-to-left languages.
    readonly property var mirroredSigns: ["back", "forward", "exit", "send"]

    // Returns the URL of an image in assets/art by its name. A name that is already a URL, such as that of a
    // downloaded image, is returned unchanged.
    function imageUrl(name) { return name.includes(":") ? name : folder + "art/" + name }
    // Returns the number of window pixels per design pixel, so that 1080 x 1920 design pixels fit into the
    // window.
    function scaleToFit(width, height) { return Math.min(width / 1080, height / 1920) }
    // Converts design pixels to device pixels, rounded up. Images are decoded at this width.
    function devicePixels(length) { return Math.ceil(Math.max(1, length) * scale) }

    // The folder with images and fonts. `assets` is undefined if a tool opens a QML file without the program.
    readonly property string folder: typeof assets === "string" ? assets : Qt.resolvedUrl("../assets/")
    readonly property FontLoader medium: FontLoader { source: theme.folder + "fonts/Poppins-Medium.ttf" }
    readonly property FontLoader semiBold: FontLoader { source: theme.folder + "fonts/Poppins-SemiBold.ttf" }
    readonly property FontLoader bold: FontLoader { source: theme.folder + "fonts/Poppins-Bold.ttf" }
}
