#pragma once
// Plays the program from a file of lines, as a player would: waits, taps, looks. For tests and for looking at the game.
//
//   wait Home               until that scene, or a popup or object of that name, is on the screen and input is free; seconds may follow
//   tap OK                  by name; OK#2 for the second of that name, Menu/OK to tell apart; "はい" for what shows that text;
//                           or tap 400 320, in pixels of a shot
//   drag Jacket -200 0 0.5  by so many units, within so many seconds
//   type ポモロ              into the field that is being edited
//   back                    the back key
//   play 3                  lets game time pass
//   read                    lets as much of it pass as somebody needs who reads what is new on the screen
//   skip 86400              sets the clock ahead by so many seconds, for the game and the server in it
//   within 120              fails when the first tap is longer ago, in game time
//   perform 0.95            touches the notes of the running live as they come, until it ends; or 0.95 20 for so many seconds
//   may tap OK              any line, left out when it can't be done
//   each LEVEL Easy Hard    the lines up to its `end` once for each word, which stands there in place of the first one
//   shot home.png           texts
//   look                    tells scenes, what can be tapped, what is heard, and the texts
//   covered                 tells what lies over texts and buttons (Sight.h)
//   restart                 ends the game and starts it again; the clock goes on
//   expect ようこそ           somewhere on the screen; or the whole text of something below an object: expect Songs/"CLEAR"
//   hear bgm_003            fails unless a sound is heard whose name begins so
//
// Lines beginning with # are skipped. A line that can't be done ends the walk: which one, and what is on screen instead. So does any
// warning of the game, when the lines come from a file and there is no window.
//
// The file "-" is the standard input: each line is done when it comes, and answered. The answer ends with a line "--- ok", or with
// "--- failed" after what went wrong and what is on screen; the next line is then done all the same. The first "--- ok" comes
// when the game has started. There is no `each`.
#include "Program.h"

namespace Engine {

struct WalkHooks {
  std::function<bool()> inputIsFree;                 // none: always
  std::function<void(double accuracy, double seconds)> perform;   // throws when no live is running
  std::function<void(int next)> restart;  // ends the process and starts it again with the line of that number, all rounds counted
};

// 0 when every line could be done, and at the end of the standard input.
int Walk(Program& program, const std::string& file, const WalkHooks& hooks, int first = 1);

namespace Walks {
// Steps of their own, for tests in C++. Each throws std::runtime_error with what is on screen instead.
Object& Find(std::string_view name);  // on the screen; "OK#2", "Menu/OK"
bool Has(std::string_view name);
void Tap(Program& program, std::string_view name);
std::vector<std::string> Texts();  // every text on the screen, in drawing order
bool Shows(std::string_view text);
}

}
