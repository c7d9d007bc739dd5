#include "data/string_manager.h"
#include "ui/window.h"

namespace {
struct Words {
    const char *button, *body;
};

// These texts are in the code because a phone asks for permissions before the text tables are loaded.
Words wordsIn(Common::eStringType language) {
    using enum Common::eStringType;
    switch (language) {
        case ko:
            return {"다음",
                    "게임 내 이벤트 진행 및 보상 지급을 위한 단말기 식별 접근 권한을 허용해주세요.\n\n"
                    "전화 걸기 및 관리 허용\n"
                    "본 권한은 이벤트 정보 수신 및 당첨 안내를 위해 필요하며, 정보 수집 용도로만 사용됩니다.\n"
                    "휴대폰 전화 걸기 기능에는 영향을 주지 않으니 안심하세요."};
        case en:
            return {
                "Next",
                "In order to participate in in-game events and get rewards, you'll need to authorize device "
                "identification.\n\n"
                "Please allow for phone calls and managing calls in order to receive event updates and reward info.\n"
                "This is only for notification purposes and won't affect your phone calls."};
        case In:
            return {"Berikutnya",
                    "Untuk berpartisipasi dalam event di dalam game dan meraih hadiah, anda harus mengotorisasi "
                    "identifikasi perangkat anda.\n\n"
                    "Silahkan izinkan panggilan telpon dan pengelolahan panggilan telpon untuk menerima informasi atas "
                    "event baru dan hadiah yang bersangkutan.\n"
                    "Hal ini hanya untuk pemberitahuan dan tidak akan mempengaruhi panggilan telpon anda."};
        case Th:
            return {"ถัดไป",
                    "เพื่อการเข้าร่วมอีเว้นท์ และรับรางวัลต่างๆในเกม คุณจะต้องให้สิทธิ์ในการระบุอุปกรณ์\n\n"
                    "กรุณาระบุให้การใช้โทรศัพท์และการจัดการการโทรได้ เพื่อที่จะได้รับการอัพเดท และข้อมูลรางวัล สิ่งนี้ทำเพื่อวั\n"
                    "ตถุประสงค์ในการแจ้งเตือน และจะไม่ส่งผลกระทบการโทรของคุณ"};
        case VN:
            return {"Kế",
                    "Để tham gia và nhận phần thưởng cho các sự kiện trong game, bạn cần phảicho phép nhận dạng thiết "
                    "bị hiện bạn đang sử dụng\n\n"
                    "Để nhận được các thông tin cập nhật về sự kiện và phần thưởng đi kèm, vui lòng cho phép chuyển "
                    "các cuộc gọi đến và quản lý cuộc gọi.\n"
                    "Lưu ý, điều này chỉ có mục đích để thông báo và sẽ hoàn toàn không ảnh hưởng đến nội dung các "
                    "cuộc gọi của bạn."};
        default:
            return {"다음",
                    "In order to participate in in-game events and get rewards, you'll need to authorize device "
                    "identification.\n\n"
                    "Please allow for phone calls and managing calls in order to receive event updates and reward "
                    "info. This is only for notification purposes and won't affect your phone calls."};
    }
}

// Explains why the phone is about to ask for a permission. Desktops don't ask for any.
class CNGUIPermissionsPopup : public INGUIWin {
    Ref<Label> MemBody = at("PopupBg/Boby_text");
    Ref<Label> MemButton = at("PopupBg/OkBtn/Label");

    void Init() override { closeOn(at("PopupBg/OkBtn")); }

    void LanguageSetting() override {
        const auto words = wordsIn(CStringManager::GetInst().GetLanguageSet());
        MemBody->text(words.body);
        MemButton->text(words.button);
    }
};
const WindowClass<CNGUIPermissionsPopup> known{"CNGUIPermissionsPopup"};
}
