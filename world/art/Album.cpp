/*
 * Paints a list of collected pictures on several threads and writes them as files, or draws them
 * small on one sheet. Paint and Sheet both get their list from chosen and hand it to onAllCores,
 * which calls work once per index, so painters run beside each other in no fixed order. When one
 * fails, no further pictures are begun and the exception comes out on the calling thread.
 */
#include "Album.h"

#include <algorithm>
#include <atomic>
#include <fstream>
#include <mutex>
#include <stdexcept>
#include <thread>

namespace World::Art {

namespace {

void write(const std::filesystem::path& file, const std::string& text) {
  std::ofstream out(file, std::ios::binary);
  if (!out.write(text.data(), (std::streamsize)text.size()).flush()) throw std::runtime_error("cannot write " + file.string());
}

// The threads share one counter and each takes the next index until it reaches count, so a slow
// picture holds up only its own thread.
void onAllCores(size_t count, const std::function<void(size_t)>& work) {
  std::atomic<size_t> next = 0;
  std::exception_ptr error;
  std::mutex mutex;
  std::vector<std::jthread> threads;
  for (unsigned i = 0; i < std::max(1u, std::thread::hardware_concurrency()); i++) {
    threads.emplace_back([&] {
      for (size_t k; (k = next++) < count;) {
        try {
          work(k);
        } catch (...) {
          std::lock_guard lock(mutex);
          error = std::current_exception();
          // Pushes the counter to the end: the other threads finish what they are painting and
          // find nothing more to take.
          next = count;
        }
      }
    });
  }
  // Destroying a jthread joins it, so error is read only after the last thread has ended.
  threads.clear();
  if (error) std::rethrow_exception(error);
}

}

// An empty `only` is contained in any name and so chooses everything. The pointers lead into
// pictures and hold until something is added.
std::vector<const Album::Picture*> Album::chosen(const std::string& only) const {
  std::vector<const Picture*> out;
  for (auto& p : pictures)
    if (p.name.contains(only) || p.smallName.contains(only) || p.partName.contains(only) ||
      std::ranges::any_of(p.twins, [&](auto& name) { return name.contains(only); }))
      out.push_back(&p);
  return out;
}

void Album::AddTwin(const std::string& fileName, std::string twin) {
  auto found = std::ranges::find(pictures, fileName, &Picture::name);
  if (found == pictures.end()) throw std::runtime_error("there is no picture " + fileName);
  found->twins.push_back(std::move(twin));
}

std::vector<std::string> Album::Names() const {
  std::vector<std::string> names;
  for (auto& picture : pictures) {
    names.push_back(picture.name);
    if (!picture.smallName.empty()) names.push_back(picture.smallName);
    if (!picture.partName.empty()) names.push_back(picture.partName);
    names.insert(names.end(), picture.twins.begin(), picture.twins.end());
  }
  for (auto& [name, text] : texts) names.push_back(name);
  return names;
}

int Album::Paint(const std::filesystem::path& folder, const std::string& only, const Progress& onPainted) const {
  std::filesystem::create_directories(folder);
  auto list = chosen(only);
  std::atomic<size_t> done = 0;
  onAllCores(list.size(), [&](size_t i) {
    auto painting = list[i]->painter();
    auto save = [&](const std::string& name, const Canvas& picture) {
      if (!picture.Save(folder / name)) throw std::runtime_error("cannot write " + (folder / name).string());
    };
    // Has to come before the twins, which are copies of this file on disk.
    save(list[i]->name, painting.picture);
    if (auto& small = list[i]->smallName; !small.empty())
      save(small, painting.picture.Scaled(painting.picture.Width(), painting.picture.Height()));
    if (painting.part) save(list[i]->partName, *painting.part);
    for (auto& twin : list[i]->twins)
      std::filesystem::copy_file(folder / list[i]->name, folder / twin, std::filesystem::copy_options::overwrite_existing);
    for (auto& [name, text] : painting.texts) write(folder / name, text);
    if (onPainted) onPainted(++done, list.size());
  });
  // These are written whatever `only` says.
  for (auto& [name, text] : texts) write(folder / name, text);
  return (int)list.size();
}

Canvas Album::Sheet(const std::string& only, int columns, int cellWidth, int cellHeight) const {
  auto list = chosen(only);
  // Rounds up: 23 pictures in 10 columns give (23 + 9) / 10 = 3 rows.
  int rows = std::max(1, ((int)list.size() + columns - 1) / columns);
  Canvas sheet(columns * cellWidth, rows * cellHeight);
  sheet.FillAll(Rgb(0xB8BCCB));
  std::mutex mutex;
  onAllCores(list.size(), [&](size_t i) {
    auto picture = list[i]->painter().picture;
    // Leaves 4 dots free on each side: in a cell of 190, a picture of 364 by 182 is halved to 182
    // by 91.
    float scale = std::min((cellWidth - 8.f) / picture.Width(), (cellHeight - 8.f) / picture.Height());
    auto small = picture.Scaled(std::max(1, (int)(picture.Width() * scale)), std::max(1, (int)(picture.Height() * scale)));
    std::lock_guard lock(mutex);
    sheet.Draw(small,
      {(i % columns) * (float)cellWidth + (cellWidth - small.Width()) / 2,
        (i / columns) * (float)cellHeight + (cellHeight - small.Height()) / 2});
  });
  return sheet;
}

}
