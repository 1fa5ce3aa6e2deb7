#pragma once
// The pictures that the program brings along, found by name: "icons/star" is icons/star.png (or .jpg) below one of the
// folders. A file sprites.xml beside them says more where a whole picture with its middle as pivot is not what is meant:
//
//   <sprites>
//     <sprite name="frame" border="12" pivot="0.5,0"/>
//     <sheet name="digits"> <sprite name="0" region="0,0,66,66"/> … </sheet>        found as "digits/0"
//   </sprites>
#include "Sprite.h"

namespace Engine::Pictures {

void AddFolder(const std::string& folder);
TextureRef FindTexture(std::string_view name);        // none when there is no such file
SpriteRef FindSprite(std::string_view name);
std::vector<SpriteRef> Sheet(std::string_view name);  // every sprite of a sheet, in its order

}
