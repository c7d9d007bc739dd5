#include "features/social/soldier_board_window.h"

#include "data/tables.h"
#include "data/text_marks.h"
#include "engine/literal.h"
#include "features/formation/role_text.h"
#include "features/social/requests.h"
#include "net/notice.h"
#include "player/player_manager.h"
#include "ui/cards.h"
#include "ui/open_window.h"

namespace {
const WindowClass<CGUICharacter_board_ui> known{CGUICharacter_board_ui::className};

int postCount() { return static_cast<int>(board().GetBoardData().size()); }
bool isPlayer(const std::string& writer) { return writer == player().Nick; }

void showNotice(int text) { notice(1843, text, 1844); }
void ask(std::string text, std::function<void()> yes) { question(1843, std::move(text), 1844, std::move(yes), 2019); }
void askAboutPost(const std::string& writer, int text, std::function<void()> yes) {
    if (board().CheckReportCnt(writer)) return showNotice(2545);  // the post was reported too often
    ask(literal(writer) + GetString(text), std::move(yes));
}

// Lets the player give the soldier of a board one to five stars.
class CGUICharacter_board_ui_popup : public INGUIWin {
    struct Star : Piece {
        Ref<Object> lit = at("Lit");
    };

    Pieces<Star, 5> MemStars = at("Body/Stars/Star_{}");
    Ref<Object> MemHint = at("Body/Hint");
    Ref<Label> MemChosen = at("Body/Chosen");
    Ref<Object> MemSendCover = at("Body/Btn_Send/Cover");

    int MemStarNum = 0;

    void Init() override {
        closeOn(at("Body/Btn_X"));
        for (int i = 0; i < MemStars.size(); ++i) MemStars[i].onClick([this, i] { SelectStar(i + 1); });
        at("Body/Btn_Send")->onClick([this] { SendStarDelegate(); });
    }

    void Open() override { SelectStar(0); }

    void SelectStar(int sel_) {
        MemStarNum = sel_;
        for (int i = 0; i < MemStars.size(); ++i) MemStars[i].lit->show(i < sel_);
        MemHint->show(!sel_);
        MemSendCover->show(!sel_);
        MemChosen->show(sel_);
        MemChosen->text(filled(GetString(3309), "<point>", sel_));
    }

    // The response closes the popup.
    void SendStarDelegate() {
        if (MemStarNum) SendMarkSoldierVisitorbook(MemParamData.get(std::int32_t{}), MemStarNum);
    }
};
const WindowClass<CGUICharacter_board_ui_popup> knownPopup{"CGUICharacter_board_ui_popup"};
}

void CGUICharacter_board_ui_bar::SetData(const CSoldierBoardData& post) {
    MemUserName->text(literal(post.MemNick));
    MemUserName->text(MemUserName->cutAt(MemUserName->size().x));
    MemExplain->text(literal(post.MemText));
    const auto date = post.MemInsertTime.date();
    MemDay->text(fmt::format("{}-{}-{}", int(date.year()), unsigned(date.month()), unsigned(date.day())));
    MemUpTxt->text(post.MemLikeCnt);
    MemBest->show(post.MemDataType == CSoldierBoardData::mostLiked);
    MemDelBtn->show(isPlayer(post.MemNick));
    MemReportBtn->show(!isPlayer(post.MemNick));
}

CGUICharacter_board_ui* CGUICharacter_board_ui::find() { return windows().find<CGUICharacter_board_ui>(className); }

CGUICharacter_board_ui* CGUICharacter_board_ui::opened() { return findOpenWindow<CGUICharacter_board_ui>(className); }

void CGUICharacter_board_ui::Init() {
    closeOn(at("Btn_X"));
    at("Btn_Help")->onClick(opens("CGUIHelp", Common::eHelpTextType::eSoldierBoard));
    at("Score/Button")->onClick([this] { windows().OpenWindow("CGUICharacter_board_ui_popup", MemBoardNum); });
    MemOrders.Init({96461, 96462, 96463}, [this](int order) {
        board().sort(static_cast<CSoldierBoardManager::Order>(order));
        MemScroll.ReSelectData(postCount());
    });
    MemScroll.Init(0, [this](CGUICharacter_board_ui_bar& row, int i) {
        if (i < postCount()) fill(row, board().GetBoardData()[i]);
    });
    MemTextInput->onSubmit([this] { OnSendAddPost(); });
}

void CGUICharacter_board_ui::Open() {
    if (const auto* soldier = tables().GetMercenaryData(MemCode)) {
        MemBoardNum = soldier->MemBoardNum;
        MemType->text(roleText(soldier->MemType, 240));
        MemName->text(fullName(*soldier));
        MemIcon->cell(soldier->MemTexture);
        MemFace->name(soldier->MemFaceImgName);
    }
    UpdatePoint();
    board().sort(CSoldierBoardManager::Nomination);
    DataUpdate();
}

// Called each time the window opens. It may now be for another board, so the draft isn't kept.
void CGUICharacter_board_ui::LanguageSetting() {
    clearDraft();
    showHint();
}

void CGUICharacter_board_ui::clearDraft() { MemTextInput->value(""); }

// A player who has a post here can't write another one.
void CGUICharacter_board_ui::showHint() {
    if (MemTextInput->value().empty())
        Ref<Label>(MemTextInput)->text("[8A92C4]", GetString(board().CheckMyData() ? 2542 : 96465));
}

void CGUICharacter_board_ui::DataUpdate() {
    MemOrders.choose(CSoldierBoardManager::Nomination);
    MemScroll.ReSelectData(postCount());
    showHint();
}

void CGUICharacter_board_ui::DataUpdateSavePos() {
    MemOrders.choose(CSoldierBoardManager::Nomination);
    MemScroll.ReSelectDataSavePos2(postCount());
}

void CGUICharacter_board_ui::UpdatePoint() {
    MemGauge->fill(board().MemMarkCount / 5);
    MemPoint->text(fmt::format("{:.2f}", board().MemMarkCount));
}

void CGUICharacter_board_ui::fill(CGUICharacter_board_ui_bar& row, const CSoldierBoardData& post) {
    row.SetData(post);
    row.MemUpBtn->onClick([this, writer = post.MemNick] { like(writer); });
    row.MemReportBtn->onClick([this, writer = post.MemNick] { report(writer); });
    row.MemDelBtn->onClick([this] { remove(); });
}

void CGUICharacter_board_ui::like(const std::string& writer) const {
    askAboutPost(writer, 2532, [writer, number = MemBoardNum] {
        isPlayer(writer) ? showNotice(2531) : SendSoldierBoardLike(number, writer);
    });
}

void CGUICharacter_board_ui::report(const std::string& writer) const {
    askAboutPost(writer, 2538, [writer, number = MemBoardNum] { SendSoldierBoardReport(number, writer); });
}

void CGUICharacter_board_ui::remove() const {
    ask(GetString(2537), [number = MemBoardNum] { SendSoldierBoardDelete(number); });
}

// A refused post stays in the input, so that it can be changed.
void CGUICharacter_board_ui::OnSendAddPost() {
    if (MemTextInput->value().empty()) return;
    if (board().CheckMyData()) return showNotice(2542);  // one post per player
    SendSoldierBoardWriteComment(MemBoardNum, MemTextInput->value());
}
