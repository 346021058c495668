/** "A deal’s stage changes" becomes "a_deal_s_stage_changes". */
export const wordKey = (english: string): string =>
  english
    .toLowerCase()
    .replace(/[^a-z0-9]+/g, '_')
    .replace(/^_|_$/g, '')
