#pragma once

#include "levels/map/LevelHolder.h"
#include "levels/map/LevelPopup.h"

struct ChosenMatch;

/// The screen with the map of all levels. Only the visible block and its neighbours exist as objects, however
/// long the map is.
class LevelUI : public Screen {
public:
    LevelUI();

    Text title{*this, "title", "offline_levels"}, starsText{*this, "starsText"};
    Button BackBtn{*this, "BackBtn"};
    Prop<int> blocks{*this, "blocks", 0};
    /// The position of the level that is visible when the map opens.
    Prop<int> opensAt{*this, "opensAt", 0};
    /// The block in the middle of the screen, counted from 0. Setting this value scrolls the map.
    Slider scroll{*this, "scroll", 0, 0};
    /// The blocks near the middle of the screen, in no particular order. `LevelHolder::index` is the block's
    /// number.
    List<LevelHolder> contectView{*this, "contectView"};

    /// The player's marker at the level `current`. Pressing it opens that level. Hidden when all levels are
    /// won.
    Button CurrentLevelBtn{*this, "CurrentLevelBtn"};
    Prop<int> current{*this, "current", 0};
    Picture portrait{*this, "portrait"}, frameImg{*this, "frameImg"};
    /// True for a new player, who must play the first level. The rest of the map is darkened.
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
    bool checkLevel(int position) const;
    void ClickOnYes(int position);
    void LoadGamePlay(const ChosenMatch& level);

    MapProgress progress;
    Ref<LevelPopup> popup;
    bool isTutorialDue = false;
    /// True after a press on "Play", so that the map ignores further touches.
    bool isStarting = false;
    /// True if the popup of the next level must still open by itself.
    bool mustOfferNextLevel = false;
    double lastCoveredAt = 0;
};
