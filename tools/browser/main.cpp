// A web page over the game's window, in a process of its own: whatever a page does, the game goes on.
//
//   in    place X Y WIDTH HEIGHT     load URL     text HTML (in one line)     back     show     hide
//   out   loaded 0|1 URL  (whether it can go back)     error URL TEXT     message URL ADDRESS  (an address that begins with "game:")
//
// It ends with its input.
#include <cstdio>
#include <cstring>
#include <string>
#include <webkit2/webkit2.h>

namespace {

// Both are set in main before the loop starts and then used by all the callbacks, which run one
// after another in that loop, so no lock is needed.
GtkWidget* window;
WebKitWebView* view;

// One message is one line. Output to a pipe is buffered in blocks, so without the flush the game
// would hear of it much later.
void Tell(const char* what, const std::string& text) {
  std::printf("%s %s\n", what, text.c_str());
  std::fflush(stdout);
}
// WebKit has no address before the first load; the stand-by keeps the URL's place in a message
// filled.
std::string PageUrl() {
  auto url = webkit_web_view_get_uri(view);
  return url ? url : "about:blank";
}

// TRUE means that the decision has been made here, FALSE leaves it to WebKit, which then goes on.
// What isn't a response is a navigation or a new window, and both carry a navigation decision.
gboolean OnPolicy(WebKitWebView*, WebKitPolicyDecision* decision, WebKitPolicyDecisionType type, gpointer) {
  if (type == WEBKIT_POLICY_DECISION_TYPE_RESPONSE) {
    if (webkit_response_policy_decision_is_mime_type_supported(WEBKIT_RESPONSE_POLICY_DECISION(decision))) return FALSE;
    webkit_policy_decision_ignore(decision);                     // nothing is downloaded
    return TRUE;
  }
  auto action = webkit_navigation_policy_decision_get_navigation_action(WEBKIT_NAVIGATION_POLICY_DECISION(decision));
  std::string address = webkit_uri_request_get_uri(webkit_navigation_action_get_request(action));
  // From a page at URL, "game:shop" is told as "message URL shop". It then falls through to the
  // refusal, so the page stays where it is. Web addresses pass only as plain navigation: a new
  // window is refused whatever its address.
  if (address.starts_with("game:")) Tell("message", PageUrl() + " " + address.substr(5));
  else if (type == WEBKIT_POLICY_DECISION_TYPE_NAVIGATION_ACTION &&
    (address.starts_with("http://") || address.starts_with("https://") || address.starts_with("about:")))
    return FALSE;
  webkit_policy_decision_ignore(decision);
  return TRUE;
}

// WebKit also reports a load as finished after it failed, so an "error" can be followed by
// "loaded".
void OnLoad(WebKitWebView*, WebKitLoadEvent event, gpointer) {
  if (event == WEBKIT_LOAD_FINISHED) Tell("loaded", std::string(webkit_web_view_can_go_back(view) ? "1 " : "0 ") + PageUrl());
}

// Navigations that OnPolicy refuses can come back as interrupted loads, and those replaced by
// another as cancelled ones; neither is an error to the game. TRUE keeps WebKit's own error page
// away.
gboolean OnFailure(WebKitWebView*, WebKitLoadEvent, char* url, GError* error, gpointer) {
  bool isCanceled = g_error_matches(error, WEBKIT_NETWORK_ERROR, WEBKIT_NETWORK_ERROR_CANCELLED) ||
    g_error_matches(error, WEBKIT_POLICY_ERROR, WEBKIT_POLICY_ERROR_FRAME_LOAD_INTERRUPTED_BY_POLICY_CHANGE);
  if (!isCanceled) Tell("error", std::string(url) + " " + error->message);
  return TRUE;
}

// Only the first blank divides, so the rest may hold blanks itself. A line without one is all
// word, and unknown words do nothing.
void Obey(const std::string& line) {
  auto blank = line.find(' ');
  auto word = line.substr(0, blank), rest = blank == line.npos ? std::string() : line.substr(blank + 1);
  if (word == "load") webkit_web_view_load_uri(view, rest.c_str());
  else if (word == "text") webkit_web_view_load_html(view, rest.c_str(), nullptr);
  else if (word == "back") webkit_web_view_go_back(view);
  else if (word == "show") gtk_widget_show_all(window);
  else if (word == "hide") gtk_widget_hide(window);
  else if (word == "place") {
    int x = 0, y = 0, width = 0, height = 0;
    // All four numbers are needed and GTK wants a size of at least 1, so "place 10 20 0 300"
    // leaves the window as it is.
    if (std::sscanf(rest.c_str(), "%d %d %d %d", &x, &y, &width, &height) != 4 || width < 1 || height < 1) return;
    gtk_window_move(GTK_WINDOW(window), x, y);
    gtk_window_resize(GTK_WINDOW(window), width, height);
  }
}

// A read that has to be tried again gives no line and changes nothing. TRUE keeps the watch alive;
// the end of the input or an error stops the main loop, and with it the process.
gboolean OnInput(GIOChannel* channel, GIOCondition, gpointer) {
  char* line = nullptr;
  auto status = g_io_channel_read_line(channel, &line, nullptr, nullptr, nullptr);
  if (status == G_IO_STATUS_NORMAL) Obey(std::string(g_strchomp(line)));
  g_free(line);
  if (status == G_IO_STATUS_EOF || status == G_IO_STATUS_ERROR) gtk_main_quit();
  return TRUE;
}

}

int main(int argc, char** argv) {
  gtk_init(&argc, &argv);
  // Stays hidden until "show" comes.
  window = gtk_window_new(GTK_WINDOW_TOPLEVEL);
  auto frame = GTK_WINDOW(window);
  gtk_window_set_decorated(frame, FALSE);
  gtk_window_set_skip_taskbar_hint(frame, TRUE);
  gtk_window_set_keep_above(frame, TRUE);
  gtk_window_set_type_hint(frame, GDK_WINDOW_TYPE_HINT_UTILITY);
  // Cookies and other site data are kept in memory only and are gone with the process.
  auto context = webkit_web_context_new_ephemeral();
  view = WEBKIT_WEB_VIEW(webkit_web_view_new_with_context(context));
  gtk_container_add(GTK_CONTAINER(window), GTK_WIDGET(view));
  g_signal_connect(view, "decide-policy", G_CALLBACK(OnPolicy), nullptr);
  g_signal_connect(view, "load-changed", G_CALLBACK(OnLoad), nullptr);
  g_signal_connect(view, "load-failed", G_CALLBACK(OnFailure), nullptr);
  g_signal_connect(window, "destroy", G_CALLBACK(gtk_main_quit), nullptr);
  auto input = g_io_channel_unix_new(0);
  // Without an encoding the bytes pass unchecked. With the default one, a line that isn't valid
  // UTF-8 would be a read error, which ends the process.
  g_io_channel_set_encoding(input, nullptr, nullptr);
  // The hang-up is watched too, so that a closed pipe with nothing left to read is noticed.
  g_io_add_watch(input, GIOCondition(G_IO_IN | G_IO_HUP), OnInput, nullptr);
  gtk_main();
}
