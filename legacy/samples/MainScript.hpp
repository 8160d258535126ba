#pragma once
#include <optional>

#include "engine/core.hpp"
#include "engine/ui/widgets.hpp"

/// A test screen for what the device can do: its pictures, its messages, samples of adverts, late analytics events.
class MainScript : public Component {
public:
    void Klik_OpenGallery();   ///< opens the picker, and shows the game's copy of the device's first picture
    void OpenAndroidGallery();
    static std::vector<std::string> GetAllGalleryImagePaths();
    void JavaMessage(const std::string& message);
    void Klik_Iklan(int jenis);   ///< loads the advert sample of that number

    static void HandleRewardVideoStatic(std::string tipe, double jenis);
    void FirebaseEventLog(std::string nama);
    void FirebaseEventLog(std::string nama, std::string param, int value);
    static void FirebaseEventLogStatic(std::string nama) { listFirebaseLog.push_back(std::move(nama)); }

    Ref<Image> images;
    static inline int rewardVideoUmumLoadState = -1;
    static inline bool rewardNewResultAvailable = false;
    static inline std::string rewardNewTipe;   ///< with the next: the last reward of a video
    static inline double rewardNewJenis = 0;
    static inline std::vector<std::string> listFirebaseLog;   ///< events that nobody sends

private:
    Routine SendLater(std::function<void()> send);
};

/// Stands for a sample of an advert network: it only writes into the log that it was opened.
struct AdvertSample : Component {
    void onStart() override { logLine("Advert sample: ", object().name()); }
};
