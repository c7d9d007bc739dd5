// The boards of the soldiers: players write a post about a soldier, rate the soldier, and vote for the posts of others.
#include <set>

#include "devserver/bots.h"
#include "devserver/chat.h"
#include "devserver/handler.h"
#include "devserver/rules.h"
#include "devserver/saved.h"
#include "devserver/text.h"

namespace Server {
namespace {
constexpr std::size_t longestPost = 100, newestCount = 10, mostLikedCount = 3;

struct Post {
    Key writer = 0;
    std::string text;
    DateTime written;
    std::vector<Key> likers{}, reporters{};
};
struct SoldierBoard {
    std::vector<Post> posts;  // oldest first
    std::map<Key, std::int32_t> scores;

    float mean() const {
        float sum = 0;
        for (auto& [user, score] : scores) sum += static_cast<float>(score);
        return scores.empty() ? 0 : sum / static_cast<float>(scores.size());
    }
    bool dropPost(Key writer) {
        return std::erase_if(posts, [&](auto& post) { return post.writer == writer; });
    }
};
const Saved<SoldierBoard> soldierBoards{"soldier board"};

std::int32_t checkedBoard(std::int32_t number) {
    require(number > 0 && tables().GetMercenaryDataByBoardNum(number), ERR_FAIL_DELETE_MESSAGE_NO_EQUAL_CODE);
    return number;
}

// Returns the newest and the most liked posts of a board, with the present names of their writers.
template <class Ack>
Ack listsOf(const World& world, const User& reader, std::int32_t number) {
    Ack ack;
    auto& newest = ack.SelectTop10List;
    auto& liked = ack.SelectLikeTop3List;
    for (auto& post : soldierBoards.read(world, number).posts) {
        const auto* writer = world.findUser(post.writer);
        if (!writer) continue;
        newest.push_back({number, writer->own().nickname, post.text, post.written,
                          static_cast<std::int32_t>(post.likers.size()),
                          static_cast<std::int32_t>(post.reporters.size())});
        if (post.writer == reader.pk()) ack.MyMessage = newest.back();
    }
    std::ranges::reverse(newest);
    std::ranges::copy_if(newest, std::back_inserter(liked), &SSoldierVisitorBook::likecount);
    std::ranges::stable_sort(liked, std::greater(), &SSoldierVisitorBook::likecount);
    newest.resize(std::min(newest.size(), newestCount));
    liked.resize(std::min(liked.size(), mostLikedCount));
    return ack;
}

C2G_REQUEST_SOLDIER_VISITORBOOK_ACK load(World& world, User& user, const C2G_REQUEST_SOLDIER_VISITORBOOK_REQ& request) {
    auto ack = listsOf<C2G_REQUEST_SOLDIER_VISITORBOOK_ACK>(world, user, checkedBoard(request.Code));
    ack.SearchType = request.SearchType;
    ack.MarkCount = soldierBoards.read(world, request.Code).mean();
    return ack;
}

C2G_WRITE_SOLDIER_VISITORBOOK_ACK write(World& world, User& user, const C2G_WRITE_SOLDIER_VISITORBOOK_REQ& request) {
    auto& posts = soldierBoards.edit(world, checkedBoard(request.Code)).posts;
    require(!find(posts, &Post::writer, user.pk()), ERR_ALREADY_MESSAGE_BOARD);
    posts.push_back({user.pk(), checkedText(request.Message, longestPost), world.now});
    return listsOf<C2G_WRITE_SOLDIER_VISITORBOOK_ACK>(world, user, request.Code);
}

C2G_DELETE_SOLDIER_VISITORBOOK_ACK erase(World& world, User& user, const C2G_DELETE_SOLDIER_VISITORBOOK_REQ& request) {
    require(soldierBoards.edit(world, checkedBoard(request.Code)).dropPost(user.pk()), ERR_FAIL_DELETE_MESSAGE);
    return listsOf<C2G_DELETE_SOLDIER_VISITORBOOK_ACK>(world, user, request.Code);
}

// Votes for a post. Each player has one vote for each post of another player. Returns the number of votes.
std::int32_t vote(World& world, const User& user, const auto& request, std::vector<Key> Post::*voters) {
    for (auto& post : soldierBoards.edit(world, checkedBoard(request.Code)).posts) {
        const auto* writer = world.findUser(post.writer);
        if (!writer || writer->own().nickname != request.Nickname) continue;
        require(post.writer != user.pk() && !std::ranges::count(post.*voters, user.pk()), ERR_ALREADY_LIKE_MESSAGE);
        (post.*voters).push_back(user.pk());
        return static_cast<std::int32_t>((post.*voters).size());
    }
    throw Refusal(ERR_FAIL_DELETE_MESSAGE);
}

C2G_LIKE_SOLDIER_VISITORBOOK_ACK like(World& world, User& user, const C2G_LIKE_SOLDIER_VISITORBOOK_REQ& request) {
    return {.Nickname = request.Nickname, .LikeCount = vote(world, user, request, &Post::likers)};
}

C2G_REPORT_SOLDIER_VISITORBOOK_ACK report(World& world, User& user, const C2G_REPORT_SOLDIER_VISITORBOOK_REQ& request) {
    return {.Nickname = request.Nickname, .ReportCount = vote(world, user, request, &Post::reporters)};
}

C2G_MARK_SOLDIER_VISITORBOOK_ACK score(World& world, User& user, const C2G_MARK_SOLDIER_VISITORBOOK_REQ& request) {
    require(request.Point >= 1 && request.Point <= 5, ERR_MESSAGE_NOTMAKE);
    auto& board = soldierBoards.edit(world, checkedBoard(request.Code));
    board.scores[user.pk()] = request.Point;
    return {.MarkCount = board.mean(), .Check = 1};
}

const Handler handlers[] = {load, write, erase, like, report, score};

const Deleting deletePosts{[](World& world, const User& user) {
    for (auto& [number, unchanged] : soldierBoards.all(world)) {
        auto& board = soldierBoards.edit(world, number);
        board.dropPost(user.pk());
        board.scores.erase(user.pk());
        for (auto& post : board.posts) {
            std::erase(post.likers, user.pk());
            std::erase(post.reporters, user.pk());
        }
    }
}};

// Fills a soldier's board with posts of bots. A new world has these for all soldiers that players can have.
void addBotPosts(World& world, std::int32_t number) {
    BotTalk talk(number);
    auto& dice = talk.dice;
    auto& board = soldierBoards.edit(world, number);
    auto written = world.now - std::chrono::days(30);
    for (int posts = dice.between(8, 14); posts > 0; --posts) {
        const auto writer = dice.pick(bots());
        Post post{writer.pk, talk.line("posts", writer.name), written += std::chrono::hours(dice.between(1, 48))};
        if (find(board.posts, &Post::writer, post.writer) || find(board.posts, &Post::text, post.text)) continue;
        for (auto& other : bots())
            if (other.pk != writer.pk && dice.oneIn(4 * posts)) post.likers.push_back(other.pk);
        board.posts.push_back(post);
        board.scores[writer.pk] = dice.between(3, 5);
    }
}

const NewWorldDay fillNewBoards{[](World& world, Day) {
    if (!soldierBoards.all(world).empty()) return;
    std::set<std::int32_t> numbers;
    for (auto& entry : tables().MemCollectionSoilderData2)
        if (const auto& kind = soldierKind(entry.SoilderCode); kind.MemSoldierType <= eMercenaryBattleType::eAlly)
            numbers.insert(kind.MemBoardNum);
    for (const auto number : numbers) addBotPosts(world, number);
}};
}
}
