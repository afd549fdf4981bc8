#pragma once

#include "match/aim/PredictionManager.h"
#include "platform/Controls.h"

#include <optional>

class GameManager;
class StrikerDragger;

/// The power-aim button of a match, with all that it does. For one shot it shows on the board where the
/// striker goes and where it sends the first token.
///
/// The HUD holds it and draws it; it hides itself where there is no power aim. At the device a use comes from
/// a stock that videos fill; online it is free or costs gems, more with each use.
class PowerUp : public Button {
public:
    PowerUp(Node& hud, const char* name, GameManager& match);

    // --- What there is to see

    /// In use: helps the coming shot.
    Prop<bool> IsPowerUp{*this, "IsPowerUp", false};
    enum class Badge {
        Count,   ///< power aims in stock: `value`
        Free,    ///< free ones in online matches: `value`
        Price,   ///< gems for the next one: `value`
        Advert,  ///< none left; a press shows a video that brings one
        Warning, ///< none left, nor a video; a press looks for one
        Loading, ///< a video is on its way
    };
    /// What stands on the button.
    Prop<Badge> badge{*this, "badge", Badge::Count};
    Text value{*this, "value"};
    /// Grows with each power aim won, to be celebrated.
    Prop<int> collected{*this, "collected", 0};
    /// The player's gems, in online matches.
    Text TotalGems{*this, "TotalGems"};

private:
    struct Aim {
        Vec2 from;
        float yaw;
        double thrust;
        bool operator==(const Aim&) const = default;
    };

    void started() override;
    void lateFrame() override;

    StrikerDragger* ownStriker() const;
    bool isUsable(const StrikerDragger* own) const;
    void showStock();
    void showPrice();
    void drawPrediction(const StrikerDragger* own);
    void PowerAimAdd_Anim();

    void OnClick_L_PowerUP();
    void OnClick_PowerUp();
    void use();
    void pay();
    void FireAnalytics();

    GameManager& match;
    PredictionManager predictionManager;
    /// What the board shows the prediction of.
    std::optional<Aim> drawn;
    int PowerUp_Used_Limit = 0;
    /// The one in use is still in the stock.
    bool isUnpaid = false;
    /// The success of this shot was counted.
    bool sentEventThisHit = false;
};
