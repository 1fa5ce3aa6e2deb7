// A desktop has no screen of its own for what is told to others. Here the player sees it first; then the picture lies among her
// pictures and the words in the clipboard, ready for wherever she wants them.
#include "Hooks.h"
#include "engine/Program.h"
#include "engine/files/Files.h"
#include "foundation/TimeUtility.h"
#include "foundation/text/MessageManager.h"
#include "storage/LocalPath.h"
#include "ui/popups/PopupCreator.h"
#include "ui/skin/Toast.h"
#include <cstdlib>

namespace Sharing {

// The popup answers with a bool, which ShareAsync awaits: nothing is kept or copied before the
// player agrees.
class SharePopup : public BooleanPopupBase<SharePopup> {
  COMPONENT(SharePopup, BooleanPopupBase<SharePopup>)
  FIELD(picture, Ref<RawImage>);
  FIELD(frame, Ref<Object>);                     // around the picture
  FIELD(messageText, Ref<Text>);
  RECORD_END
public:
  // Fits the whole picture into the frame by the smaller of the two ratios, then shrinks the frame
  // to match. A frame of 600 x 400 and a picture of 1200 x 1000 give 0.5 and 0.4, so the frame
  // becomes 480 x 400. Without a picture the frame is hidden and the words stand alone.
  void Initialize(const std::string& message, TextureRef shown) {
    messageText->SetText(message);
    frame->SetActive(shown != nullptr);
    if (!shown) return;
    auto room = frame->Size();
    auto scale = std::min(room.x / static_cast<float>(shown->Width()), room.y / static_cast<float>(shown->Height()));
    frame->SetSize({static_cast<float>(shown->Width()) * scale, static_cast<float>(shown->Height()) * scale});
    picture->SetTexture(std::move(shown));
  }
};

// As the desktop's settings name it.
static std::string PicturesFolder() {
  if (Program::Current()->GetWindow().Headless()) return OvoSystem::Resource::LocalPath::Instance().BasePath() + "/pictures";
  auto variable = [](const char* name) { return std::string(std::getenv(name) ? std::getenv(name) : ""); };
  auto home = variable("HOME"), settings = variable("XDG_CONFIG_HOME");
  auto text = Files::ReadText((settings.empty() ? home + "/.config" : settings) + "/user-dirs.dirs").value_or("");
  // The key starts with a line break so that it matches only at the start of a line, which passes
  // over entries that are commented out.
  constexpr std::string_view key = "\nXDG_PICTURES_DIR=\"";
  auto found = ("\n" + text).find(key);
  if (found == text.npos) return home + "/Pictures";
  // The search ran over the text with one more character in front, hence the 1 less here.
  auto path = text.substr(found + key.size() - 1);
  // Without a closing quote find gives npos, and the rest of the text is kept.
  path.resize(std::min(path.find('"'), path.size()));
  // "$HOME/Bilder" becomes the home folder and "/Bilder": the first five characters are dropped.
  return path.starts_with("$HOME") ? home + path.substr(5) : path;
}

static void Keep(const Bytes& picture) {
  auto folder = PicturesFolder();
  Files::MakeDirectory(folder);
  auto now = TimeUtility::FormatDate(TimeUtility::GetDateTime(Orrery::Common::Utility::GetUnixTime()), "yyyy-MM-dd HH.mm.ss");
  // The second byte of each PNG file is the letter P; other pictures are named as JPEG.
  bool isPng = picture.size() > 1 && picture[1] == 'P';
  Files::Write(folder + "/ポモロ " + now + (isPng ? ".png" : ".jpg"), picture);
}

Task<bool> ShareAsync(std::string message, std::string image) {
  // The bytes are held as read, so what Keep writes is the picture itself and not a new encoding
  // of it.
  auto picture = image.empty() ? std::nullopt : Files::Read(image);
  auto popup = co_await PopupCreator::CreatePopupAsync<SharePopup>();
  popup->Initialize(message, picture ? Texture::Decode(*picture) : nullptr);
  if (!co_await popup->ShowAndWaitHidePopupAsync()) co_return false;
  if (picture) Keep(*picture);
  Program::Current()->GetWindow().SetClipboard(message);
  Toast::Show(MessageManager::GetMessage(picture ? "SharedWithPicture"_text : "Shared"_text), "share");
  co_return true;
}

AT_START { Hooks::share = ShareAsync; }

}
