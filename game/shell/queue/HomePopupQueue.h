#pragma once

#include "platform/App.h"
#include "platform/Record.h"
#include "shell/queue/HomePopupData.h"

/// Settings for the popups that open on the home screen: their number and their priorities.
struct PopupQueueData {
    struct PopupData {
        std::string popupName;
        int priority = 0; ///< the popup with the lowest number is shown first

        template <class Me>
        static inline const Field<Me> fields[] = {{"pn", &Me::popupName}, {"pp", &Me::priority}};
    };
    int homePopupCount = 3;     ///< maximum number of popups on the first visit after the start of the app
    int homeBackPopupCount = 2; ///< maximum number of popups on each later visit
    int popupDelayTime = 10;    ///< seconds after the last popup until a later visit may show another
    TextMap<PopupData> popups;  ///< settings of each popup, by the number of its `HomePopupType`

    template <class Me>
    static inline const Field<Me> fields[] = {{"homePopupCount", &Me::homePopupCount},
                                              {"homeBackPopupCount", &Me::homeBackPopupCount},
                                              {"popupDelayTime", &Me::popupDelayTime},
                                              {"popups", &Me::popups}};
};

/// Shows popups on the home screen one after the other, and limits their number on each visit. The queue
/// notices by itself when a popup is closed.
class HomePopupQueue : public Object {
public:
    HomePopupQueue() { provide<HomePopupQueue>(*this); }

    /// Must be called when the home screen `home` opens. Starts to count the popups of the new visit.
    void RefreshQueueForNextTime(Object& home);

    /// Adds a popup to the queue. Does nothing if a popup of the same kind is already waiting.
    void AddPopupinQueue(HomePopupData popup, bool showPopupIfQueueEmpty);
    /// Opens the waiting popup with the highest priority. Does nothing if the player is on another page than
    /// the home page, a popup is open, or the limit of this visit is reached.
    void ShowPopupFromQueue();
    /// Opens a popup immediately, in any scene and without limits. Waiting popups open after it is closed.
    PopupAnimation* ShowOverlayPopup(const HomePopupData& popup);
    /// Opens the popup with the league's reward immediately, whatever its priority. Returns false if it isn't
    /// in the queue.
    bool CheckAndShowLeaguePopup();
    /// Closes the popup that was opened last. Returns false if none is open.
    bool ClosePoupFromStack();

    bool IsPopupAvailableInQueue(HomePopupType type) const;
    bool isPopupOpen() const;
    int GetPopoupProrityByIndex(HomePopupType type) const;
    void ClearQueue() { homePopupDataQueue.clear(); }

private:
    void lateFrame() override;
    bool canShowNext() const;
    PopupAnimation* dequeueAndShow(std::vector<HomePopupData>::iterator popup);

    std::vector<HomePopupData> homePopupDataQueue;
    std::vector<Ref<PopupAnimation>> popupStack;
    Ref<Object> homeUI;
    PopupQueueData popupQueueData;
    int visitCount = 0, popupShowedCount = 0;
    double lastPopupShowedTime = 0;
};

inline HomePopupQueue& homePopupQueue() { return *find<HomePopupQueue>(); }
