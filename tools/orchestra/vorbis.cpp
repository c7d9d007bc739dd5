#include <vorbis/vorbisenc.h>

#include "tools/orchestra/instruments.h"

std::string encodeVorbis(const Samples& samples) {
    constexpr long maxBlock = 4096;
    std::string file;
    vorbis_info info;
    vorbis_comment comment;
    vorbis_dsp_state state;
    vorbis_block block;
    ogg_stream_state stream;
    ogg_packet packet, comments, codebooks;
    vorbis_info_init(&info);
    vorbis_encode_init_vbr(&info, 2, sampleRate, 0.5f);
    vorbis_comment_init(&comment);
    vorbis_analysis_init(&state, &info);
    vorbis_block_init(&state, &block);
    ogg_stream_init(&stream, 1);

    // nextPage is ogg_stream_pageout, which returns only full pages, or ogg_stream_flush, which returns all.
    const auto write = [&](auto nextPage) {
        for (ogg_page page; nextPage(&stream, &page);)
            file.append(reinterpret_cast<char*>(page.header), page.header_len)
                .append(reinterpret_cast<char*>(page.body), page.body_len);
    };
    vorbis_analysis_headerout(&state, &comment, &packet, &comments, &codebooks);
    for (auto* head : {&packet, &comments, &codebooks}) ogg_stream_packetin(&stream, head);
    write(ogg_stream_flush);
    for (std::size_t position = 0; !ogg_stream_eos(&stream);) {
        const auto count = std::min<std::size_t>(maxBlock, samples.size() - position);
        if (count > 0) {
            auto** buffer = vorbis_analysis_buffer(&state, maxBlock);
            for (std::size_t i = 0; i < count; ++i)
                for (int side = 0; side < 2; ++side) buffer[side][i] = samples[position + i][side];
        }
        vorbis_analysis_wrote(&state, static_cast<int>(count));  // 0 ends the stream
        position += count;
        while (vorbis_analysis_blockout(&state, &block) == 1) {
            vorbis_analysis(&block, nullptr);
            vorbis_bitrate_addblock(&block);
            while (vorbis_bitrate_flushpacket(&state, &packet)) ogg_stream_packetin(&stream, &packet);
            write(ogg_stream_pageout);
        }
    }
    ogg_stream_clear(&stream);
    vorbis_block_clear(&block);
    vorbis_dsp_clear(&state);
    vorbis_comment_clear(&comment);
    vorbis_info_clear(&info);
    return file;
}
