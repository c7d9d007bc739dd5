#include "app/time_manager.h"
#include "engine/image.h"
#include "engine/web.h"
#include "features/lobby/banner_slider.h"
#include "features/lobby/web_banner.h"
#include "features/shop/shop_tabs.h"
#include "features/social/chat_manager.h"
#include "features/social/mail_manager.h"
#include "features/social/requests.h"
#include "net/server_manager.h"
#include "player/player_manager.h"
#include "ui/other_converter.h"
#include "ui/window_manager.h"

namespace {
// The lobby's upper right corner: mail, chat and settings, the web server's banners, and the offer to new players.
class CLobbyUI_TopRight : public INGUIWin {
    Ref<Object> MemNewMail = at("Btn_MailBox/New");
    Ref<Object> MemBannerArea = at("Banner");
    Ref<Object> MemBannerT = at("Banner/BannerT");
    Ref<Object> MemStartPack = at("btn_package1");
    Ref<Label> MemStartPackTime = at("btn_package1/Label_time");

    Web::Reply MemWWWSBanner, MemWWWLink;
    bool MemLoadBanner = false;                         // both requests have ended, successfully or not
    std::optional<Common::eStringType> bannerLanguage;  // language of the requested banners
    Ref<CBannerSlider> MemBanner;
    std::map<int, WebBanner> MemLobbyBanner;
    float MemDelayTime = 0;  // seconds since the last slide
    bool swiped = false;     // this touch has moved the banner already, and can't do so again

    void Init() override {
        if (!chat().MemIsSelectChannel) SendChatChannel();
        at("Btn_MailBox")->onClick(opens("CNGUIMailBoxWin"));
        at("Btn_Chat")->onClick(opens("CGUIChatting"));
        at("Btn_Set")->onClick(opens("CGUIGameSettingWin", 1));
        MemStartPack->onClick(opens("CGUIBM_Newcomer_Knights_UI"));

        MemBannerT->onClick([this] { return openBannerLink(); });
        MemBannerT->onPress([this](bool) { swiped = false; });
        MemBannerT->onDrag([this](vec2 by) {
            if (!std::exchange(swiped, true)) slide(by.x > 0 ? &CBannerSlider::LeftMove : &CBannerSlider::RightMove);
        });
        at("Banner/Arrow_Left")->onClick([this] { return slide(&CBannerSlider::LeftMove); });
        at("Banner/Arrow_Right")->onClick([this] { return slide(&CBannerSlider::RightMove); });
        MemBanner = CBannerSlider::placeIn(*MemBannerT);
        MemLobbyBanner.clear();
        MemDelayTime = 0;
        bannerLanguage.reset();
    }

    void Open() override { Update(); }

    // The banners contain text, so they are loaded again when the language changes.
    void LanguageSetting() override {
        const auto language = CStringManager::GetInst().GetLanguageSet();
        if (std::exchange(bannerLanguage, language) == language) return;
        MemWWWSBanner = Web::get(server().SERVER_WEB());
        MemWWWLink = Web::get(server().SERVER_WEB_LINK());
        MemLoadBanner = false;
    }

    void Update() override {
        if (!MemLoadBanner && MemWWWSBanner.done() && MemWWWLink.done()) loadBanners();

        const auto offerEnds = player().NewPackageTime;
        MemStartPack->show(CContentOpenManager::GetInst().CheckEventOpen(CContentOpenManager::Evt_NewUserPackage) &&
                           offerEnds > serverNow());
        if (MemStartPack->shown()) MemStartPackTime->text(COtherConverter::PackTimetoString(offerEnds));

        MemNewMail->show(CMailManager::GetInst().GetMailCnt() > 0);

        if (MemLobbyBanner.empty() || MemBanner->IsStop()) return;
        MemDelayTime += Clock::dt();
        if (MemDelayTime > 5) slide(&CBannerSlider::RightMove);
    }

    // If the pictures or the links are missing, the banner stays hidden.
    void loadBanners() {
        MemLoadBanner = true;
        const auto picture = std::exchange(MemWWWSBanner, {}), links = std::exchange(MemWWWLink, {});
        const std::shared_ptr<const Image> sheet = picture.ok() ? Image::read(picture.text()) : nullptr;
        if (!sheet || !links.ok()) return Log::note("the web server has no banners");
        MemLobbyBanner = WebBanner::read(links.text());
        MemBanner->Init(sheet, 289, 114, WebBanner::columns, WebBanner::rows);
        MemBannerArea->show(!MemLobbyBanner.empty());
    }

    Click slide(void (CBannerSlider::*move)(int idx, int max)) {
        if (MemBanner->IsStop()) return Click::Ignored;
        MemDelayTime = 0;
        (*MemBanner.*move)(MemBanner->cell(), static_cast<int>(MemLobbyBanner.size()) - 1);
        return Click::Done;
    }

    Click openBannerLink() {
        const auto found = MemLobbyBanner.find(MemBanner->cell() + 1);
        if (MemBanner->IsStop() || found == MemLobbyBanner.end()) return Click::Ignored;
        const auto& banner = found->second;
        if (!banner.WebLink.empty())
            Web::browse(banner.WebLink);
        else if (banner.ContentLink == Common::eBannerLink::eSummon)
            windows().OpenWindow("CUIShopSummonUI");
        else if (banner.ContentLink == Common::eBannerLink::eShop)
            windows().OpenWindow("CGUIShopNormalUI", Common::ShopTapName::eCarat);
        else
            return Click::Ignored;
        return Click::Done;
    }
};

const WindowClass<CLobbyUI_TopRight> known{"CLobbyUI_TopRight"};
}
