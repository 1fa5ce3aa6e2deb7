#pragma once
// The questions and notices that every screen asks and shows. Each ends when the dialog has gone:
//
//   if (!co_await DevuPopupCreator::YesNoPopupAsync("…")) co_return;
#include "DevuPopup.h"

ENUMERATION(SaveConfirmButtonType, int32_t, Yes = 1, NotSave = 2, Cansel = 3)

namespace DevuPopupCreator {

using BaseModel = std::optional<PopupBaseModel>;     // none: the usual frame

// Without a title and without blocks, not shown yet.
Task<Ref<DevuPopup>> CreateInstanceAsync(Ref<Object> parent = {}, BaseModel baseModel = {});

Task<> OkPopupAsync(std::string text, std::string title = {}, BaseModel baseModel = {});
Task<> OkPopupAsync(MessageID text, std::string title = {}, BaseModel baseModel = {});
Task<> OkPopupAsync(std::string text, MessageID cautionText, std::string title = {}, BaseModel baseModel = {});
Task<> YesPopupAsync(std::string text, std::string title = {}, BaseModel baseModel = {});
Task<> YesPopupAsync(MessageID text, std::string title = {}, BaseModel baseModel = {});
Task<> YesPopupAsync(std::string text, MessageID cautionText, std::string title = {}, BaseModel baseModel = {});

Task<bool> OkCancelPopupAsync(std::string text, std::string title = "確認", BaseModel baseModel = {});
Task<bool> OkCancelPopupAsync(std::string text, MessageID cautionText, std::string title = "確認", BaseModel baseModel = {});
Task<bool> YesNoPopupAsync(std::string text, std::string title = "確認", BaseModel baseModel = {});
Task<bool> YesNoPopupAsync(std::string text, MessageID cautionText, std::string title = "確認", BaseModel baseModel = {});

// Whether to spend something; only who has enough can say yes.
Task<bool> ResourceUsePopupAsync(std::string text, DevuValueChangeModel model, std::string title = "確認", std::string cautionText = {});
Task<SaveConfirmButtonType> SaveConfirmPopupAsync(std::string text, bool hideDontSave = false);
// The page at which to go on with an episode that was left there: 0 from the beginning, none when the player thinks better of it.
Task<std::optional<int>> ConfirmResumeEpisodePopupAsync(std::optional<int64_t> bookmarkPage);

}
