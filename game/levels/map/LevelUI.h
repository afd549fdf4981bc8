#pragma once

#include "levels/map/LevelHolder.h"
#include "levels/map/LevelPopup.h"

struct ChosenMatch;

/// The map of the levels. However long it is, only the block in sight and its neighbours are there. It
/// follows the list and the player's progress by itself.
class LevelUI : public Screen {
public:
    LevelUI();

    Text title{*this, "title", "offline_levels"}, starsText{*this, "starsText"};
    Button BackBtn{*this, "BackBtn"};
    Prop<int> blocks{*this, "blocks", 0};
    /// The position of the level that is in sight at first.
    Prop<int> opensAt{*this, "opensAt", 0};
    /// The block in the middle of the screen. The picture tells it as it scrolls, and follows whoever else
    /// does.
    Slider scroll{*this, "scroll", 0, 0};
    /// In no order: each says which block it shows.
    List<LevelHolder> contectView{*this, "contectView"};

    /// The player's marker, which stands at the level `current` and opens it; hidden when all are won.
    Button CurrentLevelBtn{*this, "CurrentLevelBtn"};
    Prop<int> current{*this, "current", 0};
    Picture portrait{*this, "portrait"}, frameImg{*this, "frameImg"};
    /// A new player is led to the first level: all else of the map lies in the shade.
    Prop<bool> guiding{*this, "guiding", false};

    bool back() override;
    bool takesTouches() const override;

private:
    void started() override;
    void frame() override;

    void refresh();
    void showBlocks();
    void showPlayer();
    void ShowAds();
    void offerNextLevel();
    void openLevel(int position);
    bool isDefined(int position) const;
    void ClickOnYes(int position);
    void LoadGamePlay(const ChosenMatch& level);

    MapProgress progress;
    Ref<LevelPopup> popup;
    bool isTutorialDue = false;
    /// From the press on play until the level's scene is asked for.
    bool isStarting = false;
    /// The popup of the current level is still to come by itself, and when last something was in its way.
    bool isNextDue = false;
    double disturbedAt = 0;
};
