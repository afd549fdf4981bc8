import QtQuick
import "qrc:/ui"

// A text. Give it a width, and a height when it may wrap: a longer translation then shrinks until it fits.
//   control: a Text's state    size: a rank of Theme, title to small    strong: bold
Text {
    property var control: null
    property int size: Theme.body
    property bool strong: false

    /// Keeps lines from ending inside a word, where the writing would allow it, or just before a short last word.
    /// Japanese has no spaces: its phrases end with a mark or a particle.
    function phrased(words) {
        const joined = "$1\u2060"
        if (/[\u3040-\u30ff\u4e00-\u9fff]/.test(words)) {
            if (/[\u3040-\u30ff]/.test(words))
                words = words.replace(/([0-9\u3040-\u30ff\u4e00-\u9fff])(?=[0-9\u3040-\u30ff\u4e00-\u9fff])/g, joined)
                             .replace(/([はをにがでとものへやかてたるばらなく])\u2060(?![\u3040-\u309f])/g, "$1")
            words = words.replace(/ (?=[\u3040-\u30ff\u4e00-\u9fff]$)/gm, "\u00a0") // a number and what it counts
            // The last three stay together, with the mark behind them.
            return words.replace(/([\u3040-\u30ff\u4e00-\u9fff])\u2060?(?=[\u3040-\u30ff\u4e00-\u9fff]\u2060?[\u3040-\u30ff\u4e00-\u9fff]?[^\s\u3040-\u30ff\u4e00-\u9fff]{0,2}$)/gm, joined)
        }
        if (words.length < 8) return words
        words = words.replace(/([\uac00-\ud7a3])(?=[\uac00-\ud7a3])/g, joined)
        return words.length > 20 ? words.replace(/ (\S{1,8})$/, "\u00a0$1") : words
    }

    text: control ? phrased(control.text) : ""
    visible: control ? control.shown : true
    color: Theme.text
    font.family: Theme.font
    font.pixelSize: size
    font.weight: strong ? Font.Bold : Font.DemiBold
    fontSizeMode: Text.Fit
    minimumPixelSize: Math.min(size, 18)
    elide: Text.ElideRight
    verticalAlignment: Text.AlignVCenter
    textFormat: Text.PlainText
}
