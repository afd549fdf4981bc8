#pragma once

#include "platform/App.h"
#include "platform/Record.h"
#include "shell/queue/HomePopupData.h"

/// How many popups greet the player, and which first.
struct PopupQueueData {
    struct PopupData {
        std::string popupName;
        int priority = 0; ///< the lowest comes first

        template <class Me>
        static inline const Field<Me> fields[] = {{"pn", &Me::popupName}, {"pp", &Me::priority}};
    };
    int homePopupCount = 3;     ///< on the first visit of a run
    int homeBackPopupCount = 2; ///< on each later one
    int popupDelayTime = 10;    ///< seconds of peace that a later visit keeps
    TextMap<PopupData> popups;  ///< by the number of the kind

    template <class Me>
    static inline const Field<Me> fields[] = {{"homePopupCount", &Me::homePopupCount},
                                              {"homeBackPopupCount", &Me::homeBackPopupCount},
                                              {"popupDelayTime", &Me::popupDelayTime},
                                              {"popups", &Me::popups}};
};

/// Shows the popups that want to greet the player at home: one at a time, and few on a visit.
///
/// A popup has nothing to tell the queue. The queue sees that it is gone or hidden, whatever closed it, and
/// so none can stop it.
class HomePopupQueue : public Object {
public:
    HomePopupQueue() { provide<HomePopupQueue>(*this); }

    /// A visit begins; it lasts as long as `home` lives. The first one reads the settings.
    void RefreshQueueForNextTime(Object& home);

    /// Dropped where one of its kind waits already.
    void AddPopupinQueue(HomePopupData popup, bool showPopupIfQueueEmpty);
    /// The most urgent one, if home's own page is in view, none is open and the visit's limits allow.
    void ShowPopupFromQueue();
    /// At once, in any scene, past all limits. Those that wait do so until it is closed.
    PopupAnimation* ShowOverlayPopup(const HomePopupData& popup);
    /// The league's reward, if it waits, before its turn.
    bool CheckAndShowLeaguePopup();
    /// Closes the newest one; false when none is open.
    bool ClosePoupFromStack();

    bool IsPopupAvailableInQueue(HomePopupType type) const;
    bool isPopupOpen() const;
    int GetPopoupProrityByIndex(HomePopupType type) const;
    void ClearQueue() { homePopupDataQueue.clear(); }

private:
    void lateFrame() override;
    bool mayShow() const;
    PopupAnimation* takeAndShow(std::vector<HomePopupData>::iterator popup);

    std::vector<HomePopupData> homePopupDataQueue;
    std::vector<Ref<PopupAnimation>> popupStack;
    Ref<Object> homeUI;
    PopupQueueData popupQueueData;
    int visits = 0, popupShowedCount = 0;
    double lastPopupShowedTime = 0;
};

/// That of the running game.
inline HomePopupQueue& homePopupQueue() { return *find<HomePopupQueue>(); }
