// Who the computer's players are, when they play and with whom.
#include "People.h"
#include "Calendar.h"
#include "cards/CardGrowthMasters.h"
#include "cards/CardMaster.h"
#include "player/HonorMaster.h"
#include <algorithm>
#include <fmt/chrono.h>

namespace Server {

using namespace NetworkModel;

static std::vector<Neighbour> Introduced() {
  using enum Manner;
  std::vector<Neighbour> people{
    {"ハルカゼ", "はるいろパレット", "朝のライブが日課です。フレンドのみなさん、いつも拍手ありがとう！", 34, 1, {6, 12, 21}, 1, {10002},
      {"フレンドありがとう！うれしくて、もう一曲歌います♪", "あいさつありがとう！きょうもいい一日になりそう。",
        "ごいっしょに、一曲どうですか？", "窓をあけたら、いい風。ライブ日和です！"}},
    {"みつば", "クローバー日和", "はじめたばかりです。いろいろ教えてください", 12, 4, {8, 19}, 1, {10001},
      {"わっ、ありがとうございます！仲よくしてください", "お返事うれしいです！まだドキドキします", "きょうはNORMALをクリアできました！",
        "わかなさんの手紙、なんど読んでも泣けます"}},
    {"ソーダ水", "しゅわしゅわ", "EXPERT全曲フルコンボめざして修行中。指が足りない", 57, 2, {17, 22}, 1, {10003, 10004},
      {"よろしく！スコア、負けないからね", "おつ！こっちは今日も指が足りない", "残り3ノーツでミスった。なぐさめて",
        "フルコンボきた！！だれかに言いたかった"}},
    {"こんぺいとう", "ほしくず製菓", "甘いものとすみれさんのお話があれば生きていけます。", 23, 9, {10, 15, 20}, 2, {10109},
      {"ようこそ。お茶とお菓子を用意して待ってました", "ありがとう。ひとつぶ、おすそわけです", "きょうのおやつは、べっこうあめでした。",
        "すみれさんの新しいお話、もう読みました？"}},
    {"ゆうなぎ", "凪のフロア", "無言フレンド申請歓迎です。", 88, 8, {18, 23}, 1, {10004, 10005, 10003},
      {"よろしく。", "どうも。", "いい演奏でした。", "海、静かです。"}},
    {"ポン太", "たぬきばやし", "ぽん！", 5, 11, {7, 16}, 1, {10001},
      {"ぽん！よろしくぽん！", "ぽんぽん！うれしいぽん！", "おなかがすいたぽん。一曲たたくぽん！", "きょうは満月だぽん！"}},
    {"るりこ", "青い鳥たち", "なぎさちゃんと走っています。きょうは5キロ", 61, 2, {5, 20}, 1, {10102, 10006},
      {"よろしくね！準備運動、いっしょにしよ", "ありがと！あと1キロがんばれる", "5キロ完走！つぎはライブで汗かこう",
        "海沿いのコース、風がさいこうでした"}},
    {"ネコ舌", "ふーふー隊", "お茶が冷めるまで一曲。", 41, 12, {11, 15, 22}, 3, {10007},
      {"お茶、いれますね。熱いので気をつけて", "ふーふー……はい、おいしいです", "冷めるのを待つあいだに二曲やりました",
        "ねねちゃんの子守歌で、お茶がぬるくなりました"}},
    {"月見そば", "よふかし食堂", "夜型です。深夜のあいさつごめんなさい", 72, 6, {22, 1, 3}, 1, {10008, 10108},
      {"いらっしゃい。のれん、出してます", "ごひいきにありがとう。大盛りにしとくね", "夜中の一曲は、なぜか手がよく動く",
        "起きてる人、いる？"},
      Secretive},
    {"ひよこ豆", "まめまめしく", "まめにログインしています。申請はすぐお返事します！", 18, 1, {}, 1, {10001, 10008},
      {"申請ありがとう！すぐ気づきましたよ♪", "はやっ！とおもったら、わたしもはやい", "まめに見てます。きょうも来てくれてうれしい！",
        "お豆を煮ながらライブしてます"}},
    {"カナリア", "ソプラノ係", "うたがすきです。いっしょに歌いましょう♪", 47, 7, {9, 18}, 2, {10002, 10106},
      {"らら♪ これからよろしくお願いします", "うれしくて、つい歌っちゃいました♪", "あの曲のハモり、やっと覚えました♪",
        "きょうは高い音がよく出る日です"}},
    {"鉄板", "お好み焼き同盟", "ソフィさんの「なんでやねん」を応援する会・会長", 95, 10, {12, 19, 23}, 1, {10110, 10003, 10004},
      {"おおきに！会員番号あとで送るわ", "ええ返事や。青のり多めにしとくで", "ソフィさまが「なんでやねん」言うた！聞いた？",
        "きょうも焼けてまっせ"},
      Popular},
    {"あおいろ", "しろいくも", "ゆるくやってます。お返事おそめです", 29, 8, {14}, 5, {10006},
      {"おそくなりました。よろしくです", "お返事おそくてごめんね。うれしかったです", "ひさしぶりに来ました。雲がきれい", "ゆるっと一曲。"}},
    {"こはる推し", "せーの、で", "こはるのセンター力は世界を救う", 66, 1, {7, 12, 18}, 1, {10101, 10005},
      {"いっせーのっ！同志よ、ようこそ", "いっせーのっ！元気でた！", "こはるのあいさつ、もう聞きました？",
        "センターに立つと空気が変わるんですよね……"}},
    {"ひだまり", "えんがわ倶楽部", "縁側でライブしています。猫がじゃまをします", 38, 12, {9, 14}, 1, {10112},
      {"よろしくお願いします。猫もよろこんでます", "ありがとう。いま膝に猫がいて動けません", "猫がフリックしました。PERFECTでした",
        "ひなたぼっこしながら一曲どうぞ"}},
    {"三日月ラムネ", "ビー玉ころり", "ことりサイダー箱推し。ライブ後はラムネで乾杯", 52, 3, {17, 21}, 1, {10103, 10002},
      {"かんぱーい！よろしくお願いします！", "しゅわっと元気でました！", "ちよりちゃんの新曲、もう十回めです",
        "きょうのラムネはビー玉が青でした"}},
    {"まどか", "放課後ステップ", "部活のあとに一曲だけ。と言って五曲やる", 26, 2, {18, 20}, 1, {10102},
      {"よろしくです！部活おわったらライブしよ", "返事きた！テスト勉強より先に見ちゃった", "きょう逆上がりできた！ライブ関係ないけど！",
        "一曲だけのつもりが、もう九時……"}},
    {"栞の森", "本棚の二段目", "エピソードは全部読む派。ネタバレはしません", 58, 9, {13, 22}, 1, {10007, 10109},
      {"はじめまして。おすすめの回、聞かせてください", "しおりをはさんで、お返事しています", "第3話の最後の一行。あれです。あれ。",
        "雨の日は読書とライブにかぎります"}},
    {"わさび", "つーんと一発", "辛口に見えて、ほめて伸ばすタイプです", 79, 7, {8, 23}, 1, {10107, 10004},
      {"いい編成してるね。よろしく", "おつかれ。今日もよくがんばった", "そのユニット、育て方が丁寧でいいね",
        "あかねのギターソロで目がさめた"}},
    {"きなこもち", "おもち愛好会", "のびます。レベルも、ほっぺも", 31, 11, {10, 19}, 2, {10111},
      {"もちもちよろしくおねがいします〜", "もちっ（うれしい音）", "もかちゃんのおかわり動画、三回見ました〜",
        "きょうも、よくのびました〜"}},
    {"夜汽車", "終着駅ブルース", "通勤の往復で二曲ずつ。窓の外は田んぼ", 44, 8, {7, 19}, 1, {10108},
      {"同じ車両に乗りあわせたご縁、ですね", "つぎの駅まで、まだ一曲できます", "トンネルの中はPERFECTが出やすい（当社比）",
        "終点です。おつかれさまでした"}},
    {"ペンギン3号", "氷上ダンサーズ", "1号と2号もいます。よろしくね", 36, 12, {11, 21}, 2, {10006},
      {"ペンギン一同、おじぎをしています", "2号が先に返事をしたがって大変でした", "1号がリーダーになりました。えらそうです",
        "よちよち通ってます"}},
    {"しろたえ", "洗いたて", "お洗濯の合間にライブ。よく乾く日はスコアも高い", 49, 4, {8, 10, 14}, 1, {10104},
      {"ようこそ。いま干し終わったところです", "お日さまのにおいのお返事、ありがとう", "きょうはお布団も干せました！ライブも快調",
        "くもり空。お部屋で一曲ですね"}},
    {"マシュマロ大佐", "甘党中隊", "全員整列！本日の任務は、おやつとライブである", 82, 11, {12, 15, 21}, 1, {10111, 10005, 10002},
      {"入隊をみとめる！おやつは三百円までである", "よい返事だ！マシュマロを一つさずける", "本日の任務、完了！総員、歯をみがけ！",
        "もか隊員のおかわりに、敬礼！"}},
    {"すずね", "風鈴と金魚", "耳だけはいいです。音ズレは0.01まで合わせます", 63, 8, {9, 17, 22}, 1, {10108, 10003},
      {"足音で、やさしい方だとわかりました", "いい音のするお返事でした", "しおんさんの声、きょうは半音やわらかい",
        "風鈴が鳴ったので、ログインしました"}},
    {"ごはん大盛り", "おかわり自由", "食べて歌って寝る。以上！", 55, 7, {12, 18}, 1, {10111, 10006},
      {"よろしく！とりあえずメシいこう！", "うまいっ！じゃなくて、ありがとう！", "カレー三杯のあとのEXPERTはきつい",
        "きょうの晩ごはん、なんでした？"}},
    {"こもれび", "森のおんがくかい", "こどもといっしょに遊んでいます。ことりの曲が大好き", 21, 1, {10, 16}, 2, {10001},
      {"むすめが「おともだち！」とよろこんでいます", "ふたりで読みました。ありがとうございます", "むすめが初めてフルコンボしました！",
        "おひるねの間に、こっそり一曲"}},
    {"雷おこし", "浅草ビート", "祭り囃子で育ちました。太鼓なら負けねえ", 74, 2, {6, 20}, 1, {10107, 10003},
      {"よっ、待ってました！よろしくたのむぜ", "粋な返事だねえ！", "ドドンと一発、フルコンボでい！",
        "雨でも祭りはやるもんだ。一曲どうだい"}},
    {"リボン騎士団の見習い", "ほどけた靴ひも", "ちよりちゃんの応援旗をぬっています。まだ見習いです", 39, 3, {17, 22}, 1, {10103},
      {"あなたも旗をふりますか？ ……手ぶらでも歓迎です！", "うれしいお言葉です！", "旗が客席のはしまで見えたそうです！",
        "靴ひも、三回ほどけました"}},
    {"なないろ傘", "雨あがり楽団", "雨の日にログインが増えます。傘は七本あります", 33, 6, {8, 18}, 2, {10106},
      {"どうぞ、傘に入ってください", "ありがとう。空が明るくなってきました", "虹が見えました！七本の傘を干しています",
        "きょうは、ぽつぽつ。ライブも、ぽつぽつ"}},
    {"徹夜明け", "締切まであと3分", "原稿が終わったらログインします。終わったら……", 68, 6, {4, 14}, 3, {10007, 10106},
      {"原稿の休憩中です。よろしくお願いします", "はげまし、しみます……あと2ページ……", "終わった！！寝ます！！その前に一曲！！",
        "担当さんには、ないしょです"}},
    {"うめぼし先生", "すっぱい教室", "はい、今日の宿題は「一日一曲」ですよ", 86, 5, {7, 19}, 1, {10005, 10004, 10007},
      {"よろしい。席はうしろの窓ぎわですよ", "大変よくできました。花まるです", "宿題はすみましたか？ 先生はすみました",
        "れいかさん、教室はそちらではありません"},
      Popular},
    {"そらまめ", "豆つながり", "ひよこ豆さんの弟子です。まめさは修行中", 9, 1, {13, 20}, 2, {10001},
      {"師匠いがいで初めてのフレンドです！", "まめにお返事、がんばります！", "師匠に「まめになったね」と言われました！",
        "きのう来るの忘れました。反省です"}},
    {"ピッチカート", "弦が切れそう", "休符も音楽。ミスも音楽。……ということにしよう", 51, 7, {16, 21}, 1, {10107},
      {"ぴん、とくる編成ですね。よろしく！", "いい余韻のお返事でした", "きょうのミスは、アレンジということで",
        "弦をかえました。指もかえたい"}},
    {"おすし", "まわる円卓", "とってもらえるまで、まわりつづけます", 45, 11, {12, 19}, 1, {10008},
      {"とってくれてありがとう！一皿めです！", "へいおまち！お返事一丁！", "きょうはサーモンの気分でライブしました",
        "まわりすぎて目がまわりました"}},
    {"星屑テレビ", "深夜二時のチャンネル", "録画したライブを見ながらライブしています", 70, 10, {23, 2}, 1, {10110, 10108},
      {"番組の途中ですが、フレンドになりました", "ただいまのお返事、視聴率100％です", "次回の特集：ソフィさんのターン、拍手の三分間",
        "深夜の通販で、ペンライトを買いすぎました"}},
    {"迷子のコンパス", "北はどっち", "れいかさんと同じ方向音痴です。よく隣の駅にいます", 42, 5, {9, 18}, 2, {10105},
      {"ここで合ってますか？ 合ってた！よろしくね", "お返事、遠まわりして届きました", "会場につきました。きのうの会場でした",
        "右です。たぶん。"}},
    {"豆電球", "ぼんやり照明部", "裏方志望です。あなたのステージ、照らします", 28, 4, {17}, 1, {10006},
      {"照明、準備できてます。よろしくお願いします", "ぽっ（あかるくなった音）", "きょうのステージ、逆光もきれいでした",
        "電池、かえてきました"}},
    {"小指の骨", "満身創痍", "たんすに勝ちたい。リハビリにNORMALからやり直し中", 60, 2, {11, 20}, 1, {10003},
      {"よろしく！足もとには気をつけて", "そのひとことが骨にしみる", "きょうは、たんすに勝ちました", "小指いがいは元気です"}},
    {"ひとりしずか", "山の上の一軒家", "ひとりで気ままに遊んでいます。申請はごめんなさい", 64, 9, {5, 20}, 2, {10007},
      {"……", "おたより、うれしく読みました。", "山の空気が、すんでいます。", "しずかな夜に、一曲。"}, Shy}};
  for (size_t i = 0; i < people.size(); ++i) people[i].id = 9'000'001 + static_cast<int64_t>(i);
  return people;
}

const std::vector<Neighbour>& Neighbours() {
  static const auto all = Introduced();
  return all;
}

const Neighbour* FindNeighbour(int64_t userId) {
  auto found = std::ranges::find(Neighbours(), userId, &Neighbour::id);
  return found == Neighbours().end() ? nullptr : &*found;
}

std::string DateText(int64_t time) { return fmt::format("{:%Y/%m/%d %H:%M}", fmt::gmtime(time + 9 * 3600)); }

// ---- when they play

uint32_t Neighbour::Whim(int64_t about) const { return static_cast<uint32_t>(about * 31 + id) * 2654435761u >> 8; }

// Everybody has her hours, and is never quite on time.
std::vector<int64_t> Neighbour::VisitsOn(int64_t day) const {
  std::vector<int64_t> visits;
  if ((day + id) % everyDays) return visits;
  for (int32_t hour : hours) {
    auto begin = StartOfDay(day) + (hour + 20) % 24 * 3600;
    visits.push_back(begin + Whim(begin) % 3000);
  }
  return visits;
}

int64_t Neighbour::LastVisit(int64_t now) const {
  if (hours.empty()) return now - now % alwaysThere;
  for (auto day = DayOf(now);; --day)
    for (auto visit : VisitsOn(day) | std::views::reverse)
      if (visit <= now) return visit;
}

int64_t Neighbour::NextVisit(int64_t now) const {
  if (hours.empty()) return now - now % alwaysThere + alwaysThere;
  for (auto day = DayOf(now);; ++day)
    for (auto visit : VisitsOn(day))
      if (visit > now) return visit;
}

int64_t Neighbour::AnswersAt(int64_t asked) const {
  static constexpr int64_t stay = 1800;
  bool isThere = asked - LastVisit(asked) < stay;
  return (isThere ? asked : NextVisit(asked)) + 8 + Whim(asked) % 20;
}

// ---- with whom

std::vector<UserCardNetworkModel> Neighbour::Cards(int64_t now) const {
  auto known = CardMaster::FindAll(
    [](auto& card) { return card.CharacterId > 0 && card.CardId != CardMaster::ZeroProfileCardID && card.MaxAttack > 0; });
  auto place = [&](const CardMaster* card) {
    bool leads = card->CharacterId == idol;
    return std::pair(!leads, static_cast<uint32_t>(card->CardId + id * 31 + (leads ? 0 : DayOf(now) * 7)) * 2654435761u);
  };
  std::ranges::sort(known, {}, place);
  std::vector<UserCardNetworkModel> cards;
  std::vector<int64_t> idols;
  for (auto* card : known) {                    // nobody stands on a stage twice
    if (std::ranges::find(idols, card->CharacterId) != idols.end()) continue;
    idols.push_back(card->CharacterId);
    auto& mine = cards.emplace_back();
    mine.userCardId = id * 10 + std::ssize(cards);
    mine.cardId = card->CardId;
    mine.level = std::clamp<int64_t>(level, 1, card->MaxLevel);
    for (auto* row : ovo::CardStatusUtility::GetCardLevelMasters(card->CardId))
      if (row->Level == mine.level) mine.exp = row->AccumulateExp;
    if (cards.size() == 9) break;
  }
  return cards;
}

// Whoever has played for long has brought out what her cards can do, and made a star of her favourite.
PotentialNetworkModel Neighbour::PotentialOf(const UserCardNetworkModel& card) const {
  static constexpr int32_t skilled = 40, expert = 70;
  PotentialNetworkModel potential{.cardGroupId = ovo::CardUtility::GetGroupIdByCardId(card.cardId)};
  if (level < skilled) return potential;
  for (auto content : CardPotentialContentMaster::GetByCardId(card.cardId)) {
    auto gauge = CardPotentialGaugeMaster::GetByPK(content->GaugeId);
    bool isStar = content->GaugeType() == PotentialGaugeType::StarRarity;
    if (!gauge || gauge->NecessaryLevel > card.level ||
      (isStar && (level < expert || CardMaster::GetByPK(card.cardId)->CharacterId != idol)))
      continue;
    potential.potentialList.push_back({.gaugeId = gauge->GaugeId, .potential = gauge->NecessaryPoint});
  }
  return potential;
}

void Neighbour::Introduce(PlayerProfileNetworkModelBase& profile, int64_t now) const {
  profile.userId = id;
  profile.userName = name;
  profile.level = level;
  profile.currentFriendNum = FriendCount();
  profile.maxFriendNum = MaxFriends();
  for (int32_t honor : honors)
    if (HonorMaster::GetByPK(honor)) profile.honorInfoList.emplace_back().honorId = honor;
  if (auto cards = Cards(now); !cards.empty()) {
    profile.profileCardId = cards[0].cardId;
    profile.userCardPotential = {PotentialOf(cards[0])};
  }
}

}
