#pragma once
// An intrusive list whose nodes take themselves out when they are destroyed, wherever the list is being read.

namespace Engine {

class ListLink {
public:
  ListLink() = default;
  ListLink(const ListLink&) = delete;
  ListLink& operator=(const ListLink&) = delete;
  ~ListLink() { Unlink(); }
  bool IsLinked() const { return next; }
  void Unlink() {
    if (!next) return;
    previous->next = next;
    next->previous = previous;
    previous = next = nullptr;
  }

private:
  template<class> friend class LinkedList;
  ListLink* previous = nullptr;
  ListLink* next = nullptr;
};

// T derives from ListLink. The list does not own its items.
template<class T> class LinkedList {
public:
  LinkedList() { Reset(); }
  LinkedList(const LinkedList&) = delete;
  ~LinkedList() {
    while (!Empty()) head.next->Unlink();
    head.previous = head.next = nullptr;
  }
  bool Empty() const { return head.next == &head; }
  T& Front() { return *static_cast<T*>(head.next); }
  void PushBack(T& item) {
    ListLink& link = item;
    link.Unlink();
    link.previous = head.previous;
    link.next = &head;
    head.previous->next = &link;
    head.previous = &link;
  }
  // Takes over all items of another list, behind the own ones.
  void Splice(LinkedList& other) {
    if (other.Empty()) return;
    head.previous->next = other.head.next;
    other.head.next->previous = head.previous;
    other.head.previous->next = &head;
    head.previous = other.head.previous;
    other.Reset();
  }

private:
  void Reset() { head.previous = head.next = &head; }
  ListLink head;
};

}
