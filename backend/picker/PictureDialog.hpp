#pragma once
#include <functional>
#include <string>
#include <vector>

#include "engine/base/files.hpp"
#include "engine/ui/widgets.hpp"

/// Lets the player choose a picture on this computer: folders and previews, in the game's own style.
class PictureDialog : public Component {
public:
    static inline Instance<PictureDialog> instance;
    using Done = std::function<void(const std::string& path)>;   ///< empty: cancelled

    void Open(Done done);
    void GoTo(const std::string& folder);
    void GoUp();
    void Address(const std::string& typed);   ///< a folder to go to, or a picture to take
    void Choose();
    void Cancel();
    const std::string& ShownFolder() const { return folder; }

    void onStart() override;

    Ref<Popup> form;
    Ref<InputField> address;
    Ref<Widget> places;
    Ref<Scroll> list;
    Ref<Widget> grid;
    Ref<Widget> nothing;   ///< shown in folders without pictures
    Ref<Button> choose;
    Ref<Button> placeTemplate, folderTemplate, pictureTemplate;

private:
    Routine Fill(std::vector<FolderEntry> entries);
    void FillPlaces();
    void Mark(Ref<Button> tile, const std::string& path);
    void Take(const std::string& path);
    void Close(const std::string& path);

    std::string folder, marked;
    Ref<Button> markedTile;
    Done done;
    Run filling;
};
