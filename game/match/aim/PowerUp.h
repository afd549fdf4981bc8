#pragma once

#include "match/aim/PredictionManager.h"
#include "platform/Controls.h"

#include <optional>

class GameManager;
class StrikerDragger;

/// The power-aim button of a match. For one shot, a power aim shows the paths of the striker and of the first
/// token that it hits.
///
/// Offline, players get power aims by watching videos. Online, a power aim is free or costs gems.
class PowerUp : public Button {
public:
    PowerUp(Node& hud, const char* name, GameManager& match);

    // --- Values that the HUD draws

    /// True if a power aim is active for the next shot.
    Prop<bool> IsPowerUp{*this, "IsPowerUp", false};
    enum class Badge {
        Count,   ///< number of power aims in stock: `value`
        Free,    ///< number of free uses in online matches: `value`
        Price,   ///< price of the next use in gems: `value`
        Advert,  ///< stock is empty; a press shows a video that adds a power aim
        Warning, ///< stock is empty and no video is loaded; a press loads one
        Loading, ///< a video is being loaded
    };
    /// The kind of label on the button.
    Prop<Badge> badge{*this, "badge", Badge::Count};
    Text value{*this, "value"};
    /// Increases with each power aim that the player wins. Each increase starts an animation.
    Prop<int> collected{*this, "collected", 0};
    /// The player's gems, in online matches.
    Text TotalGems{*this, "TotalGems"};

private:
    struct Aim {
        Vec2 position;
        float yaw;
        double thrust;
        bool operator==(const Aim&) const = default;
    };

    void started() override;
    void lateFrame() override;

    StrikerDragger* ownStriker() const;
    bool isUsable(const StrikerDragger* shooter) const;
    void showStock();
    void showPrice();
    void drawPrediction(const StrikerDragger* shooter);
    void animateWonPowerAim();

    void OnClick_L_PowerUP();
    void OnClick_PowerUp();
    void activate();
    void spendActive();
    void FireAnalytics();

    GameManager& match;
    PredictionManager predictionManager;
    /// The aim for which the board currently shows the prediction.
    std::optional<Aim> drawnAim;
    int PowerUp_Used_Limit = 0;
    /// True if the active power aim hasn't been taken from the stock yet.
    bool isUnpaid = false;
    /// True if a token was pocketed with the active power aim, and this has been logged.
    bool sentEventThisHit = false;
};
